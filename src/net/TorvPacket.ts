import * as THREE from 'three';
import { Int64 } from '../util/Int64';
import { FIXED_WORD, HEADER_SIZE } from './protocol';

const BLOCK_BYTES = 65_536;
const SMALL_BYTES = 1024;
/** Up to here, copying byte by byte is quicker than making a view to copy from. */
const SHORT_COPY = 128;

/**
 * Small packets share a block of memory and the view of it: in a crowded zone, making its own would cost each packet
 * more than all its reading.
 */
let block = new DataView(new ArrayBuffer(BLOCK_BYTES));
let used = 0;

/** One packet of the game protocol: built by appending fields, or read field by field from the front. */
export class TorvPacket {
  /** Capacity of a packet under construction. */
  static readonly MAX_SIZE = 4096;
  /** Zero bytes past the end of a received packet, so that an unended text or a cut-off field still reads. */
  static readonly RECV_SLACK = 64;

  cmd: number;
  dataLength = 0;
  readPos = 0;
  #block!: DataView;
  #start = 0;
  #capacity: number;
  /** The memory belongs to a piece of the stream. */
  #isLent = false;
  #data: Uint8Array | undefined;

  /**
   * A received packet may lie whole in a piece of the stream. Most are read there and forgotten; one that somebody
   * wants to read past its end gets memory of its own, with the usual zeros behind it.
   */
  constructor(cmd: number, capacity: number = TorvPacket.MAX_SIZE, stream?: DataView, start = 0) {
    this.cmd = cmd;
    this.#capacity = capacity;
    if (stream) {
      this.#block = stream;
      this.#start = start;
      this.#isLent = true;
      this.dataLength = capacity;
    } else this.#allot();
  }

  #allot(): void {
    const capacity = this.#capacity;
    if (capacity > SMALL_BYTES) {
      this.#block = new DataView(new ArrayBuffer(capacity));
      this.#start = 0;
      return;
    }
    if (used + capacity > BLOCK_BYTES) {
      block = new DataView(new ArrayBuffer(BLOCK_BYTES));
      used = 0;
    }
    this.#block = block;
    this.#start = used;
    used += capacity;
  }

  #settle(): void {
    if (!this.#isLent) return;
    const { buffer, byteOffset } = this.#block;
    const bytes = new Uint8Array(buffer, byteOffset + this.#start, this.dataLength);
    this.#isLent = false;
    this.#capacity += TorvPacket.RECV_SLACK;
    this.#allot();
    this.data.set(bytes);
  }

  /** Made when somebody asks: few readers do. */
  get data(): Uint8Array {
    this.#settle();
    return (this.#data ??= new Uint8Array(this.#block.buffer, this.#start, this.#capacity));
  }

  get view(): DataView {
    this.#settle();
    return new DataView(this.#block.buffer, this.#start, this.#capacity);
  }

  /** Where a field lies in the block, if it lies in the packet. The block can be another one afterwards. */
  #at(position: number, width: number): number {
    if (position >= 0 && position + width <= this.#capacity) return this.#start + position;
    if (this.#isLent) {
      this.#settle();
      return this.#at(position, width);
    }
    throw new RangeError(`Packet 0x${this.cmd.toString(16)} holds ${this.#capacity} bytes, none at ${position}`);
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
    const position = this.dataLength;
    const at = this.#grow(end - start);
    if (end - start > SHORT_COPY) this.data.set(source.subarray(start, end), position);
    else for (let i = start; i < end; i++) this.#block.setUint8(at + i - start, source[i]);
  }

  addInt8(value: number): void {
    this.#block.setInt8(this.#grow(1), value);
  }

  addUint8(value: number): void {
    this.#block.setUint8(this.#grow(1), value);
  }

  addInt16(value: number): void {
    this.#block.setInt16(this.#grow(2), value, true);
  }

  addUint16(value: number): void {
    this.#block.setUint16(this.#grow(2), value, true);
  }

  addInt32(value: number): void {
    this.#block.setInt32(this.#grow(4), value, true);
  }

  addUint32(value: number): void {
    this.#block.setUint32(this.#grow(4), value, true);
  }

  addUint64(value: Int64): void {
    this.setUint64(this.dataLength, value);
    this.dataLength += 8;
  }

  addFloat(value: number): void {
    this.#block.setFloat32(this.#grow(4), value, true);
  }

  /** A character whose low byte is zero goes out as "?": as a zero it would end the text early. */
  addString(text: string, noNullTerm = false): void {
    for (let i = 0; i < text.length; i++) this.addUint8(text.charCodeAt(i) & 0xff || 0x3f);
    if (!noNullTerm) this.addUint8(0);
  }

  setInt8(position: number, value: number): void {
    this.#block.setInt8(this.#at(position, 1), value);
  }

  setUint8(position: number, value: number): void {
    this.#block.setUint8(this.#at(position, 1), value);
  }

  setInt16(position: number, value: number): void {
    this.#block.setInt16(this.#at(position, 2), value, true);
  }

  setUint16(position: number, value: number): void {
    this.#block.setUint16(this.#at(position, 2), value, true);
  }

  setInt32(position: number, value: number): void {
    this.#block.setInt32(this.#at(position, 4), value, true);
  }

  setUint32(position: number, value: number): void {
    this.#block.setUint32(this.#at(position, 4), value, true);
  }

  setUint64(position: number, value: Int64): void {
    const at = this.#at(position, 8);
    this.#block.setUint32(at, value.lo, true);
    this.#block.setUint32(at + 4, value.hi, true);
  }

  setFloat(position: number, value: number): void {
    this.#block.setFloat32(this.#at(position, 4), value, true);
  }

  getInt8(position: number): number {
    const at = this.#at(position, 1);
    return this.#block.getInt8(at);
  }

  getUint8(position: number): number {
    const at = this.#at(position, 1);
    return this.#block.getUint8(at);
  }

  getInt16(position: number): number {
    const at = this.#at(position, 2);
    return this.#block.getInt16(at, true);
  }

  getUint16(position: number): number {
    const at = this.#at(position, 2);
    return this.#block.getUint16(at, true);
  }

  getInt32(position: number): number {
    const at = this.#at(position, 4);
    return this.#block.getInt32(at, true);
  }

  getUint32(position: number): number {
    const at = this.#at(position, 4);
    return this.#block.getUint32(at, true);
  }

  readInt8(): number {
    const at = this.#next(1);
    return this.#block.getInt8(at);
  }

  readUint8(): number {
    const at = this.#next(1);
    return this.#block.getUint8(at);
  }

  readInt16(): number {
    const at = this.#next(2);
    return this.#block.getInt16(at, true);
  }

  readUint16(): number {
    const at = this.#next(2);
    return this.#block.getUint16(at, true);
  }

  readInt32(): number {
    const at = this.#next(4);
    return this.#block.getInt32(at, true);
  }

  readUint32(): number {
    const at = this.#next(4);
    return this.#block.getUint32(at, true);
  }

  readUint64(): Int64 {
    const lo = this.readUint32();
    return new Int64(lo, this.readUint32());
  }

  readFloat(): number {
    const at = this.#next(4);
    return this.#block.getFloat32(at, true);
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
