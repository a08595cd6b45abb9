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
import { encodePng } from '../formats/encodePng';
import { writeFiles } from '../writeFiles';
import type { Icon, IconTable } from './IconTable';
import { ITEM_ICONS } from './ITEM_ICONS';
import { Easel } from './painting/Easel';
import { SKILL_ICONS } from './SKILL_ICONS';
import { STATUS_ICONS } from './STATUS_ICONS';

/** Pixels in the file for each pixel of the page: phones have dense screens. */
const DENSITY = 3;

interface Manner {
  /** Page pixels. */
  size: number;
  pitch: number;
  /** How strong the colour behind a picture is: things lie in the dusk of a bag, skills shine. */
  backdrop: number;
}

const ITEMS: Manner = { size: ICON_SIZE, pitch: ICON_SIZE, backdrop: 0.5 };
const SKILLS: Manner = { size: ICON_SIZE, pitch: ICON_SIZE, backdrop: 1 };
const STATUSES: Manner = { size: STATUS_SIZE, pitch: STATUS_PITCH, backdrop: 1 };

type Cell = { column: number; row: number; icon: Icon };

/** Writes the sheets that have pictures on them. */
export async function writeIcons(folder: string): Promise<void> {
  const statuses = [...STATUS_ICONS.cells].map(([number, icon]) => {
    return { column: number % SHEET_SIDE, row: Math.floor(number / SHEET_SIDE), icon };
  });
  const files = new Map([
    ...sheetsOf('ICON', ITEM_ICONS, ITEMS),
    ...sheetsOf('SKILL', SKILL_ICONS, SKILLS),
    [STATUS_SHEET, paintSheet(statuses, STATUSES)],
  ]);
  await writeFiles(`${folder}/${ICON_FOLDER}`, files);
}

function sheetsOf(set: SheetSet, table: IconTable, manner: Manner): [string, Uint8Array][] {
  const cells = [...table.cells].map(([number, icon]) => ({ ...cellOf(number), icon }));
  return [...new Set(cells.map(({ sheet }) => sheet))].map((sheet) => {
    const own = cells.filter((cell) => cell.sheet === sheet);
    return [sheetFile(set, sheet), paintSheet(own, manner)];
  });
}

/** It ends with its last picture's row: empty ones would only cost the browser memory. */
function paintSheet(cells: readonly Cell[], manner: Manner): Uint8Array {
  const [size, pitch] = [manner.size * DENSITY, manner.pitch * DENSITY];
  const width = SHEET_SIDE * pitch;
  const height = (1 + Math.max(...cells.map(({ row }) => row))) * pitch;
  const rgb = new Uint8Array(width * height * 3);
  for (const { column, row, icon } of cells) {
    const { pixels } = new Easel(size).backdrop(icon[0], manner.backdrop).paint(icon[1]);
    for (let y = 0; y < size; y++) {
      rgb.set(pixels.subarray(3 * y * size, 3 * (y + 1) * size), 3 * ((row * pitch + y) * width + column * pitch));
    }
  }
  return encodePng(width, height, rgb);
}
