import type { BinaryReader } from '../../util/BinaryReader';
import { type SharedCache, sharedLoad } from '../../util/sharedLoad';
import { loadRecord } from '../reading/loadRecord';
import type { StatusCallback } from '../types';

/** Loads a record that all effects share. A zone change puts it behind what the new zone needs. */
export function loadEffectFile<T>(
  cache: SharedCache<T>,
  path: string,
  parse: (file: BinaryReader, path: string) => T,
  callback: (record: T) => void,
  errorCallback?: StatusCallback | null,
): void {
  sharedLoad(cache, path, callback, errorCallback, (done, fail) => {
    const report = (reason: number | Error) => fail(typeof reason === 'number' ? reason : 0);
    loadRecord(path, (file) => parse(file, path), done, report, { effect: true });
  });
}
