/*
 * Hands a folder to recordTunes with the time fixed to day.
 */
import { recordTunes } from './recordTunes';

export const writeDayMusic = (folder: string) => recordTunes(folder, 'day');
