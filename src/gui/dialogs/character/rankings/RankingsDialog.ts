/*
 * Shows the leaderboards and keeps them in step with the player's choice. A press on a tab, view
 * or counter changes the BoardChoice, after which the dialog redraws from what Rankings holds and
 * asks for the board. When Rankings reports a change, the dialog redraws again. Drawing itself
 * fetches nothing, so an answer cannot set off the next request.
 */
import './rankings.css';
import type { Board } from '#src/gamedata/character/Rankings';
import { Dialog } from '#src/gui/widgets/Dialog';
import { BOARD } from '#src/net/packets/game/character/rankings';
import { counted } from '#src/util/text/counted';
import { BOARD_WORDS } from './BOARD_WORDS';
import { BoardChoice } from './BoardChoice';
import { listRow, podiumCard, prizeChip } from './rankingParts';

ui.loadTemplateFile('rankings');

/**
 * In the order of the tabs in the template, as the position of a tab picks its board.
 */
const TAB_BOARD = [BOARD.OVERALL, BOARD.LEVEL, BOARD.BOSS, BOARD.PVP, BOARD.LIFETIME];
const PRIZE_BOARD = BOARD.OVERALL;
const PODIUM_PLACES = 3;

const days = (count: number) => counted(count, 'day');

/** The leaderboards, one at a time: podium, list and the player's own standing. Hidden, it keeps its choice. */
export class RankingsDialog extends Dialog {
  readonly #choice = new BoardChoice();
  readonly #tabs = ui.tabpanel(this, '.boards')!;
  /** Both in the order of their numbers. */
  readonly #views = this.#buttons('.views', (view) => (this.#choice.wantedView = view));
  /**
   * The position of a button is the metric's number, so the template has to keep METRIC's order.
   */
  readonly #counters = this.#buttons('.counters', (metric) => (this.#choice.metric = metric));

