/*
 * Hands a folder to recordTunes with the time fixed to night.
 */
import { recordTunes } from './recordTunes';

export const writeNightMusic = (folder: string) => recordTunes(folder, 'night');
