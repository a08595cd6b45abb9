import type { Pen } from '../Sketch';

/** The ground of a bar, and its filling from the top to the middle and below. */
export const PILL = {
  HP: { track: '#3a0000', top: '#ff9a9a', bottom: '#c81818' },
  MP: { track: '#001a3a', top: '#a8d4ff', bottom: '#1868c8' },
  BOSS: { track: '#160304', top: '#ff8a62', bottom: '#a80f0d' },
} as const;

/** How far a bar is filled, in half pixels: what doesn't show needs no new picture, and a breath of life does. */
export function pillFill(width: number, value: number, max: number): number {
  return Math.ceil(2 * width * Math.min(1, Math.max(0, value / max))) / 2;
}

export function drawPill(
  pen: Pen,
  x: number,
  y: number,
  width: number,
  height: number,
  filled: number,
  { track, top, bottom }: (typeof PILL)[keyof typeof PILL],
): void {
  pen.beginPath();
  pen.roundRect(x, y, width, height, height / 2);
  pen.fillStyle = track;
  pen.fill();
  if (filled > 0) {
    const colour = pen.createLinearGradient(0, y, 0, y + height);
    colour.addColorStop(0, top);
    colour.addColorStop(0.5, bottom);
    colour.addColorStop(1, bottom);
    pen.save();
    pen.clip();
    pen.fillStyle = colour;
    pen.fillRect(x, y, filled, height);
    pen.restore();
  }
  pen.strokeStyle = 'black';
  pen.lineWidth = 1;
  pen.stroke();
}
