import type { WorldFiles } from '../shapes/ModelMaker';
import { writeFiles } from '../writeFiles';
import type { Land } from './Land';
import { LandMaker } from './LandMaker';

/** Bakes a land into the folder, with all that `furnish` builds and plants on it, and the files that it adds. */
export function writeLand(
  folder: string,
  land: Land,
  furnish: (maker: LandMaker, files: WorldFiles) => void,
): Promise<void> {
  const files: WorldFiles = new Map();
  const maker = new LandMaker(files, land);
  furnish(maker, files);
  maker.write();
  return writeFiles(folder, files);
}