  constructor() {
    super('rankings');
    for (const [tab, board] of TAB_BOARD.entries()) {
      this.#tabs.button(tab).on('clicked', () => {
        // The choice must change first, since #look both draws and fetches by it.
        this.#choice.setBoard(board);
        this.#look();
      });
    }
    ui.button(this, '.refresh')!.on('clicked', () => {
      Rankings.refresh();
      // The only fetch here with the extra `true`; opening the dialog or switching boards goes
      // without it.
      Rankings.fetch(...this.#choice.slot, true);
    });
    this.listen(
      Rankings,
      'changed',
      this.whenSeen(() => this._rebuild()),
    );
    this.#look();
    this.center();
  }

  /** The board may have grown old meanwhile. */
  override show(): void {
    super.show();
    Rankings.fetch(...this.#choice.slot);
  }

  /**
   * Draws from the choice and from Rankings alone, and may run at any time, also before a board
   * has arrived. It must not fetch, as it runs on each 'changed'.
   */
  _rebuild(): void {
    const choice = this.#choice;
    const { title, subtitle } = BOARD_WORDS[choice.board];
    const [value, extra] = choice.columns();
    // Compares with the view in force, not with the one that was pressed.
    for (const [view, button] of this.#views.entries()) button.active(view === choice.view);
    for (const [metric, button] of this.#counters.entries()) button.active(metric === choice.metric);
    this.find('.views').hidden = choice.isLegend;
    // Each tab has its own hint, so this writes to the page that the tab panel has open now.
    this.#tabs.tab(this.#tabs.index()).write('.hint', choice.hint());
    this.#write({
      '.board-title': title,
      '.board-subtitle': `${subtitle} · ${choice.isSeason ? 'current season' : 'all time'}`,
      '.rank-head .rank-value': value,
      '.rank-head .rank-extra': extra,
    });
    // Null as long as this board has not been loaded; the methods below have to cope with that.
    const board = Rankings.get(...choice.slot);
    // Settled once for both the prize strip and the podium, so that they cannot disagree.
    const hasPrizes = choice.board === PRIZE_BOARD && choice.isSeason && Rankings.hasPrizes();
    this.#showSeason();
    this.#showPrizes(hasPrizes);
    this.#showRows(board, hasPrizes);
    this.#showStanding(board);
  }

  /**
   * Draws first, so that the player sees the new heads and any rows at hand without waiting for
   * the answer.
   */
  #look(): void {
    this._rebuild();
    Rankings.fetch(...this.#choice.slot);
  }

  #showSeason(): void {
    const name = Rankings.seasonName();
    const left = Rankings.daysLeftInSeason();
    // With no days left there is no count to give, so the note says that the season is ending.
    const note = (Rankings.isPartialSeason() ? 'Part month. ' : '') + (left ? `${days(left)} left` : 'Ending');
    const { isSeason } = this.#choice;
    this.find('.season-band').classList.toggle('idle', !isSeason);
    // Without a season name the note stays empty too, as `name && note` yields the empty name.
    this.#write({
      '.season-name': isSeason ? `Season: ${name || '-'}` : 'Overall standings',
      '.season-note': isSeason ? name && note : 'All time - does not reset',
    });
  }

  #showPrizes(hasPrizes: boolean): void {
    const left = Rankings.daysLeftInSeason();
    this.find('.prize-strip').hidden = !hasPrizes;
    // flatMap because prizeChip gives an array, empty for a band without points. The strip is
    // filled even while it is hidden.
    this.find('.prize-bands').replaceChildren(...(Rankings.prizes ?? []).flatMap(prizeChip));
    const when = left ? ` in ${days(left)}` : '';
    this.#write({ '.prize-note': `Paid to your account when the season ends${when}. Nothing to claim.` });
  }

  #showRows(board: Board | null, hasPrizes: boolean): void {
    const choice = this.#choice;
    // A missing board and an empty one both give no rows; the class and the notice further down
    // tell them apart.
    const rows = board?.rows ?? [];
    const cards = rows
      .filter(({ rank }) => rank <= PODIUM_PLACES)
      .map((row) => podiumCard(row, choice, hasPrizes ? Rankings.prizeForRank(row.rank) : 0));
    // The split goes by rank and not by position, so players who share a podium place all get
    // cards. `i` starts again at 0 here, which lets the first row below the podium appear without
    // delay.
    const lines = rows.filter(({ rank }) => rank > PODIUM_PLACES).map((row, i) => listRow(row, choice, i));
    this.find('.podium').replaceChildren(...cards);
    this.find('.rank-rows').replaceChildren(...lines);
    this.find('.podium').hidden = cards.length === 0;
    this.find('.rank-head').hidden = rows.length === 0;
    this.find('.rank-notice').hidden = rows.length > 0;
    this._element.classList.toggle('empty', board !== null && rows.length === 0);
    const nobody = `Nobody has scored on this board yet${choice.isSeason ? ' this season' : ''}.`;
    this.#write({ '.rank-notice': board ? nobody : 'Loading leaderboard...' });
  }

  #showStanding(board: Board | null): void {
    // A rank of 0 stands for none and is shown as #--.
    const rank = board?.rows.length ? board.myRank : 0;
    this.#write({ '.standing-rank': `#${rank || '--'}`, '.standing-text': this.#standingOn(board) });
  }

  /**
   * The order of the cases matters: a missing board comes before an empty one, and only then do
   * the player's rank and the total count.
   */
  #standingOn(board: Board | null): string {
    if (!board) return 'Waiting for leaderboard data';
    const { rows, myRank, myValue, totalRanked } = board;
    if (rows.length === 0) return 'Be the first player to claim this board';
    if (myRank > 0) return `of ${totalRanked} players · ${Rankings.formatValue(myValue)} ${this.#choice.noun()}`;
    return totalRanked > 0 ? `Not ranked yet · ${totalRanked} players placed` : 'No standings yet';
  }

  /**
   * Hands `choose` the position within the group, which serves as the view or metric number. The
   * buttons come back in the same order, so _rebuild can mark the active one by index.
   */
  #buttons(group: string, choose: (position: number) => void) {
    return this.findAll(`${group} > .button`).map((element, position) => {
      const button = ui.button(element);
      button.on('clicked', () => {
        // A press on the button already chosen changes nothing, so it neither redraws nor fetches.
        if (button.active()) return;
        choose(position);
        this.#look();
      });
      return button;
    });
  }

  #write(texts: Record<string, string>): void {
    for (const [selector, text] of Object.entries(texts)) this.write(selector, text);
  }
}

declare global {
  interface UI {
    RANKINGS_ENABLED: boolean;
    RankingsDialog: typeof RankingsDialog;
    /** The one there is, also while it is hidden. */
    rankingsDialog: () => RankingsDialog;
  }
}
ui.RANKINGS_ENABLED = true;
ui.RankingsDialog = RankingsDialog;
// Goes through openOnce, so callers should use this and not construct the dialog themselves.
ui.rankingsDialog = () => ui.openOnce(RankingsDialog);
