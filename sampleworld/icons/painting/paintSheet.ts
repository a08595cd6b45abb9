import { encodePng } from '../../formats/encodePng';
import type { Icon } from '../IconTable';
import { Easel } from './Easel';

/** Pixels in the file for each pixel of the page: phones have dense screens. */
const DENSITY = 3;

export interface Manner {
  /** Page pixels. */
  size: number;
  pitch: number;
  columns: number;
  /** How strong the colour behind a picture is: things lie in the dusk of a bag, skills shine. */
  backdrop: number;
}

/** Takes the icons by their cells, row by row. It ends with its last picture's row: empty ones would only cost memory. */
export function paintSheet(cells: ReadonlyMap<number, Icon>, manner: Manner): Uint8Array {
  const { columns } = manner;
  const [size, pitch] = [manner.size * DENSITY, manner.pitch * DENSITY];
  const width = columns * pitch;
  const height = (1 + Math.floor(Math.max(...cells.keys()) / columns)) * pitch;
  const rgb = new Uint8Array(width * height * 3);
  for (const [cell, [backdrop, picture]] of cells) {
    const { pixels } = new Easel(size).backdrop(backdrop, manner.backdrop).paint(picture);
    const corner = Math.floor(cell / columns) * pitch * width + (cell % columns) * pitch;
    for (let y = 0; y < size; y++) rgb.set(pixels.subarray(3 * y * size, 3 * (y + 1) * size), 3 * (corner + y * width));
  }
  return encodePng(width, height, rgb);
}
