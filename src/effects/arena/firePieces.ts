/** The four pieces of a match's effects: one draw each, with standard materials, which both renderers know. Metres. */

import * as THREE from 'three';
import { BOTH_FACES, GLOWING } from '../stage/materials';
import { type Piece, standingCone, triples } from '../stage/pieces';
import { fireTextures } from './throneTextures';

/**
 * Pillar, embers and firework add up their motion from `dt`, so call this once a frame with `t`
 * rising from 0 to 1; going back does not rewind them.
 */
export interface FirePiece {
  obj: Piece;
  /** Shapes it: `t` is the share of its life that has passed, `dt` the frame's seconds. */
  step(t: number, dt: number): void;
}

const DRAW_ORDER = 3;
const PILLAR_SIDES = 14;
/** A pillar is gone this near to the camera, and full from there on. */
const PILLAR_CLEARANCE = [2.5, 7] as const;
/**
 * Drag is the share of speed lost per second: a frame of 1/60 s keeps 1 - 2.4 / 60 = 0.96.
 */
const SHELL = { sparks: 46, size: 0.9, drag: 2.4, gravity: 4.5, goldenAngle: 2.399963 };

const { randFloat, smoothstep } = THREE.MathUtils;
/** Full until then, and gone at the end. */
const fadeFrom = (start: number, t: number) => Math.min(1, (1 - t) / (1 - start));

/**
 * The material is the mesh's own, because its step writes the opacity, while the texture is
 * shared.
 */
function glowing(geometry: THREE.BufferGeometry, color: number, map: THREE.Texture) {
  const material = new THREE.MeshBasicMaterial({ ...GLOWING, ...BOTH_FACES, color, map });
  return Object.assign(new THREE.Mesh(geometry, material), { renderOrder: DRAW_ORDER });
}

/**
 * `places` is the very attribute that the points draw from, so the makers move sparks by writing
 * to it.
 */
function sparks(count: number, color: number, size: number) {
  const places = triples(count);
  const material = new THREE.PointsMaterial({ ...GLOWING, color, size, map: fireTextures().spark });
  const obj = new THREE.Points(new THREE.BufferGeometry().setAttribute('position', places), material);
  // They soon leave the bounds in which they began.
  obj.frustumCulled = false;
  return { obj, places };
}

/** It shoots up, wavers as it turns, and sinks. */
export function makePillar(colour: number, height: number, radius: number): FirePiece {
  const obj = glowing(standingCone(radius, 0.7 * radius, height, PILLAR_SIDES), colour, fireTextures().flame);
  const spin = randFloat(1.6, 2.6) * (Math.random() < 0.5 ? -1 : 1);
  return {
    obj,
    step(t, dt) {
      // Full height after 15% of its life: 0.33 s if it lives 2.2 s.
      const rise = Math.min(1, t / 0.15);
      const fall = fadeFrom(0.6, t);
      const width = 1 + 0.25 * (1 - rise);
      // Kept above zero, since a flat scale has no inverse matrix. While fading it sinks to 85% of
      // its height.
      obj.scale.set(width, width, Math.max(0.05, rise) * (0.85 + 0.15 * fall));
      obj.rotation.z += spin * dt;
      // Elements 12 and 13 are the world x and y; `position` would not do, being relative to the
      // map. Height is ignored, so a camera right above counts as near.
      const place = obj.matrixWorld.elements;
      const away = Math.hypot(camera.position.x - place[12], camera.position.y - place[13]);
      const clear = smoothstep(away, ...PILLAR_CLEARANCE);
      // The flicker follows `t`, not seconds, so a life of any length has about 9.5 waves.
      obj.material.opacity = 0.9 * fall * clear * (0.8 + 0.2 * Math.sin(60 * t));
    },
  };
}

export function makeShockwave(colour: number, radius: number): FirePiece {
  // Two metres across, so the scale equals the radius. The lift keeps it off the ground and holds
  // only while the z scale stays 1.
  const obj = glowing(new THREE.PlaneGeometry(2, 2).translate(0, 0, 0.12), colour, fireTextures().ring);
  return {
    obj,
    step(t) {
      // Fast, then slowing: halfway through its life it has reached 1 - 0.5 ** 3 = 87.5% of the
      // radius.
      const reach = Math.max(0.05, radius * (1 - (1 - t) ** 3));
      obj.scale.set(reach, reach, 1);
      obj.material.opacity = 1 - t;
    },
  };
}

export function makeEmbers(colour: number, count: number, spread: number): FirePiece {
  const { obj, places } = sparks(count, colour, 0.55);
  const embers = Array.from({ length: count }, (_, i) => {
    // The square root spreads them evenly over the disc; a plain random distance would crowd the
    // middle.
    const [angle, out] = [randFloat(0, 2 * Math.PI), spread * Math.sqrt(Math.random())];
    places.setXYZ(i, out * Math.cos(angle), out * Math.sin(angle), randFloat(0, 0.6));
    return { speed: randFloat(2.2, 5.4), drift: randFloat(-0.4, 0.4), phase: randFloat(0, 6) };
  });
  return {
    obj,
    step(t, dt) {
      for (let i = 0; i < count; i++) {
        const { speed, drift, phase } = embers[i];
        places.setX(i, places.getX(i) + Math.sin(8 * t + phase) * drift * dt).setZ(i, places.getZ(i) + speed * dt);
      }
      places.needsUpdate = true;
      obj.material.opacity = fadeFrom(0.7, t);
    },
  };
}

/** A crisp sphere that blooms and sags. */
export function makeFirework(colour: number): FirePiece {
  const { obj, places } = sparks(SHELL.sparks, colour, SHELL.size);
  const speeds = Array.from({ length: SHELL.sparks }, (_, i) => {
    // Equal steps in height, from 0.978 to -0.978, cut a sphere into bands of equal area, so the
    // sparks lie evenly. `ring` is the circle's radius at that height, which makes the direction
    // one unit long.
    const up = 1 - (2 * (i + 0.5)) / SHELL.sparks;
    const [ring, azimuth] = [Math.sqrt(1 - up * up), i * SHELL.goldenAngle];
    return new THREE.Vector3(ring * Math.cos(azimuth), ring * Math.sin(azimuth), up).multiplyScalar(randFloat(7, 9.5));
  });
  return {
    obj,
    step(t, dt) {
      for (let i = 0; i < SHELL.sparks; i++) {
        // Changes the stored vector, so the speed carries over to the next frame. Held at 0, as a
        // frame longer than 1 / 2.4 = 0.42 s would turn the sparks back.
        const speed = speeds[i].multiplyScalar(Math.max(0, 1 - SHELL.drag * dt));
        speed.z -= SHELL.gravity * dt;
        places.setXYZ(i, places.getX(i) + speed.x * dt, places.getY(i) + speed.y * dt, places.getZ(i) + speed.z * dt);
      }
      places.needsUpdate = true;
      obj.material.opacity = fadeFrom(0.55, t);
      obj.material.size = SHELL.size * (1 - 0.5 * t);
    },
  };
}
