/*
 * Asks the player to accept or decline a match that has been found, and shows how many have
 * accepted and the time left. #update() redraws all of it from the model, on each ready_changed
 * and every 200 ms. An answer goes to the server through #answer() once; a decline closes the
 * dialog, while an accept leaves it open until ready_closed brings the outcome.
 */
import './kotdwindows.css';
import { CATEGORY_FFA, CHAT_TAG, categoryFighters, categoryName, EVENT_NAME } from '#src/gamedata/arena/throneTexts';
import { Dialog } from '#src/gui/widgets/Dialog';
import { READY_OUTCOME } from '#src/net/packets/game/arena/kingOfTheDragon';
import { wholeSeconds } from './kotdLines';

ui.loadTemplateFile('kotdready');

const TICK_MS = 200;
/** So long after the deadline the server is asked what has become of the check, and again after as long. */
const OVERDUE_MS = 3000;
const OUTCOME_LINES: Readonly<Record<number, string>> = {
  [READY_OUTCOME.MATCH]: 'Everyone accepted -- to the Dragon Arena!',
  [READY_OUTCOME.REQUEUED]: 'Not everyone accepted -- you keep your place in the queue.',
  [READY_OUTCOME.REMOVED]: 'You left the queue.',
};

/** A match has been found: accept or decline before the server's deadline. */
export class KotdReadyDialog extends Dialog {
  override isQuestion = true;
  /** No further click counts. */
  _answered = false;
  /**
   * Time left when the dialog opened, the measure of a full bar; at least 1, so that #update()
   * does not divide by zero.
   */
  readonly _total = Math.max(1, (KingOfTheDragon.ready?.deadline ?? 0) - Date.now());
  #hasAccepted = false;
  #askedAt = 0;

  constructor(onClosed?: () => void) {
    super('kotdready');
    ui.button(this, '.accept')!.on('clicked', () => this.#answer(true));
    ui.button(this, '.decline')!.on('clicked', () => this.#answer(false));
    this.listen(KingOfTheDragon, 'ready_changed', () => this.#update());
    this.listen(KingOfTheDragon, 'ready_closed', (outcome) => {
      if (outcome in OUTCOME_LINES) GCM.system(`${CHAT_TAG} ${OUTCOME_LINES[outcome]}`);
      this.close();
    });
    this.every(TICK_MS, () => this.#update());
    if (onClosed) this.atEnd(onClosed);
    this.#update();
    this.center();
  }

  /** A no as well, unless the player has answered. */
  override dismiss(): boolean {
    // Once the player has answered, or the time is up, closing sends no decline.
    if (this._answered) return super.dismiss();
    this.#answer(false);
    return true;
  }

  /** With two screens a yes is a no, so that the other three need not wait. */
  #answer(isYes: boolean): void {
    if (this._answered) return;
    this._answered = true;
    // refuseEvent is asked only for a yes, as a no ends the && at once.
    this.#hasAccepted = isYes && !DualClient.refuseEvent(EVENT_NAME);
    if (this.#hasAccepted) {
      netGame?.kotdAccept();
      this.#update();
    } else {
      netGame?.kotdDecline();
      this.close();
    }
  }

  #update(): void {
    const { ready, queue } = KingOfTheDragon;
    if (!ready) return;
    const now = Date.now();
    const left = Math.max(0, ready.deadline - now);
    // The local flag covers the time until the server's youAccepted arrives.
    const isAccepted = ready.youAccepted || this.#hasAccepted;
    const bracket = queue.category === CATEGORY_FFA ? '' : ` (${categoryName(queue.category)})`;
    const question = `Four ${categoryFighters(queue.category)} are ready to fight for the Dragon Throne${bracket}. Accept within ${wholeSeconds(left)} seconds!`;
    // Stays set once true, so reaching the deadline locks both buttons for good.
    this._answered ||= isAccepted || left === 0;
    this.write(
      '.intro',
      isAccepted ? 'Accepted -- waiting for the other warriors...' : left ? question : 'Time is up...',
    );
    this.write('.status', `${ready.acceptedCount}/${ready.matchSize} accepted`);
    // Opened with 20,000 ms to go and 5000 left, the bar is 25.0% wide; it is capped at full if
    // the deadline moves later.
    this.find('.fill').style.width = `${(100 * Math.min(1, left / this._total)).toFixed(1)}%`;
    for (const button of ['.accept', '.decline']) this.find(button).classList.toggle('disabled', this._answered);
    // While #askedAt is 0 the deadline counts: the first question goes out 3000 ms after it, the
    // next 3000 ms after that one.
    if (now - Math.max(ready.deadline, this.#askedAt) < OVERDUE_MS) return;
    this.#askedAt = now;
    netGame?.kotdQueueAsk();
  }
}

declare global {
  interface UI {
    KotdReadyDialog: typeof KotdReadyDialog;
  }
}
ui.KotdReadyDialog = KotdReadyDialog;
