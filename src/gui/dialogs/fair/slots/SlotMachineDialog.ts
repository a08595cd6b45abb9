/*
 * Runs the slot machine's window, from choosing a currency to showing the win. #pull() registers
 * the pull with SlotMachineData and sends it, #onResult() sets the reels going once the lever is
 * down, and #reveal() frees the controls and starts the celebration. beginReveal() and endReveal()
 * bracket the time in which the reels run, and must both be called even if the window closes in
 * between. While a pull is pending or the reels run, the controls are locked.
 */
import './slotmachine.css';
import '#src/gamedata/fair/SlotMachineData';
import './slotshow.css';
import { Synthesiser } from '#src/audio/Synthesiser';
import type { SlotResult } from '#src/gamedata/fair/SlotMachineData';
import { SLOT_PAY, SLOT_RESULT } from '#src/net/packets/game/fair/slotMachine';
import { setText } from '#src/platform/dom';
import { replayAnimation } from '#src/platform/replayAnimation';
import { readStored, store } from '#src/platform/storage';
import { ChanceDialog } from '../ChanceDialog';
import { Celebration } from './Celebration';
import { layOutStage } from './layOutStage';
import { Reels } from './Reels';
import { SLOT_SOUNDS } from './SLOT_SOUNDS';

ui.loadTemplateFile('slotmachine');

const PAY_STORAGE_KEY = 'slotmachine.payment';
/** From the pull: the lever is at the bottom, the plate is up again, the lever is. */
const LEVER_DOWN_MS = 260;
const PRESSED_MS = 420;
const PULLED_MS = 900;

/**
 * What the dialog needs to know of a currency: price names the field of SlotMachineData with the
 * cost, and poor is the result whose text explains a lack of funds.
 */
const POINTS = {
  pay: SLOT_PAY.RP,
  chip: '.slot-pay-rp',
  price: 'rpCost',
  unit: 'RP',
  poor: SLOT_RESULT.POOR_RP,
} as const;
const DIAMONDS = {
  pay: SLOT_PAY.DIAMOND,
  chip: '.slot-pay-dp',
  price: 'diamondCost',
  unit: '◆',
  poor: SLOT_RESULT.POOR_DIAMOND,
} as const;
type Currency = typeof POINTS | typeof DIAMONDS;

/**
 * A price of zero means that the machine does not take this currency.
 */
const isTaken = ({ price }: Currency) => SlotMachineData[price] > 0;
const priceText = ({ price, unit }: Currency) => `${SlotMachineData[price]} ${unit}`;

/** The slot machine. A pull only asks: the reels run once the server has paid, and to what it paid for. */
export class SlotMachineDialog extends ChanceDialog {
  /**
   * Field initialisers run in order, after the parent's constructor. The reels and the celebration
   * therefore have to come after the stage and the sounds they are given.
   */
  readonly #stage = this.find('.slot-stage');
  readonly #sounds = new Synthesiser();
  readonly #reels = new Reels(this.#stage, this.#sounds);
  readonly #celebration = new Celebration(this.#stage, this.#sounds);
  readonly #timers = this.timers();
  /**
   * Anything but the stored value for diamonds, including nothing stored, starts with points.
   */
  #chosen: Currency = readStored(PAY_STORAGE_KEY) === String(DIAMONDS.pay) ? DIAMONDS : POINTS;
  /** From the answer until the last reel stands. */
  #isRunning = false;
  /**
   * On the clock of performance.now(): the earliest moment at which the reels may start.
   */
  #leverDownAt = 0;

