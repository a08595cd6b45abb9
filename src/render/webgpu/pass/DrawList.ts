import type { Sortable } from '#src/platform/scene/drawRules';
import type { DrawItem } from './DrawItem';

/** The items of a pass in their order. It keeps its room from pass to pass; an array's own sort would make a copy. */
export class DrawList {
  count = 0;
  #items: (DrawItem | undefined)[] = [];
  #spare: (DrawItem | undefined)[] = [];
  readonly #precedes: (a: Sortable, b: Sortable) => boolean;

  constructor(precedes: (a: Sortable, b: Sortable) => boolean) {
    this.#precedes = precedes;
  }

  at(i: number): DrawItem {
    return this.#items[i]!;
  }

  push(item: DrawItem): void {
    this.#items[this.count++] = item;
  }

  /** Lets go of its items, and so of their nodes. */
  clear(): void {
    for (let i = 0; i < this.count; i++) this.#items[i] = this.#spare[i] = undefined;
    this.count = 0;
  }

  /** Merges ever longer runs, from one array into the other. */
  sort(): void {
    const { count } = this;
    const precedes = this.#precedes;
    for (let run = 1; run < count; run *= 2) {
      const from = this.#items;
      const to = this.#spare;
      for (let start = 0; start < count; start += 2 * run) {
        const middle = Math.min(start + run, count);
        const end = Math.min(middle + run, count);
        for (let at = start, left = start, right = middle; at < end; at++) {
          const takesRight = left === middle || (right < end && precedes(from[right]!, from[left]!));
          to[at] = from[takesRight ? right++ : left++];
        }
      }
      this.#items = to;
      this.#spare = from;
    }
  }
}
