import * as THREE from 'three';
import { type Pen, paint } from '../stage/pictures';

const SIZE = 64;
/** Shares of the tile: the ink along the trail, and what stays clear at either side. */
const DASH_DUTY = 0.3;
const MARGIN = 0.08;
const GLOW_PIXELS = 6;
const TRAIL_RGB = '255, 255, 255';
/** White alone is lost on pale paving and sand. */
const RIM_COLOUR = 'rgba(110, 14, 88, 0.9)';
/** The share of a dot's width and length that the rim leaves free. */
const INSIDE_RIM = 0.68;

/** Across the trail. */
const SHADES = [
  [0, `rgba(${TRAIL_RGB}, 0)`],
  [0.3, `rgba(${TRAIL_RGB}, 0.95)`],
  [0.5, 'rgba(255, 219, 247, 1)'],
  [0.7, `rgba(${TRAIL_RGB}, 0.95)`],
  [1, `rgba(${TRAIL_RGB}, 0)`],
] as const;

let tile: THREE.Texture | undefined;

/** One dot between two half gaps, so that the seam lies in a gap. Every trail's, for good. */
export function dashTile(): THREE.Texture {
  tile ??= Object.assign(new THREE.CanvasTexture(paint(SIZE, SIZE, drawDot)), {
    wrapT: THREE.RepeatWrapping,
    generateMipmaps: false,
    minFilter: THREE.LinearFilter,
    __sharedAcrossMaps: true,
  });
  return tile;
}

function drawDot(pen: Pen): void {
  const ink = pen.createLinearGradient(0, 0, SIZE, 0);
  for (const [at, colour] of SHADES) ink.addColorStop(at, colour);
  pen.fillStyle = ink;
  pen.shadowColor = `rgba(${TRAIL_RGB}, 0.8)`;
  pen.shadowBlur = GLOW_PIXELS;
  const [width, height] = [SIZE * (1 - 2 * MARGIN), SIZE * DASH_DUTY];
  // The tile lies four times as long as wide on the ground, so this is nearly a circle there.
  pen.ellipse(SIZE / 2, SIZE / 2, width / 2, height / 2, 0, 0, 2 * Math.PI);
  pen.fill();
  pen.shadowBlur = 0;
  pen.ellipse(SIZE / 2, SIZE / 2, (INSIDE_RIM * width) / 2, (INSIDE_RIM * height) / 2, 0, 0, 2 * Math.PI);
  pen.fillStyle = RIM_COLOUR;
  pen.fill('evenodd');
}
