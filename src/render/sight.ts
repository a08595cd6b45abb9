import * as THREE from 'three';

// Metres, measured from the head at which the camera looks. A rider and what one fights need room as well.
/** The line of sight ends so far below the head. */
const MIDDLE = 0.4;
/** So far around the line things give way, and fade in the outer third. */
const REACH = 2.25;
/** What lies so far below the head is a floor or a step. */
const KNEE = 1.3;
/** What isn't so much nearer to the lens than the figure stands beside or behind it. */
const BODY = 0.3;
const FADE = 0.4;
/** Of the way up to the lens: what stays below this slope hides nothing above the knee, and may be a stair. */
const STAIR = 0.6;

const front = new THREE.Vector3();
const aside = new THREE.Vector3();
const across = new THREE.Vector3();
const upward = new THREE.Vector3();
const middle = new THREE.Vector3();
const knee = new THREE.Vector3();
const seen = new THREE.Vector4();

/**
 * What stands between the lens and the player's figure gives way around that line. The shaders of still things read
 * this matrix; for a place in the world it tells how far it lies aside of the line, in two directions and in parts of
 * `REACH`; then how far above the floor and how far before the figure, in parts of `FADE`. Where all is nothing,
 * nothing gives way.
 */
export const sightUniform = { value: new THREE.Matrix4() };
closeSight();

export function closeSight(): void {
  sightUniform.value.multiplyScalar(0);
}

export function openSight(lens: THREE.Vector3, head: THREE.Vector3): void {
  front.subVectors(lens, head).setZ(0);
  const slope = Math.max(0, (STAIR * (lens.z - head.z)) / Math.max(1, front.length()));
  front.normalize();
  middle.copy(head).setZ(head.z - MIDDLE);
  knee.copy(head).setZ(head.z - KNEE);
  aside.set(-front.y, front.x, 0);
  across.subVectors(lens, middle).normalize().cross(aside);
  upward.copy(front).multiplyScalar(-slope).setZ(1);
  setRow(0, aside, middle, REACH);
  setRow(1, across, middle, REACH);
  setRow(2, upward, knee, FADE);
  setRow(3, front, middle.addScaledVector(front, BODY), FADE);
}

/** What hides the player's figure gives way, in grains towards the edge; one sees through glass and water anyway. */
const GIVES_WAY = `
varying vec4 vSight;
bool givesWay() {
  float room = min(3.0 * (1.0 - length(vSight.xy)), min(vSight.z, vSight.w));
  return room > fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.00584))));
}`;
// Shaders include it by this name.
Object.assign(THREE.ShaderChunk, { gives_way: GIVES_WAY });

/** Whether at least half of what stands there has given way: the shaders' own rule. */
export function givesWay({ x, y, z }: THREE.Vector3): boolean {
  seen.set(x, y, z, 1).applyMatrix4(sightUniform.value);
  const room = 3 * (1 - Math.hypot(seen.x, seen.y));
  return Math.min(room, seen.z, seen.w) > 0.5;
}

/** The distance from the plane through a point, in parts of a length. */
function setRow(row: number, normal: THREE.Vector3, point: THREE.Vector3, unit: number): void {
  const { elements } = sightUniform.value;
  elements[row] = normal.x / unit;
  elements[row + 4] = normal.y / unit;
  elements[row + 8] = normal.z / unit;
  elements[row + 12] = -normal.dot(point) / unit;
}
