import * as THREE from 'three';

/** Height of the lake. */
export const LAKE = 10;

/** The sun stands in the south-west, over the lake, as in the sky's picture. */
export const LAKE_LIGHT = {
  sun: new THREE.Vector3(Math.cos(3.9), Math.sin(3.9), Math.tan(0.75)).normalize(),
  sunlight: [0.92, 0.78, 0.56],
  zenith: [0.6, 0.66, 0.8],
  horizon: [0.76, 0.74, 0.7],
  ground: [0.4, 0.41, 0.47],
} as const;
