/*
 * Times the player's damage on a training dummy and shows the running figures on a card. Blows
 * from plain attacks and skills both end in _hit, which drops those that aren't the player's or
 * don't land on a dummy, starts a test when needed and feeds it. _rebuild then draws the card,
 * after each counted blow and on a steady tick, and also decides when the card goes away.
 */
import { withCommas } from '#src/util/text/withCommas';
import './trainingdummy.css';
import { DamageTest, TD_DUMMIES, TD_TEST_MS } from '#src/gamedata/arena/DamageTest';
import { counted } from '#src/util/text/counted';
import { Dialog } from '../../widgets/Dialog';
import { type Bands, placeBanner, TALL_BANDS } from '../events/placeBanner';

ui.loadTemplateFile('trainingdummy');

/** After a test: time to read it while still attacking, and until it goes. */
const TD_REARM_MS = 3000;
const TD_HIDE_MS = 15_000;
const TD_TICK_MS = 100;
/** Under the events' banners. */
const BANDS: Bands = { ...TALL_BANDS, landscape: [8, 232], top: 118 };

const figure = (amount: number): string => withCommas(Math.round(amount));

/** Measures the player's own damage on a training dummy. It only listens to the blows that are told anyway. */
export class TrainingDummyHudDialog extends Dialog {
  _test: DamageTest | null = null;
  _lastResult: DamageTest | null = null;
  /**
   * The map on which the test began; leaving it ends the display.
   */
  #mapIdx = -1;
  /**
   * Field initialisers run after super() returns, so the template's elements can already be found
   * here.
   */
  readonly #card = this.find('.td-card');

  constructor() {
    super('trainingdummy');
    if (netGame) {
      this.listen(netGame, 'damage', (blow) =>
        this._hit(blow.attackerObjectIdx, blow.defenderObjectIdx, blow.amount, blow.flags),
      );
      this.listen(netGame, 'skill_damage', (blow) =>
        this._hit(blow.sourceObjectIdx, blow.destObjectIdx, blow.amount, blow.flags),
      );
    }
    this.onViewportChange(() => this.reposition());
    // Without the tick the clock and the bar would stand still between blows, and nothing would
    // hide the card after the last one.
    this.every(TD_TICK_MS, () => this._test && this._rebuild());
  }

  reposition(): void {
    if (this._test) placeBanner(this, BANDS);
  }

  _hit(attackerIdx: number, defenderIdx: number, amount: number, flags: number): void {
    if (attackerIdx !== MC?.serverObjectIdx) return;
    // A defender that can't be found or isn't listed as a dummy has no level, and its blow is
    // ignored.
    const level = TD_DUMMIES[GZM.findByServerObjectIdx(defenderIdx)?.charIdx ?? 0];
    if (!level) return;
    // sinceEnd is negative while a test runs, so a new one begins only from 3 seconds after the
    // end. Blows before that still go to the old test, which keeps its result readable during an
    // ongoing attack.
    if (!this._test || this._test.sinceEnd >= TD_REARM_MS) {
      this._lastResult = this._test;
      this._test = new DamageTest(defenderIdx, level);
      this.#mapIdx = GZM.map?.mapIdx ?? -1;
      this.#card.hidden = false;
      this.reposition();
    }
    this._test.count(defenderIdx, amount, flags);
    this._rebuild();
  }

  _rebuild(): void {
    const hasLeft = GZM.map && GZM.map.mapIdx !== this.#mapIdx;
    // Both results are dropped together, so a later test doesn't show a "Last" line from before. A
    // map that isn't there at the moment doesn't count as having left.
    if (hasLeft || (this._test?.sinceEnd ?? 0) >= TD_HIDE_MS) this._test = this._lastResult = null;
    const [test, last] = [this._test, this._lastResult];
    this.#card.hidden = !test;
    if (!test) return;
    this.#card.classList.toggle('td-done', test.done);
    this.write('.td-title', `Training Dummy Lv ${test.level}`);
    this.write('.td-clock', clockText(test));
    this.write('.td-dps', figure(test.dps));
    this.write('.td-info', countsText(test));
    this.find('.td-fill').style.width = `${Math.round((100 * test.elapsed) / TD_TEST_MS)}%`;
    this.find('.td-last').hidden = !last;
    if (last) this.write('.td-last', `Last: ${figure(last.dps)} DPS (Lv ${last.level})`);
  }
}

function clockText({ done, sinceEnd }: DamageTest): string {
  // A sinceEnd of -2340 means 2.34 seconds remain and reads "2.3s". The switch to "Hit to retry"
  // uses the same limit as _hit, so the text appears just when a blow would start a new test.
  if (!done) return `${(-sinceEnd / 1000).toFixed(1)}s`;
  return sinceEnd < TD_REARM_MS ? 'RESULT' : 'Hit to retry';
}

function countsText({ total, hits, crits, misses }: DamageTest): string {
  // Hits are named even when there are none; crits and misses only once there are some.
  const parts = [`Total ${figure(total)}`, counted(hits, 'hit')];
  if (crits) parts.push(`${crits} crit`);
  if (misses) parts.push(`${misses} miss`);
  return parts.join('  ·  ');
}

declare global {
  interface UI {
    TrainingDummyHudDialog: typeof TrainingDummyHudDialog;
    trainingDummyHudDialog: () => TrainingDummyHudDialog;
  }
}
ui.TrainingDummyHudDialog = TrainingDummyHudDialog;
ui.trainingDummyHudDialog = () => new TrainingDummyHudDialog();
