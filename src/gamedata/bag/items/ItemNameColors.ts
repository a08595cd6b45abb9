/** Each can be read on the dark panel of a tooltip, and on the world behind a name plate. */
const COLOR = {
  LIGHT_BLUE: '#8fd8ff',
  MAROON: '#a84a5c',
  GREEN: '#4fd16b',
  BLUE: '#4d8cff',
  DARK_RED: '#c0392b',
  PURPLE: '#b06cff',
  WHITE: '#ffffff',
} as const;

/** The first words of items' names that tell a tier. */
const PREFIXES: Readonly<Record<string, string>> = {
  SAINT: COLOR.LIGHT_BLUE,
  ELVEN: COLOR.LIGHT_BLUE,
  GOLDEN: COLOR.LIGHT_BLUE,
  GRAND: COLOR.LIGHT_BLUE,
  DARK: COLOR.LIGHT_BLUE,
  DARKENED: COLOR.LIGHT_BLUE,
  DEMON: COLOR.LIGHT_BLUE,
  LEGEND: COLOR.LIGHT_BLUE,
  LEGENDARY: COLOR.LIGHT_BLUE,
  REINFORCED: COLOR.LIGHT_BLUE,
  BRAVE: COLOR.MAROON,
  PRECIOUS: COLOR.GREEN,
  CHIVALROUS: COLOR.GREEN,
  GLORIOUS: COLOR.GREEN,
  LUMINOUS: COLOR.BLUE,
  HARDENED: COLOR.DARK_RED,
  UNIQUE: COLOR.PURPLE,
};

const DEFAULT = COLOR.WHITE;

/** The colour that an item's displayed name is written in, by its tier. */
export const ItemNameColors = {
  COLOR,
  PREFIXES,
  DEFAULT,
  forName(name: string | null | undefined): string {
    const [first = ''] = (name ?? '').trimStart().split(/\s+/);
    return PREFIXES[first.toUpperCase()] ?? DEFAULT;
  },
} as const;

declare global {
  var ItemNameColors: typeof import('./ItemNameColors').ItemNameColors;
}
globalThis.ItemNameColors = ItemNameColors;
