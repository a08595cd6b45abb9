const HIGH_UNIT = 4294967296;

/** An unsigned 64-bit value as two 32-bit halves: amounts of money, unique ids and status flags. */
export class Int64 {
  lo: number;
  hi: number;

  constructor(lo = 0, hi = 0) {
    this.lo = lo >>> 0;
    this.hi = hi >>> 0;
  }

  static fromBit(bit: number): Int64 {
    return bit < 32 ? new Int64(1 << bit, 0) : new Int64(0, 1 << (bit - 32));
  }

  isBitSet(bit: number): boolean {
    return ((bit < 32 ? this.lo >>> bit : this.hi >>> (bit - 32)) & 1) === 1;
  }

  hasBits(other: Int64): boolean {
    return (this.lo & other.lo) !== 0 || (this.hi & other.hi) !== 0;
  }

  toNumber(): number {
    return this.hi * HIGH_UNIT + this.lo;
  }

  /** Hexadecimal, the low half always eight digits wide. */
  toString(): string {
    return this.hi.toString(16) + this.lo.toString(16).padStart(8, '0');
  }
}

declare global {
  var Int64: typeof import('./Int64').Int64;
}
globalThis.Int64 = Int64;
