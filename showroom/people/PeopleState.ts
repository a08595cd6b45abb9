/** Everybody who lives in the sample world and whatever lies on its ground, each with its plate and its motions. */
import { State } from '#src/states/State';
import { Bench } from '../props/Bench';
import { whenTablesAreThere } from '../props/extras';
import { hair, outfits, weapons } from './avatars';
import { creatures, villagers } from './npcs';
import { Stage } from './Stage';
import { things } from './things';

/** Each puts its figures on the stage, and its buttons on the bench. */
const TROUPES: Readonly<Record<string, (stage: Stage) => void>> = {
  Weapons: weapons,
  Hair: hair,
  Outfits: outfits,
  Villagers: villagers,
  Creatures: creatures,
  Things: things,
};

const SIDES = { Front: 0, Aslant: 0.7, Behind: Math.PI };
/** Ticks of the zone's clock. */
const NOON = 30;

export class PeopleState extends State {
  stage: Stage | undefined;

  override enter(): void {
    globalThis.people = this;
    whenTablesAreThere(() => {
      const bench = new Bench();
      const stage = new Stage(bench);
      this.stage = stage;
      WorldEnv.syncTime(NOON);
      Settings.set('nameplateMode', 'all');
      const names = Object.keys(TROUPES);
      bench.choices('Who', Object.fromEntries(names.map((name) => [name, name])), (name) => this.show(name));
      bench.choices('Seen from', SIDES, (angle) => {
        stage.angle = angle;
      });
      this.show(names[0]);
      document.body.dataset.ready = 'true';
    });
  }

  show(troupe: string): void {
    this.stage!.clear();
    TROUPES[troupe](this.stage!);
  }

  override update(delta: number): void {
    this.stage?.update(delta);
  }
}

declare global {
  /** For the console and for journeys. */
  var people: PeopleState;
}
StateManager.register('people', PeopleState);
