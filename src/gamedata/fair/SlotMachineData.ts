import type { ZoneEvents } from '../../helpers/dispatch/types';
import { SLOT_PAY, SLOT_RESULT } from '../../net/packets/game/fair/slotMachine';
import { RevealingGame } from './RevealingGame';

export type SlotSymbol = ZoneEvents['slotmachine_state']['symbols'][number];
export type SlotResult = ZoneEvents['slotmachine_result'];
export type SlotReward = SlotResult['reward'][number];

/** How long a pull waits for its answer before the lever is free again. */
export const PULL_PATIENCE_MS = 10_000;
const REELS = 3;
const NONCE_BASES = 2 ** 31 - 2 ** 16;

const REFUSALS: Record<number, string> = {
  [SLOT_RESULT.POOR_RP]: 'Not enough Reward Points for a spin.',
  [SLOT_RESULT.POOR_DIAMOND]: 'Not enough Diamonds for a spin.',
  [SLOT_RESULT.NO_ROOM]: 'Your bag is too full -- nothing was charged.',
  [SLOT_RESULT.OFF]: 'The slot machine is not running right now.',
  [SLOT_RESULT.BUSY]: 'Slow down -- one spin at a time.',
  [SLOT_RESULT.BAD_PAYMENT]: 'That payment method is not available.',
};

/** The server's slot machine. Emits `result` with each answer to a pull, and `changed` after that and any other news. */
export class _SlotMachine extends RevealingGame<SlotResult> {
  readonly PAY = SLOT_PAY;
  readonly RESULT = SLOT_RESULT;

  loaded = false;
  reelCount = REELS;
  symbols: SlotSymbol[] = [];
  /** 0 for a currency that isn't taken. */
  rpCost = 0;
  diamondCost = 0;
  normalReward = 2;
  jackpotReward = 10;
  rewardPoints = 0;
  diamonds = 0;
  /** A pull waits for its answer. */
  pending = false;
  /** The number of the last pull, under which the server remembers its answer. */
  nonce = 0;

  /** Starts anywhere, so that two pages of one player don't count alike. */
  #lastNonce = Math.floor(Math.random() * NONCE_BASES);
  #isUnanswered = false;
  #wasSentAgain = false;
  #patience?: ReturnType<typeof setTimeout>;

  setState(state: ZoneEvents['slotmachine_state']): void {
    const { symbols, rpCost, diamondCost, normalReward, jackpotReward, rewardPoints, diamonds } = state;
    Object.assign(this, { symbols, rpCost, diamondCost, normalReward, jackpotReward, rewardPoints, diamonds });
    this.reelCount = state.reelCount || REELS;
    this.loaded = true;
    this.emit('changed');
  }

  setResult(answer: SlotResult): void {
    clearTimeout(this.#patience);
    this.pending = this.#isUnanswered = false;
    // The server doesn't remember a refusal, so the second try may yet be charged and won.
    if (answer.result !== SLOT_RESULT.OK) this.#wasSentAgain = false;
    this.rewardPoints = answer.rewardPoints;
    this.diamonds = answer.diamonds;
    this.emit('result', answer);
    this.emit('changed');
  }

  /** Never 0, which would switch the server's protection off. */
  nextNonce(): number {
    this.#lastNonce = (this.#lastNonce + 1) >>> 0;
    return this.#lastNonce || 1;
  }

  /** The number to send. After a pull that was never answered it is the same again, which the server charges once. */
  beginPull(): number {
    this.#wasSentAgain = this.#isUnanswered;
    if (!this.#wasSentAgain) this.nonce = this.nextNonce();
    this.pending = this.#isUnanswered = true;
    this.#patience = setTimeout(() => {
      this.stopWaiting();
      netGame?.slotMachineRequestState();
    }, PULL_PATIENCE_MS);
    return this.nonce;
  }

  /** Frees the lever without an answer. */
  stopWaiting(): void {
    clearTimeout(this.#patience);
    this.pending = false;
    this.emit('changed');
  }

  /** A pull that was sent twice may be answered twice. An answer that comes now has been shown already. */
  expectsOnlyEcho(): boolean {
    return this.#wasSentAgain && !this.#isUnanswered;
  }

  isAvailable(): boolean {
    return this.symbols.length > 0 && (this.rpCost > 0 || this.diamondCost > 0);
  }

  canAfford(payment: number): boolean {
    if (payment === SLOT_PAY.RP) return this.rpCost > 0 && this.rewardPoints >= this.rpCost;
    return payment === SLOT_PAY.DIAMOND && this.diamondCost > 0 && this.diamonds >= this.diamondCost;
  }

  symbolAt(index: number): SlotSymbol | null {
    return this.symbols.find((symbol) => symbol.index === index) ?? null;
  }

  chanceText(symbol?: SlotSymbol | null): string {
    if (!symbol?.weightTotal) return '';
    const percent = (symbol.weight / symbol.weightTotal) * 100;
    return `${percent > 0 && percent < 0.1 ? percent.toFixed(2) : Math.round(percent * 10) / 10}%`;
  }

  rewardText({ itemType, itemNo, quantity }: SlotReward): string {
    const symbol = this.symbols.find((each) => each.itemType === itemType && each.itemNo === itemNo);
    return `${quantity}x ${symbol?.label ?? `item ${itemNo}`}`;
  }

  resultText(code: number): string {
    return REFUSALS[code] ?? 'The slot machine could not take that spin.';
  }
}

declare global {
  var SlotMachineData: _SlotMachine;
}
globalThis.SlotMachineData = new _SlotMachine();
