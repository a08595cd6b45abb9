import { writeLand } from '../../landscaping/writeLand';
import { buildWillowmere } from './buildWillowmere';
import { growWillowmere } from './growWillowmere';
import { WILLOWMERE } from './land';

/** Writes the village on the lake, in which everybody begins. */
export const writeWillowmere = (folder: string) =>
  writeLand(folder, WILLOWMERE, (maker, files) => growWillowmere(maker, buildWillowmere(maker, files)));
