import * as THREE from 'three';

const { degToRad, radToDeg } = THREE.MathUtils;

/** On a screen at least so wide for its height, all stools are in view. */
const CHARSELECT_REF_ASPECT = 1.1;
const CHARSELECT_FOV_CAP = 80;

/** The field of view's height, in degrees, at which a narrow screen still shows the room's whole width. */
export function charSelectFov(restFov: number, aspect = innerWidth / innerHeight): number {
  if (aspect >= CHARSELECT_REF_ASPECT) return restFov;
  const halfWidth = Math.tan(degToRad(restFov / 2)) * CHARSELECT_REF_ASPECT;
  return Math.min(CHARSELECT_FOV_CAP, radToDeg(2 * Math.atan(halfWidth / aspect)));
}
