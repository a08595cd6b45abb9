import { fillGaps } from './fillGaps';
import { writeLowTextureIndex } from './writeLowTextureIndex';
import { writeMapBounds } from './writeMapBounds';

/** Writes what depends on all other files of the world. */
export async function finishWorld(folder: string): Promise<void> {
  writeLowTextureIndex(folder);
  await writeMapBounds(folder);
  await fillGaps(folder);
}
