interface House {
  name: string;
  /** It has a recruiter, and points of its own. The others are named for characters that staff or old data put there. */
  joinable: boolean;
}

/** By the number that characters and items carry; 0 is no union. */
const UNIONS: Readonly<Record<number, House>> = {
  1: { name: 'Diduz Order', joinable: true },
  2: { name: 'Rezar Uvidero', joinable: false },
  3: { name: 'Righteous Wardens', joinable: true },
  4: { name: 'Runic Scholars', joinable: true },
  5: { name: 'Farrow Guild', joinable: true },
  6: { name: 'Wandering Troupe', joinable: false },
  7: { name: 'Didozav', joinable: false },
};

/** The house of each recruiter, by NPC type. */
const HOUSE_NPCS: Readonly<Record<number, number>> = { 1109: 1, 1110: 5, 1111: 3, 1112: 4 };

/** The union houses: the factions that a character can belong to. */
export const UnionData = {
  UNIONS,
  HOUSE_NPCS,

  getHouseName: (union: number): string | null => UNIONS[union]?.name ?? null,
  isJoinable: (union: number): boolean => UNIONS[union]?.joinable ?? false,
  /** 0 for an NPC that recruits nobody. */
  getHouseForNpc: (npcType: number): number => HOUSE_NPCS[npcType] ?? 0,
} as const;

declare global {
  var UnionData: typeof import('./UnionData').UnionData;
}
globalThis.UnionData = UnionData;
