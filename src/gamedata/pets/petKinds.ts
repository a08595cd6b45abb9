/** Which creatures are pets, and how they grow fond of their owners. */

/** Rows of the NPC table: one for each colour, and last the prop of their bath. */
export const NPC_FIRST = 3804;
export const NPC_LAST = 3818;

export interface PetColour {
  name: string;
  /** A marker in windows; the pet's own look comes from its row. */
  swatch: string;
}

/** By the server's number of the colour; 0 stands for no pet. */
export const COLOURS: readonly (PetColour | null)[] = [
  null,
  { name: 'Pink', swatch: '#e8a3b3' },
  { name: 'Black', swatch: '#2f2f33' },
  { name: 'Blue', swatch: '#4a7fc1' },
  { name: 'Brown', swatch: '#8a5f3c' },
  { name: 'Green', swatch: '#5d9457' },
  { name: 'Navy', swatch: '#2f3f6b' },
  { name: 'Purple', swatch: '#7d5aa6' },
  { name: 'Red', swatch: '#b8453f' },
  { name: 'White', swatch: '#e6e2dc' },
  { name: 'Yellow', swatch: '#d9b641' },
  { name: 'Snow', swatch: '#f2f4f7' },
  { name: 'Red Purple', swatch: '#9c4470' },
  { name: 'Gray', swatch: '#8d8d93' },
  { name: 'Beige', swatch: '#cdb494' },
];

export const colourNoOf = (npcIdx: number): number => npcIdx - NPC_FIRST + 1;

/** A pet that the table lacks goes by its number, in grey. */
export const colourOfNpc = (npcIdx: number): PetColour =>
  COLOURS[colourNoOf(npcIdx)] ?? { name: `#${npcIdx}`, swatch: '#555' };

export const isPetNpc = (npcIdx: number): boolean => npcIdx >= NPC_FIRST && npcIdx <= NPC_LAST;

/** The familiarity at which each tier begins; tiers count from 1. */
export const TIER_THRESHOLDS: readonly number[] = [0, 0, 100, 300, 700, 1500, 3000];
export const MAX_TIER = TIER_THRESHOLDS.length - 1;

export const tierOf = (familiarity: number): number =>
  Math.max(
    1,
    TIER_THRESHOLDS.findLastIndex((threshold) => familiarity >= threshold),
  );
