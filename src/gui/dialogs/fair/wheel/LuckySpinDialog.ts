/*
 * Runs the prize wheel's window from the click to the result card. `#ask` locks the window and
 * sends the request, `#onResult` turns the wheel to the granted slot, and `#reveal` shows the card
 * once the wheel stands. Two states block a second spin: the unanswered request and the turning
 * wheel. Status line and buttons are derived from these and from `LuckySpinData` on each repaint
 * and once a second.
 */
import './luckyspin.css';
import '#src/gamedata/fair/LuckySpinData';
import { arpeggio, Synthesiser, type Tone } from '#src/audio/Synthesiser';
import type { WheelPrize } from '#src/gamedata/fair/LuckySpinData';
import type { ZoneEvents } from '#src/helpers/dispatch/types';
import { wantsReducedMotion } from '#src/platform/wantsReducedMotion';
import { ChanceDialog } from '../ChanceDialog';
import { CONFETTI_MS, confetti } from './confetti';
import { Wheel } from './Wheel';
import { prizeIcon, prizeLine } from './wheelCards';

ui.loadTemplateFile('luckyspin');

/** How long a spin waits for its answer before the server is asked how things stand. */
export const SPIN_PATIENCE_MS = 10_000;
/**
 * Each name is the end of a `state-` class, and the list is also the type that `#status` returns.
 * `#showStatus` toggles them all, so one is on at a time.
 */
const STATES = ['loading', 'offline', 'spinning', 'pending', 'cooldown', 'ready'] as const;

const TICK: Tone[] = [{ hz: 1150, length: 0.045, peak: 0.06, rise: 0, wave: 'square' }];
const CHIME = arpeggio([784, 1046.5], 0.11, { length: 0.42, peak: 0.14 });
const THUD = arpeggio([466.16, 349.23], 0.13, { length: 0.38, peak: 0.085, rise: 0.03 });

/** The prize wheel. A click only asks: the wheel turns once the server has granted a prize, and to that prize. */
export class LuckySpinDialog extends ChanceDialog {
  readonly #sounds = new Synthesiser();
  /**
   * Fields are set up after `super` returns, so the template's elements can be looked up here.
   */
  readonly #wheel = new Wheel(this.find('.lspin-disc'), () => this.#sounds.play(TICK));
  readonly #buy = ui.button(this, '.lspin-buy')!;
  /**
   * Kept apart from `#patience`, so that clearing the confetti does not cancel the wait for an
   * answer.
   */
  readonly #celebration = this.timers();
  readonly #patience = this.timers();
  /** Unlike the model's `pending`, this outlasts a state that was on its way already when the player clicked. */
  #awaitsAnswer = false;

