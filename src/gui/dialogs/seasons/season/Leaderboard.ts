/*
 * Shows a ranking that folds out below its button. Whether it is open is kept in a set of event
 * ids that the caller hands in, not in the board itself, so a board built anew for the same event
 * comes back as it was. Folding draws what SeasonEvent already holds and then asks the server if
 * open; the answer appears once the owner calls fill().
 */
import { createElement, createText } from '#src/platform/dom';

/**
 * Indexed by rank, which starts at 1, so the first place in the array is blank. Ranks past 3 find
 * nothing and get no class.
 */
const MEDALS = ['', 'first', 'second', 'third'];

/** The best players of one event, folded behind a button. Each opening asks for them anew. */
export class Leaderboard {
  readonly #button = ui.button(createElement('div', 'button se-toggle'));
  readonly #board = createElement('div', 'se-board');
  readonly elements = [this.#button._element, this.#board];
  readonly #count = createElement('span', 'se-count');
  readonly #rows = createElement('div', 'se-rows');
  readonly #own = createElement('div', 'se-own');
  readonly #id: number;
  readonly #openBoards: Set<number>;

  constructor(id: number, openBoards: Set<number>) {
    this.#id = id;
    this.#openBoards = openBoards;
    const head = createElement('div', 'se-board-head');
    head.append(createText('span', '', SeasonEvent.boardInfo(id)!.title), this.#count);
    this.#board.append(head, this.#rows, this.#own);
    this.#button.on('clicked', () => {
      // delete() returns false when the id was not in the set, so this one line toggles it.
      if (!openBoards.delete(id)) openBoards.add(id);
      this.#fold();
    });
    this.#fold();
  }

  askIfOpen(): void {
    if (this.#openBoards.has(this.#id)) netGame?.seasonBoard(this.#id);
  }

  fill(): void {
    const board = SeasonEvent.boardFor(this.#id);
    // Both are cleared first, so that the early return below leaves no count or own place from an
    // older answer.
    this.#count.textContent = this.#own.textContent = '';
    // No board means that no answer has come yet; a board that is not ok means that the answer was
    // a refusal.
    if (!board?.ok) {
      this.#note(board ? 'The leaderboard is not available right now.' : 'Loading…');
      return;
    }
    const { total, rows, myRank, myPoints } = board;
    const inWords = (points: number) => `${points.toLocaleString()} ${SeasonEvent.info(this.#id)!.pointsName}`;
    this.#count.textContent = total === 1 ? '1 player' : `${total.toLocaleString()} players`;
    this.#rows.replaceChildren(
      ...rows.map(({ rank, name, points }) => {
        // By the rank: names needn't be unique.
        const row = createElement('div', `se-row ${MEDALS[rank] ?? ''} ${myRank && rank === myRank ? 'own' : ''}`);
        const score = Object.assign(createText('span', '', points.toLocaleString()), { title: inWords(points) });
        row.append(createText('span', 'se-rank', `#${rank}`), createText('span', 'se-who', name), score);
        return row;
      }),
    );
    if (rows.length === 0) this.#note(SeasonEvent.boardInfo(this.#id)!.empty);
    // A rank within the listed rows is already highlighted there, so this line stays blank. With
    // 50 rows, rank 57 gets its own line and rank 12 does not.
    if (!myRank) this.#own.textContent = "You haven't taken the quest yet.";
    else if (myRank > rows.length) this.#own.textContent = `You: #${myRank.toLocaleString()} · ${inWords(myPoints)}`;
  }

  #fold(): void {
    const isOpen = this.#openBoards.has(this.#id);
    this.#board.hidden = !isOpen;
    this.#button.active(isOpen);
    this.#button.text(isOpen ? 'Hide Leaderboard' : 'Leaderboard');
    // Filled before asking, so that older rows or "Loading…" show while the answer is on its way.
    this.fill();
    this.askIfOpen();
  }

  #note(text: string): void {
    this.#rows.replaceChildren(createText('div', 'se-note', text));
  }
}
