/** JSON files, which may hold anything, and which a world may do without. */
import type { BinaryReader } from '../../util/BinaryReader';
import { insist } from '../transfer/insist';
import { isHopeless } from '../transfer/retryPause';
import type { FailureCallback } from '../types';
import { noteDamage } from './damage';
import { loadRecord } from './loadRecord';

/** Hears of what was left out. */
export type Unsound = (fault: string) => void;

interface JsonRecord<T> {
  /** An empty one. */
  new (): T;
  parse(text: string, unsound: Unsound): T;
}

/**
 * A file that is missing or can't be read is answered with an empty record; only what may pass is a failure. If one came
 * damaged and is whole when it is fetched anew, it fills that same record.
 */
export function loadOptionalJson<T extends object>(
  path: string,
  kind: JsonRecord<T>,
  callback: (record: T) => void,
  errorCallback?: FailureCallback,
): void {
  let empty: T | undefined;
  const arrived = (record: T) => callback(empty ? Object.assign(empty, record) : record);
  const missed = (reason: number | Error) => {
    if (isHopeless(reason)) callback((empty = new kind()));
    else errorCallback?.(reason);
  };
  const parse = (file: BinaryReader) =>
    kind.parse(new TextDecoder().decode(file.buffer), (fault) => noteDamage(file, fault));
  // Whoever hears of a failure asks again in their own time.
  insist({ isKept: () => empty !== undefined, arrived, missed }, (done, failed) =>
    loadRecord(path, parse, done, failed),
  );
}

/** Makes the function that takes a stored table without its broken entries. */
export function soundTables(unsound: Unsound) {
  return (name: string, stored: Record<string, never> | undefined, isSound: (entry: never) => boolean) => {
    const entries = Object.entries(stored ?? {});
    const sound = entries.filter(([, entry]) => isSound(entry));
    if (sound.length < entries.length) unsound(`${name} has broken entries`);
    return Object.fromEntries(sound);
  };
}

export const listOf = (isSound: (each: never) => boolean) => (list: unknown) =>
  Array.isArray(list) && (list as never[]).every(isSound);

export const withNumbers =
  (...fields: string[]) =>
  (record: Record<string, unknown> | null) =>
    fields.every((field) => Number.isFinite(record?.[field]));
