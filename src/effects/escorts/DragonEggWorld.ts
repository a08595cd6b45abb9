/*
 * Builds the escort's scene once its map, phase and layout are there, and takes it down when one
 * of them no longer fits. `sync` is the frame's entry: it checks the run, asks the server for a
 * missing layout, then moves stations and egg, plays the effects that `onFx` queued and moves the
 * bursts. `pick` and `interact` form the player's path, from a ray to a usable thing and, once it
 * is reached, to a request to the server. What is built lives in `built`, which is null while
 * there is no scene.
 */
import type * as THREE from 'three';
import type { EscortFx } from '../../gamedata/escorts/DragonEgg';
import type { Layout } from '../../gamedata/escorts/eggRoute';
import type { GroundPoint } from '../../maps/types';
import { BRIDGE, EGG, ESCORT_PHASE, EGG_FX as FX, GUARD } from '../../net/packets/game/escorts/dragonEgg';
import { hasBit } from '../../util/hasBit';
import { isWithin } from '../../util/isWithin';
import { ArenaFloor, type ArenaMap } from '../stage/ArenaFloor';
import { DragonEggFx } from './DragonEggFx';
import { drawnObject, OVERHEAD, type Run, THEME } from './escort/common';
import { EscortedEgg } from './escort/EscortedEgg';
import { Stations } from './escort/Stations';
import { nearestToRay, type Reachable, walkUpAndUse } from './reaching';

const LAYOUT_REQUEST_MS = 3000;
/** Effects that wait for the scene to be built. */
const WAITING_FX = { most: 32, ms: 4000 };
const LONGEST_STEP = 0.1;
const WARD_BURST_LIFT = 0.1;

/**
 * A kind without an entry makes no burst, though it may still flash the egg.
 */
const FX_BURST: Readonly<Record<number, string>> = {
  [FX.SPAWN]: 'spawn',
  [FX.PICKUP]: 'pickup',
  [FX.DROP]: 'drop',
  [FX.CRACK]: 'crack',
  [FX.RESTORE]: 'restore',
  [FX.THIEF_GRAB]: 'thiefGrab',
  [FX.THIEF_DEATH]: 'thiefDeath',
  [FX.THIEF_ESCAPE]: 'thiefEscape',
  [FX.WARD]: 'wardEarned',
  [FX.SWITCH_ON]: 'switchOn',
  [FX.LURE]: 'lureCollect',
  [FX.BRIDGE_BUILT]: 'bridgeBuilt',
  [FX.GUARD_DISTRACTED]: 'guardianDistracted',
  [FX.GUARD_DOWN]: 'guardianDown',
  [FX.DELIVERED]: 'delivered',
  [FX.EGG_RETURN]: 'eggReturn',
  [FX.BRIDGE_START]: 'spawn',
  [FX.AMBUSH]: 'spawn',
};
/** They play where this client draws their actor, not where the server last had it. */
const FX_ON_ACTOR: readonly number[] = [FX.CRACK, FX.PICKUP, FX.RESTORE, FX.THIEF_GRAB];

/**
 * The keys are also the kinds of thing that can be picked.
 */
const PROBE_HEIGHTS = { egg: [0.2, 0.5, 0.8], switch: [0.3, 0.7, 1], lure: [0.4, 0.6, 0.8] };

export interface EscortHit extends Reachable {
  kind: keyof typeof PROBE_HEIGHTS;
  /** In the layout's list. */
  index: number;
}

/**
 * Made and thrown away as one, as floor, stations and egg belong to a single map and layout.
 */
interface Built {
  run: Run;
  layout: Layout;
  floor: ArenaFloor;
  stations: Stations;
  egg: EscortedEgg;
  lastFrameAt: number;
}

/** The escort as it stands in the arena, kept in line with the model frame by frame. Each map has one, mostly empty. */
export class DragonEggWorld {
  built: Built | null = null;
  readonly _pendingFx: { fx: EscortFx; at: number }[] = [];
  #layoutAskedAt = 0;

  /**
   * Also called where no escort runs: a run that is over, idle or in another arena clears this
   * map.
   */
  sync(map: ArenaMap, run: Run): void {
    if (!run.active || run.phase === ESCORT_PHASE.IDLE || map.mapIdx !== run.arenaMap) {
      this.clear();
      return;
    }
    const now = Date.now();
    const layout = run.needsLayout() ? null : run.layout;
    const { built } = this;
    // A missing layout counts as a change too, since its event is then undefined. This must come
    // before the build below, which keeps whatever is still standing.
    if (built && (built.floor.map !== map || built.layout.eventId !== layout?.eventId)) this.clear();
    if (!layout) {
      this.#askForLayout(now);
      // The queued effects stay for a later frame.
      return;
    }
    this.built ??= build(map, run, layout, now);
    // The first frame's step is 0, as `build` was given the same `now`. A pause of 2 s moves
    // things by 0.1 s only, so they don't leap.
    const step = Math.min(LONGEST_STEP, (now - this.built.lastFrameAt) / 1000);
    this.built.lastFrameAt = now;
    this.built.stations.update(run, step, now);
    this.built.egg.update(run, step);
    // Played after the egg has been updated. Those that waited over 4 s are dropped, as their
    // moment is past.
    for (const { fx, at } of this._pendingFx) if (now - at <= WAITING_FX.ms) play(fx, this.built);
    this._pendingFx.length = 0;
    DragonEggFx.update(step);
  }

