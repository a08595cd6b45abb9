import type { ZoneEvents } from '../../helpers/dispatch/types';
import { LOTTO_RESULT } from '../../net/packets/game/fair/lotto';
import { EventEmitter } from '../../util/EventEmitter';
import { secondsRemaining } from './secondsRemaining';

/** Only for a plausible grid until the server has told its rules. */
const DEFAULT_MAX_NUMBER = 30;
const DEFAULT_PICKS = 6;

const withoutBlanks = (numbers: number[]) => numbers.filter((number) => number > 0);

/** The server's lottery. Emits `changed`, `result` for each answer to a purchase, and `draw` once for each draw. */
export class _LottoData extends EventEmitter<{
  changed: [];
  draw: [ZoneEvents['lotto_draw']];
  result: [Pick<ZoneEvents['lotto_result'], 'result' | 'ticket'>];
}> {
  readonly RESULT = LOTTO_RESULT;

  loaded = false;
  /** A round is open for tickets. */
  active = false;
  type = 1;
  maxNumber = DEFAULT_MAX_NUMBER;
  picks = DEFAULT_PICKS;
  cost = 0;
  jackpot = 0;
  jackpotCap = 0;
  /** 0 for a round that is drawn by hand. */
  secondsLeft = 0;
  secondsAt = 0;
  ticket: number[] = [];
  lastDraw: number[] = [];
  /** The ticket that met `lastDraw`. Only the client remembers it. */
  drawnTicket: number[] = [];
  /** Of the pot, by the count of right numbers. */
  prizePct: number[] = [];

  updateState(state: ZoneEvents['lotto_state']): void {
    const { active, type, cost, jackpot, jackpotCap, secondsLeft, prizePct } = state;
    Object.assign(this, { active, type, cost, jackpot, jackpotCap, secondsLeft, prizePct });
    this.maxNumber = state.maxNumber || DEFAULT_MAX_NUMBER;
    this.picks = state.picks || DEFAULT_PICKS;
    this.secondsAt = Date.now();
    this.ticket = withoutBlanks(state.ticket);
    this.lastDraw = state.hasDraw ? state.draw : [];
    this.loaded = true;
    this.emit('changed');
  }

  applyDraw(outcome: ZoneEvents['lotto_draw']): void {
    // A draw has six places even where a ticket has fewer.
    this.lastDraw = withoutBlanks(outcome.draw);
    this.drawnTicket = this.ticket;
    this.ticket = [];
    this.active = false;
    this.emit('draw', { ...outcome, draw: this.lastDraw });
    this.emit('changed');
  }

  applyResult({ result, ticket }: ZoneEvents['lotto_result']): void {
    this.emit('result', { result, ticket: withoutBlanks(ticket) });
  }

  /** The next character neither holds this one's ticket nor had its hits. */
  forgetTickets(): void {
    this.ticket = [];
    this.drawnTicket = [];
  }

  hasTicket(): boolean {
    return this.ticket.length > 0;
  }

  hasDeadline(): boolean {
    return this.secondsLeft > 0;
  }

  secondsToDraw(): number {
    return secondsRemaining(this.secondsLeft, this.secondsAt);
  }

  prizeFor(matches: number): number {
    return Math.floor((this.jackpot * (this.prizePct[matches] ?? 0)) / 100);
  }

  matchesIn(ticket: number[] = [], draw: number[] = []): number {
    return ticket.filter((number) => draw.includes(number)).length;
  }

  resultText(code: number): string {
    const texts: Record<number, string> = {
      [LOTTO_RESULT.OK]: 'You are entered!',
      [LOTTO_RESULT.NO_ROUND]: 'There is no lottery running right now.',
      [LOTTO_RESULT.POOR]: `You need ${this.cost.toLocaleString()} zivev to buy a ticket.`,
      [LOTTO_RESULT.HAVE_TICKET]: 'You already have a ticket for this round.',
      [LOTTO_RESULT.BAD_NUMBERS]: `Pick ${this.picks} different numbers.`,
    };
    return texts[code] ?? 'The lottery is not available right now.';
  }
}

declare global {
  var LottoData: _LottoData;
}
globalThis.LottoData = new _LottoData();
