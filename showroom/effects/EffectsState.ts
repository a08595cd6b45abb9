/*
 * Plays a fixed set of effects on a meadow, starts each again after a rest, and fires bolts at a
 * pawn that runs in a ring. `enter` builds the world and calls `show`, which loads the whole set
 * anew; `update` then moves the pawn, fires by a timer and places the camera. The list of effects
 * is also the switch for the bolts: once `clear` has emptied it, `update` fires no more.
 */
import type { Effect } from '#src/effects/Effect';
import { NpcPawn } from '#src/pawns/npc/NpcPawn';
import { State } from '#src/states/State';
import { Bench } from '../props/Bench';
import { HOURS } from '../props/HOURS';
import { Meadow } from '../props/Meadow';

/** Rows of the effect file table, and where they stand; metres. */
const STAND = [
  { row: 1407, x: 10, y: 10, z: 1.8 },
  { row: 11, x: -5.4, y: 2 },
  { row: 12, x: -3.4, y: 14 },
  { row: 14, x: 5.4, y: 2 },
  { row: 13, x: 0.5, y: 7 },
  { row: 2, x: -2.6, y: -1.6, z: 1 },
  { row: 5, x: -0.9, y: -1.2 },
  { row: 6, x: 1, y: -1.2 },
  { row: 160, x: 2.9, y: -1.2 },
  { row: 296, x: 4.6, y: -2.6 },
];
/** Seconds that a spell rests before it is played again. */
const REST = 0.9;

const BOLTS = [
  { row: 3, speed: 18 },
  { row: 4, speed: 9 },
];
const BETWEEN_BOLTS = 0.7;
const SPARK = 1;

const HOPPER = 1;

/** There the effects stand behind each other, in two columns. */
const isUpright = () => innerWidth < innerHeight;

export class EffectsState extends State {
  readonly effects: Effect[] = [];
  readonly target = { pawn: new NpcPawn() };
  /** Bolts that were fired, and those that have landed. */
  shots = 0;
  /**
   * Raised by the bolt's callback, so it trails behind `shots` while bolts are in the air.
   */
  hits = 0;
  #meadow!: Meadow;
  #time = 0;
  #sinceShot = 0;

  override enter(): void {
    this.#meadow = new Meadow();
    this.#meadow.addToScene();
    WorldEnv.syncTime(HOURS.Dusk);
    const bench = new Bench();
    bench.hours();
    bench.choices('Effects', { Show: true, Clear: false }, (on) => (on ? this.show() : this.clear()));
    const { pawn } = this.target;
    pawn.setModel(HOPPER);
    pawn.playRunMotion();
    scene.add(pawn.rootObj);
    globalThis.effects = this;
    this.show(() => {
      document.body.dataset.ready = 'true';
    });
  }

  show(whenLoaded?: () => void): void {
    // Makes a second call harmless: the old set goes before the new one is asked for.
    this.clear();
    // Counts the answers still to come. A row that yields no effect counts too, so one that can't
    // be loaded does not hold up `whenLoaded`.
    let missing = STAND.length;
    for (const [i, { row, z = 0, ...wide }] of STAND.entries()) {
      // Two columns, each effect 1.5 nearer than the last: the first stands at (-1.5, 11), the
      // tenth at (1.5, -2.5). The height still comes from the table.
      const { x, y } = isUpright() ? { x: i % 2 ? 1.5 : -1.5, y: 11 - 1.5 * i } : wide;
      const asked = EffectManager.loadEffectByIdx(row, (effect) => {
        if (effect) {
          for (const root of [effect.rootObj, effect.rootObj2]) root.position.copy(this.#meadow.placeAt(x, y, z));
          scene.add(effect.rootObj, effect.rootObj2);
          effect.on('finish', () => setTimeout(() => effect.play(), REST * 1000));
          effect.play();
        }
        if (--missing === 0) whenLoaded?.();
      });
      // Kept from the moment it is asked for, so that `clear` also reaches effects that are still
      // loading.
      this.effects.push(asked);
    }
  }

  clear(): void {
    // Empties the array in place while it hands out the effects, as the field is readonly and
    // `update` looks at its length.
    for (const effect of this.effects.splice(0)) effect.dispose();
  }

  override update(delta: number): void {
    this.#time += delta;
    this.#meadow.update(delta);
    // At 0.8 radians a second a round takes about 7.9 seconds.
    const angle = this.#time * 0.8;
    const { pawn } = this.target;
    const width = isUpright() ? 2 : 7;
    pawn.setPosition(this.#meadow.placeAt(width * Math.cos(angle), 8 + 3 * Math.sin(angle), 0));
    pawn.setDirection(angle + Math.PI);
    pawn.update(delta);
    this.#sinceShot += delta;
    if (this.effects.length && this.#sinceShot > BETWEEN_BOLTS) this.shoot();

    camera.position.copy(this.#meadow.placeAt(0, -9.5, isUpright() ? 7 : 3.4));
    camera.lookAt(this.#meadow.placeAt(0, 4, 0.9));
  }

  shoot(): void {
    // Starts from zero instead of taking off the interval, so a long frame leads to one bolt and
    // not to several in a row.
    this.#sinceShot = 0;
    // The count before the rise picks the bolt, so they take turns, beginning with row 3.
    const { row, speed } = BOLTS[this.shots++ % BOLTS.length];
    BulletEffect.fire(row, this.#meadow.placeAt(0, -3, 1.4), this.target, speed, () => {
      this.hits++;
      this.target.pawn.playHitEffect(SPARK);
    });
  }
}

declare global {
  var effects: EffectsState;
}
StateManager.register('effects', EffectsState);
