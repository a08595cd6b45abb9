import { State } from '#src/states/State';
import { Bench } from '../props/Bench';
import { whenTablesAreThere } from '../props/extras';
import { HOURS } from '../props/HOURS';
import { Stage } from './Stage';

/** By the names of their buttons. Each puts its figures on the stage, and its own buttons on the bench. */
export type Troupes = Readonly<Record<string, (stage: Stage) => void>>;

const SIDES = { Front: 0, Aslant: 0.7, Behind: Math.PI };

/** A room in which one troupe after another takes the stage. */
export abstract class StageState extends State {
  abstract readonly troupes: Troupes;
  stage: Stage | undefined;

  override enter(): void {
    whenTablesAreThere(() => {
      const bench = new Bench();
      const stage = new Stage(bench);
      this.stage = stage;
      WorldEnv.syncTime(HOURS.Day);
      Settings.set('nameplateMode', 'all');
      const names = Object.keys(this.troupes);
      bench.choices('Who', Object.fromEntries(names.map((name) => [name, name])), (name) => this.show(name));
      bench.choices('Seen from', SIDES, (angle) => {
        stage.angle = angle;
      });
      bench.hours();
      this.show(names[0]);
      document.body.dataset.ready = 'true';
    });
  }

  show(troupe: string): void {
    this.stage!.clear();
    this.troupes[troupe](this.stage!);
  }

  override update(delta: number): void {
    this.stage?.update(delta);
  }
}
