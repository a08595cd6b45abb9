import type { Place } from '../tables/zones/places';

/** Rows of the NPC table. */
// biome-ignore format: each kind has a line of its own
export const WHO = {
  ONDRA: 1001, MARIN: 1002, PIET: 1003, TILDA: 1004, BRAM: 1008, PELL: 1128,
  OSK: 1005, HESPER: 1006, ANSEL: 1007,
  HOPPER: 1, CRAB: 2, HERON: 3, MOTH: 4, BOAR: 5, UNDERTOW: 6,
} as const;

/** Rows of the table of quest items. */
export const KEEPSAKE = { LETTER: 1, GLOWCAP: 2, PRISM: 3, ANSWER: 4, REGARDS: 5, TOLL: 6, NOTE: 7 } as const;

export interface Spot extends Place {
  zoneNo: number;
  radius: number;
}

/** What is to be done between taking a quest and handing it in. */
export type Goal =
  /** Only to go there and say so, perhaps with something in hand. */
  | { kind: 'bring'; keepsake?: number }
  /** Creatures are counted, or what each of them leaves behind. */
  | { kind: 'beat'; npcNo: number; count: number; keepsake?: number }
  /** Whoever comes there is given something, which shows that it counts. */
  | { kind: 'find'; spot: Spot; keepsake: number }
  /** Something at the spot speaks up, through this function of the client, and gives if it is asked nicely. */
  | { kind: 'ask'; spot: Spot; speaker: string; keepsake: number }
  | { kind: 'wait'; minutes: number };

/** A quest as it is told. Its table rows, its triggers and its share of the talks are all made from this. */
export interface Quest {
  id: number;
  /** Its triggers' names begin with it. */
  key: string;
  name: string;
  /** For the quest log: why, what for, and what to do. The tracker ticks what it is for once the player has that. */
  story: string;
  aim?: string;
  task: string;
  giver: number;
  /** Who takes it back; without one, the giver. */
  taker?: number;
  goal: Goal;
  /** Its place in the tale, from 0: each part is offered when the one before is done. */
  part?: number;
  level?: number;
  /** It can be taken again and again. */
  returns?: boolean;
  reward: {
    exp: number;
    money?: number;
    item?: readonly [itemType: number, itemNo: number, count: number];
    /** For members of a union. */
    unionPoints?: number;
  };
  /** The player asks, the giver answers, the player says yes. */
  offer: readonly [ask: string, says: string, yes: string];
  /** What the giver says meanwhile. */
  reminder: string;
  /** The player reports, the taker answers, the player leaves. */
  end: readonly [report: string, says: string, farewell: string];
}

export interface Reply {
  text: string;
  /** The speech that it leads to; without one the talk ends. */
  next?: string;
  /** Listings for `assembleScript`: whether it is shown, and what picking it does. */
  when?: string;
  does?: string;
}

/** What somebody says, and the replies; a plain one is its text and the name of the next speech. */
export interface Speech {
  says: string;
  replies: (Reply | [text: string, next?: string])[];
}

/** Speeches by name. It begins with `start`. */
export type Talk = Record<string, Speech>;
