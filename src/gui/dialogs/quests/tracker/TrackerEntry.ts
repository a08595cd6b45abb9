import type { QuestTarget } from '#src/gamedata/quests/guide/types';
import type { Item } from '#src/net/packets/values/packedItem';

/** How far an entry has come, in the card's words. */
export interface EntryProgress {
  objective: string;
  /** "7 / 10", a tick, or nothing; and its short form for a row. */
  counter: string;
  rowCounter: string;
  done: boolean;
  /** From 0 to 1; none hides the bar. */
  share: number | null;
  /** Which of several steps it is, or nothing. */
  step: string;
}

export type TrackerEvents = Record<Opening, [slot: number]> & {
  'open-quest-list': [];
  'open-map': [];
  'collapse-changed': [folded: boolean];
};
type Opening = 'open-quest' | 'open-boss-hunt-quest' | 'open-courier-quest';

/** One thing that the tracker can show: a quest of the log, or an event, whose id and slot are below 0. */
export interface TrackerEntry {
  readonly id: number;
  readonly slot: number;
  readonly name: string;
  readonly pip: { kind: string; label: string };
  /** What hovers over its row. */
  readonly rowTitle: string;
  /** The tracker's event, with the slot, for a tap on the head of its card. */
  readonly opens: Opening;
  readonly items: readonly Item[];
  readonly timeLine: string;
  /** An event may end or move on without telling. */
  isStale?(): boolean;
  progress(): EntryProgress;
  target(): QuestTarget | null;
}

export const isEvent = ({ id }: TrackerEntry): boolean => id < 0;
