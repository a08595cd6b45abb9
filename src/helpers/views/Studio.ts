import * as THREE from 'three';
import { LIGHT_STRENGTH } from '../../platform/scene/plainColours';
import { BACKDROP_COLOR, type Framing, PREVIEW_FOV } from './framing';

const NEAR = 0.1;
const FAR = 50;
/** All lamps together would burn white cloth. */
const STRENGTH = 0.6 * LIGHT_STRENGTH;
const AMBIENT = 0xa8a5a0;
const LAMPS = {
  key: { strength: 1.05, from: [0.35, -1, 0.55] },
  fill: { strength: 0.6, from: [-0.7, -0.6, 0.4] },
  rim: { strength: 0.55, from: [0.2, 1, 0.5] },
} as const;

const worldsClearColour = new THREE.Color();

/** The room in which a preview's subject stands, with lamps of its own: no hour and no weather reaches it. */
export class Studio {
  readonly scene = new THREE.Scene();
  readonly camera = new THREE.PerspectiveCamera(PREVIEW_FOV, 1, NEAR, FAR);
  #backdrop = BACKDROP_COLOR;

  constructor() {
    this.camera.up.set(0, 0, 1);
    this.scene.add(new THREE.AmbientLight(AMBIENT, STRENGTH));
    for (const { strength, from } of Object.values(LAMPS)) {
      const lamp = new THREE.DirectionalLight(0xffffff, strength * STRENGTH);
      lamp.position.fromArray(from);
      this.scene.add(lamp);
    }
  }

  frame({ dist, camZ, lookZ, fov, backdrop = BACKDROP_COLOR }: Framing): void {
    this.#backdrop = backdrop;
    this.camera.fov = fov;
    this.camera.position.set(0, -dist, camZ);
    this.camera.lookAt(0, 0, lookZ);
  }

  /** Draws over a rectangle of the world's canvas, in CSS pixels from its lower left, and leaves the renderer as it was. */
  draw(x: number, y: number, width: number, height: number): void {
    this.camera.aspect = width / height;
    this.camera.updateProjectionMatrix();
    renderer.getClearColor(worldsClearColour);
    const worldsClearAlpha = renderer.getClearAlpha();
    renderer.setViewport(x, y, width, height);
    renderer.setScissor(x, y, width, height);
    renderer.setScissorTest(true);
    renderer.setClearColor(this.#backdrop, 1);
    try {
      renderer.clear(true, true, false);
      renderer.render(this.scene, this.camera);
    } finally {
      renderer.setScissorTest(false);
      renderer.setClearColor(worldsClearColour, worldsClearAlpha);
      renderer.setViewport(0, 0, innerWidth, innerHeight);
    }
  }
}
