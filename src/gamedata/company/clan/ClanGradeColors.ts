/**
 * Holds a fixed table of name colours by clan grade and shares it as a global, with grade 1's
 * entry as the fallback.
 */
const MIN_GRADE = 1;
const MAX_GRADE = 7;

const TABLE: Readonly<Record<number, { readonly name: string; readonly hex: string }>> = {
  1: { name: 'Blue', hex: '#0000FF' },
  2: { name: 'Green', hex: '#00C000' },
  3: { name: 'Yellow', hex: '#FFFF00' },
  4: { name: 'Orange', hex: '#FFA500' },
  5: { name: 'Red', hex: '#FF0000' },
  6: { name: 'Pink', hex: '#FF69B4' },
  7: { name: 'Purple', hex: '#8000FF' },
};
const DEFAULT = TABLE[MIN_GRADE];

/** The colour that a clan's name is written in, by its grade. */
export const ClanGradeColors = {
  MIN_GRADE,
  MAX_GRADE,
  TABLE,
  DEFAULT,
  // An undefined grade becomes 0, which has no row, so it gets grade 1's blue, as grade 8 would.
  get: (grade: number | undefined) => TABLE[grade ?? 0] ?? DEFAULT,
} as const;

declare global {
  var ClanGradeColors: typeof import('./ClanGradeColors').ClanGradeColors;
}
globalThis.ClanGradeColors = ClanGradeColors;
