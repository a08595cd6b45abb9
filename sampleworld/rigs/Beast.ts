import * as THREE from 'three';
import { Puppet } from './Puppet';
import type { Rig } from './Rig';

/** A leg that is straight at rest bends its knee this way. */
const KNEE_BIAS = new THREE.Vector3(0, -0.005, 0);

/** A creature in the making of a pose, which can put its feet on the ground. */
export class Beast extends Puppet {
  /** Where each bone ends at rest. */
  readonly #tips: readonly THREE.Vector3[];

  constructor(rig: Rig, tips: readonly THREE.Vector3[]) {
    super(rig);
    this.#tips = tips;
  }

  /** Puts a leg's foot so far ahead of its place at rest, and so high; a leg of two bones bends its knee to fit. */
  plant(leg: string, ahead: number, lift: number): void {
    const upper = this.rig.number(leg);
    const lower = this.rig.bones.findIndex(({ parent }) => parent === upper);
    const foot = this.#tips[lower < 0 ? upper : lower];
    const reach = new THREE.Vector3(0, -ahead, lift).add(foot).sub(this.#placeOf(upper));
    if (lower < 0) {
      this.#aim(upper, reach);
      return;
    }
    const [thigh, shin] = [this.#wayAtRest(upper), this.#wayAtRest(lower)];
    const bend = thigh.clone().add(KNEE_BIAS).projectOnPlane(thigh.clone().add(shin));
    const distance = Math.min(reach.length(), 0.999 * (thigh.length() + shin.length()));
    const along = (thigh.lengthSq() + distance ** 2 - shin.lengthSq()) / (2 * distance);
    const out = Math.sqrt(Math.max(0, thigh.lengthSq() - along ** 2));
    const knee = reach.clone().setLength(along).add(bend.projectOnPlane(reach).setLength(out));
    this.#aim(upper, knee);
    this.#aim(lower, reach.sub(knee));
    // Toes stay level.
    const toes = this.rig.bones.findIndex(({ parent }) => parent === lower);
    if (toes >= 0) this.face(toes, this.rest(toes));
  }

  #aim(bone: number, way: THREE.Vector3): void {
    const turn = new THREE.Quaternion().setFromUnitVectors(this.#wayAtRest(bone).normalize(), way.clone().normalize());
    this.face(bone, turn.multiply(this.rest(bone)));
  }

  #wayAtRest(bone: number): THREE.Vector3 {
    return new THREE.Vector3().setFromMatrixPosition(this.rig.rest[bone]).negate().add(this.#tips[bone]);
  }

  #placeOf(bone: number): THREE.Vector3 {
    const { parent, position } = this.rig.bones[bone];
    if (parent < 0) return this.place.clone();
    return position.clone().applyQuaternion(this.world(parent)).add(this.#placeOf(parent));
  }
}
