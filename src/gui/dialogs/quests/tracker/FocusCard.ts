/*
 * Builds the card of one entry and keeps its changing parts up to date. The constructor reads the
 * name, items and time line once and lays out the elements; each call of show then asks the entry
 * for its progress and writes that and the given target into the same elements. Taps leave as
 * events of the tracker, so the card opens no window itself. Another entry needs a new card.
 */
import type { QuestTarget } from '#src/gamedata/quests/guide/types';
import { createElement, setText } from '#src/platform/dom';
import type { EventEmitter } from '#src/util/EventEmitter';
import { questItemSlot } from '../questItemSlot';
import { kindPip, tappable, textElement } from './parts';
import type { TrackerEntry, TrackerEvents } from './TrackerEntry';

/** The one entry that is shown in full. It is built once and rewritten in place, so a press on it is never lost. */
export class FocusCard {
  readonly element = createElement('div', 'card');
  readonly entry: TrackerEntry;
  readonly #step = textElement('step');
  readonly #objective = textElement('text');
  readonly #counter = textElement('counter');
  readonly #bar = ui.progressbar();
  readonly #place = textElement('name');
  readonly #distance = textElement('distance');
  readonly #destination: HTMLElement;

  /** Taps become events of the `tracker`. */
  constructor(entry: TrackerEntry, tracker: EventEmitter<TrackerEvents>) {
    this.entry = entry;
    const { name, items, timeLine, opens, slot } = entry;
    const head = tappable('head', [kindPip(entry), textElement('name', name), this.#step], () =>
      tracker.emit(opens, slot),
    );
    const objective = createElement('div', 'objective');
    objective.append(this.#objective, this.#counter);
    // The share is a fraction from 0 to 1, so the bar ends at 1.
    this.#bar.max(1);
    const carried = createElement('div', 'items');
    carried.append(...items.map((item) => questItemSlot(item)._element));
    const pin = createElement('span', 'pin');
    this.#destination = tappable('destination', [pin, this.#place, this.#distance], () => tracker.emit('open-map'));

    this.element.append(head, objective, this.#bar._element);
    if (items.length > 0) this.element.append(carried);
    this.element.append(this.#destination);
    if (timeLine) this.element.append(textElement('time', timeLine));
  }

  show(target: QuestTarget | null): void {
    const { objective, counter, done, share, step } = this.entry.progress();
    setText(this.#objective, objective);
    setText(this.#counter, counter);
    setText(this.#step, step);
    this.element.classList.toggle('done', done);
    // Null means there is nothing to count, and the bar goes; a share of 0 keeps it, but empty.
    this.#bar._element.hidden = share === null;
    this.#bar.value(share ?? 0);

    this.#destination.hidden = !target;
    // Without a target, the old place and distance stay in the hidden element until the next
    // target overwrites them.
    if (!target) return;
    this.#destination.classList.toggle('ready', target.kind === 'npc' && target.ready);
    this.#destination.classList.toggle('live', target.live === true);
    setText(this.#place, target.label);
    // Of somebody whom no map places, not even "Elsewhere" is known.
    const metres = QuestGuide.formatDistance(QuestGuide.distance(target));
    // An empty distance means that none could be given; a known zone then reads "Elsewhere".
    setText(this.#distance, metres || (target.zoneNo > 0 ? 'Elsewhere' : ''));
  }
}
