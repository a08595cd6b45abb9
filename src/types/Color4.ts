/** A colour with opacity. Channels are plain floats; file values and sums may leave the range 0 to 1. */
export class Color4 {
  r: number;
  g: number;
  b: number;
  a: number;

  constructor(r?: number, g?: number, b?: number, a?: number) {
    this.r = r || 0;
    this.g = g || 0;
    this.b = b || 0;
    this.a = a || 0;
  }

  clone(): Color4 {
    return new Color4(this.r, this.g, this.b, this.a);
  }

  add(other: Color4): this {
    this.r += other.r;
    this.g += other.g;
    this.b += other.b;
    this.a += other.a;
    return this;
  }

  multiplyScalar(factor: number): this {
    this.r *= factor;
    this.g *= factor;
    this.b *= factor;
    this.a *= factor;
    return this;
  }
}

declare global {
  var Color4: typeof import('./Color4').Color4;
}
globalThis.Color4 = Color4;
