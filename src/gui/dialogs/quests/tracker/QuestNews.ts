import './questnews.css';
import { createElement } from '#src/platform/dom';
import { isWithin } from '#src/util/isWithin';
import { textElement } from './parts';
import { questName } from './QuestEntry';

const NOTICE_MS = 4200;
const LEAVE_MS = 400;
/** The log that a reset leaves follows its reply at once. */
const AFTER_RESET_MS = 2000;

const WORDS = {
  accepted: { line: 'Quest accepted', title: 'Quest Accepted' },
  completed: { line: 'Quest complete', title: 'Quest Complete' },
} as const;

/** Tells of quests taken and finished. The server doesn't say which: that shows in the ids that come and go. */
export class QuestNews {
  /** Their leaving is no success. */
  readonly _abandoned = new Set<number>();
  /** None before the first log, which is no news. */
  _seen: ReadonlySet<number> | null = null;
  #resetAt = Number.NEGATIVE_INFINITY;
  /** On the HUD's root: the panel may be folded, or dragged to the edge. */
  readonly #notices = createElement('div', 'quest-notices');

  /** The server has wiped quests. */
  noteReset(): void {
    this.#resetAt = Date.now();
  }

  /** Takes the ids that are held now, and returns the new ones, lowest first. */
  _diff(held: readonly number[]): number[] {
    const before = this._seen;
    const now = new Set(held.toSorted((a, b) => a - b));
    this._seen = now;
    if (!before) return [];

    const accepted = [...now].filter((id) => !before.has(id));
    for (const id of accepted) this._notify('accepted', id);
    const wasReset = isWithin(AFTER_RESET_MS, this.#resetAt);
    for (const id of before) {
      if (!now.has(id) && !this._abandoned.delete(id) && !wasReset) this._notify('completed', id);
    }
    return accepted;
  }

  _notify(kind: keyof typeof WORDS, questID: number): void {
    const name = questName(questID);
    GCM.quest(`${WORDS[kind].line}: ${name}`);

    const notice = createElement('div', `quest-notice ${kind}`);
    notice.append(textElement('title', WORDS[kind].title), textElement('name', name));
    this.#notices.append(notice);
    if (!this.#notices.isConnected) ui._element.append(this.#notices);
    setTimeout(() => notice.classList.add('leaving'), NOTICE_MS);
    setTimeout(() => notice.remove(), NOTICE_MS + LEAVE_MS);
  }

  dispose(): void {
    this.#notices.remove();
  }
}
