import { LandMaker } from '../../landscaping/LandMaker';
import type { WorldFiles } from '../../shapes/ModelMaker';
import { writeFiles } from '../../writeFiles';
import { buildWillowmere } from './buildWillowmere';
import { growWillowmere } from './growWillowmere';
import { WILLOWMERE } from './land';

/** Writes the village on the lake, in which everybody begins. */
export async function writeWillowmere(folder: string): Promise<void> {
  const files: WorldFiles = new Map();
  const maker = new LandMaker(files, WILLOWMERE);
  growWillowmere(maker, buildWillowmere(maker, files));
  maker.write();
  await writeFiles(folder, files);
}
