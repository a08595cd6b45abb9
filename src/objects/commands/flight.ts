/** A rider on a flying mount is a walker in all but going down: it holds its height over a drop, and stays out of water. */
import { EPSILON } from '../../constants/units';
import type { MapSurfaces } from '../../maps/MapSurfaces';
import type { ActorObject } from '../ActorObject';

/** The highest rise that a step climbs, in metres: the ground is looked for from this far above the feet. */
export const STEP_HEIGHT = 1;
/** Ground that falls faster than this for each metre, and so much more in a step, is flown over. */
const FLY_FOLLOW_SLOPE = 1;
const FLY_FOLLOW_STEP = 0.5;
/** Metres per second. */
const FLY_LAND_SPEED = 6;

export const _isFlying = ({ mountNpcId }: ActorObject): boolean => mountNpcId > 0 && MountData.flies(mountNpcId);

/** What a rider at that height may come down onto. */
function _flySurface(world: MapSurfaces, x: number, y: number, feetZ: number): number | undefined {
  const fromZ = feetZ + STEP_HEIGHT;
  const ground = world.findHighPoint(x, y, fromZ);
  if (ground === undefined) return undefined;
  const water = world.findWaterHeight(x, y);
  return water !== undefined && water > ground && water <= fromZ ? water : ground;
}

/** Where a step of that length to that place leaves the rider. */
export function _flyHeight(
  world: MapSurfaces,
  x: number,
  y: number,
  feetZ: number,
  length: number,
): number | undefined {
  const floor = _flySurface(world, x, y, feetZ);
  return floor !== undefined && feetZ - floor > length * FLY_FOLLOW_SLOPE + FLY_FOLLOW_STEP ? feetZ : floor;
}

/** Begins the landing of whoever stops in the air, and answers whether it did. */
export function _land(actor: ActorObject): boolean {
  if (!actor.world || !_isFlying(actor)) return false;
  const { x, y, z } = actor.position;
  const floor = _flySurface(actor.world, x, y, z);
  if (floor !== undefined && z <= floor + EPSILON) return false;
  actor._flyLanding = true;
  return true;
}

export function updateLanding(actor: ActorObject, delta: number): void {
  const { world } = actor;
  if (world) {
    const { x, y, z } = actor.position;
    // Who dismisses the mount on the way down lands where a walker would stand.
    const floor = _isFlying(actor) ? _flySurface(world, x, y, z) : world.findHighPoint(x, y, z + STEP_HEIGHT);
    if (floor === undefined) return;
    const sunk = z - FLY_LAND_SPEED * delta;
    actor.setPosition(x, y, Math.max(sunk, floor));
    if (sunk > floor) return;
  }
  _touchDown(actor);
}

/** An emote or a cast that began on the way down keeps its motion. */
function _touchDown(actor: ActorObject): void {
  actor._flyLanding = false;
  if (actor.isIdle()) actor.pawn?.playIdleMotion();
}
