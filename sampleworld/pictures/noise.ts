import { ease, mix } from '../maths';

const { floor } = Math;

function lattice(x: number, y: number, z: number): number {
  let n = Math.imul(x, 374761393) ^ Math.imul(y, 668265263) ^ Math.imul(z, 2147483647 - 1274126177);
  n = Math.imul(n ^ (n >>> 13), 1274126177);
  return ((n ^ (n >>> 16)) >>> 0) / 4294967296;
}

/** A smooth random value between 0 and 1 for each place in space. */
export function noise(x: number, y: number, z: number): number {
  const [i, j, k] = [floor(x), floor(y), floor(z)];
  const [u, v, w] = [ease(0, 1, x - i), ease(0, 1, y - j), ease(0, 1, z - k)];
  const row = (dj: number, dk: number) => mix(lattice(i, j + dj, k + dk), lattice(i + 1, j + dj, k + dk), u);
  return mix(mix(row(0, 0), row(1, 0), v), mix(row(0, 1), row(1, 1), v), w);
}

/** Several sizes of it, one on the other, as clouds and hills have them. */
export function roughness(x: number, y: number, z: number, octaves: number): number {
  let [sum, size, total] = [0, 1, 0];
  for (let i = 0; i < octaves; i++) {
    const scale = 2 ** i;
    sum += size * noise(x * scale + 17 * i, y * scale, z * scale);
    total += size;
    size /= 2;
  }
  return sum / total;
}
