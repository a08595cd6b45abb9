import { BinaryReader } from '../../util/BinaryReader';
import type { FileCallback, StatusCallback } from '../types';

/** Stands in for the loader front: answers what was asked for from these files; a number is the status of a failure. */
export function serveFiles(files: Readonly<Record<string, Uint8Array | number>>) {
  const asked: string[] = [];
  const waiting: (() => void)[] = [];
  const load = (path: string, callback: FileCallback, errorCallback?: StatusCallback | null) => {
    asked.push(path);
    waiting.push(() => {
      const file = files[path] ?? 404;
      if (typeof file === 'number') errorCallback?.(file);
      else callback(new BinaryReader(file.slice().buffer));
    });
  };
  globalThis.TORVLoader = { load } as typeof TORVLoader;
  return {
    /** The paths of all loads so far. */
    asked,
    /** Lets everything arrive that is on its way. */
    deliver() {
      for (const arrive of waiting.splice(0)) arrive();
    },
  };
}
