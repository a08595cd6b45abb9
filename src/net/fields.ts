import * as THREE from 'three';
import { Int64 } from '../types/Int64';
import { isNamed, isPart, type Loose, readerOf, writerOf } from './fieldLoops';
import type { TorvPacket } from './TorvPacket';

/** How one value travels. */
export interface Field<T> {
  read(packet: TorvPacket): T;
  write(packet: TorvPacket, value: T): void;
  /** Only where nothing goes out: optional tails in front of it may be left out all the same. */
  wanted?(record: Loose): boolean;
}

/** Several fields that stand flat in the record around them: an optional tail, or what a flag announces. */
export interface Part<T> {
  readInto(packet: TorvPacket, record: Loose): void;
  writeFrom(packet: TorvPacket, record: Loose): void;
  /** Only for optional tails: has the record anything to put there? */
  wanted?(record: Loose): boolean;
  readonly carries?: T;
}

/** The fields of a record in the order of the wire. */
export type Fields = { [name: string]: Field<unknown> | Part<unknown> };

type Flat<T> = { [K in keyof T]: T[K] } & {};
/** Every member of a union at once. */
export type AllOf<U> = (U extends unknown ? (one: U) => void : never) extends (all: infer I) => void ? I : never;
type Named<F> = { [K in keyof F as K extends `_${string}` ? never : K]: F[K] extends Field<infer T> ? T : never };
type Spread<F> = AllOf<{ [K in keyof F]: F[K] extends Part<infer T> ? T : never }[keyof F]>;

/** The record that a list of fields describes; names with a leading underscore aren't part of it. */
export type RecordOf<F> = Flat<Named<F> & Spread<F>>;
type ElementOf<F> = F extends Field<infer T> ? T : RecordOf<F>;

// Plain values

interface NumberField extends Field<number> {
  /** A number that travels as a whole multiple: `u16.over(10)` reads 125 as 12.5. */
  over(unit: number): Field<number>;
}

function number(read: (packet: TorvPacket) => number, write: (packet: TorvPacket, value: number) => void): NumberField {
  const over = (unit: number): Field<number> => ({
    read: (packet) => read(packet) / unit,
    write: (packet, value) => write(packet, Math.round(value * unit)),
  });
  return { read, write, over };
}

export const u8 = number(
  (packet) => packet.readUint8(),
  (packet, value) => packet.addUint8(value),
);
export const i8 = number(
  (packet) => packet.readInt8(),
  (packet, value) => packet.addInt8(value),
);
export const u16 = number(
  (packet) => packet.readUint16(),
  (packet, value) => packet.addUint16(value),
);
export const i16 = number(
  (packet) => packet.readInt16(),
  (packet, value) => packet.addInt16(value),
);
export const u32 = number(
  (packet) => packet.readUint32(),
  (packet, value) => packet.addUint32(value),
);
export const i32 = number(
  (packet) => packet.readInt32(),
  (packet, value) => packet.addInt32(value),
);
export const f32: Field<number> = {
  read: (packet) => packet.readFloat(),
  write: (packet, value = 0) => packet.addFloat(value),
};
export const u64: Field<Int64> = {
  read: (packet) => packet.readUint64(),
  write: (packet, value = new Int64()) => packet.addUint64(value),
};
/** A 64-bit value as a plain number, exact up to 2^53. */
export const n64: Field<number> = {
  read: (packet) => packet.readUint64().toNumber(),
  write: (packet, value = 0) => packet.addUint64(new Int64(value, Math.floor(value / 2 ** 32))),
};
/** A 64-bit value that stays exact: a serial number. */
export const big64: Field<bigint> = {
  read(packet) {
    const { lo, hi } = packet.readUint64();
    return (BigInt(hi) << 32n) | BigInt(lo);
  },
  write: (packet, value = 0n) => packet.addUint64(new Int64(Number(value & 0xffffffffn), Number(value >> 32n))),
};
export const bool: Field<boolean> = {
  read: (packet) => packet.readUint8() !== 0,
  write: (packet, value) => packet.addUint8(value ? 1 : 0),
};
/** Text up to a zero byte. */
export const str: Field<string> = {
  read: (packet) => packet.readString(),
  write: (packet, value = '') => packet.addString(value),
};

/** Text that goes on to the end of the packet, without a closing zero byte. */
export const restText: Field<string> = {
  read(packet) {
    const codes = packet.data.subarray(packet.readPos, packet.dataLength).filter((code) => code !== 0);
    packet.readPos = packet.dataLength;
    return Array.from(codes, (code) => String.fromCharCode(code)).join('');
  },
  write: (packet, value = '') => packet.addString(value, true),
};

