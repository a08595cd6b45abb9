/*
 * Keeps the chosen board, counter and view, and derives from them what to ask Rankings for and how
 * to word the answer. The wanted view is kept apart from the one in force, because legend levels
 * override it. RankingsDialog changes the choice and then draws and fetches from it.
 */
import { JobStats } from '#src/gamedata/character/JobStats';
import type { RankedRow } from '#src/gamedata/character/Rankings';
import { BOARD, KILLS_LAST_SEASON, METRIC, VIEW } from '#src/net/packets/game/character/rankings';
import { BOARD_WORDS, COUNTER_NOUNS, HINT_LEGEND, HINTS_OVERALL_KILLS, LEGEND_COLUMNS } from './BOARD_WORDS';

/** Which board the player looks at, and how its figures are to be read. */
export class BoardChoice {
  board: number = BOARD.OVERALL;
  /** The counter that was pressed; it counts on the lifetime board only. */
  metric: number = METRIC.KILLS;
  /** The view that was pressed. */
  wantedView: number = VIEW.SEASON;

  /** Legend levels know no seasons. */
  get view(): number {
    // The wanted view is left alone, so it is back in force once another counter or board is
    // chosen.
    return this.isLegend ? VIEW.ALLTIME : this.wantedView;
  }

  get isLegend(): boolean {
    return this.board === BOARD.LIFETIME && this.metric === METRIC.LEGEND;
  }

  get isSeason(): boolean {
    return this.view === VIEW.SEASON;
  }

  /**
   * In the order in which Rankings.get and Rankings.fetch take their arguments.
   */
  get slot(): [board: number, metric: number, view: number] {
    return [this.board, this.metric, this.view];
  }

  setBoard(board: number): void {
    this.board = board;
    // The other boards have no counters, so they go by one fixed metric and are not asked for
    // under several.
    if (board !== BOARD.LIFETIME) this.metric = METRIC.KILLS;
  }

  hint(): string {
    if (this.isLegend) return HINT_LEGEND;
    // The view's number is the index into the pair, so the season has to be 0 and all time 1.
    return (this.board === BOARD.OVERALL && killsInOverall() ? HINTS_OVERALL_KILLS : BOARD_WORDS[this.board].hints)[
      this.view
    ];
  }

  columns(): readonly [value: string, extra: string] {
    const { columns, seasonColumns } = BOARD_WORDS[this.board];
    return this.isLegend ? LEGEND_COLUMNS : (this.isSeason && seasonColumns) || columns;
  }

  figures({ value, secondary, job }: RankedRow): [value: string, extra: string] {
    // The all-time level board shows a job in its second column, which comes from `job` and not
    // from `secondary`.
    if (this.board === BOARD.LEVEL && !this.isSeason) return [String(value), JobStats.getJobName(job)];
    const score = Rankings.formatValue(value);
    // On how many of the boards the player placed, such as 2/3, or 2/4 while kills count.
    if (this.board === BOARD.OVERALL) return [score, `${secondary}/${killsInOverall() ? 4 : 3}`];
    return [score, this.board === BOARD.PVP ? `${secondary}%` : Rankings.formatValue(secondary)];
  }

  /** What the player's own score counts. */
  noun(): string {
    if (this.board === BOARD.LIFETIME) return COUNTER_NOUNS[this.metric] + (this.isSeason ? '' : ' all time');
    return this.board === BOARD.LEVEL && this.isSeason ? 'levels gained' : BOARD_WORDS[this.board].noun;
  }
}

function killsInOverall(): boolean {
  const now = new Date();
  // Seasons are numbered year × 100 + month. Until Rankings knows its season, the local clock
  // stands in; getMonth() starts at 0, hence the + 1.
  return (Rankings.season || now.getFullYear() * 100 + now.getMonth() + 1) <= KILLS_LAST_SEASON;
}
