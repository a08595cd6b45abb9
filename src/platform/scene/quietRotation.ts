import type * as THREE from 'three';

/** A quaternion's numbers, as the scene library keeps them behind its setters. */
interface Numbers {
  _x: number;
  _y: number;
  _z: number;
  _w: number;
}

const numbersOf = (quaternion: THREE.Quaternion) => quaternion as unknown as Numbers;

/**
 * Sets a rotation without the node's Euler angles, which the library would work out at each write. They go stale, so
 * nobody may read the Euler angles of a node that is turned this way.
 */
export function copyQuietly(target: THREE.Quaternion, source: THREE.Quaternion): void {
  const to = numbersOf(target);
  const from = numbersOf(source);
  to._x = from._x;
  to._y = from._y;
  to._z = from._z;
  to._w = from._w;
}

/** Above this cosine the series below is exact to eight digits. */
const NEAR = 0.98;

/** Turns `target` to the place between two rotations, the short way round, without its Euler angles. */
export function slerpQuietly(target: THREE.Quaternion, from: THREE.Quaternion, to: THREE.Quaternion, t: number): void {
  const a = numbersOf(from);
  const b = numbersOf(to);
  const cos = a._x * b._x + a._y * b._y + a._z * b._z + a._w * b._w;
  const near = Math.abs(cos);
  let share = t;
  let rest = 1 - t;
  if (near > NEAR) {
    // Neighbouring frames hardly differ: sin(t * angle) / sin(angle) as a series needs neither sine nor root.
    const y = near - 1;
    const tt = share * share;
    const rr = rest * rest;
    share *= 1 + ((tt - 1) * y * (1 + ((tt - 4) * y * (1 + ((tt - 9) * y) / 21)) / 10)) / 3;
    rest *= 1 + ((rr - 1) * y * (1 + ((rr - 4) * y * (1 + ((rr - 9) * y) / 21)) / 10)) / 3;
  } else {
    const angle = Math.acos(near);
    const sin = Math.sin(angle);
    share = Math.sin(share * angle) / sin;
    rest = Math.sin(rest * angle) / sin;
  }
  if (cos < 0) share = -share;
  const out = numbersOf(target);
  const x = a._x * rest + b._x * share;
  const y = a._y * rest + b._y * share;
  const z = a._z * rest + b._z * share;
  out._w = a._w * rest + b._w * share;
  out._x = x;
  out._y = y;
  out._z = z;
}
