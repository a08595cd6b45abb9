/*
 * Turns a compact table of achievements, grouped by category, into one flat list of full records.
 * Each row brings a function that reads a number from the account, and the achievement rules
 * compare that with the target and the account's best level with minLevel. Nothing here remembers
 * progress: the measures look at the account's present state whenever they are called.
 */
import type { Account } from '#host/servers/Account';
import type { Character } from '#host/servers/Character';
import type { Deed } from '#host/servers/Deeds';

export interface Milestone {
  /**
   * Claims and reached achievements are stored under this number, so changing it would detach them
   * from their row.
   */
  id: number;
  category: string;
  name: string;
  description: string;
  /**
   * Reached when the measure is equal or higher; progress shown to the client is capped here.
   */
  target: number;
  /** Reward Points, and ruze. */
  reward: number;
  rewardRuze: number;
  /** The account's best level, below which it stays locked. */
  minLevel: number;
  /** Once a day. */
  repeatable: boolean;
  measure(account: Account): number;
}

const count = (deed: Deed) => (account: Account) => account.deeds.count(deed);
/**
 * The 0 covers an account without characters, where Math.max would otherwise give -Infinity.
 */
const best = (of: (character: Character) => number) => (account: Account) => Math.max(0, ...account.characters.map(of));

export const bestLevel = best(({ level }) => level);
/**
 * The richest single character counts, not the sum: purses of 6,000 and 7,000 miss a target of
 * 10,000.
 */
const bestPurse = best(({ bag }) => bag.money);
/**
 * Flattens job numbers to a yes or no: job 111 gives 1, job 0 gives 0.
 */
const hasJob = best(({ job }) => Math.min(job, 1));

type Row = [
  id: number,
  name: string,
  description: string,
  Milestone['measure'],
  target: number,
  reward: number,
  more?: Partial<Milestone>,
];

/**
 * The order here is the order of the list, and of the roster sent to the client.
 */
const BY_CATEGORY: Record<string, Row[]> = {
  login: [
    [1, 'A warm welcome', 'Come to the village by the lake.', count('days'), 1, 10, { rewardRuze: 500 }],
    [2, 'Morning on the jetty', 'Look in, every day.', count('days'), 1, 5, { repeatable: true }],
    [3, 'Part of the furniture', 'Play on seven days.', count('days'), 7, 50],
  ],
  level: [
    [10, 'Finding your feet', 'Reach level 5.', bestLevel, 5, 25],
    [11, 'Known around the lake', 'Reach level 20.', bestLevel, 20, 100],
    [12, 'Talk of the valley', 'Reach level 100.', bestLevel, 100, 300, { rewardRuze: 100_000 }],
  ],
  job: [[20, 'A calling', 'Take up a job.', hasJob, 1, 30]],
  combat: [
    [30, 'Pest control', 'Defeat 25 monsters.', count('kills'), 25, 15],
    [31, 'Keeper of the roads', 'Defeat 500 monsters.', count('kills'), 500, 80, { minLevel: 10 }],
    [32, 'Steel at dawn', 'Win three duels.', count('duelWins'), 3, 40],
  ],
  quest: [
    [40, 'Good neighbour', 'Complete three quests.', count('quests'), 3, 20],
    [41, 'Nobody else would', 'Complete ten quests.', count('quests'), 10, 60, { rewardRuze: 5000 }],
  ],
  craft: [[50, 'Sawdust and sparks', 'Craft ten things.', count('crafts'), 10, 30]],
  social: [[60, 'Better together', 'Be in five parties.', count('parties'), 5, 0]],
  wealth: [[70, 'Well stocked', 'Own 10,000 ruze with one character.', bestPurse, 10_000, 40]],
};

/** The achievements of the sample world. An id is never given to another one. */
export const MILESTONES: readonly Milestone[] = Object.entries(BY_CATEGORY).flatMap(([category, rows]) =>
  rows.map(([id, name, description, measure, target, reward, more]) => ({
    id,
    category,
    name,
    description,
    measure,
    target,
    reward,
    rewardRuze: 0,
    minLevel: 0,
    repeatable: false,
    ...more,
  })),
);