  constructor() {
    super('slotmachine');
    layOutStage(this.#stage);
    for (const hit of ['.slot-spin-hit', '.slot-lever-hit']) this.listen(this.find(hit), 'click', () => this.#pull());
    for (const currency of [POINTS, DIAMONDS])
      ui.button(this, currency.chip)!.on('clicked', () => this.#choose(currency));
    this.listen(SlotMachineData, 'changed', () => this.#repaint());
    this.listen(SlotMachineData, 'result', (answer) => this.#onResult(answer));
    // A window closed during a run gets no #reveal() any more, so the reveal is ended here, and
    // the frames and timers are stopped before they can touch the closed stage.
    this.atEnd(() => {
      this.#reels.stop();
      this.#celebration.clear();
      this.#sounds.close();
      SlotMachineData.endReveal();
    });
    // Paints with what is at hand, without waiting for the state requested next.
    this.#repaint();
    netGame?.slotMachineRequestState();
    this.center();
  }

  get #isBusy(): boolean {
    return this.#isRunning || SlotMachineData.pending;
  }

  /** The chosen one, if the machine takes it. */
  get #currency(): Currency {
    // Tries the player's choice, then points, and ends at diamonds even if neither has a price.
    // #chosen itself is not changed, so the choice returns once the machine takes it again.
    return [this.#chosen, POINTS].find(isTaken) ?? DIAMONDS;
  }

  #repaint(): void {
    // New strips in the middle of a run would change the length that the goals were worked out
    // from.
    if (!this.#isRunning) this.#reels.build(SlotMachineData.symbols);
    this.#showControls();
  }

  #showControls(): void {
    const { loaded, rewardPoints, diamonds } = SlotMachineData;
    const [currency, isBusy, isOn] = [this.#currency, this.#isBusy, SlotMachineData.isAvailable()];
    for (const each of [POINTS, DIAMONDS]) this.#showChip(each);
    this.write('.slot-bal-rp', `RP ${rewardPoints.toLocaleString()}`);
    this.write('.slot-bal-dp', `◆ ${diamonds.toLocaleString()}`);
    this.write('.slot-cost-tag', isOn ? priceText(currency) : '');
    this.write('.slot-status', this.#statusLine());
    this.find('.slot-cost-tag').classList.toggle('diamond', currency === DIAMONDS);
    this.find('.slot-chase').classList.toggle('fast', isBusy);
    const marks = this._element.classList;
    marks.toggle('state-ready', isOn && !isBusy && SlotMachineData.canAfford(currency.pay));
    marks.toggle('state-busy', isBusy);
    // Waits for the first state, or a window that is still loading would look switched off.
    marks.toggle('state-off', loaded && !isOn);
  }

  #showChip(currency: Currency): void {
    const chip = this.find(currency.chip);
    chip.hidden = !isTaken(currency);
    setText(chip.firstElementChild!, priceText(currency));
    chip.classList.toggle('selected', currency === this.#currency);
    chip.classList.toggle('poor', !SlotMachineData.canAfford(currency.pay));
    chip.classList.toggle('locked', this.#isBusy);
  }

  /**
   * The first case that holds wins. Busy comes before the funds, so a player whose last points
   * went into this pull reads 'Good luck!' and no complaint.
   */
  #statusLine(): string {
    const { pay, poor } = this.#currency;
    if (!SlotMachineData.loaded) return 'Loading...';
    if (!SlotMachineData.isAvailable()) return SlotMachineData.resultText(SLOT_RESULT.OFF);
    if (this.#isBusy) return 'Good luck!';
    if (!SlotMachineData.canAfford(pay)) return SlotMachineData.resultText(poor);
    return 'Pull the lever or press SPIN -- match all three for the jackpot!';
  }

  #choose(currency: Currency): void {
    if (this.#isBusy) return;
    this.#chosen = currency;
    // Stored as a string of the pay value, which is what the initialiser of #chosen compares with.
    store(PAY_STORAGE_KEY, String(currency.pay));
    this.#showControls();
  }

  #pull(): void {
    if (!netGame || this.#isBusy || !SlotMachineData.isAvailable()) return;
    const { pay, poor } = this.#currency;
    // A pull that cannot be paid is refused on this side: no lever, no request, only the message
    // and the shaken plate.
    if (!SlotMachineData.canAfford(pay)) {
      GCM.error(`[Slot Machine] ${SlotMachineData.resultText(poor)}`);
      replayAnimation(this.find('.slot-spin-plate'), 'denied');
      return;
    }
    // The old show ends before the lever moves, so its marks and coins do not hang over the new
    // spin.
    this.#celebration.clear();
    this.#throwLever();
    netGame.slotMachineSpin(pay, SlotMachineData.beginPull());
    // Comes after beginPull(), so that the controls are drawn with the pull under way.
    this.#showControls();
  }

  #throwLever(): void {
    const [plate, lever] = [this.find('.slot-spin-plate'), this.find('.slot-lever')];
    this.#leverDownAt = performance.now() + LEVER_DOWN_MS;
    // Otherwise a timer left from the last throw could cut this one short. With reduced motion the
    // reels stand after 240 ms, so a new pull can come before the lever's 900 ms are over.
    this.#timers.clear();
    plate.classList.remove('denied');
    replayAnimation(plate, 'pressed');
    replayAnimation(lever, 'pulled');
    this.#timers.after(PRESSED_MS, () => plate.classList.remove('pressed'));
    this.#timers.after(PULLED_MS, () => lever.classList.remove('pulled'));
    this.#sounds.play(SLOT_SOUNDS.lever);
  }

  #onResult(answer: SlotResult): void {
    // Only a paid spin has reels to show; other answers leave the stage as it is.
    if (answer.result !== SLOT_RESULT.OK) return;
    SlotMachineData.beginReveal();
    // Set before the wait for the lever, so that a change arriving meanwhile does not rebuild the
    // strips.
    this.#isRunning = true;
    // Waits for what is left of the lever's way down: an answer after 100 ms is held for another
    // 160, one after 300 ms not at all.
    this.#timers.after(Math.max(0, this.#leverDownAt - performance.now()), () => {
      this.#reels.stop();
      this.#reels.run(answer.reels, () => this.#reveal(answer));
    });
  }

  /** A strip that has changed meanwhile waits for the next news: for now the reels show what was won. */
  #reveal(won: SlotResult): void {
    // Has to fall before #showControls(), which reads it through #isBusy and would draw the
    // controls locked.
    this.#isRunning = false;
    SlotMachineData.endReveal();
    this.#showControls();
    this.#celebration.start(won);
  }
}

declare global {
  interface UI {
    SlotMachineDialog: typeof SlotMachineDialog;
    slotMachineDialog: () => SlotMachineDialog;
  }
}
ui.SlotMachineDialog = SlotMachineDialog;
ui.slotMachineDialog = () => ui.openOnce(SlotMachineDialog);