  constructor() {
    super('luckyspin');
    // The rule is tested again at the click, because the button may have been painted up to a
    // second earlier.
    ui.button(this, '.lspin-spin')!.on('clicked', () => LuckySpinData.canSpin() && this.#ask('luckySpin'));
    this.#buy.on('clicked', () => LuckySpinData.canBuySpin() && this.#ask('luckySpinPaid'));
    this.listen(LuckySpinData, 'changed', () => this.#repaint());
    this.listen(LuckySpinData, 'result', (answer) => this.#onResult(answer));
    // The cooldown runs down without any event, so the status is written again each second.
    this.every(1000, () => this.#showStatus());
    // Stopping the wheel cancels its next frame, so `#reveal` cannot run on a closed window. The
    // reveal has to be ended here too, because a spin cut short never gets to do it.
    this.atEnd(() => {
      this.#wheel.stop();
      this.#sounds.close();
      LuckySpinData.endReveal();
      // The next window asks how things stand, and sells nothing before it knows.
      if (this.#awaitsAnswer) LuckySpinData.pending = true;
    });
    this.#repaint();
    netGame?.luckySpinRequestState();
    this.center();
  }

  get #isBusy(): boolean {
    return this.#wheel.isTurning || this.#awaitsAnswer;
  }

  #repaint(): void {
    const count = LuckySpinData.prizes.length;
    this.write('.lspin-sub', `One free spin ${LuckySpinData.cooldownText()}, per account`);
    this.write('.lspin-count', `${count || 'No'} ${count === 1 ? 'prize' : 'prizes'} in rotation`);
    // During a turn the wheel ignores this; `#reveal` draws the layout again afterwards.
    this.#wheel.draw(LuckySpinData.wheelLayout());
    this.#showStatus();
  }

  #showStatus(): void {
    const [state, line] = this.#status();
    this.write('.lspin-status', line);
    for (const each of STATES) this._element.classList.toggle(`state-${each}`, each === state);
    const isFree = LuckySpinData.canSpin() && !this.#isBusy;
    this.offer('.lspin-spin', isFree);
    this.find('.lspin-spin').classList.toggle('ready', isFree);

    this.find('.lspin-buy-row').hidden = !LuckySpinData.sellsSpins();
    this.#buy.text(`Extra spin  ${LuckySpinData.diamondCost} ◆`);
    this.offer('.lspin-buy', LuckySpinData.canBuySpin() && !this.#isBusy);
    this.write('.lspin-buy-note', allowanceText(LuckySpinData.paidRemaining));
  }

  #status(): [state: (typeof STATES)[number], line: string] {
    // The first match wins, so a turning wheel hides both the pending request and the cooldown.
    if (!LuckySpinData.loaded) return ['loading', 'Loading...'];
    if (!LuckySpinData.hasWheel()) return ['offline', 'The wheel is not running right now.'];
    if (this.#wheel.isTurning) return ['spinning', 'Spinning...'];
    if (LuckySpinData.pending || this.#awaitsAnswer) return ['pending', 'Asking the server...'];
    // Rounded up, so `ready` appears only when no second is left: 1 second reads `1m`, and 5400
    // seconds make 90 minutes, which read `1h 30m`.
    const minutes = Math.ceil(LuckySpinData.secondsToNext() / 60);
    if (minutes === 0) return ['ready', 'You have a free spin waiting!'];
    const wait = minutes < 60 ? `${minutes}m` : `${Math.floor(minutes / 60)}h ${minutes % 60}m`;
    return ['cooldown', `Next free spin in ${wait}`];
  }

  #ask(request: 'luckySpin' | 'luckySpinPaid'): void {
    if (!netGame || this.#isBusy) return;
    this.#clearResult();
    // Browsers let a page start sound only after a user's gesture, and this still runs within the
    // click.
    this.#sounds.wake();
    // Flag and timer are set before the request goes out, so the answer finds both to clear.
    this.#awaitsAnswer = true;
    this.#patience.after(SPIN_PATIENCE_MS, () => this.#askHowThingsStand());
    LuckySpinData.setPending(true);
    netGame[request]();
  }

  /** The server answers in order: once this state is here, no answer to the spin can follow. */
  #askHowThingsStand(): void {
    this.#awaitsAnswer = false;
    // The status line goes on reading `Asking the server...`, now because of the model and no
    // longer because of the flag.
    LuckySpinData.setPending(true);
    netGame?.luckySpinRequestState();
  }

  #onResult(answer: ZoneEvents['luckyspin_result']): void {
    // Cleared before the answer is judged, so a refusal unlocks the window as well. A refusal then
    // ends here, without a turn or a card.
    this.#awaitsAnswer = false;
    this.#patience.clear();
    if (answer.result !== LuckySpinData.RESULT.OK) return;
    this.#clearResult();
    // Must come before `spinTo`: with reduced motion the wheel calls back at once, and `endReveal`
    // would otherwise run before the reveal had begun.
    LuckySpinData.beginReveal();
    this.#wheel.spinTo(answer.slot, () => this.#reveal(answer));
  }

  #reveal(won: ZoneEvents['luckyspin_result']): void {
    // On a wheel that was changed meanwhile, the slot may be another prize's.
    if (!this.#wheel.draw(LuckySpinData.wheelLayout())) this.#wheel.markWinner(won.slot);
    const isBlank = LuckySpinData.isNothing(won);
    this.#showCard(won, isBlank);
    this.#sounds.play(isBlank ? THUD : CHIME);
    if (!isBlank && !wantsReducedMotion()) this.#celebrate();
    this.#showStatus();
    // A repaint after this keeps the winner's mark, because `draw` ignores a layout that has not
    // changed.
    LuckySpinData.endReveal();
  }

  #showCard(won: WheelPrize, isBlank: boolean): void {
    const card = this.find('.lspin-result');
    card.hidden = false;
    card.classList.toggle('nothing', isBlank);
    this.find('.lspin-result-picture').replaceChildren(prizeIcon(won, 'lspin-result-icon'));
    this.write('.lspin-result-title', isBlank ? 'No luck this time' : 'You won');
    this.write('.lspin-result-prize', prizeLine(won));
  }

  #clearResult(): void {
    this.find('.lspin-result').hidden = true;
    // No slot equals null, so the wedges all get their usual colours back.
    this.#wheel.markWinner(null);
    this.#clearCelebration();
  }

  #celebrate(): void {
    this.find('.lspin-confetti').replaceChildren(...confetti());
    this.find('.lspin-stage').classList.add('celebrating');
    this.#celebration.after(CONFETTI_MS, () => this.#clearCelebration());
  }

  #clearCelebration(): void {
    // The timer goes too; left running, it could cut short the next celebration.
    this.#celebration.clear();
    this.find('.lspin-confetti').replaceChildren();
    this.find('.lspin-stage').classList.remove('celebrating');
  }
}

function allowanceText(left: number): string {
  // The unlimited value is a marker and not a count, so it is tested before the number is read as
  // one.
  if (left === LuckySpinData.PAID_UNLIMITED) return 'Spin as often as you like';
  return left > 0 ? `${left} left today` : 'No more extra spins today';
}

declare global {
  interface UI {
    LuckySpinDialog: typeof LuckySpinDialog;
    luckySpinDialog: () => LuckySpinDialog;
  }
}
ui.LuckySpinDialog = LuckySpinDialog;
ui.luckySpinDialog = () => ui.openOnce(LuckySpinDialog);
