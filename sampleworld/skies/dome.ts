import type { MeshSource } from '../formats/models/encodeMesh';

/** Radians below the horizon at which the sky begins. */
const FOOT = -0.06;
const RANGE = Math.PI / 2 - FOOT;
/** Gives the horizon more of the picture than the zenith. */
const SPREAD = 0.65;

const COLUMNS = 48;
const ROWS = 20;
export const DOME_RADIUS = 500;

/** How high a row of the sky's picture lies over the horizon, in radians; 0 is the picture's top. */
export function heightAt(v: number): number {
  return FOOT + RANGE * (1 - v) ** (1 / SPREAD);
}

/** The sky's mesh, seen from within. Its picture runs around from the east over the north. */
export function dome(): MeshSource {
  const vertices: number[] = [];
  const uv: number[] = [];
  const faces: number[] = [];
  for (let row = 0; row <= ROWS; row++) {
    const v = 1 - row / ROWS;
    const height = heightAt(v);
    for (let column = 0; column <= COLUMNS; column++) {
      const round = (2 * Math.PI * column) / COLUMNS;
      const reach = DOME_RADIUS * Math.cos(height);
      vertices.push(reach * Math.cos(round), reach * Math.sin(round), DOME_RADIUS * Math.sin(height));
      uv.push(column / COLUMNS, v);
      if (row === 0 || column === 0) continue;
      const at = row * (COLUMNS + 1) + column;
      faces.push(at - COLUMNS - 2, at, at - COLUMNS - 1, at - COLUMNS - 2, at - 1, at);
    }
  }
  return { vertices, faces, uv: [uv] };
}
