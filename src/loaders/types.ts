import type { BinaryReader } from '../util/BinaryReader';

/** Which lane a load takes, and what a zone change may set aside. */
export interface LoadOptions {
  /** Overtakes everything that waits, when it is fetched and when it is parsed. */
  priority?: boolean;
  /** Belongs to a monster. */
  npc?: boolean;
  /** Belongs to an effect. */
  effect?: boolean;
}

export type FileCallback = (file: BinaryReader) => void;

/** The status of the final answer; 0 when no answer came. */
export type StatusCallback = (status: number) => void;

/** What a reader reports: the loader's status, or an error object for a file that it can't read. */
export type FailureCallback = (reason: number | Error) => void;

/** A reader that tells when its file can't be had. */
export interface FailingReader<T> {
  load(path: string, callback: (record: T) => void, errorCallback: FailureCallback): void;
}
