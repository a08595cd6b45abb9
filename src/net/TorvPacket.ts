import * as THREE from 'three';
import { Int64 } from '../types/Int64';
import { FIXED_WORD, HEADER_SIZE } from './protocol';

const LARGEST_FLOAT = (2 - 2 ** -23) * 2 ** 127;

/** One packet of the game protocol: built by appending fields, or read field by field from the front. */
export class TorvPacket {
  /** Capacity of a packet under construction. */
  static readonly MAX_SIZE = 4096;
  /** Zero bytes past the end of a received packet, so that an unended text or a cut-off field still reads. */
  static readonly RECV_SLACK = 64;

  cmd: number;
  dataLength = 0;
  readPos = 0;
  readonly data: Uint8Array;
  readonly #slack: number;

  /** `slack`: how many bytes past the capacity read as zeros. They take no memory, and small arrays are cheap to make. */
  constructor(cmd: number, capacity: number = TorvPacket.MAX_SIZE, slack = 0) {
    this.cmd = cmd;
    this.data = new Uint8Array(capacity);
    this.#slack = slack;
  }

  get view(): DataView {
    return new DataView(this.data.buffer);
  }

  #check(position: number, width: number, slack = 0): void {
    const size = this.data.length + slack;
    if (position >= 0 && position + width <= size) return;
    throw new RangeError(`Packet 0x${this.cmd.toString(16)} holds ${size} bytes, none at ${position}`);
  }

  /** A whole number of up to four bytes, the lowest first. */
  #unsigned(position: number, width: number): number {
    this.#check(position, width, this.#slack);
    let value = 0;
    for (let i = 0; i < width; i++) value |= this.data[position + i] << (8 * i);
    return value >>> 0;
  }

  #signed(position: number, width: number): number {
    const unused = 32 - 8 * width;
    return (this.#unsigned(position, width) << unused) >> unused;
  }

  #set(position: number, width: number, value: number): void {
    this.#check(position, width);
    for (let i = 0; i < width; i++) this.data[position + i] = value >> (8 * i);
  }

  #add(width: number, value: number): void {
    this.#set(this.dataLength, width, value);
    this.dataLength += width;
  }

  /** Where the next field to read lies. */
  #next(width: number): number {
    this.readPos += width;
    return this.readPos - width;
  }

  /** Takes over a piece of a stream. */
  addBytes(source: Uint8Array, start: number, end: number): void {
    this.#check(this.dataLength, end - start);
    for (let i = start; i < end; i++) this.data[this.dataLength++] = source[i];
  }

  addInt8(value: number): void {
    this.#add(1, value);
  }

  addUint8(value: number): void {
    this.#add(1, value);
  }

  addInt16(value: number): void {
    this.#add(2, value);
  }

  addUint16(value: number): void {
    this.#add(2, value);
  }

  addInt32(value: number): void {
    this.#add(4, value);
  }

  addUint32(value: number): void {
    this.#add(4, value);
  }

  addUint64(value: Int64): void {
    this.setUint64(this.dataLength, value);
    this.dataLength += 8;
  }

  addFloat(value: number): void {
    this.#add(4, bitsOf(value));
  }

  /** A character whose low byte is zero goes out as "?": as a zero it would end the text early. */
  addString(text: string, noNullTerm = false): void {
    for (let i = 0; i < text.length; i++) this.addUint8(text.charCodeAt(i) & 0xff || 0x3f);
    if (!noNullTerm) this.addUint8(0);
  }

  setInt8(position: number, value: number): void {
    this.#set(position, 1, value);
  }

  setUint8(position: number, value: number): void {
    this.#set(position, 1, value);
  }

  setInt16(position: number, value: number): void {
    this.#set(position, 2, value);
  }

  setUint16(position: number, value: number): void {
    this.#set(position, 2, value);
  }

  setInt32(position: number, value: number): void {
    this.#set(position, 4, value);
  }

  setUint32(position: number, value: number): void {
    this.#set(position, 4, value);
  }

  setUint64(position: number, value: Int64): void {
    this.#check(position, 8);
    this.#set(position, 4, value.lo);
    this.#set(position + 4, 4, value.hi);
  }

  setFloat(position: number, value: number): void {
    this.#set(position, 4, bitsOf(value));
  }

  getInt8(position: number): number {
    return this.#signed(position, 1);
  }

  getUint8(position: number): number {
    return this.#unsigned(position, 1);
  }

  getInt16(position: number): number {
    return this.#signed(position, 2);
  }

  getUint16(position: number): number {
    return this.#unsigned(position, 2);
  }

  getInt32(position: number): number {
    return this.#signed(position, 4);
  }

  getUint32(position: number): number {
    return this.#unsigned(position, 4);
  }

  readInt8(): number {
    return this.#signed(this.#next(1), 1);
  }

  readUint8(): number {
    return this.#unsigned(this.#next(1), 1);
  }

  readInt16(): number {
    return this.#signed(this.#next(2), 2);
  }

  readUint16(): number {
    return this.#unsigned(this.#next(2), 2);
  }

  readInt32(): number {
    return this.#signed(this.#next(4), 4);
  }

  readUint32(): number {
    return this.#unsigned(this.#next(4), 4);
  }

  readUint64(): Int64 {
    const lo = this.readUint32();
    return new Int64(lo, this.readUint32());
  }

  /** Always finite: a single NaN would spread from a place to all that follows it, the camera too. */
  readFloat(): number {
    return THREE.MathUtils.clamp(floatOf(this.readUint32()) || 0, -LARGEST_FLOAT, LARGEST_FLOAT);
  }

  readVector2(): THREE.Vector2 {
    const x = this.readFloat();
    return new THREE.Vector2(x, this.readFloat());
  }

  readString(): string {
    let text = '';
    for (let code = this.readUint8(); code !== 0; code = this.readUint8()) text += String.fromCharCode(code);
    return text;
  }

  skip(count: number): void {
    this.readPos += count;
  }

  isReadEof(): boolean {
    return this.readPos >= this.dataLength;
  }

  /** An equipment part as shown on an avatar. */
  readPartItem() {
    return {
      itemNo: this.readUint32(),
      gemOption1: this.readUint16(),
      gemOption2: this.readUint16(),
      gemOption3: this.readUint16(),
      socketCount: this.readUint8(),
      refineGrade: this.readUint16(),
      color: this.readUint32(),
    };
  }

  /** The visible head of an item. */
  readVisItem() {
    const itemType = this.readUint16();
    const itemNo = this.readUint32();
    const charDbId = this.readUint32();
    this.skip(4);
    return { itemType, itemNo, charDbId, color: this.readUint32() };
  }

  readItem() {
    const head = this.readVisItem();
    const body = {
      itemKey: this.readUint64(),
      isCrafted: this.readUint8(),
      gemOption1: this.readUint16(),
      gemOption2: this.readUint16(),
      gemOption3: this.readUint16(),
      durability: this.readUint16(),
      itemLife: this.readUint16(),
      socketCount: this.readUint8(),
      isAppraised: this.readUint8(),
      refineGrade: this.readUint16(),
      quantity: this.readUint16(),
      location: this.readUint8(),
      slotNo: this.readUint32(),
    };
    this.skip(14);
    return {
      ...head,
      ...body,
      timeRemaining: this.readUint32(),
      moveLimits: this.readUint16(),
      bindOnAcquire: this.readUint8(),
      bindOnEquipUse: this.readUint8(),
      money: this.readUint32(),
    };
  }

  /** An item lying on the ground, its position in metres. */
  readDropItem() {
    return {
      position: this.readVector2().divideScalar(100),
      item: this.readItem(),
      objectIdx: this.readUint16(),
      ownerObjectIdx: this.readUint16(),
    };
  }

  /** The frame as it travels, not yet scrambled. */
  toBuffer(): Uint8Array {
    const frame = new Uint8Array(HEADER_SIZE + this.dataLength);
    const header = new DataView(frame.buffer);
    header.setUint16(0, frame.length, true);
    header.setUint16(2, this.cmd, true);
    header.setUint16(4, FIXED_WORD, true);
    frame.set(this.data.subarray(0, this.dataLength), HEADER_SIZE);
    return frame;
  }

  toString(maxLen: number = this.dataLength): string {
    return Array.from(this.data.subarray(0, maxLen), (byte) => byte.toString(16).padStart(2, '0')).join(' ');
  }
}

const word = new DataView(new ArrayBuffer(4));

function bitsOf(float: number): number {
  word.setFloat32(0, float);
  return word.getUint32(0);
}

function floatOf(bits: number): number {
  word.setUint32(0, bits);
  return word.getFloat32(0);
}

declare global {
  var TorvPacket: typeof import('./TorvPacket').TorvPacket;
}
globalThis.TorvPacket = TorvPacket;
