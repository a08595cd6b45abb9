/*
 * Draws one jagged line about a body, in that body's own units. update() counts down a random
 * wait, then decides by chance whether the bolt shows; only a showing one gets new points, written
 * into the same buffer. Between two draws it keeps its shape.
 */
import * as THREE from 'three';
import { GLOWING } from '../../stage/materials';
import { type Girth, looseGeometry } from './pieces';

const BOLT = 0xfff7c0;
const BOLT_POINTS = 7;
const CHANCE = 0.45;

const { randFloat, randFloatSpread } = THREE.MathUtils;

/** Lightning that flickers over a body, each time in another place. */
export class Arc {
  readonly line: THREE.Line<THREE.BufferGeometry, THREE.LineBasicMaterial>;
  readonly #body: Girth;
  /** Seconds to the next flicker. */
  #wait = randFloat(0, 0.3);

  constructor(body: Girth) {
    this.#body = body;
    const material = new THREE.LineBasicMaterial({ ...GLOWING, color: BOLT, opacity: 0.9 });
    this.line = new THREE.Line(looseGeometry(BOLT_POINTS, body), material);
    this.line.visible = false;
  }

  update(delta: number): void {
    this.#wait -= delta;
    if (this.#wait > 0) return;
    // Set anew, not added to, so a long frame brings one flicker and no backlog.
    this.#wait = randFloat(0.06, 0.18);
    this.line.visible = Math.random() < CHANCE;
    if (this.line.visible) this.#reshape();
  }

  #reshape(): void {
    const { height, radius } = this.#body;
    const bearing = randFloat(0, 2 * Math.PI);
    const middle = height * randFloat(0.2, 0.8);
    const length = height * randFloat(0.35, 0.7);
    const distance = radius * randFloat(0.7, 1.1);
    const { position } = this.line.geometry.attributes;
    const last = BOLT_POINTS - 1;
    for (let i = 0; i <= last; i++) {
      const jitter = i === 0 || i === last ? 0 : radius / 4;
      const angle = bearing + randFloatSpread(0.5);
      const out = distance + randFloatSpread(jitter);
      // Before the jitter the points rise evenly: with middle and length both 1.5, from 0.75 to
      // 2.25 in steps of 0.25.
      const z = middle + length * (i / last - 0.5) + randFloatSpread(jitter);
      position.setXYZ(i, out * Math.cos(angle), out * Math.sin(angle), z);
    }
    position.needsUpdate = true;
  }
}
