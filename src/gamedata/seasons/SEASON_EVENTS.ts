export interface SeasonInfo {
  /** Its card's class. */
  key: string;
  name: string;
  pointsName: string;
  /** A template, which `howText` fills. */
  how: string;
  /** Its numbers serve until the server has told its own. */
  quest?: { name: string; npc: string; npcShort: string; need: number; reward: number };
  board?: { title: string; empty: string };
}

/** The server's ids. */
export const AUTUMN = 1;
export const HALLOWEEN = 2;

export const OUTBREAK_QUEST = {
  name: 'The Zombie Outbreak',
  npc: '[Outbreak Investigator] Vodu',
  npcShort: 'Vodu',
  need: 10,
  reward: 1,
};
/** Rows of the NPC table. */
export const HALLOWEEN_ZOMBIE_NPCS: readonly number[] = [4001, 4002];
/** Where the outbreak is, for want of the server's word. */
export const OUTBREAK_MAP = 2;

/** An event without a row here isn't shown. */
export const SEASON_EVENTS: Readonly<Record<number, SeasonInfo | undefined>> = {
  [AUTUMN]: {
    key: 'autumn',
    name: 'Autumn Festival',
    pointsName: 'Autumn Points',
    how: 'Pick up the falling leaves in {map}.',
  },
  [HALLOWEEN]: {
    key: 'halloween',
    name: 'Halloween',
    pointsName: 'Halloween Points',
    how: 'Talk to {npc} in {map}: defeat {need} Zombies and report back for {reward} Halloween Point{s}. They fight back when hit.',
    quest: OUTBREAK_QUEST,
    board: {
      title: 'Top Zombie Hunters',
      empty: 'Nobody has taken The Zombie Outbreak yet. Talk to Vodu and be first!',
    },
  },
};
