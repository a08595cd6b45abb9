import * as THREE from 'three';
import { Color4 } from '../types/Color4';

/**
 * Reads a data file field by field: little-endian numbers, text of one byte a character.
 *
 * Past the end of the block, unsigned integers read as zero while signed ones, floats and arrays throw a range error;
 * parsers of variable data compare `tell()` with the length of `buffer` before they read.
 */
export class BinaryReader {
  readonly buffer: Uint8Array<ArrayBuffer>;
  readonly view: DataView;
  pos = 0;

  constructor(block: ArrayBuffer) {
    this.buffer = new Uint8Array(block);
    this.view = new DataView(block);
  }

  tell(): number {
    return this.pos;
  }

  /** A negative position counts from the end of the block. */
  seek(pos: number): void {
    this.pos = pos < 0 ? this.buffer.length + pos : pos;
  }

  skip(count: number): void {
    this.pos += count;
  }

  readUint8(): number {
    return this.buffer[this.pos++] | 0;
  }

  readUint16(): number {
    const { buffer, pos } = this;
    this.pos += 2;
    return buffer[pos] | (buffer[pos + 1] << 8);
  }

  readUint24(): number {
    const { buffer, pos } = this;
    this.pos += 3;
    return buffer[pos] | (buffer[pos + 1] << 8) | (buffer[pos + 2] << 16);
  }

  readUint32(): number {
    const { buffer, pos } = this;
    this.pos += 4;
    return (buffer[pos] | (buffer[pos + 1] << 8) | (buffer[pos + 2] << 16) | (buffer[pos + 3] << 24)) >>> 0;
  }

  readInt8(): number {
    const value = this.view.getInt8(this.pos);
    this.pos += 1;
    return value;
  }

  readInt16(): number {
    const value = this.view.getInt16(this.pos, true);
    this.pos += 2;
    return value;
  }

  readInt32(): number {
    const value = this.view.getInt32(this.pos, true);
    this.pos += 4;
    return value;
  }

  readFloat(): number {
    const value = this.view.getFloat32(this.pos, true);
    this.pos += 4;
    return value;
  }

  readFloat64(): number {
    const value = this.view.getFloat64(this.pos, true);
    this.pos += 8;
    return value;
  }

  /** Text up to a zero byte, which is skipped. */
  readStr(): string {
    const start = this.pos;
    const zero = this.buffer.indexOf(0, start);
    const end = zero < 0 ? Math.max(this.buffer.length, start) : zero;
    this.pos = end + 1;
    return textOf(this.buffer, start, end);
  }

  /** Text in a field of a fixed width, ended early by a zero byte. */
  readStrLen(width: number): string {
    const { buffer, pos } = this;
    this.pos += width;
    const end = Math.min(this.pos, buffer.length);
    let zero = pos;
    while (zero < end && buffer[zero] !== 0) zero++;
    return textOf(buffer, pos, zero);
  }

  readUint8Str(): string {
    return this.readStrLen(this.readUint8());
  }

  readUint16Str(): string {
    return this.readStrLen(this.readUint16());
  }

  readUint32Str(): string {
    return this.readStrLen(this.readUint32());
  }

  readVarLengthStr(): string {
    return this.readUint8Str();
  }

  /** Shares the reader's bytes, as the wider array reads do wherever the position is aligned. */
  readUint8Array(count: number): Uint8Array<ArrayBuffer> {
    const array = new Uint8Array(this.buffer.buffer, this.pos, count);
    this.pos += count;
    return array;
  }

  readUint16Array(count: number): Uint16Array<ArrayBuffer> {
    return new Uint16Array(this.#aligned(count, 2), this.#alignedAt, count);
  }

  readUint32Array(count: number): Uint32Array<ArrayBuffer> {
    return new Uint32Array(this.#aligned(count, 4), this.#alignedAt, count);
  }

  readFloatArray(count: number): Float32Array<ArrayBuffer> {
    return new Float32Array(this.#aligned(count, 4), this.#alignedAt, count);
  }

  readIntVector2(): THREE.Vector2 {
    return new THREE.Vector2(this.readInt32(), this.readInt32());
  }

  readVector2(): THREE.Vector2 {
    return new THREE.Vector2(this.readFloat(), this.readFloat());
  }

  readVector3(): THREE.Vector3 {
    return new THREE.Vector3(this.readFloat(), this.readFloat(), this.readFloat());
  }

  readVector3xzy(): THREE.Vector3 {
    const x = this.readFloat();
    const z = this.readFloat();
    return new THREE.Vector3(x, this.readFloat(), z);
  }

  readMatrix4(): THREE.Matrix4 {
    return new THREE.Matrix4().fromArray(this.readFloatArray(16));
  }

  readColour(): THREE.Color {
    return new THREE.Color(this.readFloat(), this.readFloat(), this.readFloat());
  }

  readColor4(): Color4 {
    return new Color4(this.readFloat(), this.readFloat(), this.readFloat(), this.readFloat());
  }

  readQuat(): THREE.Quaternion {
    return new THREE.Quaternion(this.readFloat(), this.readFloat(), this.readFloat(), this.readFloat());
  }

  readQuatwxyz(): THREE.Quaternion {
    const w = this.readFloat();
    return new THREE.Quaternion(this.readFloat(), this.readFloat(), this.readFloat(), w);
  }

  /** Where the elements start in the block that `#aligned` answered. */
  #alignedAt = 0;

  #aligned(count: number, size: number): ArrayBuffer {
    const start = this.pos;
    const end = start + count * size;
    if (end > this.buffer.length) throw new RangeError(`Array of ${count} elements at ${start} passes the block's end`);
    this.pos = end;
    const shared = start % size === 0;
    this.#alignedAt = shared ? start : 0;
    return shared ? this.buffer.buffer : this.buffer.buffer.slice(start, end);
  }
}

const SHORT = 16;
const PIECE = 8192;

function textOf(bytes: Uint8Array, start: number, end: number): string {
  let text = '';
  if (end - start <= SHORT) {
    // Most texts are short, and a view of a few bytes costs more than the bytes.
    for (let at = start; at < end; at++) text += String.fromCharCode(bytes[at]);
    return text;
  }
  for (let at = start; at < end; at += PIECE) {
    text += String.fromCharCode(...bytes.subarray(at, Math.min(at + PIECE, end)));
  }
  return text;
}

declare global {
  var BinaryReader: typeof import('./BinaryReader').BinaryReader;
}
globalThis.BinaryReader = BinaryReader;
