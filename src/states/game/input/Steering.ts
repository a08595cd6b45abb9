import { EPSILON } from '#src/constants/units';
import type { GroundPoint } from '#src/maps/types';
import { MoveToPosCmd } from '#src/objects/commands/MoveToPosCmd';
import type { MyCharacter } from '#src/objects/MyCharacter';
import type { StickVector } from '#src/types/StickVector';
import { isWithin } from '#src/util/isWithin';
import { slerp1d } from '#src/util/slerp1d';
import type { CameraRig } from '../CameraRig';
import type { Following } from '../Following';
import { type RaceKeys, trackDirection } from './RaceKeys';

/** How many metres ahead each order aims. */
const JOYSTICK_LEAD = 6;
const JOYSTICK_REISSUE_MS = 250;
/** Radians; more than a resting thumb trembles. */
const JOYSTICK_TURN_EPSILON = 0.1;

export function canBeSteered(): boolean {
  return Boolean(MC?.pawn && !MC.isDead && !MC.myShopOpen && GZM.centerObj === MC);
}

/** Walking by thumbstick or race keys: a walk to a point ahead, ordered again and again. */
export class Steering {
  /** Last ordered, in radians from east towards north; none at rest. */
  heading: number | null = null;
  readonly #rig: CameraRig;
  readonly #following: Following;
  readonly #keys: RaceKeys;
  #sentAt = 0;
  /** Where "up" leads, for a whole push: the camera swings after the walk, which would spiral if it looked again. */
  #forward: GroundPoint | null = null;
  /** The heading that ran into something, and can only do so again. */
  #wall: number | null = null;
  /** Another place lies under the stick than when it was pushed: until it is let go, it would lead straight back. */
  #isOutdated = false;

  constructor(rig: CameraRig, following: Following, keys: RaceKeys) {
    this.#rig = rig;
    this.#following = following;
    this.#keys = keys;
  }

  /** The stick wins over the keys. */
  update(pushed: StickVector | null | undefined, now: number): void {
    this.#isOutdated &&= Boolean(pushed);
    const stick = this.#isOutdated ? null : pushed;
    const push = stick ?? this.#keys.vector();
    if (!push || !MC || !canBeSteered() || KotdWatch.isActive()) {
      if (this.#forward) this.#stop();
      return;
    }
    this.#forward ??= (stick ? null : trackDirection()) ?? this.#rig.forward();
    const heading = this.#forward && headingOf(push, this.#forward);
    if (heading === null || isAlike(heading, this.#wall)) return;
    this.#wall = null;
    if (!isAlike(heading, this.heading) || !isWithin(JOYSTICK_REISSUE_MS, this.#sentAt)) this.#walk(MC, heading, now);
  }

  /** The player is now somewhere else. */
  reset(): void {
    this.#rest();
    this.#isOutdated = true;
  }

  #rest(): void {
    this.heading = this.#forward = this.#wall = null;
    this.#sentAt = 0;
  }

  #walk({ position }: MyCharacter, heading: number, now: number): void {
    this.heading = heading;
    this.#sentAt = now;
    this.#following.giveUpFor(null);
    const x = position.x + JOYSTICK_LEAD * Math.cos(heading);
    const y = position.y + JOYSTICK_LEAD * Math.sin(heading);
    GC.moveTo(x, y)?.on('blocked', () => {
      if (this.heading === heading) this.#wall = heading;
    });
  }

  #stop(): void {
    this.#rest();
    if (!MC?.pawn || MC.isDead) return;
    // Not its kin, the walk to an object, nor an attack: the other thumb ordered those.
    if ((MC.nextCmd ?? MC.activeCmd)?.constructor !== MoveToPosCmd) return;
    MC._stop();
    netGame?.stopChar(MC.position.x, MC.position.y);
  }
}

function headingOf(push: StickVector, forward: GroundPoint): number | null {
  const x = forward.y * push.x - forward.x * push.y;
  const y = -forward.x * push.x - forward.y * push.y;
  return Math.abs(x) < EPSILON && Math.abs(y) < EPSILON ? null : Math.atan2(y, x);
}

function isAlike(heading: number, other: number | null): boolean {
  return other !== null && Math.abs(slerp1d(heading, other)) <= JOYSTICK_TURN_EPSILON;
}
