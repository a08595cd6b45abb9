/*
 * Paints icons into an RGB buffer, one blend over another, so the order of calls is the order of
 * depth. backdrop replaces whatever was there and has to come first; paint then lays a drawing or
 * a photo on it, and can be called again for more in front. A drawing goes layer by layer from the
 * back: its points, in hundredths, become pixels, depthField says how deep each pixel lies, and
 * that depth gives soft edges, rims, shadows and relief.
 */
import type { Pixels } from '../../formats/textures/encodeTexture';
import { clamp } from '../../maths';
import { type Colour, PALETTE, type Paint, rampColour } from '../../palette';
import type { Photo } from '../IconTable';
import { depthField, REACH } from './depthField';
import { type Layer, layersOf, type Picture } from './layers';

/** The paints that catch a highlight. */
const GLOSSY: ReadonlySet<Paint> = new Set(['steel', 'iron', 'gold', 'bronze', 'silver', 'frost', 'charm', 'amber']);

const INK: Colour = [16, 10, 18];
const WHITE: Colour = [255, 252, 240];

/** In hundredths of the picture: a body's dark rim, how far its shadow falls, and how far in its edge rounds off. */
const RIM = 1.5;
const SHADOW_FALL = 2.5;
const WIDEST_BEVEL = 13;

/** Paints one square picture, lit from the upper left. */
export class Easel {
  /** Red, green and blue of each pixel. */
  readonly pixels: Uint8ClampedArray;
  readonly #size: number;
  /** Pixels in a hundredth. */
  readonly #unit: number;

  constructor(size: number) {
    this.#size = size;
    this.#unit = size / 100;
    this.pixels = new Uint8ClampedArray(size * size * 3);
  }

  /** Fills it with a pool of light that fades to the corners. */
  backdrop(paint: Paint, strength: number): this {
    const size = this.#size;
    for (let at = 0; at < size * size; at++) {
      const away = Math.hypot((at % size) / size - 0.44, at / size / size - 0.4) / 0.8;
      // Full ink wipes the pixel, so that the light blends with a known ground. Near the lower
      // right corner about 0.47 of `strength` is left.
      this.#blend(at, INK, 1);
      this.#blend(at, rampColour(PALETTE[paint], 0.5 * clamp(1 - away)), strength * (1 - 0.5 * away * away));
    }
    return this;
  }

  paint(picture: Picture | Photo): this {
    if (typeof picture === 'function') return this.#paste(picture(this.#size));
    for (const layer of layersOf(picture)) {
      const points = layer.points.map(([x, y]) => [x * this.#unit, y * this.#unit] as const);
      const depths = depthField(points, layer.width * this.#unit, this.#size);
      if (layer.kind === 'mark' || layer.kind === 'glow') this.#flat(layer, depths);
      else {
        // Goes before the body, which then covers all of the rim but the part that sticks out
        // around it.
        this.#shadowAndRim(layer, depths);
        this.#body(layer, depths);
      }
    }
    return this;
  }

  /** Lays a picture of its own size on it, with a dark rim like that of painted bodies. */
  #paste({ data }: Pixels): this {
    const size = this.#size;
    const rim = Math.round(RIM * this.#unit);
    const coverAt = (at: number) => (data[4 * at + 3] ?? 0) / 255;
    for (let at = 0; at < size * size; at++) {
      // The strongest cover among four neighbours, a rim's width away, spreads ink beyond the
      // photo's outline; the photo's own pixel then hides it where opaque.
      this.#blend(at, INK, 0.8 * Math.max(...[-size, -1, 1, size].map((way) => coverAt(at + rim * way))));
      this.#blend(at, [data[4 * at], data[4 * at + 1], data[4 * at + 2]], coverAt(at));
    }
    return this;
  }

  #flat({ kind, paint, tone, opacity }: Layer, depths: Float32Array): void {
    const colour = rampColour(PALETTE[paint], tone);
    const deepest = deepestOf(depths);
    for (const [at, depth] of depths.entries()) {
      // An outline fades over one pixel, so a depth of 0 covers half. A glow instead grows from
      // its edge to its deepest point.
      const cover = kind === 'glow' ? clamp(depth / deepest) ** 1.4 : clamp(depth + 0.5);
      if (cover > 0) this.#blend(at, colour, opacity * cover);
    }
  }

  #shadowAndRim({ paint }: Layer, depths: Float32Array): void {
    const size = this.#size;
    const fall = Math.round(SHADOW_FALL * this.#unit);
    // depthField goes no lower than -REACH. With a greater softness the test below would hold for
    // pixels far outside too, and darken the whole picture.
    const softness = Math.min(REACH, 4 * this.#unit);
    const shade = rampColour(PALETTE[paint], 0);
    for (let at = 0; at < depths.length; at++) {
      // Looks up the field some rows higher and one pixel to the left, so the shadow falls down
      // and to the right. Pixels without such a neighbour count as far outside.
      const above = at >= fall * size && at % size > 0 ? depths[at - fall * size - 1] : -REACH;
      if (above > -softness) this.#blend(at, INK, 0.4 * clamp(0.5 + above / (2 * softness)) ** 1.5);
      const rim = clamp(depths[at] + RIM * this.#unit + 0.5);
      if (rim === 0) continue;
      this.#blend(at, shade, rim);
      this.#blend(at, INK, 0.68 * rim);
    }
  }

  #body({ kind, paint, tone }: Layer, depths: Float32Array): void {
    const size = this.#size;
    const bevel = Math.max(1, Math.min(deepestOf(depths), WIDEST_BEVEL * this.#unit));
    const heights = depths.map((depth) => {
      const part = Math.min(1, depth / bevel);
      // A ground body keeps one slope up to the bevel; a round one rises by 1.24 per pixel at its
      // edge and flattens to 0 at the bevel.
      return bevel * (kind === 'ground' || part < 0 ? 0.8 * part : part * (2 - part) * 0.62);
    });
    const first = Math.floor(depths.findIndex((depth) => depth > 0) / size);
    const last = Math.floor(depths.findLastIndex((depth) => depth > 0) / size);
    // A round body is felt with a wider finger, which smooths its creases.
    const step = kind === 'round' && bevel > 5 ? 2 : 1;
    for (const [at, depth] of depths.entries()) {
      if (depth < -0.5) continue;
      const slope = (stride: number) =>
        ((heights[at + step * stride] ?? 0) - (heights[at - step * stride] ?? 0)) / (2 * step);
      // Heights that rise to the right or downwards face the upper left and come out bright.
      const lit = 0.62 * slope(1) + 0.78 * slope(size);
      // Runs from -0.45 at the shape's top to nearly 0.55 at its foot. The added 1 keeps a shape
      // of one row from dividing by zero.
      const downwards = (at / size - first) / (last - first + 1) - 0.45;
      const cover = clamp(depth + 0.5);
      this.#blend(at, rampColour(PALETTE[paint], clamp(tone + 0.42 * lit - 0.24 * downwards)), cover);
      // Strongest where `lit` is 0.75 and gone at 0.5 and 1, so the gleam is a narrow band.
      if (GLOSSY.has(paint)) this.#blend(at, WHITE, 0.5 * cover * clamp(1 - Math.abs(lit - 0.75) / 0.25));
    }
  }

  #blend(at: number, colour: Colour, part: number): void {
    const { pixels } = this;
    for (let i = 0; i < 3; i++) pixels[3 * at + i] += (colour[i] - pixels[3 * at + i]) * part;
  }
}

const deepestOf = (depths: Float32Array): number => depths.reduce((most, depth) => Math.max(most, depth), 0);
