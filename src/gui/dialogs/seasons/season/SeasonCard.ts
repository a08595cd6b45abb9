/*
 * Draws one season event as a card. The constructor lays out the fixed parts, fill() writes the
 * values that change and can be called as often as they do, and pop() plays a short animation for
 * points just gained. The owner places the element, passes on the events and must call dispose()
 * when it drops the card.
 */
import type { Season } from '#src/gamedata/seasons/SeasonEvent';
import { createElement, createText, setText } from '#src/platform/dom';
import { replayAnimation } from '#src/platform/replayAnimation';
import { Leaderboard } from './Leaderboard';

const SE_GAIN_HOLD_MS = 1600;

/** One running event: the account's points, the quest's count, what to do, and perhaps who does it best. */
export class SeasonCard {
  readonly element: HTMLElement;
  readonly board: Leaderboard | null;
  readonly #points = createElement('span', 'se-points');
  readonly #gain = createElement('span', 'se-gain');
  readonly #label = createElement('div', 'se-label');
  readonly #quest = createElement('div', 'se-quest');
  readonly #how = createElement('div', 'se-how');
  #popTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(id: number, openBoards: Set<number>) {
    const { key, name, board } = SeasonEvent.info(id)!;
    const [head, balance] = [createElement('div', 'se-head'), createElement('div', 'se-balance')];
    head.append(
      createElement('div', `event-crest ${key}`),
      createText('div', 'se-name', name),
      createText('div', 'se-live', 'LIVE'),
    );
    balance.append(this.#points, this.#gain);
    // Not every event has a leaderboard; without one the card simply ends after the how-to text.
    this.board = board ? new Leaderboard(id, openBoards) : null;
    this.element = createElement('div', `se-card ${key}`);
    this.element.append(head, balance, this.#label, this.#quest, this.#how, ...(this.board?.elements ?? []));
  }

  fill(event: Season): void {
    const { id, points, perKill } = event;
    const quest = SeasonEvent.quest(id);
    // Points that are not known yet show as a dash, while a real 0 shows as "0".
    setText(this.#points, points?.toLocaleString() ?? '—');
    setText(this.#label, SeasonEvent.info(id)!.pointsName + (perKill > 0 ? ` · +${perKill} per kill` : ''));
    setText(this.#quest, SeasonEvent.questStatusText(id));
    this.#quest.hidden = !quest?.active;
    // The comparison with true turns a missing quest into false; toggle() would flip the class if
    // it were given undefined.
    this.#quest.classList.toggle('done', quest?.active === true && quest.kills >= quest.need);
    setText(this.#how, SeasonEvent.howText(event));
  }

  pop(gained: number): void {
    if (!gained) return;
    this.#gain.textContent = `+${gained}`;
    replayAnimation(this.#gain, 'se-pop');
    replayAnimation(this.#points, 'se-bump');
    // A second gain gets its full time: with gains at 0 and 1000 ms the classes go at 2600 ms, not
    // at 1600.
    clearTimeout(this.#popTimer);
    this.#popTimer = setTimeout(() => {
      this.#gain.classList.remove('se-pop');
      this.#points.classList.remove('se-bump');
    }, SE_GAIN_HOLD_MS);
  }

  dispose(): void {
    // Otherwise the timeout would still run for a card that is no longer shown.
    clearTimeout(this.#popTimer);
  }
}
