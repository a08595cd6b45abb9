import type { ZoneEvents } from '../../helpers/dispatch/types';
import { PAID_UNLIMITED, PRIZE_POINTS, PRIZE_RUZE, WHEEL_RESULT } from '../../net/packets/game/fair/luckySpin';
import { RevealingGame } from './RevealingGame';
import { secondsRemaining } from './secondsRemaining';

export type WheelRow = ZoneEvents['luckyspin_state']['prizes'][number];
export type WheelPrize = Pick<WheelRow, 'itemType' | 'itemNo' | 'quantity' | 'label'>;

/** In degrees, clockwise from the pointer at the top. */
export interface Wedge {
  slot: number;
  prize: WheelRow;
  start: number;
  sweep: number;
  mid: number;
}

/** Degrees that even the rarest prize gets, so that its card can be read. */
const MIN_SWEEP = 15;
const DEFAULT_SLOTS = 8;
const DAY_MINUTES = 24 * 60;

/** The server's prize wheel. Emits `result` with each answer to a spin, and `changed` after that and any other news. */
export class _LuckySpinData extends RevealingGame<ZoneEvents['luckyspin_result']> {
  readonly RESULT = WHEEL_RESULT;
  readonly TYPE_RUZE = PRIZE_RUZE;
  readonly TYPE_POINTS = PRIZE_POINTS;
  readonly PAID_UNLIMITED = PAID_UNLIMITED;

  loaded = false;
  slots = DEFAULT_SLOTS;
  /** None while the wheel is switched off. */
  prizes: WheelRow[] = [];
  /** Until the next free spin. */
  secondsLeft = 0;
  secondsAt = 0;
  cooldownSecs = DAY_MINUTES * 60;
  /** 0 where no extra spins are sold. */
  diamondCost = 0;
  paidRemaining = 0;
  /** A spin is asked for and not answered. */
  pending = false;
  /** The wheel has opened by itself in this stay. */
  greeted = false;
  /** The state was told in this stay; else it may be another account's. */
  isCurrent = false;

  updateState(state: ZoneEvents['luckyspin_state']): void {
    const { prizes, secondsLeft, diamondCost, paidRemaining } = state;
    Object.assign(this, { prizes, secondsLeft, diamondCost, paidRemaining });
    this.slots = state.slots || DEFAULT_SLOTS;
    this.cooldownSecs = state.cooldownSecs || this.cooldownSecs;
    this.secondsAt = Date.now();
    this.loaded = this.isCurrent = true;
    this.setPending(false);
  }

  applyResult(answer: ZoneEvents['luckyspin_result']): void {
    this.pending = false;
    if (answer.secondsLeft) {
      this.secondsLeft = answer.secondsLeft;
      this.secondsAt = Date.now();
    }
    if (answer.paid) this.paidRemaining = answer.paidRemaining;
    this.emit('result', answer);
    this.emit('changed');
  }

  setPending(pending: boolean): void {
    this.pending = pending;
    this.emit('changed');
  }

  secondsToNext(): number {
    return secondsRemaining(this.secondsLeft, this.secondsAt);
  }

  hasWheel(): boolean {
    return this.prizes.length > 0;
  }

  canSpin(): boolean {
    return this.hasWheel() && this.secondsToNext() === 0 && !this.pending;
  }

  sellsSpins(): boolean {
    return this.hasWheel() && this.diamondCost > 0;
  }

  canBuySpin(): boolean {
    return this.sellsSpins() && this.paidRemaining > 0 && !this.pending;
  }

  prizeAt(slot: number): WheelRow | null {
    return this.prizes.find((prize) => prize.slot === slot) ?? null;
  }

  /** Every wedge gets the least sweep, and the rest of the circle by its odds. */
  wheelLayout(): Wedge[] {
    const rows = [...this.prizes].sort((a, b) => a.slot - b.slot);
    const total = rows.reduce((sum, { weight }) => sum + weight, 0);
    const even = 360 / rows.length;
    const least = Math.min(MIN_SWEEP, even);
    const free = 360 - least * rows.length;
    let end = 0;
    return rows.map((prize, i) => {
      const start = end;
      const share = total ? least + (free * prize.weight) / total : even;
      const sweep = i === rows.length - 1 ? 360 - start : share;
      end += sweep;
      return { slot: prize.slot, prize, start, sweep, mid: start + sweep / 2 };
    });
  }

  /** The blank: no amount of either currency. */
  isNothing(prize?: WheelPrize | null): boolean {
    return (prize?.itemType === PRIZE_RUZE || prize?.itemType === PRIZE_POINTS) && !prize.quantity;
  }

  prizeText(prize?: WheelPrize | null): string {
    if (!prize) return 'nothing';
    if (this.isNothing(prize)) return prize.label || 'Try again tomorrow';
    const amount = prize.quantity.toLocaleString();
    if (prize.itemType === PRIZE_RUZE) return `${amount} zivev`;
    if (prize.itemType === PRIZE_POINTS) return `${amount} Reward Points`;
    return prize.label || `${amount}x item #${prize.itemNo}`;
  }

  /** How often a spin is free. */
  cooldownText(): string {
    const minutes = Math.max(1, Math.round(this.cooldownSecs / 60));
    if (minutes >= 2 * DAY_MINUTES) return `every ${Math.round(minutes / DAY_MINUTES)} days`;
    const [hours, rest] = [Math.floor(minutes / 60), minutes % 60];
    if (hours === 0) return minutes === 1 ? 'every minute' : `every ${minutes} minutes`;
    if (rest > 0) return `every ${hours}h ${rest}m`;
    return hours === 1 ? 'every hour' : `every ${hours} hours`;
  }

  resultText(code: number): string {
    const texts: Record<number, string> = {
      [WHEEL_RESULT.OK]: 'You won!',
      [WHEEL_RESULT.COOLDOWN]: 'Your free spin is not ready yet.',
      [WHEEL_RESULT.NO_PRIZES]: 'The wheel has no prizes on it right now.',
      [WHEEL_RESULT.NO_ROOM]: 'Your bag is full -- make room and spin again. Nothing has been used or charged.',
      [WHEEL_RESULT.POOR]: `You need ${this.diamondCost} Diamonds for an extra spin.`,
      [WHEEL_RESULT.PAID_OFF]: 'Extra spins are not for sale right now.',
      [WHEEL_RESULT.PAID_CAP]: 'You have bought all the extra spins you can today.',
    };
    return texts[code] ?? 'The wheel is not available right now.';
  }
}

declare global {
  var LuckySpinData: _LuckySpinData;
}
globalThis.LuckySpinData = new _LuckySpinData();
