import type { BinaryReader } from '../../util/BinaryReader';
import type { FailureCallback, LoadOptions } from '../types';
import { tellDamage } from './damage';

/**
 * Loads a file and hands its record to the callback; `damage.ts` has the rule for what `parse` does with a damaged one.
 *
 * A file that can't be read reaches the error callback as an error that names it, so that callers who retry a status
 * don't ask for it again; the loader logs it in every case.
 */
export function loadRecord<T>(
  path: string,
  parse: (file: BinaryReader) => T,
  callback: (record: T) => void,
  errorCallback?: FailureCallback | null,
  options?: LoadOptions,
): void {
  const read = (file: BinaryReader) => {
    let record: T;
    try {
      record = parse(file);
    } catch (error) {
      errorCallback?.(naming(path, error as Error));
      throw error;
    }
    tellDamage(file, path);
    callback(record);
  };
  TORVLoader.load(path, read, errorCallback, options);
}

function naming(path: string, error: Error): Error {
  return error.message.includes(path) ? error : new Error(`${path} is damaged: ${error.message}`, { cause: error });
}
