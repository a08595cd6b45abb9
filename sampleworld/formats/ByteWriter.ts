import type { Vector3Like } from 'three';
import { QQ_SCALE_OUT } from '#src/constants/units';

/**
 * Builds a data file field by field: little-endian numbers, text of one byte a character.
 * Its operations mirror those of the client's `BinaryReader`, and each returns the writer.
 */
export class ByteWriter {
  #bytes = new Uint8Array(1024);
  #view = new DataView(this.#bytes.buffer);
  #length = 0;

  /** Where the next field goes. */
  get length(): number {
    return this.#length;
  }

  u8(value: number): this {
    const at = this.#grow(1);
    this.#view.setUint8(at, value);
    return this;
  }

  u16(...values: number[]): this {
    for (const value of values) {
      const at = this.#grow(2);
      this.#view.setUint16(at, value, true);
    }
    return this;
  }

  u32(...values: number[]): this {
    for (const value of values) {
      const at = this.#grow(4);
      this.#view.setUint32(at, value, true);
    }
    return this;
  }

  /** Fills in a count or offset that wasn't known when its place was written. */
  setU16(at: number, value: number): this {
    this.#view.setUint16(at, value, true);
    return this;
  }

  setU32(at: number, value: number): this {
    this.#view.setUint32(at, value, true);
    return this;
  }

  f32(...values: number[]): this {
    for (const value of values) {
      const at = this.#grow(4);
      this.#view.setFloat32(at, value, true);
    }
    return this;
  }

  /** Takes metres, and writes the files' centimetres. */
  position({ x, y, z }: Vector3Like): this {
    return this.f32(x * QQ_SCALE_OUT, y * QQ_SCALE_OUT, z * QQ_SCALE_OUT);
  }

  f64(value: number): this {
    const at = this.#grow(8);
    this.#view.setFloat64(at, value, true);
    return this;
  }

  bytes(bytes: ArrayLike<number>): this {
    const at = this.#grow(bytes.length);
    this.#bytes.set(bytes, at);
    return this;
  }

  /** Text alone, with neither length nor end. */
  text(text: string): this {
    const at = this.#grow(text.length);
    for (let i = 0; i < text.length; i++) {
      const code = text.charCodeAt(i);
      if (code > 255) throw new RangeError(`"${text[i]}" in "${text}" doesn't fit into one byte: spell it differently`);
      this.#bytes[at + i] = code;
    }
    return this;
  }

  /** Text that a zero byte ends. */
  str(text: string): this {
    return this.text(text).u8(0);
  }

  /** Text in a field of a fixed width, filled up with zero bytes. */
  strLen(text: string, width: number): this {
    if (text.length > width) throw new RangeError(`"${text}" is longer than its field of ${width} bytes: shorten it`);
    return this.text(text).zeros(width - text.length);
  }

  /** Text behind its length, like the next two. */
  u8Str(text: string): this {
    if (text.length > 0xff) throw new RangeError(`"${text}" is longer than 255 bytes: shorten it`);
    return this.u8(text.length).text(text);
  }

  u16Str(text: string): this {
    if (text.length > 0xffff) throw new RangeError(`A text of ${text.length} bytes doesn't fit: shorten it`);
    return this.u16(text.length).text(text);
  }

  u32Str(text: string): this {
    return this.u32(text.length).text(text);
  }

  zeros(count: number): this {
    this.#grow(count);
    return this;
  }

  /** The whole file, in a block of its own. */
  toBytes(): Uint8Array<ArrayBuffer> {
    return this.#bytes.slice(0, this.#length);
  }

  /** Makes room and tells where; it may replace the block, so it comes before any use of it. */
  #grow(count: number): number {
    const at = this.#length;
    this.#length += count;
    if (this.#length > this.#bytes.length) {
      const wider = new Uint8Array(Math.max(this.#length, 2 * this.#bytes.length));
      wider.set(this.#bytes);
      this.#bytes = wider;
      this.#view = new DataView(wider.buffer);
    }
    return at;
  }
}
