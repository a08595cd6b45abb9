import type { ZoneObject } from '#src/objects/ZoneObject';
import { STAFF_BANNER_GAP, STAFF_BANNER_H } from '../const';
import { type Stops, withStops } from '../drawing/gradients';
import type { Pen } from '../Sketch';
import { CREST_STYLES, type CrestStyle } from './CREST_STYLES';
import { _crestClock, _crestHeld } from './crestClock';
import { crestOf, crestPicture } from './crestOf';
import { type Box, drawSparkle } from './lights';

/** Seconds: from one glint to the next, and for its way across. */
const STAFF_GLINT_PERIOD = 3.6;
const STAFF_GLINT_TRAVEL = 1.1;
/** Seconds from one flash of a sparkle to its next, and the share of them for which it is lit. */
const STAFF_SPARKLE_PERIOD = 2.6;
const STAFF_SPARKLE_DUTY = 0.34;
/** Pixels of blur. */
const STAFF_BANNER_GLOW = 6;

/** Half the glint's breadth, as a share of the crest's. */
const GLINT_BAND = 0.105;
const GLINT: Stops = [
  [0, 'rgba(255, 255, 255, 0)'],
  [0.44, 'rgba(255, 251, 238, 0.16)'],
  [0.5, 'rgba(255, 255, 255, 0.50)'],
  [0.56, 'rgba(255, 251, 238, 0.16)'],
  [1, 'rgba(255, 255, 255, 0)'],
];

/** By the crests' width. */
const scratchPens = new Map<number, Pen>();

/** The crest that a player wears over the name. Answers the height that it took: none while its picture is on its way. */
export function drawCrest(pen: Pen, player: ZoneObject, bottom: number): number {
  const crest = crestOf(player);
  const picture = crestPicture(crest);
  if (!crest || !picture) return 0;
  const style = CREST_STYLES[crest];
  const height = STAFF_BANNER_H;
  const width = style.width ?? Math.round((height * picture.naturalWidth) / picture.naturalHeight);
  const box = { x: (pen.canvas.width - width) / 2, y: bottom - height, width, height };
  const now = _crestClock();

  style.back?.(pen, box, now);
  const art = glinted(picture, box, now);
  pen.save();
  Object.assign(pen, { shadowColor: style.halo, shadowBlur: STAFF_BANNER_GLOW });
  // Twice, or the halo would be lost on bright ground.
  pen.drawImage(art, box.x, box.y);
  pen.drawImage(art, box.x, box.y);
  pen.restore();
  drawSparkles(pen, box, now, style);
  style.front?.(pen, box, now);
  return height + STAFF_BANNER_GAP;
}

/** The picture in its size, with the streak of light that runs over it now and then. */
function glinted(picture: HTMLImageElement, { width, height }: Box, now: number): HTMLCanvasElement {
  const pen =
    scratchPens.get(width) ?? Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!;
  scratchPens.set(width, pen);
  pen.imageSmoothingQuality = 'high';
  pen.globalCompositeOperation = 'copy';
  pen.drawImage(picture, 0, 0, width, height);

  const travel = (now % STAFF_GLINT_PERIOD) / STAFF_GLINT_TRAVEL;
  if (travel > 1 || _crestHeld()) return pen.canvas;
  const band = GLINT_BAND * width;
  const head = -band + travel * (width + 2 * band);
  pen.globalCompositeOperation = 'source-atop';
  pen.fillStyle = withStops(pen.createLinearGradient(head - band, 0, head + band, height), GLINT);
  pen.fillRect(0, 0, width, height);
  return pen.canvas;
}

function drawSparkles(pen: Pen, box: Box, now: number, { sparkles, sparkleGlow }: CrestStyle): void {
  for (const [x, y, size, phase] of sparkles) {
    const part = (now / STAFF_SPARKLE_PERIOD + phase) % 1;
    if (part > STAFF_SPARKLE_DUTY) continue;
    const lit = Math.sin((Math.PI * part) / STAFF_SPARKLE_DUTY);
    drawSparkle(pen, box.x + x * box.width, box.y + y * box.height, size * (0.5 + 0.5 * lit), 0.85 * lit, sparkleGlow);
  }
}
