/** What only the server raises. */
export interface PetMotion {
  /** Travels on the wire. */
  id: number;
  name: string;
  motion: string;
}

/** A trick or a dance that the owner can ask for. */
export interface PetEmote extends PetMotion {
  tab: number;
  /** Its cell in the tab's grid. */
  x: number;
  y: number;
  /** The hearts that it takes; the server has the same rule. */
  fam: number;
  /** Its cell on the sheet of pictures. */
  icon: number;
}

const TAB = { TRICKS: 0, DANCES: 1 } as const;
const { TRICKS, DANCES } = TAB;
const ICON_SIZE = 32;
const ICONS_A_ROW = 8;

const motionOf = (file: string): string => `3Ddata\\MOTION\\NPC\\divud\\divud_${file}.QMO`;

/** In the order of their ids, from 1. */
const ROWS: readonly (readonly [
  name: string,
  tab: number,
  x: number,
  y: number,
  fam: number,
  icon: number,
  file: string,
])[] = [
  ['Stand Up', TRICKS, 2, 0, 1, 8, 'skill01'],
  ['Sit', TRICKS, 3, 0, 1, 9, 'skill06'],
  ['Flop', TRICKS, 2, 1, 1, 10, 'skill12'],
  ['Lie Down', TRICKS, 3, 1, 1, 11, 'skill04'],
  ['Front Flip', TRICKS, 2, 2, 2, 12, 'skill08'],
  ['Back Flip', TRICKS, 3, 2, 2, 13, 'skill03'],
  ['Spin Up', TRICKS, 2, 3, 2, 14, 'skill07'],
  ['Spin', TRICKS, 3, 3, 1, 15, 'skill02'],
  ['Face Left', TRICKS, 2, 4, 2, 16, 'skill10'],
  ['Face Right', TRICKS, 3, 4, 2, 17, 'skill09'],
  ['Jump', TRICKS, 2, 5, 2, 18, 'skill05'],
  ['Curl Up', TRICKS, 3, 5, 1, 19, 'skill11'],
  ['Dance 1', DANCES, 2, 0, 1, 1, 'dance01'],
  ['Dance 2', DANCES, 2, 1, 2, 1, 'dance02'],
  ['Dance 3-1', DANCES, 1, 2, 2, 1, 'dance03'],
  ['Dance 4-1', DANCES, 1, 3, 3, 1, 'dance04'],
  ['Dance 5-1', DANCES, 1, 4, 3, 4, 'rotation_1207'],
  ['Dance 6-1', DANCES, 1, 5, 4, 4, 'skill03'],
  ['Dance 5-2', DANCES, 2, 4, 3, 5, 'jamp_1206_cr'],
  ['Dance 6-2', DANCES, 2, 5, 4, 5, 'skill01'],
  ['Dance 3-2', DANCES, 3, 2, 2, 2, 'dance_tail01'],
  ['Dance 4-2', DANCES, 3, 3, 3, 2, 'dance_tail02'],
  ['Dance 3-3', DANCES, 4, 2, 2, 3, 'dance_shisoku01'],
  ['Dance 4-3', DANCES, 4, 3, 3, 3, 'dance_shisoku02'],
  ['Dance 5-3', DANCES, 4, 4, 3, 3, 'dance_stand_1206_cr'],
  ['Dance 6-3', DANCES, 3, 5, 4, 4, 'skill02'],
  ['Dance 6-4', DANCES, 4, 5, 4, 5, 'skill01'],
];

const EMOTES: readonly PetEmote[] = ROWS.map(([name, tab, x, y, fam, icon, file], i) => {
  return { id: i + 1, name, tab, x, y, fam, icon, motion: motionOf(file) };
});

export const SIT_EMOTE = 2;
export const EAT_EMOTE = 100;
export const LOOT_EMOTE = 101;

const SPECIALS: readonly PetMotion[] = [
  { id: EAT_EMOTE, name: 'Eat', motion: motionOf('eat') },
  { id: LOOT_EMOTE, name: 'Loot', motion: motionOf('fishing_0804_cr') },
];

/** The dances that follow each. Only decoration: every dance unlocks by its own hearts. */
const NEXT_DANCES: readonly (readonly [parent: number, ...children: number[]])[] = [
  [13, 14],
  [14, 15, 21, 23],
  [15, 16],
  [21, 22],
  [23, 24],
  [16, 17, 19],
  [22, 25],
  [24, 25],
  [17, 18],
  [19, 20],
  [25, 26, 27],
];

const BY_ID = new Map([...EMOTES, ...SPECIALS].map((row) => [row.id, row]));

export const PetEmotes = {
  EMOTES,
  SPECIALS,
  TAB,
  ICON_SIZE,
  ICONS_A_ROW,
  TAB_NAMES: ['Tricks', 'Dances'],
  DANCE_TREE_EDGES: NEXT_DANCES.flatMap(([parent, ...children]) => children.map((child) => [parent, child] as const)),

  byId: (id: number): PetMotion | null => BY_ID.get(id) ?? null,

  /** Row by row. */
  forTab: (tab: number): PetEmote[] =>
    EMOTES.filter((emote) => emote.tab === tab).sort((a, b) => a.y - b.y || a.x - b.x),

  isUnlocked: (emote: PetEmote | null | undefined, tier: number): boolean => !!emote && tier >= emote.fam,

  /** As a style's position of the background. */
  iconPosition(emote?: PetEmote | null): string {
    const icon = emote?.icon ?? 0;
    return `${-ICON_SIZE * (icon % ICONS_A_ROW)}px ${-ICON_SIZE * Math.floor(icon / ICONS_A_ROW)}px`;
  },

  /** "3-2" for "Dance 3-2". */
  stepLabel: (emote?: PetMotion | null): string => emote?.name.replace(/^Dance\s+/, '') ?? '',
};

declare global {
  var PetEmotes: typeof import('./PetEmotes').PetEmotes;
}
globalThis.PetEmotes = PetEmotes;
