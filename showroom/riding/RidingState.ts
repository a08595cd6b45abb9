/** Where seats are measured and riders judged. Its clock goes in the steps of a chosen frame rate, however it is drawn. */
import { MOUNTS } from '#src/gamedata/pets/MOUNTS';
import type { CharPawn } from '#src/pawns/avatar/CharPawn';
import { AnimationHandler } from '#src/platform/scene/AnimationHandler';
import { State } from '#src/states/State';
import { Bench } from '../props/Bench';
import { whenTablesAreThere } from '../props/extras';
import { HOURS } from '../props/HOURS';
import { dress } from '../stage/players';
import { Stage } from '../stage/Stage';

const CARTS = { Cart: [1, 2, 3, 0, 601], Swan: [4, 2, 3, 0, 601], Skiff: [5, 6, 7, 0, 0] };
const SIDES = { Front: 0, Aslant: 0.8, Side: Math.PI / 2, Behind: Math.PI };
const ANGLES = ['legSplay', 'thigh', 'knee', 'lean', 'runLean'] as const;
const SADDLE = ['Saddle ahead', 'Saddle up'];
/**
 * Given to the owner when the name belongs to no mount.
 */
const CART_SPEED = 900;
/** Metres of a ledge, and of a teleport. */
const LEAPS = { Ledge: 0.5, Teleport: 4 };

/**
 * Shows one rider at a time. enter waits for the tables and then builds panel and stage; show
 * swaps the rider, and travel sets the gait and brings the seat sliders up to date. The buttons'
 * callbacks read the current rider when pressed, so they keep working after a swap.
 */
export class RidingState extends State {
  stage: Stage | undefined;
  #rider!: CharPawn;
  /**
   * Each one reads a value of the current seat back into its slider.
   */
  #knobs: (() => void)[] = [];
  #isTravelling = false;
  #rate = 60;
  /**
   * Seconds that have passed but do not yet fill a step.
   */
  #owed = 0;

  override enter(): void {
    globalThis.riding = this;
    whenTablesAreThere(() => {
      const bench = new Bench();
      const stage = new Stage(bench);
      this.stage = stage;
      stage.angle = SIDES.Aslant;
      stage.frame(11, 0.4);
      WorldEnv.syncTime(HOURS.Day);
      const names = [...MOUNTS.map(({ name }) => name), ...Object.keys(CARTS)];
      bench.choices('Ride', Object.fromEntries(names.map((name) => [name, name])), (name) => this.show(name));
      bench.choices('Gait', { Rest: false, Travel: true }, (isTravelling) => this.travel(isTravelling));
      // A toggle: while the offset is not 0, either button sets it back to 0 instead of adding a
      // leap.
      bench.choices('Leap', LEAPS, (metres) => this.#rider.setGroundOffset(this.#rider.groundOffset ? 0 : metres));
      bench.choices('Seen from', SIDES, (angle) => Object.assign(stage, { angle }));
      // The answered function is called at once, so knob and heading start at 60 without a change
      // of rate.
      bench.slider('Frames a second', [30, 144, 6], (rate) => (this.#rate = rate))(this.#rate);
      // The sliders come before the first show, which ends in travel and so fills them with that
      // mount's values.
      this.#addSeatSliders(bench);
      this.show('Aurelia');
      this.#takeClock(stage);
      document.body.dataset.ready = 'true';
    });
  }

  show(name: string): void {
    const stage = this.stage!;
    // The old pawns go first, so every ride starts with a new rider and no mount or cart left over
    // from the last.
    stage.dismissPawns();
    this.#rider = stage.add(dress('Ilse', 1, { Body: 2, Arms: 1, Foot: 1, Weapon: 1 }), 0);
    const owner = this.#rider.owner!;
    const mount = MOUNTS.find((each) => each.name === name);
    owner.moveSpeed = mount?.speed ?? CART_SPEED;
    if (mount) owner.setMount(mount.npcId);
    else {
      // The parts are set before driving starts. A name that is no mount is taken for a key of
      // CARTS.
      owner.cartParts = CARTS[name as keyof typeof CARTS];
      owner.setDriving(true);
      if (CartData.canCarryPassenger(owner.cartParts)) {
        stage.add(dress('Osk', 2, { Cap: 1, Body: 1, Foot: 1 }), 0).setBackSeat(this.#rider);
      }
    }
    // The gait chosen before the swap is carried over to the new rider.
    this.travel(this.#isTravelling);
  }

  travel(isTravelling: boolean): void {
    this.#isTravelling = isTravelling;
    this.stage!.walk(this.#rider, isTravelling ? this.#rider.owner!.moveSpeed : 0);
    if (isTravelling) this.#rider.playRunMotion();
    else this.#rider.playIdleMotion();
    // The seat in use may have changed, so the sliders are read anew.
    for (const show of this.#knobs) show();
  }

  /** They change the seat that is in use, for as long as the page lives. */
  #addSeatSliders(bench: Bench): void {
    // A function, not a value, because the seat changes with the mount. Where there is none, the
    // sliders below show 0 and write to an object that is thrown away.
    const seat = () => this.#rider.riding.mount.seatRow;
    for (const [axis, title] of SADDLE.entries()) {
      // Assigning an index onto the array changes that one entry and leaves the other axes alone.
      const show = bench.slider(title, [-0.5, 1.5, 0.01], (value) =>
        Object.assign(seat()?.saddle ?? [], { [axis]: value }),
      );
      this.#knobs.push(() => show(seat()?.saddle?.[axis] ?? 0));
    }
    for (const field of ANGLES) {
      const show = bench.slider(field, [-1, 1, 0.01], (value) => Object.assign(seat() ?? {}, { [field]: value }));
      this.#knobs.push(() => show(seat()?.[field] ?? 0));
    }
  }

  /** Motions and pawns must step together, so the frame's one call of the motions becomes so many steps of both. */
  #takeClock(stage: Stage): void {
    const animate = AnimationHandler.update;
    AnimationHandler.update = (delta) => {
      // Read on each frame, so a new rate counts from the next one.
      const step = 1 / this.#rate;
      // At a rate of 60, a frame of 0.04 seconds gives two steps of 0.0167 and leaves about 0.0067
      // for the next. At 30 on a faster screen some frames make no step at all.
      for (this.#owed += delta; this.#owed >= step; this.#owed -= step) {
        animate(step);
        stage.update(step);
      }
    };
  }
}

declare global {
  /** For the console and for journeys. */
  var riding: RidingState;
}
// Runs on import, so loading this module is enough to make the state known by its name.
StateManager.register('riding', RidingState);