/** A distance: metres in the record, centimetres on the wire. */
export const metres: Field<number> = {
  read: (packet) => packet.readFloat() / 100,
  write: (packet, value = 0) => packet.addFloat(value * 100),
};
/** A height above the sea: metres in the record, whole centimetres on the wire, which end at 327 metres. */
export const height: Field<number> = {
  read: (packet) => packet.readInt16() / 100,
  write: (packet, value = 0) => packet.addInt16(Math.min(0x7fff, Math.max(-0x8000, value * 100))),
};
/** A place on the map: metres in the record, centimetres on the wire. */
export const point: Field<THREE.Vector2> = {
  read: (packet) => packet.readVector2().divideScalar(100),
  write(packet, value = ORIGIN) {
    packet.addFloat(value.x * 100);
    packet.addFloat(value.y * 100);
  },
};
const ORIGIN = new THREE.Vector2();

/** Text in a field of fixed width, filled up with zero bytes. */
export function text(width: number): Field<string> {
  return {
    read(packet) {
      const end = packet.readPos + width;
      let value = '';
      while (packet.readPos < end) {
        const code = packet.readUint8();
        if (code === 0) break;
        value += String.fromCharCode(code);
      }
      packet.readPos = end;
      return value;
    },
    write(packet, value = '') {
      const end = packet.dataLength + width;
      packet.addString(value.slice(0, width), true);
      while (packet.dataLength < end) packet.addUint8(0);
    },
  };
}

/** Bytes that nobody reads; they go out as zeros. */
export function pad(width: number): Field<void> {
  return {
    read: (packet) => packet.skip(width),
    write(packet) {
      for (let i = 0; i < width; i++) packet.addUint8(0);
    },
  };
}

/** What is left of the packet, whatever it is; nothing goes out. */
export const skipRest: Field<void> = {
  read(packet) {
    packet.readPos = Math.max(packet.readPos, packet.dataLength);
  },
  write() {},
  wanted: () => false,
};

/** A value that always goes out the same, such as an action byte. */
export function is(field: Field<number>, value: number): Field<number> {
  return { read: (packet) => field.read(packet), write: (packet) => field.write(packet, value) };
}

/** A value of the record that doesn't travel. */
export function given<T>(make: () => T): Field<T> {
  return { read: make, write() {} };
}

/** A field whose value in the record has another form than on the wire. */
export function as<T, U>(field: Field<T>, fromWire: (value: T) => U, toWire: (value: U) => T): Field<U> {
  return {
    read: (packet) => fromWire(field.read(packet)),
    write: (packet, value) => field.write(packet, toWire(value)),
  };
}

/** Several booleans in the bits of one byte. */
export function flags<N extends string>(bits: Record<N, number>): Part<Record<N, boolean>> {
  const entries = Object.entries<number>(bits);
  return {
    readInto(packet, record) {
      const byte = packet.readUint8();
      for (const [name, bit] of entries) record[name] = (byte & bit) !== 0;
    },
    writeFrom(packet, record) {
      packet.addUint8(entries.reduce((byte, [name, bit]) => (record[name] ? byte | bit : byte), 0));
    },
  };
}

// Groups and lists

/** Fields that form a record of their own inside the record. */
export function record<F extends Fields>(fields: F): Field<RecordOf<F>> {
  const write = writerOf(fields);
  return {
    read: readerOf(fields) as Field<RecordOf<F>>['read'],
    write: (packet, value) => write(packet, (value ?? {}) as Loose),
  };
}

/** As many entries as the count in front says; with `bytes`, none is begun once fewer than that many are left. */
export function list<F extends Field<unknown> | Fields>(
  count: Field<number>,
  entry: F,
  bytes = 0,
): Field<ElementOf<F>[]> {
  const { read, write } = fieldOf(entry);
  return {
    read(packet) {
      const values: ElementOf<F>[] = [];
      for (let left = count.read(packet); left > 0 && packet.dataLength - packet.readPos >= bytes; left--) {
        values.push(read(packet));
      }
      return values;
    },
    write(packet, values = []) {
      count.write(packet, values.length);
      for (const value of values) write(packet, value);
    },
  };
}

/** Always the same number of entries. */
export function times<F extends Field<unknown> | Fields>(length: number, entry: F): Field<ElementOf<F>[]> {
  const { read, write } = fieldOf(entry);
  return {
    read: (packet) => Array.from({ length }, () => read(packet)),
    write(packet, values = []) {
      for (let i = 0; i < length; i++) write(packet, values[i]);
    },
  };
}

/** As many entries as an earlier field of the record says, and `more`. */
export function asMany<N extends string, F extends Field<unknown> | Fields>(
  counter: string,
  name: N,
  entry: F,
  more = 0,
): Part<{ [K in N]: ElementOf<F>[] }> {
  const field = fieldOf(entry);
  const list = (record: Loose): Field<ElementOf<F>[]> => times(Number(record[counter] ?? 0) + more, field);
  return {
    readInto(packet, record) {
      record[name] = list(record).read(packet);
    },
    writeFrom: (packet, record) => list(record).write(packet, record[name] as ElementOf<F>[]),
  };
}

/** Numbers by number, as a list of pairs; none is begun once fewer than `bytes` are left. */
export function byNumber(
  count: Field<number>,
  key: Field<number>,
  value: Field<number>,
  bytes = 0,
): Field<Record<number, number>> {
  return as(
    list(count, { key, value }, bytes),
    (pairs) => Object.fromEntries(pairs.map((pair) => [pair.key, pair.value])),
    (values = {}) => Object.entries(values).map((pair) => ({ key: Number(pair[0]), value: pair[1] })),
  );
}

