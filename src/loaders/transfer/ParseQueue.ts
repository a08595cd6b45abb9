import { BinaryReader } from '../../util/BinaryReader';
import { damageOf } from '../reading/damage';
import type { FileCallback } from '../types';
import { moveMatching } from './moveMatching';

/** Milliseconds of parsing in one display refresh. */
export const PARSE_BUDGET_MS = 6;

interface ParseItem {
  callback: FileCallback;
  response: ArrayBuffer;
  path: string;
  npc: boolean;
  /** Its reader refused the file, or could use only a part of it. */
  onDamaged?: () => void;
}

const isNpc = (item: ParseItem) => item.npc;

/** Files that have arrived and wait for their reader, so that a burst of them never holds up a frame. */
export class ParseQueue {
  priorityParseQueue: ParseItem[] = [];
  parseQueue: ParseItem[] = [];
  /** Monsters' files that a zone change has set aside. */
  deferredParseQueue: ParseItem[] = [];
  /** Paths whose failure has been logged. */
  readonly parseFailures = new Set<string>();

  get backlog(): number {
    return this.priorityParseQueue.length + this.parseQueue.length + this.deferredParseQueue.length;
  }

  push(item: ParseItem, priority: boolean): void {
    (priority ? this.priorityParseQueue : this.parseQueue).push(item);
  }

  /** Reads files until the budget is spent, but always one. */
  drain(budgetMs = PARSE_BUDGET_MS): void {
    if (this.backlog === 0) return;
    const start = performance.now();
    do {
      const item = (this.priorityParseQueue.shift() ?? this.parseQueue.shift() ?? this.deferredParseQueue.shift())!;
      try {
        const file = new BinaryReader(item.response);
        item.callback(file);
        if (damageOf(file)) item.onDamaged?.();
      } catch (error) {
        item.onDamaged?.();
        if (!this.parseFailures.has(item.path)) {
          this.parseFailures.add(item.path);
          console.error(`TORVLoader: failed to parse ${item.path}`, error);
        }
      }
    } while (this.backlog > 0 && performance.now() - start < budgetMs);
  }

  deferNpc(): void {
    this.priorityParseQueue = moveMatching(this.priorityParseQueue, this.deferredParseQueue, isNpc);
  }

  promoteNpc(): void {
    this.deferredParseQueue = moveMatching(this.deferredParseQueue, this.priorityParseQueue, isNpc);
  }
}
