/*
 * Lists the running matches in a window, with a button on a match to go and watch it. The
 * constructor asks for the list, and the answer comes back as a watch_list event that rebuilds the
 * rows and notes the time of arrival. A one-second timer then counts the phase clocks down from
 * that moment without asking again. Pressing Watch sends a request and changes the status line;
 * the window closes once watch_started is heard.
 */
import './kotdwindows.css';
import { SND } from '#src/audio/SND';
import { categoryName, EVENT_NAME } from '#src/gamedata/arena/throneTexts';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import { closeWithZone } from '#src/helpers/dispatch/questions';
import type { ZoneEvents } from '#src/helpers/dispatch/types';
import { STATUS } from '#src/net/packets/game/arena/kingOfTheDragon';
import { createElement, createText, setText } from '#src/platform/dom';
import { kotdWatchPhase } from './kotdLines';

ui.loadTemplateFile('kotdwatch');

type WatchList = ZoneEvents['kotd_watch_list'];
type Listed = WatchList['matches'][number];

/** The matches that are being played, each with its way to a seat. */
export class KotdWatchListDialog extends TransientDialog {
  /**
   * Keeps the phase cell beside its match, so that a tick can rewrite the clocks without building
   * the rows again.
   */
  _rows: { match: Listed; phaseCell: HTMLElement }[] = [];
  _receivedAt = 0;
  readonly #status = this.find('.status');

  constructor() {
    super('kotdwatch');
    ui.button(this, '.refresh')!.on('clicked', () => netGame?.kotdWatchAsk());
    ui.button(this, '.dismiss')!.on('clicked', () => this.close());
    this.listen(KingOfTheDragon, 'watch_list', (list) => this.#draw(list));
    this.listen(KingOfTheDragon, 'watch_started', () => this.close());
    this.every(1000, () => this.#refreshClocks());
    this.center();
    // Asked last, when the listener for the answer is already in place.
    netGame?.kotdWatchAsk();
  }

  #draw(list: WatchList): void {
    // Emptied before the rows are made, because #row adds to it. Otherwise the clocks of replaced
    // rows would go on being written.
    this._rows = [];
    this._receivedAt = Date.now();
    const rows = list.open ? list.matches.map((match) => this.#row(match, list.watchMax)) : [];
    this.find('.matches').replaceChildren(...rows);
    this.#status.textContent = summaryOf(list);
    this.#refreshClocks();
  }

  #row(match: Listed, watchMax: number): HTMLElement {
    const [row, head, fighters] = ['match', 'head', 'fighters'].map((name) => createElement('div', name));
    const phaseCell = createElement('span', 'phase');
    head.append(
      createText('b', '', `Arena ${match.arena + 1}`),
      createText('span', '', categoryName(match.category)),
      phaseCell,
      createText('span', '', `${match.watching}/${watchMax} watching`),
    );
    for (const { name, score, status } of match.fighters) {
      const chip = createText('span', status === STATUS.ACTIVE ? 'fighter' : 'fighter gone', `${name} `);
      chip.append(createText('b', '', String(score)));
      fighters.append(chip);
    }
    // With 10 watching and a watchMax of 10 the button reads Full and gets no click handler at
    // all.
    const isFull = match.watching >= watchMax;
    const button = createText('div', isFull ? 'button disabled' : 'button primary', isFull ? 'Full' : 'Watch');
    if (!isFull) button.addEventListener('click', () => this.#watch(match.arena));
    row.append(head, fighters, button);
    this._rows.push({ match, phaseCell });
    return row;
  }

  #refreshClocks(): void {
    // phaseLeftMs is the time left when the list arrived, so what has passed since is taken off:
    // 90000 ms after 5000 ms leaves 85000. Both ends are read from the local clock, so a
    // difference from the server's clock doesn't matter.
    const since = Date.now() - this._receivedAt;
    for (const { match, phaseCell } of this._rows) setText(phaseCell, kotdWatchPhase(match, match.phaseLeftMs - since));
  }

  #watch(arena: number): void {
    ui.playSound(SND.BUTTON_CLICK);
    // A refusal ends the press here, before the status line changes or a request goes out.
    if (DualClient.refuseEvent(EVENT_NAME)) return;
    this.#status.textContent = 'Taking you to the arena...';
    netGame?.kotdWatch(arena);
  }
}

function summaryOf({ open, matches: { length } }: WatchList): string {
  if (!open) return 'Watching matches is switched off right now.';
  if (length === 0) return 'No matches are being played right now. Try again in a moment.';
  return length === 1 ? '1 match is being played.' : `${length} matches are being played.`;
}

declare global {
  interface UI {
    KotdWatchListDialog: typeof KotdWatchListDialog;
    kotdWatchList: () => KotdWatchListDialog;
  }
}
ui.KotdWatchListDialog = KotdWatchListDialog;
// A dialog that is found is handed back as it stands, with no new request, since opening alone
// asks by itself.
ui.kotdWatchList = () => ui.findDialog(KotdWatchListDialog) ?? closeWithZone(new KotdWatchListDialog());
