import * as THREE from 'three';
import { Int64 } from '../util/Int64';
import { FIXED_WORD, HEADER_SIZE } from './protocol';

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
  readonly view: DataView;

  constructor(cmd: number, capacity: number = TorvPacket.MAX_SIZE) {
    this.cmd = cmd;
    const memory = new ArrayBuffer(capacity);
    this.data = new Uint8Array(memory);
    this.view = new DataView(memory);
  }

  /** Where a field lies, if it lies in the packet. */
  #at(position: number, width: number): number {
    if (position >= 0 && position + width <= this.data.length) return position;
    throw new RangeError(`Packet 0x${this.cmd.toString(16)} holds ${this.data.length} bytes, none at ${position}`);
  }

  /** The next field to append. */
  #grow(width: number): number {
    const at = this.#at(this.dataLength, width);
    this.dataLength += width;
    return at;
  }

  /** The next field to read. */
  #next(width: number): number {
    const at = this.#at(this.readPos, width);
    this.readPos += width;
    return at;
  }

  /** Takes over a piece of a stream. */
  addBytes(source: Uint8Array, start: number, end: number): void {
    this.data.set(source.subarray(start, end), this.#grow(end - start));
  }

  addInt8(value: number): void {
    this.view.setInt8(this.#grow(1), value);
  }

  addUint8(value: number): void {
    this.view.setUint8(this.#grow(1), value);
  }

  addInt16(value: number): void {
    this.view.setInt16(this.#grow(2), value, true);
  }

  addUint16(value: number): void {
    this.view.setUint16(this.#grow(2), value, true);
  }

  addInt32(value: number): void {
    this.view.setInt32(this.#grow(4), value, true);
  }

  addUint32(value: number): void {
    this.view.setUint32(this.#grow(4), value, true);
  }

  addUint64(value: Int64): void {
    this.setUint64(this.dataLength, value);
    this.dataLength += 8;
  }

  addFloat(value: number): void {
    this.view.setFloat32(this.#grow(4), value, true);
  }

  /** A character whose low byte is zero goes out as "?": as a zero it would end the text early. */
  addString(text: string, noNullTerm = false): void {
    for (let i = 0; i < text.length; i++) this.addUint8(text.charCodeAt(i) & 0xff || 0x3f);
    if (!noNullTerm) this.addUint8(0);
  }

  setInt8(position: number, value: number): void {
    this.view.setInt8(this.#at(position, 1), value);
  }

  setUint8(position: number, value: number): void {
    this.view.setUint8(this.#at(position, 1), value);
  }

  setInt16(position: number, value: number): void {
    this.view.setInt16(this.#at(position, 2), value, true);
  }

  setUint16(position: number, value: number): void {
    this.view.setUint16(this.#at(position, 2), value, true);
  }

  setInt32(position: number, value: number): void {
    this.view.setInt32(this.#at(position, 4), value, true);
  }

  setUint32(position: number, value: number): void {
    this.view.setUint32(this.#at(position, 4), value, true);
  }

  setUint64(position: number, value: Int64): void {
    const at = this.#at(position, 8);
    this.view.setUint32(at, value.lo, true);
    this.view.setUint32(at + 4, value.hi, true);
  }

  setFloat(position: number, value: number): void {
    this.view.setFloat32(this.#at(position, 4), value, true);
  }

  getInt8(position: number): number {
    return this.view.getInt8(this.#at(position, 1));
  }

  getUint8(position: number): number {
    return this.view.getUint8(this.#at(position, 1));
  }

  getInt16(position: number): number {
    return this.view.getInt16(this.#at(position, 2), true);
  }

  getUint16(position: number): number {
    return this.view.getUint16(this.#at(position, 2), true);
  }

  getInt32(position: number): number {
    return this.view.getInt32(this.#at(position, 4), true);
  }

  getUint32(position: number): number {
    return this.view.getUint32(this.#at(position, 4), true);
  }

  readInt8(): number {
    return this.view.getInt8(this.#next(1));
  }

  readUint8(): number {
    return this.view.getUint8(this.#next(1));
  }

  readInt16(): number {
    return this.view.getInt16(this.#next(2), true);
  }

  readUint16(): number {
    return this.view.getUint16(this.#next(2), true);
  }

  readInt32(): number {
    return this.view.getInt32(this.#next(4), true);
  }

  readUint32(): number {
    return this.view.getUint32(this.#next(4), true);
  }

  readUint64(): Int64 {
    const lo = this.readUint32();
    return new Int64(lo, this.readUint32());
  }

  readFloat(): number {
    return this.view.getFloat32(this.#next(4), true);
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

declare global {
  var TorvPacket: typeof import('./TorvPacket').TorvPacket;
}
globalThis.TorvPacket = TorvPacket;
