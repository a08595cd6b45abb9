/**
 * Wraps a canvas context so that each mark is one call with its path, ink and glow. Every mark
 * goes through `#dip`, which sets both inks and the shadow anew, so no glow leaks into the next
 * one. Line width and dashes are not reset there, so whatever strokes must set them first.
 */
type Ink = string | CanvasGradient;
type Glow = readonly [colour: string, blur: number];
type Stop = readonly [at: number, colour: string];
type Box = readonly [left: number, top: number, right: number, bottom: number];

const NO_GLOW: Glow = ['transparent', 0];

/** Paints glowing marks on a new canvas. Outlines are SVG paths. */
export class GlowPen {
  readonly canvas: HTMLCanvasElement;
  readonly #pen: CanvasRenderingContext2D;

  constructor(width: number, height: number) {
    this.canvas = Object.assign(document.createElement('canvas'), { width, height });
    this.#pen = this.canvas.getContext('2d')!;
    Object.assign(this.#pen, { lineCap: 'round', lineJoin: 'round', textAlign: 'center', textBaseline: 'middle' });
  }

  gradient(line: Box, ...stops: Stop[]): CanvasGradient {
    const gradient = this.#pen.createLinearGradient(...line);
    for (const stop of stops) gradient.addColorStop(...stop);
    return gradient;
  }

  fill(path: string, ink: Ink, glow = NO_GLOW): void {
    this.#dip(ink, glow).fill(new Path2D(path));
  }

  stroke(path: string, width: number, ink: Ink, glow = NO_GLOW, dashes: number[] = []): void {
    this.#pen.lineWidth = width;
    this.#pen.setLineDash(dashes);
    this.#dip(ink, glow).stroke(new Path2D(path));
  }

  /**
   * The dark outline goes first, so that the letters cover the inner half of its 12 pixels.
   */
  write(words: string, [x, y]: [number, number], size: number, ink: Ink, glow: Glow): void {
    this.#pen.font = `bold ${size}px Arial, sans-serif`;
    this.#pen.lineWidth = 12;
    this.#pen.setLineDash([]);
    this.#dip('rgba(4,10,20,0.88)', NO_GLOW).strokeText(words, x, y);
    this.#dip(ink, glow).fillText(words, x, y);
  }

  #dip(ink: Ink, [shadowColor, shadowBlur]: Glow): CanvasRenderingContext2D {
    return Object.assign(this.#pen, { fillStyle: ink, strokeStyle: ink, shadowColor, shadowBlur });
  }
}

export const rectangle = (...[left, top, right, bottom]: Box): string => `M${left} ${top}H${right}V${bottom}H${left}Z`;

/**
 * Two half arcs, because an SVG arc that ends where it starts draws nothing.
 */
export const circle = (x: number, y: number, radius: number): string =>
  `M${x - radius} ${y}a${radius} ${radius} 0 0 1 ${2 * radius} 0a${radius} ${radius} 0 0 1 ${-2 * radius} 0Z`;
