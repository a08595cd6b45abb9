import {
  cellOf,
  ICON_FOLDER,
  ICON_SIZE,
  SHEET_SIDE,
  type SheetSet,
  STATUS_PITCH,
  STATUS_SHEET,
  STATUS_SIZE,
  sheetFile,
} from '#src/helpers/icons/sheets';
import { writeFiles } from '../writeFiles';
import type { IconTable } from './IconTable';
import { ITEM_ICONS } from './ITEM_ICONS';
import { type Manner, paintSheet } from './painting/paintSheet';
import { SKILL_ICONS } from './SKILL_ICONS';
import { STATUS_ICONS } from './STATUS_ICONS';

const ITEMS: Manner = { size: ICON_SIZE, pitch: ICON_SIZE, columns: SHEET_SIDE, backdrop: 0.5 };
const SKILLS: Manner = { size: ICON_SIZE, pitch: ICON_SIZE, columns: SHEET_SIDE, backdrop: 1 };
const STATUSES: Manner = { size: STATUS_SIZE, pitch: STATUS_PITCH, columns: SHEET_SIDE, backdrop: 1 };

/** Writes the sheets that have pictures on them. */
export async function writeIcons(folder: string): Promise<void> {
  const files = new Map([
    ...sheetsOf('ICON', ITEM_ICONS, ITEMS),
    ...sheetsOf('SKILL', SKILL_ICONS, SKILLS),
    [STATUS_SHEET, paintSheet(STATUS_ICONS.cells, STATUSES)],
  ]);
  await writeFiles(`${folder}/${ICON_FOLDER}`, files);
}

function sheetsOf(set: SheetSet, table: IconTable, manner: Manner): [string, Uint8Array][] {
  const cells = [...table.cells].map(([number, icon]) => ({ ...cellOf(number), icon }));
  return [...new Set(cells.map(({ sheet }) => sheet))].map((sheet) => {
    const own = cells.filter((cell) => cell.sheet === sheet);
    return [
      sheetFile(set, sheet),
      paintSheet(new Map(own.map(({ row, column, icon }) => [row * SHEET_SIDE + column, icon])), manner),
    ];
  });
}
