/*
 * Passes what peopleFiles returns to writeFiles, and returns that promise.
 */
import { writeFiles } from '../writeFiles';
import { peopleFiles } from './peopleFiles';

export function writePeople(folder: string): Promise<void> {
  return writeFiles(folder, peopleFiles());
}
