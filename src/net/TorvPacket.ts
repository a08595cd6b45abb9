import * as THREE from 'three';
import { Int64 } from '../util/Int64';
import { FIXED_WORD, HEADER_SIZE } from './protocol';

const BLOCK_BYTES = 65_536;
const SMALL_BYTES = 1024;
/** Up to here, copying byte by byte is quicker than making a view to copy from. */
const SHORT_COPY = 128;
let block = new ArrayBuffer(BLOCK_BYTES);
let used = 0;

/** Small packets share a block: in a crowded zone, memory of its own would cost each more than all its reading. */
function allot(size: number): DataView {
  if (size > SMALL_BYTES) return new DataView(new ArrayBuffer(size));
  if (used + size > BLOCK_BYTES) {
    block = new ArrayBuffer(BLOCK_BYTES);
    used = 0;
  }
  used += size;
  return new DataView(block, used - size, size);
}

/** One packet of the game protocol: built by appending fields, or read field by field from the front. */
export class TorvPacket {
  /** Capacity of a packet under construction. */
  static readonly MAX_SIZE = 4096;
  /** Zero bytes past the end of a received packet, so that an unended text or a cut-off field still reads. */
  static readonly RECV_SLACK = 64;

  cmd: number;
  dataLength = 0;
  readPos = 0;
  view: DataView;
  #data: Uint8Array | undefined;

  constructor(cmd: number, capacity: number = TorvPacket.MAX_SIZE) {
    this.cmd = cmd;
    this.view = allot(capacity);
  }

  /** Made when somebody asks: few readers do. */
  get data(): Uint8Array {
    const { buffer, byteOffset, byteLength } = this.view;
    return (this.#data ??= new Uint8Array(buffer, byteOffset, byteLength));
  }

  /** Takes over a piece of a stream. */
  addBytes(source: Uint8Array, start: number, end: number): void {
    const { view, dataLength } = this;
    if (end - start > SHORT_COPY) this.data.set(source.subarray(start, end), dataLength);
    else for (let i = start; i < end; i++) view.setUint8(dataLength + i - start, source[i]);
    this.dataLength += end - start;
  }

  addInt8(value: number): void {
    this.view.setInt8(this.dataLength, value);
    this.dataLength += 1;
  }

  addUint8(value: number): void {
    this.view.setUint8(this.dataLength, value);
    this.dataLength += 1;
  }

  addInt16(value: number): void {
    this.view.setInt16(this.dataLength, value, true);
    this.dataLength += 2;
  }

  addUint16(value: number): void {
    this.view.setUint16(this.dataLength, value, true);
    this.dataLength += 2;
  }

  addInt32(value: number): void {
    this.view.setInt32(this.dataLength, value, true);
    this.dataLength += 4;
  }

  addUint32(value: number): void {
    this.view.setUint32(this.dataLength, value, true);
    this.dataLength += 4;
  }

  addUint64(value: Int64): void {
    this.setUint64(this.dataLength, value);
    this.dataLength += 8;
  }

  addFloat(value: number): void {
    this.view.setFloat32(this.dataLength, value, true);
    this.dataLength += 4;
  }

  /** A character whose low byte is zero goes out as "?": as a zero it would end the text early. */
  addString(text: string, noNullTerm = false): void {
    for (let i = 0; i < text.length; i++) this.addUint8(text.charCodeAt(i) & 0xff || 0x3f);
    if (!noNullTerm) this.addUint8(0);
  }

  setInt8(position: number, value: number): void {
    this.view.setInt8(position, value);
  }

  setUint8(position: number, value: number): void {
    this.view.setUint8(position, value);
  }

  setInt16(position: number, value: number): void {
    this.view.setInt16(position, value, true);
  }

  setUint16(position: number, value: number): void {
    this.view.setUint16(position, value, true);
  }

  setInt32(position: number, value: number): void {
    this.view.setInt32(position, value, true);
  }

  setUint32(position: number, value: number): void {
    this.view.setUint32(position, value, true);
  }

  setUint64(position: number, value: Int64): void {
    this.view.setUint32(position + 4, value.hi, true);
    this.view.setUint32(position, value.lo, true);
  }

  setFloat(position: number, value: number): void {
    this.view.setFloat32(position, value, true);
  }

  getInt8(position: number): number {
    return this.view.getInt8(position);
  }

  getUint8(position: number): number {
    return this.view.getUint8(position);
  }

  getInt16(position: number): number {
    return this.view.getInt16(position, true);
  }

  getUint16(position: number): number {
    return this.view.getUint16(position, true);
  }

  getInt32(position: number): number {
    return this.view.getInt32(position, true);
  }

  getUint32(position: number): number {
    return this.view.getUint32(position, true);
  }

  readInt8(): number {
    const value = this.view.getInt8(this.readPos);
    this.readPos += 1;
    return value;
  }

  readUint8(): number {
    const value = this.view.getUint8(this.readPos);
    this.readPos += 1;
    return value;
  }

  readInt16(): number {
    const value = this.view.getInt16(this.readPos, true);
    this.readPos += 2;
    return value;
  }

  readUint16(): number {
    const value = this.view.getUint16(this.readPos, true);
    this.readPos += 2;
    return value;
  }

  readInt32(): number {
    const value = this.view.getInt32(this.readPos, true);
    this.readPos += 4;
    return value;
  }

  readUint32(): number {
    const value = this.view.getUint32(this.readPos, true);
    this.readPos += 4;
    return value;
  }

  readUint64(): Int64 {
    const lo = this.readUint32();
    return new Int64(lo, this.readUint32());
  }

  readFloat(): number {
    const value = this.view.getFloat32(this.readPos, true);
    this.readPos += 4;
    return value;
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
