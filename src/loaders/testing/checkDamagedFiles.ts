import { randomFrom } from '#sampleworld/randomFrom';
import { BinaryReader } from '../../util/BinaryReader';
import type { FailureCallback } from '../types';

interface DamageCheck<T> {
  /** A sound file. */
  file: Uint8Array;
  /** Starts the reader on a path, as its users do. */
  load(path: string, callback: (record: T) => void, errorCallback: FailureCallback): void;
  /** Uses whatever a user may use of the record: decodes rows, walks lists, checks what must hold in every case. */
  use?(record: T): void;
  copies?: number;
}

/** A sound parse looks at each byte a few times; a loop over a damaged count does so without end. */
const READS_FOR_EACH_BYTE = 16;
const READS_FOR_ANY_FILE = 300_000;
const MEMORY_FOR_EACH_BYTE = 256;
const MEMORY_FOR_ANY_FILE = 32 * 1024 * 1024;

/** What an engine says when it stumbled over damaged data, instead of the reader. */
const STUMBLED = /invalid array length|allocation failed|invalid string length|call stack|too much work/i;

/**
 * Cuts a file at many places and damages thousands of copies, always the same ones. Each must end in one record or in
 * one clear error, within work and memory that fit the file's size.
 */
export function checkDamagedFiles<T>({ file, load, use, copies = 3000 }: DamageCheck<T>): void {
  const sound = outcome('sound.file', file, load, use);
  if (sound !== 'record') throw new Error(`The sound file ends in: ${sound}`);

  const cuts = Math.min(file.length, copies);
  for (let i = 0; i < cuts; i++) {
    const at = Math.floor((i * file.length) / cuts);
    mustEndWell(`cut at ${at}`, file.slice(0, at));
  }
  for (let seed = 1; seed <= copies; seed++) mustEndWell(`damaged with seed ${seed}`, damage(file, seed));

  function mustEndWell(name: string, bytes: Uint8Array): void {
    const end = outcome(`${name.replaceAll(' ', '-')}.file`, bytes, load, use);
    if (end !== 'record' && end !== 'clear error') throw new Error(`The file ${name} ends in: ${end}`);
  }
}

/** Loads one file through a stand-in for the loader front and tells how it ended. */
function outcome<T>(path: string, bytes: Uint8Array, load: DamageCheck<T>['load'], use: DamageCheck<T>['use']): string {
  const ends: string[] = [];
  const loader = globalThis.TORVLoader;
  const { warn, error: logError } = console;
  const before = memory();
  try {
    console.warn = console.error = () => {};
    globalThis.TORVLoader = {
      load: (_, callback) => callback(countingReader(bytes)),
    } as typeof TORVLoader;
    load(
      path,
      (record) => {
        ends.push('record');
        use?.(record);
      },
      (reason) => ends.push(judge(reason, path)),
    );
  } catch (error) {
    // A reader may answer its caller with a failure and still leave the log to the loader.
    const end = judge(error, '');
    if (ends.join() !== 'clear error' || end !== 'clear error') ends.push(end);
  } finally {
    globalThis.TORVLoader = loader;
    Object.assign(console, { warn, error: logError });
  }
  const taken = memory() - before;
  if (taken > MEMORY_FOR_ANY_FILE + MEMORY_FOR_EACH_BYTE * bytes.length) return `${taken} bytes of memory taken`;
  return ends.join(', then ') || 'no answer';
}

/** An error that is thrown gets its file's name from the loader's log, one that is handed over must bring it. */
function judge(reason: unknown, path: string): string {
  if (typeof reason === 'number') return 'clear error';
  if (!(reason instanceof Error)) return `something that is no error: ${reason}`;
  const root = reason.cause instanceof Error ? reason.cause : reason;
  const clear = !(root instanceof TypeError || root instanceof ReferenceError || STUMBLED.test(root.message));
  return clear && reason.message.includes(path) ? 'clear error' : `${reason.stack}`;
}

/** Throws once the reads outnumber what the file's size can explain, so that a runaway loop ends. */
function countingReader(bytes: Uint8Array): BinaryReader {
  const reader = new BinaryReader(bytes.slice().buffer);
  let left = READS_FOR_ANY_FILE + READS_FOR_EACH_BYTE * bytes.length;
  let pos = 0;
  Object.defineProperty(reader, 'pos', {
    get: () => pos,
    set: (value: number) => {
      if (--left < 0) throw new Error('too much work for a file of this size');
      pos = value;
    },
  });
  return reader;
}

function memory(): number {
  const { heapUsed, arrayBuffers } = process.memoryUsage();
  return heapUsed + arrayBuffers;
}

const EXTREMES = [0, 1, 0xff, 0x7fff, 0xffff, 0x10000, 0x7fffffff, 0x80000000, 0xffffffff];

/** One to four wounds: a wrong byte, an extreme number, a part overwritten by another, an early end. */
function damage(file: Uint8Array, seed: number): Uint8Array {
  const random = randomFrom(seed);
  const below = (limit: number) => Math.floor(random() * limit);
  let bytes = file.slice();
  for (let wounds = 1 + below(4); wounds > 0 && bytes.length > 4; wounds--) {
    // Headers and counts lie at the front, so half of the wounds do.
    const at = below(random() < 0.5 ? Math.min(64, bytes.length - 4) : bytes.length - 4);
    const kind = below(8);
    if (kind < 3) bytes[at] = below(256);
    else if (kind < 6) new DataView(bytes.buffer).setUint32(at, EXTREMES[below(EXTREMES.length)], true);
    else if (kind < 7) bytes.copyWithin(at, below(bytes.length), bytes.length);
    else bytes = bytes.slice(0, below(bytes.length));
  }
  return bytes;
}
