/*
 * Keeps one card per running season event and passes on what SeasonEvent announces: "changed"
 * refreshes all cards, "gained" and "board" go to the card of their event. The cards are made anew
 * only when the set of running events changes; otherwise they are filled in place. The set of open
 * leaderboards belongs to the dialog, so it survives such a change.
 */
import '#src/gamedata/seasons/SeasonEvent';
import '../../events/storycard.css';
import './seasonevent.css';
import { Dialog } from '#src/gui/widgets/Dialog';
import { SeasonCard } from './SeasonCard';

ui.loadTemplateFile('seasonevent');

const RIGHT = 10;
const TOP = 90;

/** A card for each season event that runs. It goes by itself with the last of them. */
export class SeasonEventDialog extends Dialog {
  readonly #cards = new Map<number, SeasonCard>();
  /** The ids of the events whose leaderboard is open; it outlives the cards. */
  readonly #openBoards = new Set<number>();
  /**
   * Null differs from any string key, so the first rebuild makes the cards.
   */
  #runningKey: string | null = null;

  constructor() {
    super('seasonevent');
    this.listen(SeasonEvent, 'changed', () => this.#rebuild());
    // Events without a card are passed over.
    this.listen(SeasonEvent, 'gained', (id, gained) => this.#cards.get(id)?.pop(gained));
    this.listen(SeasonEvent, 'board', (id) => this.#cards.get(id)?.board?.fill());
    this.atEnd(() => this.#dropCards());
    this.alignRightEdge(RIGHT);
    this.alignTopEdge(TOP);
    this.#rebuild();
  }

  override show(): void {
    super.show();
    // Boards left open may have aged while the window was hidden, so they are asked for again.
    for (const { board } of this.#cards.values()) board?.askIfOpen();
  }

  #rebuild(): void {
    const running = SeasonEvent.running();
    // Filling in place keeps a running gain animation and the rows of the leaderboards, which new
    // cards would lose.
    if (this.#runningKey !== SeasonEvent.runningKey()) {
      this.#runningKey = SeasonEvent.runningKey();
      this.#dropCards();
      for (const { id } of running) this.#cards.set(id, new SeasonCard(id, this.#openBoards));
      const elements = [...this.#cards.values()].map(({ element }) => element);
      this.find('.se-cards').replaceChildren(...elements);
    }
    // The assertion holds only as long as runningKey() changes whenever another event starts to
    // run.
    for (const event of running) this.#cards.get(event.id)!.fill(event);
    if (running.length === 0 && this.isVisible()) this.hide();
  }

  #dropCards(): void {
    for (const card of this.#cards.values()) card.dispose();
    this.#cards.clear();
  }
}

declare global {
  interface UI {
    SeasonEventDialog: typeof SeasonEventDialog;
    seasonEventDialog: () => SeasonEventDialog;
  }
}
ui.SeasonEventDialog = SeasonEventDialog;
ui.seasonEventDialog = () => new SeasonEventDialog();
