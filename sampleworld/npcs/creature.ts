import * as THREE from 'three';
import { Beast } from '../rigs/Beast';
import { type Act, turned } from '../rigs/Puppet';
import type { BoneSpan } from '../rigs/pairOf';
import { type BonePlan, Rig } from '../rigs/Rig';
import { bump, rise } from '../rigs/timing';
import type { Place } from '../shapes/Place';
import type { Shape } from '../shapes/Shape';
import type { Npc } from './Npc';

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

/** Ties a part of the skin to the nearest of its bones. */
type Tie = (shape: Shape, ...bones: string[]) => Shape;

/** A creature out of its bones, its skin and its acts. `pair` ties the left half of a pair, and its mirror image. */
export function creature(
  bones: readonly BoneSpan[],
  shape: (tie: Tie, pair: Tie) => Shape,
  acts: Readonly<Record<string, CreatureAct>>,
): Npc {
  const plans = bones.map(([name, parent, from, to]): BonePlan => {
    const along: Place = [to[0] - from[0], to[1] - from[1], to[2] - from[2]];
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
