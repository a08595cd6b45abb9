import * as THREE from 'three';
import type { Paint } from '../palette';
import { type Act, turned } from '../rigs/Puppet';
import { type BonePlan, Rig } from '../rigs/Rig';
import type { Shape } from '../shapes/Shape';
import { tube } from '../shapes/tube';
import { Beast } from './Beast';
import type { Npc } from './Npc';

type Place = readonly [x: number, y: number, z: number];

/** Turns bones in degrees: leaning forward, then tilting and turning to the left. */
export type Pull = (bone: string, lean: number, tilt?: number, turn?: number) => void;

interface CreatureAct extends Act {
  /** Poses the creature at a part of the act; what it answers moves the whole body, in metres to the left, front and up. */
  play: (part: number, pull: Pull) => Place | undefined;
  gait?: Gait;
}

/** How the feet go: on the ground they move back as fast as the creature moves on, so that they don't slide. */
interface Gait {
  /** Metres a second. */
  pace: number;
  /** For which part of the act a foot is on the ground, and how many metres it rises in between. */
  ground: number;
  lift: number;
  /** At which part of the act each leg comes down, by its upper bone. */
  legs: Readonly<Record<string, number>>;
}

/** A bone of a creature: what it hangs on, where it starts and where it ends. */
type CreatureBone = readonly [name: string, parent: string | null, from: Place, to: Place];

/** What happens in a motion: footfalls and the moment of a blow. */
export const STEP = 1;
export const BLOW = 31;

export const TURN = 2 * Math.PI;
export const wave = (part: number, shift = 0) => Math.sin((part + shift) * TURN);
/** Rises from 0 to 1 and falls again, between two parts of an act. */
export const bump = (part: number, from: number, to: number) =>
  part <= from || part >= to ? 0 : Math.sin(((part - from) / (to - from)) * Math.PI);
/** Rises from 0 to 1 between two parts of an act, and stays. */
export const rise = (part: number, from: number, to: number) => {
  const t = Math.min(1, Math.max(0, (part - from) / (to - from)));
  return t * t * (3 - 2 * t);
};

/** A limb or a feeler along some places. */
export const limb = (places: readonly Place[], widths: readonly number[], paint: Paint, sides = 7) =>
  tube(
    places.map((at, i) => ({ at, width: widths[i] })),
    { sides, paint, front: [1, 0, 0], start: 0.004, end: 0.004 },
  ).light();

/** The bones of both sides, told for the left one. */
export function pairOf(bones: readonly CreatureBone[]): CreatureBone[] {
  const names = new Set(bones.map(([name]) => name));
  const mirror = ([x, y, z]: Place): Place => [-x, y, z];
  return [1, -1].flatMap((side) =>
    bones.map(([name, parent, from, to]): CreatureBone => {
      const letter = side > 0 ? 'l' : 'r';
      const own = parent !== null && names.has(parent) ? `${letter}_${parent}` : parent;
      return [`${letter}_${name}`, own, side > 0 ? from : mirror(from), side > 0 ? to : mirror(to)];
    }),
  );
}

/** Ties a part of the skin to the nearest of its bones. */
type Tie = (shape: Shape, ...bones: string[]) => Shape;

/** A creature out of its bones, its skin and its acts. `pair` ties the left half of a pair, and its mirror image. */
export function creature(
  bones: readonly CreatureBone[],
  shape: (tie: Tie, pair: Tie) => Shape,
  acts: Readonly<Record<string, CreatureAct>>,
): Npc {
  const plans = bones.map(([name, parent, from, to]): BonePlan => {
    const along = to.map((value, i) => value - from[i]) as unknown as Place;
    const flat = Math.hypot(along[0], along[2]) < 0.3 * Math.hypot(...along);
    return { name, parent, at: from, along, front: flat ? [0, 0, 1] : [0, -1, 0] };
  });
  const rig = new Rig(plans, [
    { name: 'top', parent: bones[0][0], at: bones[0][2] },
    { name: 'front', parent: bones[0][0], at: bones[0][3] },
  ]);
  const tie: Tie = (part, ...names) => part.bind(rig.skin(names, 0.05));
  const pair: Tie = (part, ...names) => {
    const side = (letter: string) => names.map((name) => `${letter}_${name}`);
    return tie(part.copy(), ...side('l')).add(tie(part.copy().scale(-1, 1, 1), ...side('r')));
  };
  const tips = bones.map(([, , , to]) => new THREE.Vector3(...to));
  const beast = new Beast(rig, tips);
  const film = ({ play, gait, ...act }: CreatureAct) =>
    beast.film(act, (part) => {
      const moved = play(part, (bone, lean, tilt = 0, turn = 0) => beast.turn(bone, turned(lean, tilt, turn)));
      if (moved) beast.place.set(beast.place.x + moved[0], beast.place.y - moved[1], beast.place.z + moved[2]);
      if (gait) step(beast, gait, part, act.seconds);
    });
  return {
    rig,
    shape: () => shape(tie, pair),
    acts: Object.fromEntries(Object.entries(acts).map(([name, act]) => [name, film(act)])),
  };
}

function step(beast: Beast, { pace, ground, lift, legs }: Gait, part: number, seconds: number): void {
  const stride = pace * seconds * ground;
  for (const [leg, down] of Object.entries(legs)) {
    const phase = (part - down + 1) % 1;
    const ahead = phase < ground ? 0.5 - phase / ground : rise(phase, ground, 1) - 0.5;
    beast.plant(leg, stride * ahead, lift * bump(phase, ground, 1));
  }
}
