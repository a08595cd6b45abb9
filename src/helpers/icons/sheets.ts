/** How icons lie on their sheets. The sample world paints by the same measures. */

/** Where a world keeps its sheets, and where the host serves them. */
export const ICON_FOLDER = 'ICONS';
export const ICON_ADDRESS = '/icons/';

/** Cells in a row, and rows on a sheet. */
export const SHEET_SIDE = 13;
export const CELLS_PER_SHEET = SHEET_SIDE * SHEET_SIDE;

/** Page pixels. The files may be any times as dense: the style fits them to these. */
export const ICON_SIZE = 40;
export const STATUS_SIZE = 20;
export const STATUS_PITCH = 21;

/** One sheet, of as many rows as it takes. */
export const STATUS_SHEET = 'STATEICON.png';

/** A pet's tricks and dances; `PetEmotes` has its measures. */
export const PET_EMOTE_SHEET = 'PETEMOTE.png';

export type SheetSet = 'ICON' | 'SKILL';

export const sheetFile = (set: SheetSet, sheet: number): string => `${set}${String(sheet).padStart(2, '0')}.png`;

/** Sheets count from 1, their columns and rows from 0. */
export function cellOf(icon: number): { sheet: number; column: number; row: number } {
  return {
    sheet: 1 + Math.floor(icon / CELLS_PER_SHEET),
    column: icon % SHEET_SIDE,
    row: Math.floor(icon / SHEET_SIDE) % SHEET_SIDE,
  };
}
