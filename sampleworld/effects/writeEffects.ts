/*
 * Hands the files that effectFiles builds to writeFiles, for one folder.
 */
import { writeFiles } from '../writeFiles';
import { effectFiles } from './effectFiles';

export const writeEffects = (folder: string): Promise<void> => writeFiles(folder, effectFiles());
