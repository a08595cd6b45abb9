import * as THREE from 'three';
import type { Bone } from '#src/loaders/models/SkeletonData';
import type { Place } from '../shapes/Place';
import type { Bind } from '../shapes/Shape';

/** A bone as it stands at rest in the body: where it starts, which way it goes, and where that side's front is. */
export interface BonePlan {
  name: string;
  parent: string | null;
  at: Place;
  along: Place;
  front?: Place;
}

/** An attachment point: things hang on it upright when `up` is the body's own. */
export interface DummyPlan {
  name: string;
  parent: string;
  at: Place;
  up?: Place;
  front?: Place;
}

const FRONT: Place = [0, -1, 0];
const UP: Place = [0, 0, 1];

/**
 * A skeleton by its places in the standing body, in metres, facing -y with z up.
 *
 * Each bone's x axis runs along it and its y axis to the front, so that a turn about z bends knees and spine.
 */
export class Rig {
  readonly names: readonly string[];
  readonly bones: Bone[];
  readonly dummies: Bone[];
  /** Each bone's place at rest, by number. */
  readonly rest: THREE.Matrix4[];
  readonly dummyRest: THREE.Matrix4[];
  readonly #ends: THREE.Line3[];

  constructor(bones: readonly BonePlan[], dummies: readonly DummyPlan[]) {
    this.names = bones.map(({ name }) => name);
    this.rest = bones.map(({ at, along, front = FRONT }) => frame(at, along, front));
    this.dummyRest = dummies.map(({ at, up = UP, front = FRONT }) => upright(at, up, front));
    this.bones = bones.map(({ name, parent }, i) => {
      const number = parent === null ? -1 : this.names.indexOf(parent);
      return { parent: number, name, ...relative(this.rest[i], this.rest[number]) };
    });
    this.dummies = dummies.map(({ name, parent }, i) => {
      const number = this.names.indexOf(parent);
      return { parent: number, name, ...relative(this.dummyRest[i], this.rest[number]) };
    });
    this.#ends = bones.map(({ name, at, along }) => {
      const child = bones.find(({ parent }) => parent === name);
      const start = new THREE.Vector3(...at);
      const end = child
        ? new THREE.Vector3(...child.at)
        : start.clone().addScaledVector(new THREE.Vector3(...along), 0.1);
      return new THREE.Line3(start, end);
    });
  }

  number(bone: string): number {
    const number = this.names.indexOf(bone);
    if (number < 0) throw new RangeError(`The skeleton has no bone called ${bone}.`);
    return number;
  }

  /** Ties each place of a body to the nearest of these bones, softly where two are near. */
  skin(names: readonly string[], softness = 0.03): (place: THREE.Vector3) => Bind {
    const allowed = names.map((name) => this.number(name));
    const nearest = new THREE.Vector3();
    return (place) => {
      const reach = allowed.map((bone): [number, number] => {
        const distance = this.#ends[bone].closestPointToPoint(place, true, nearest).distanceTo(place);
        return [bone, distance];
      });
      reach.sort((a, b) => a[1] - b[1]);
      const closest = reach[0][1];
      const weights = reach.slice(0, 4).map(([bone, distance]): [number, number] => {
        return [bone, Math.exp(-((distance - closest) / softness))];
      });
      const kept = weights.filter(([, weight]) => weight > 0.02);
      const sum = kept.reduce((total, [, weight]) => total + weight, 0);
      return kept.map(([bone, weight]) => [bone, weight / sum]);
    };
  }
}

export function frame(at: Place, along: Place, front: Place): THREE.Matrix4 {
  const x = new THREE.Vector3(...along).normalize();
  const z = new THREE.Vector3().crossVectors(x, new THREE.Vector3(...front)).normalize();
  const y = new THREE.Vector3().crossVectors(z, x);
  return new THREE.Matrix4().makeBasis(x, y, z).setPosition(...at);
}

/** Things that hang on a dummy are modelled like the body: front to -y, up to z. */
function upright(at: Place, up: Place, front: Place): THREE.Matrix4 {
  const z = new THREE.Vector3(...up).normalize();
  const x = new THREE.Vector3().crossVectors(z, new THREE.Vector3(...front)).normalize();
  const y = new THREE.Vector3().crossVectors(z, x);
  return new THREE.Matrix4().makeBasis(x, y, z).setPosition(...at);
}

function relative(place: THREE.Matrix4, parent?: THREE.Matrix4): Pick<Bone, 'position' | 'rotation'> {
  const local = parent ? parent.clone().invert().multiply(place) : place;
  const [position, rotation] = [new THREE.Vector3(), new THREE.Quaternion()];
  local.decompose(position, rotation, new THREE.Vector3());
  return { position, rotation };
}