/** Entries up to the end of the packet. */
export function rest<F extends Field<unknown> | Fields>(entry: F): Field<ElementOf<F>[]> {
  const { read, write } = fieldOf(entry);
  return {
    read(packet) {
      const values: ElementOf<F>[] = [];
      while (!packet.isReadEof()) values.push(read(packet));
      return values;
    },
    write(packet, values = []) {
      for (const value of values) write(packet, value);
    },
  };
}

function fieldOf<F extends Field<unknown> | Fields>(entry: F): Field<ElementOf<F>> {
  const field = typeof entry.read === 'function' ? entry : record(entry as Fields);
  return field as Field<ElementOf<F>>;
}

/** Several lists whose counts all stand in front of the first; `gap` lies between. */
export function lists<L extends { [name: string]: Field<unknown> | Fields }>(
  entries: L,
  gap: Field<void> = pad(0),
  count: Field<number> = u8,
): Part<{ [K in keyof L]: ElementOf<L[K]>[] }> {
  const fields = Object.entries(entries).map(([name, entry]) => ({ name, ...fieldOf(entry) }));
  return {
    readInto(packet, record) {
      const counts = fields.map(() => count.read(packet));
      gap.read(packet);
      for (const [i, { name, read }] of fields.entries()) {
        record[name] = Array.from({ length: counts[i] }, () => read(packet));
      }
    },
    writeFrom(packet, record) {
      const all = fields.map(({ name }) => (record[name] ?? []) as ElementOf<L[string]>[]);
      for (const values of all) count.write(packet, values.length);
      gap.write(packet);
      for (const [i, { write }] of fields.entries()) for (const value of all[i]) write(packet, value);
    },
  };
}

// Optional parts

/**
 * Fields that newer servers append. They are read when at least `bytes` are left (1: when the packet isn't at its
 * end); else the record gets the defaults, or goes without. A tail inside a tail is looked for only when the outer
 * one was there; tails after one another are each tried.
 */
export function tail<F extends Fields>(bytes: number, fields: F): Part<Partial<RecordOf<F>>>;
export function tail<F extends Fields>(bytes: number, fields: F, defaults: RecordOf<F>): Part<RecordOf<F>>;
export function tail(bytes: number, fields: Fields, defaults?: Loose): Part<Loose> {
  const readInto = readerOf(fields);
  return {
    readInto(packet, record) {
      if (packet.dataLength - packet.readPos >= bytes) readInto(packet, record);
      else if (defaults) fill(record, defaults);
    },
    writeFrom: writerOf(fields),
    wanted: (record) => mentions(record, fields),
  };
}

/** Fields behind a marker word, found from the end of the packet; `bytes` counts marker and fields. */
export function ending<F extends Fields>(bytes: number, marker: number, fields: F): Part<Partial<RecordOf<F>>>;
export function ending<F extends Fields>(
  bytes: number,
  marker: number,
  fields: F,
  defaults: RecordOf<F>,
): Part<RecordOf<F>>;
export function ending(bytes: number, marker: number, fields: Fields, defaults?: Loose): Part<Loose> {
  const readInto = readerOf(fields);
  const write = writerOf(fields);
  return {
    readInto(packet, record) {
      const start = packet.dataLength - bytes;
      if (start >= 0 && packet.getUint16(start) === marker) {
        packet.readPos = start + 2;
        readInto(packet, record);
      } else if (defaults) fill(record, defaults);
    },
    writeFrom(packet, record) {
      packet.addUint16(marker);
      write(packet, record);
    },
    wanted: (record) => mentions(record, fields),
  };
}

/** Fields that are there when an earlier field of the record is set, or has the given value. */
export function when<F extends Fields>(name: string, fields: F): Part<Partial<RecordOf<F>>>;
export function when<F extends Fields>(name: string, value: number, fields: F): Part<Partial<RecordOf<F>>>;
export function when(name: string, value: number | Fields, valued?: Fields): Part<Loose> {
  const fields = valued ?? (value as Fields);
  const readInto = readerOf(fields);
  const write = writerOf(fields);
  const holds = (record: Loose): boolean => (valued ? (record[name] ?? 0) === value : Boolean(record[name]));
  return {
    readInto(packet, record) {
      if (holds(record)) readInto(packet, record);
    },
    writeFrom(packet, record) {
      if (holds(record)) write(packet, record);
    },
  };
}

/** Defaults are copied, since a listener may keep and change its record. */
function fill(record: Loose, defaults: Loose): void {
  for (const [name, value] of Object.entries(defaults))
    record[name] = typeof value === 'object' ? structuredClone(value) : value;
}

function mentions(record: Loose, fields: Fields): boolean {
  return Object.entries(fields).some(([name, field]) =>
    isPart(field) ? field.wanted?.(record) : isNamed(name) && record[name] !== undefined,
  );
}
