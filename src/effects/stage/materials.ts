/** What the materials of the events' scenes have in common; spread these into their parameters. */
import * as THREE from 'three';

/** Light, which is added to the picture. */
export const GLOWING = { transparent: true, blending: THREE.AdditiveBlending, depthWrite: false } as const;

/** Where the order doesn't matter, as with light and with flat things, both faces go in one draw. */
export const BOTH_FACES = { side: THREE.DoubleSide, forceSinglePass: true } as const;

/** A picture that lies just above the ground, and doesn't flicker with it from afar. */
export const ON_THE_GROUND = {
  ...BOTH_FACES,
  transparent: true,
  depthWrite: false,
  polygonOffset: true,
  polygonOffsetFactor: -1,
  polygonOffsetUnits: -4,
} as const;
