import type { MeshSource } from '../../formats/models/encodeMesh';
import type { Pixels } from '../../formats/textures/encodeTexture';
import { PALETTE, rampColour } from '../../palette';

/** How much of the mirrored world the water hides around the village, and at the horizon. */
const NEAR_SHADE = 0.5;
const FAR_SHADE = 0.1;
/** Metres from the village at which it passes from the one to the other, in even steps. */
const RINGS = [55, 75, 105, 160, 280, 700] as const;
const COLUMNS = 48;
const TEXELS = 64;

/** The water's shade, from the village out to the horizon. Seen at a flat angle, a lake is nearly a mirror. */
export function paintLake(): Pixels {
  const data = new Uint8ClampedArray(4 * TEXELS);
  for (let i = 0; i < TEXELS; i++) {
    const shade = NEAR_SHADE + ((FAR_SHADE - NEAR_SHADE) * i) / (TEXELS - 1);
    data.set([...rampColour(PALETTE.night, 0.3), 255 * shade], 4 * i);
  }
  return { width: 1, height: TEXELS, data };
}

/** A disc of water for that picture. */
export function lake(radius: number): MeshSource {
  const vertices: number[] = [];
  const uv: number[] = [];
  const faces: number[] = [];
  for (const [ring, reach] of [0, ...RINGS, radius].entries()) {
    const far = Math.max(0, ring - 1) / RINGS.length;
    for (let column = 0; column <= COLUMNS; column++) {
      const angle = (2 * Math.PI * column) / COLUMNS;
      const at = vertices.push(reach * Math.cos(angle), reach * Math.sin(angle), 0) / 3 - 1;
      uv.push(0.5, (0.5 + far * (TEXELS - 1)) / TEXELS);
      if (ring === 0 || column === 0) continue;
      const inner = at - COLUMNS - 1;
      faces.push(inner - 1, at - 1, at, inner - 1, at, inner);
    }
  }
  return { vertices, faces, uv: [uv] };
}
