/*
 * Shows the running duel as a banner and flashes its result. The texts are read from the global
 * Duel model at each paint, so the dialog holds no state of the duel itself, while the outcome
 * arrives separately through the model's `result` event.
 */
import type { DuelResult } from '#src/gamedata/arena/Duel';
import { DUEL_END, DUEL_OUTCOME, DUEL_PHASE } from '#src/net/packets/game/arena/duel';
import { EventBanner } from '../events/EventBanner';

ui.loadTemplateFile('duel');

const { PREPARE, COUNTDOWN, BATTLE } = DUEL_PHASE;
const OUTCOME_MS = 2600;

/** The opponent, the pot and the clock of the player's duel; in big letters its start and its outcome. */
export class DuelDialog extends EventBanner {
  constructor() {
    super('duel', Duel, {
      prefix: 'duel',
      countdown: COUNTDOWN,
      fight: BATTLE,
      accents: { [PREPARE]: 'duel-prepare', [COUNTDOWN]: 'duel-countdown-phase', [BATTLE]: 'duel-battle' },
    });
    this.listen(Duel, 'result', (result) => this._onDuelResult(result));
    this.start();
  }

  protected override paint(): void {
    const [word, detail] = this._phaseText();
    this.write('.name', `vs ${Duel.opponentName || 'opponent'}`);
    this.write('.phase', word);
    this.write('.detail', detail);
  }

  protected override canBeUrgent(): boolean {
    return Duel.isFighting();
  }

  /**
   * Both players stake the same, so the pot is twice the stake: 500 each makes 1000. Any phase
   * that is neither the fight nor the countdown reads GET READY.
   */
  _phaseText(): [word: string, detail: string] {
    const pot = Duel.formatRuridu(2 * Duel.stake);
    if (Duel.isFighting()) return ['FIGHT', `Draw at 0:00 -- ${pot}z on the line`];
    return [Duel.phase === COUNTDOWN ? 'STARTING' : 'GET READY', `Winner takes ${pot}z`];
  }

  /**
   * The reason counts only when the player has neither won nor lost. An ending that isn't a draw
   * either, has nothing to announce and just hides the layer.
   */
  _onDuelResult({ outcome, reason }: DuelResult): void {
    if (outcome === DUEL_OUTCOME.WON) this.layer.flash('YOU WIN', 'duel-result-win', OUTCOME_MS);
    else if (outcome === DUEL_OUTCOME.LOST) this.layer.flash('DEFEAT', 'duel-result-lose', OUTCOME_MS);
    else if (reason === DUEL_END.DRAW) this.layer.flash('DRAW', 'duel-result-draw', OUTCOME_MS);
    else this.layer.hide();
  }
}

declare global {
  interface UI {
    DuelDialog: typeof DuelDialog;
    duelDialog: () => DuelDialog;
  }
}
ui.DuelDialog = DuelDialog;
ui.duelDialog = () => new DuelDialog();
