import type { ZoneEvents } from '../../helpers/dispatch/types';
import { EventEmitter } from '../../util/EventEmitter';
import { isWithin } from '../../util/isWithin';

type Reply = ZoneEvents['rankings_board'];
export type PrizeBand = NonNullable<Reply['prizes']>[number];
export type RankedRow = Reply['rows'][number];
/** `myRank` is 0 for a viewer who hasn't scored; `at` is when it came. */
export type Board = Omit<Reply, 'prizes'> & { at: number };

/** The server builds its boards no more often. */
const STALE_MS = 300_000;
/** After which a request counts as lost, and may be sent again. */
const LOST_MS = 8000;
const DAY_MS = 86_400_000;
const MONTHS = 'January February March April May June July August September October November December'.split(' ');
/** From where on a score is told in which unit. */
const UNITS = [
  [1e9, 1e9, 'B'],
  [1e6, 1e6, 'M'],
  [1e4, 1e3, 'K'],
] as const;

const slotOf = (board: number, metric: number, view: number) => `${board}:${metric}:${view}`;
/** A season is written as 202608. */
const yearAndMonth = (season: number) => [Math.floor(season / 100), season % 100];

/** The leaderboards that were looked at, the open season and its prizes. It emits `changed`, with a board that came. */
class _Rankings extends EventEmitter<{ changed: [board?: Board] }> {
  readonly boards = new Map<string, Board>();
  /** When each request that awaits its reply was sent. */
  readonly _pending = new Map<string, number>();
  season = 0;
  /** Seconds since 1970. */
  seasonStart = 0;
  /** Best rank first; none until a reply has brought them. */
  prizes: PrizeBand[] | null = null;

  get(board: number, metric: number, view: number): Board | null {
    return this.boards.get(slotOf(board, metric, view)) ?? null;
  }

  /** `force` asks for a board that is still fresh, too. */
  fetch(board: number, metric: number, view: number, force = false): void {
    const slot = slotOf(board, metric, view);
    if (!netGame || isWithin(LOST_MS, this._pending.get(slot) ?? 0)) return;
    if (!force && isWithin(STALE_MS, this.boards.get(slot)?.at ?? 0)) return;
    this._pending.set(slot, Date.now());
    netGame.rankingsFetch(board, metric, view);
  }

  refresh(): void {
    this.boards.clear();
    this.emit('changed');
  }

  updateBoard({ prizes, ...reply }: Reply): void {
    const slot = slotOf(reply.board, reply.metric, reply.view);
    const record = { ...reply, at: Date.now() };
    this._pending.delete(slot);
    this.boards.set(slot, record);
    this.season = reply.season || this.season;
    this.seasonStart = reply.seasonStart || this.seasonStart;
    this.prizes = prizes ?? this.prizes;
    this.emit('changed', record);
  }

  reset(): void {
    this.boards.clear();
    this._pending.clear();
    this.season = this.seasonStart = 0;
    this.prizes = null;
  }

  /** From the number alone: a date could slip into another month in the player's time zone. */
  seasonName(season = this.season): string {
    const [year, month] = yearAndMonth(season);
    return MONTHS[month - 1] ? `${MONTHS[month - 1]} ${year}` : String(season || '');
  }

  /** By the device's clock; the last day counts. */
  daysLeftInSeason(): number {
    const [year, month] = yearAndMonth(this.season);
    if (!MONTHS[month - 1]) return 0;
    return Math.max(0, Math.ceil((new Date(year, month).getTime() - Date.now()) / DAY_MS));
  }

  isPartialSeason(): boolean {
    return this.season > 0 && this.seasonStart > 0 && new Date(this.seasonStart * 1000).getDate() > 1;
  }

  prizeForRank(rank: number): number {
    return this.prizes?.find(({ rankFrom, rankTo }) => rank >= rankFrom && rank <= rankTo)?.points ?? 0;
  }

  hasPrizes(): boolean {
    return this.prizes?.some(({ points }) => points > 0) ?? false;
  }

  /** Rounded in whole tenths: as a fraction, an exact half may go down. */
  formatValue(value = 0): string {
    const [, unit, letter] = UNITS.find(([from]) => value >= from) ?? [];
    return unit ? (Math.round(value / (unit / 10)) / 10).toFixed(1) + letter : String(Math.floor(value));
  }
}

declare global {
  var Rankings: _Rankings;
}
globalThis.Rankings = new _Rankings();