  clear(): void {
    // Emptied even when nothing is built, so an effect from an ended run cannot show up in the
    // next.
    this._pendingFx.length = 0;
    if (!this.built) return;
    // The bursts are shared between the worlds, so one that has built nothing must return before
    // it gets here.
    DragonEggFx.clearAll();
    this.built.stations.dispose();
    this.built.egg.dispose();
    this.built.floor.root.removeFromParent();
    this.built = null;
  }

  onFx(fx: EscortFx): void {
    // The 33rd pushes out the oldest, which bounds the queue while no scene takes from it.
    if (this._pendingFx.push({ fx, at: Date.now() }) > WAITING_FX.most) this._pendingFx.shift();
  }

  /** The carrier, whose hands are full, is offered nothing. */
  pick({ ray }: THREE.Raycaster, isTouch: boolean): EscortHit | null {
    if (!this.built) return null;
    const { run, layout, floor } = this.built;
    if (!run.isRoundLive() || !run.isEscort() || run.isCarrier()) return null;
    return nearestToRay(ray, isTouch, usableThings(run, layout), (thing) => floor.under(thing));
  }

  interact(hit: EscortHit): void {
    // The request goes out from this callback, so it waits for the walk. `index` is the place in
    // the layout's list, and the egg needs none.
    walkUpAndUse(hit, () => {
      if (hit.kind !== 'switch') MC?.pawn?.playPickupMotion();
      if (hit.kind === 'egg') netGame?.eggPickup();
      else if (hit.kind === 'lure') netGame?.eggLure(hit.index);
      else netGame?.eggSwitch(hit.index);
    });
  }

  #askForLayout(now: number): void {
    // Asked from `sync` on each frame, so the time limit keeps it from flooding the server. The
    // time is noted only when a request does go out.
    if (!netGame || isWithin(LAYOUT_REQUEST_MS, this.#layoutAskedAt)) return;
    this.#layoutAskedAt = now;
    netGame.eggRequestLayout();
  }
}

function build(map: ArenaMap, run: Run, layout: Layout, lastFrameAt: number): Built {
  const floor = new ArenaFloor(map, 'DragonEggEscort');
  return {
    run,
    layout,
    floor,
    lastFrameAt,
    stations: new Stations(floor, layout, run),
    egg: new EscortedEgg(floor, layout),
  };
}

function usableThings({ eggState, eggPos, bridgeState, guardState, lureMask }: Run, layout: Layout): EscortHit[] {
  const things = (kind: EscortHit['kind'], points: readonly GroundPoint[], reach: number) =>
    points.map(({ x, y }, index) => ({ kind, index, x, y, reach, heights: PROBE_HEIGHTS[kind] }));
  const isLying = eggState === EGG.RESTING || eggState === EGG.GROUND;
  // Numbered before the taken ones are filtered out, because the index is both the bit in
  // `lureMask` and what the server is told. With bit 1 set, lures 0 and 2 remain, still under
  // those numbers.
  const lures = things('lure', guardState === GUARD.BLOCKING ? layout.lures : [], layout.lureReach);
  return [
    ...things('egg', isLying && eggPos ? [eggPos] : [], layout.pickupReach),
    ...things('switch', bridgeState === BRIDGE.BUILT ? [] : layout.switches, layout.switchReach),
    ...lures.filter(({ index }) => !hasBit(lureMask, index)),
  ];
}

function play({ kind, objectIdx, pos }: EscortFx, { egg, floor, layout }: Built): void {
  if (kind === FX.CRACK) egg.model.flashHit();
  if (kind === FX.RESTORE || kind === FX.PICKUP) egg.model.flashRestore();
  if (!(kind in FX_BURST)) return;
  const burstAt = (point: GroundPoint, ground: number | null, lift = 0) => {
    // Where the floor has no ground there is no burst.
    if (ground === null) return;
    const { x, y, z } = floor.toLocal(point, ground + lift);
    DragonEggFx.burst(floor.root, FX_BURST[kind], x, y, z, THEME);
  };
  // An actor that is not drawn here gives nothing, and the burst falls back to the server's place.
  const actor = FX_ON_ACTOR.includes(kind) ? drawnObject(objectIdx)?.position : null;
  if (actor) burstAt(actor, actor.z, kind === FX.CRACK ? OVERHEAD : 0);
  else burstAt(pos, floor.under(pos), kind === FX.WARD ? WARD_BURST_LIFT : 0);
  // Segment n runs from route point n to n + 1, so a bridge on segment 2 ends at point 3. A
  // finished bridge thus bursts at both `pos` and its far end.
  const farEnd = layout.route[layout.bridgeSegment + 1];
  if (kind === FX.BRIDGE_BUILT && farEnd) burstAt(farEnd, floor.under(farEnd));
}

declare global {
  var DragonEggWorld: typeof import('./DragonEggWorld').DragonEggWorld;
}
globalThis.DragonEggWorld = DragonEggWorld;
