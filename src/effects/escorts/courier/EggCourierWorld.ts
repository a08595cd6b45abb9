/*
 * Draws the eggs that couriers carry or have dropped, the nest and a mark on the player's next
 * goal, all under one root on the current map. `sync` compares the model with what stands in the
 * scene, creates what is new, disposes what has gone and then moves or animates the rest.
 * `queueFx` only stores effects; they play inside `sync`, once the eggs and the nest they touch
 * are up to date. The steps share `_syncedAt` as the frame's clock and `_placeAt` as the
 * permission to look for floors. `pick` and `interact` let the player walk to the own dropped egg
 * and lift it.
 */
import * as THREE from 'three';
import type { _EggCourier } from '#src/gamedata/escorts/EggCourier';
import type { GroundPoint } from '#src/maps/types';
import { FX, PICKUP_REACH } from '#src/net/packets/game/escorts/eggCourier';
import type { CharPawn } from '#src/pawns/avatar/CharPawn';
import { isPaused } from '#src/util/isPaused';
import { createStageRoot } from '../../stage/pieces';
import { DragonEggFx } from '../DragonEggFx';
import { DragonEggModel } from '../DragonEggModel';
import type { GroundAura } from '../props/marks';
import type { Nest } from '../props/stations';
import { nearestToRay, type Reachable, walkUpAndUse } from '../reaching';
import { Footing, floorAt, type RoadMap } from './Footing';

// Metres.
const EGG_HEIGHT = 0.75;
const NEST_RADIUS = 3;
const NEST_HOLLOW_LIFT = 0.15;
const AURA_LIFT = 0.02;
const BURST_LIFT = 0.3;
const PICK_HEIGHTS = [0.2, 0.5, 0.8];

/** How long a delivered egg lies in the nest. */
const SETTLE_MS = 4000;
const PLACE_RETRY_MS = 300;
/**
 * Seconds. After a long gap between two calls, animations move on by this much at most.
 */
const LONGEST_STEP = 0.1;
const MOST_QUEUED = 32;

const FX_BURST: Readonly<Record<number, string | undefined>> = {
  [FX.TAKE]: 'pickup',
  [FX.PUTDOWN]: 'drop',
  [FX.SHATTER]: 'crack',
  [FX.CRACK]: 'crack',
  [FX.PICKUP]: 'pickup',
  [FX.LOST]: 'thiefEscape',
  [FX.DELIVERED]: 'delivered',
};

/** A prop and its stand on the floor. */
interface Standing<Prop> {
  prop: Prop;
  node: THREE.Object3D;
  footing: Footing;
}

/** The Dragon Egg Delivery on the three maps of its road: every courier's egg, the nest, and the player's next goal. */
export class EggCourierWorld {
  hostMap: RoadMap | null = null;
  root: THREE.Object3D | null = null;
  nest: Standing<Nest> | null = null;
  mark: Standing<GroundAura> | null = null;
  settled: { egg: DragonEggModel; until: number } | null = null;
  /** By the carrier's object index. */
  readonly held = new Map<number, { egg: DragonEggModel; pawn: CharPawn }>();
  /** By the owner's character id. */
  readonly dropped = new Map<number, Standing<GroundAura> & { egg: DragonEggModel }>();
  /** Those begun here: the family's own list holds the escort's too. */
  readonly bursts = new Set<ReturnType<typeof DragonEggFx.burst>>();
  readonly _pendingFx: { kind: number; objectIdx: number; pos: GroundPoint }[] = [];
  _placeAt = 0;
  _syncedAt = 0;

  sync(map: RoadMap, model: _EggCourier): void {
    if (!model.isRouteMap(map.mapIdx)) {
      this.clear();
      return;
    }
    if (this.hostMap !== map) this._build(map);
    const now = Date.now();
    // The first call after `clear` gives 0, and so does a clock set back; 16 ms give 0.016, and a
    // gap of 5 s gives 0.1.
    const step = this._syncedAt ? THREE.MathUtils.clamp((now - this._syncedAt) / 1000, 0, LONGEST_STEP) : 0;
    this._syncedAt = now;
    // Also a pause that a clock set back would make last for hours.
    if (!isPaused(PLACE_RETRY_MS, this._placeAt)) this._placeAt = now;
    // Held eggs and the nest come before the effects, because `_playFx` flashes an egg from `held`
    // and lays a delivered one in a nest that must already be placed.
    this._syncHeld(model, step);
    this._syncDropped(model, step);
    this._placeNest(model, step);
    this._placeMark(model, step);
    this._playFx(step);
    // Only now, so that all who wait get their turn.
    if (now >= this._placeAt) this._placeAt = now + PLACE_RETRY_MS;
    if (this.settled && now >= this.settled.until) this.#emptyNest();
    this.settled?.egg.update(step);
  }

  queueFx(kind: number, objectIdx: number, pos: GroundPoint): void {
    // `push` returns the new length, so the 33rd entry pushes the oldest out. A queue that no
    // `sync` empties can't grow beyond 32.
    if (this._pendingFx.push({ kind, objectIdx, pos }) > MOST_QUEUED) this._pendingFx.shift();
  }

  /** Only the player's own egg: nobody may lift another's. */
  pick({ ray }: THREE.Raycaster, isTouch: boolean): (Reachable & { kind: 'egg' }) | null {
    const [map, { eggPos, eggMap }] = [this.hostMap, EggCourier];
    if (!map || !EggCourier.isDropped() || !eggPos || eggMap !== map.mapIdx) return null;
    const egg = { kind: 'egg' as const, x: eggPos.x, y: eggPos.y, reach: PICKUP_REACH, heights: PICK_HEIGHTS };
    return nearestToRay(ray, isTouch, [egg], (place) => floorAt(map, place));
  }

  interact(hit: Reachable): void {
    walkUpAndUse(hit, () => {
      MC?.pawn?.playPickupMotion();
      netGame?.courierPickUp();
    });
  }

  clear(): void {
    // Before the root check, because effects may also be queued where nothing is built, and they
    // must not play later on another map.
    this._pendingFx.length = 0;
    if (!this.root) return;
    for (const objectIdx of this.held.keys()) this.#takeBack(objectIdx);
    for (const ownerId of this.dropped.keys()) this.#clearAway(ownerId);
    for (const burst of this.bursts) burst.dispose();
    this.bursts.clear();
    this.#emptyNest();
    this.nest?.prop.dispose();
    this.mark?.prop.dispose();
    this.root.removeFromParent();
    this.root = this.hostMap = this.nest = this.mark = null;
    this._placeAt = this._syncedAt = 0;
  }

  _build(map: RoadMap): void {
    this.clear();
    this.hostMap = map;
    this.root = createStageRoot('DragonEggDelivery');
    map.rootObj.add(this.root);
  }

  _syncHeld({ carried }: _EggCourier, step: number): void {
    for (const [objectIdx, { pawn }] of this.held) {
      // The pawn is compared too: if the index now finds another pawn, or none, the old one gives
      // up its egg and the loop below may create a new one.
      if (!carried.has(objectIdx) || carrierAt(objectIdx) !== pawn) this.#takeBack(objectIdx);
    }
    for (const [objectIdx, { cracks }] of carried) {
      // Only a courier without an egg is looked up. If the pawn isn't there yet, nothing is made
      // and the next frame tries again.
      const pawn = this.held.has(objectIdx) ? null : carrierAt(objectIdx);
      if (pawn) {
        const egg = new DragonEggModel({ height: EGG_HEIGHT });
        pawn.setEggCarry(egg);
        this.held.set(objectIdx, { egg, pawn });
      }
      const egg = this.held.get(objectIdx)?.egg;
      egg?.setCracks(cracks);
      egg?.update(step);
    }
  }

  _syncDropped({ ground }: _EggCourier, step: number): void {
    for (const ownerId of this.dropped.keys()) if (!ground.has(ownerId)) this.#clearAway(ownerId);
    for (const [ownerId, { cracks, pos }] of ground) {
      let lying = this.dropped.get(ownerId);
      if (!lying) {
        const aura = this.#setUp(new DragonEggFx.GroundAura(), AURA_LIFT);
        // The egg hangs under the aura's node, so one footing places, hides and moves both.
        lying = { ...aura, egg: layEgg(aura.node, 0) };
        this.dropped.set(ownerId, lying);
      }
      this.#keep(lying, pos, step);
      lying.egg.setCracks(cracks);
      lying.egg.update(step);
    }
  }

  /** For everybody on its map, once the server has said where it is. */
  _placeNest(model: _EggCourier, step: number): void {
    if (!model.nest || model.nestMap !== this.hostMap!.mapIdx) return;
    this.nest ??= this.#setUp(new DragonEggFx.Nest(NEST_RADIUS), 0);
    this.nest.prop.setWaiting(model.isCarrying());
    this.#keep(this.nest, model.nest, step);
  }

  /** While the egg lies on the ground, the next step is back to it. */
  _placeMark(model: _EggCourier, step: number): void {
    const goal = model.isDropped() ? null : model.liveWaypoint();
    if (goal) {
      this.mark ??= this.#setUp(new DragonEggFx.GroundAura(), AURA_LIFT);
      // Also makes the mark visible again after a time without a goal, since `standAt` sets the
      // node's visibility on each call.
      this.#keep(this.mark, goal, step);
    } else if (this.mark) this.mark.node.visible = false;
  }

  _playFx(step: number): void {
    const map = this.hostMap!;
    for (const { kind, objectIdx, pos } of this._pendingFx) {
      const [style, floor] = [FX_BURST[kind], floorAt(map, pos)];
      // An effect over land without a known floor is lost, not postponed, because the queue is
      // emptied after the loop.
      if (!style || floor === null) continue;
      // Effects come in world coordinates, while the root hangs under the map's own object, so the
      // map's offset is taken off.
      const { x, y } = map.rootObj.position;
      this.bursts.add(DragonEggFx.burst(this.root!, style, pos.x - x, pos.y - y, floor + BURST_LIFT));
      const egg = this.held.get(objectIdx)?.egg;
      if (kind === FX.CRACK || kind === FX.SHATTER) egg?.flashHit();
      else if (kind === FX.PICKUP) egg?.flashRestore();
      else if (kind === FX.DELIVERED) this._settleInNest();
    }
    this._pendingFx.length = 0;
    for (const burst of this.bursts) if (burst.dead) this.bursts.delete(burst);
    DragonEggFx.update(step);
  }

  /** The server takes the egg out of the courier's hands at once; without this only a burst would show. */
  _settleInNest(): void {
    if (!this.nest?.footing.isPlaced) return;
    // A second delivery within the 4 s replaces the egg and starts the time anew, so there is at
    // most one.
    this.#emptyNest();
    this.settled = { egg: layEgg(this.nest.node, NEST_HOLLOW_LIFT), until: this._syncedAt + SETTLE_MS };
    this.settled.egg.flashRestore();
  }

  #setUp<Prop extends GroundAura | Nest>(prop: Prop, lift: number): Standing<Prop> {
    // The lift is set on the prop and the floor's height on the node around it, so `Footing` can
    // overwrite the node's position freely: a floor at 10 puts an aura at 10.02.
    const node = new THREE.Object3D().add(prop.rootObj);
    prop.rootObj.position.z = lift;
    this.root!.add(node);
    return { prop, node, footing: new Footing(node) };
  }

  #keep({ prop, footing }: Standing<GroundAura | Nest>, place: GroundPoint, step: number): void {
    // Throughout one `sync` this permission is the same for all, as `_placeAt` moves on only at
    // its end.
    footing.standAt(this.hostMap!, place, this._syncedAt, this._syncedAt >= this._placeAt);
    if (footing.isPlaced) prop.update(step);
  }

  #takeBack(objectIdx: number): void {
    // The index must be in `held`. The pawn stored there is the one that got the egg, even when
    // the index finds another by now.
    const { egg, pawn } = this.held.get(objectIdx)!;
    pawn.clearEggCarry();
    egg.dispose();
    this.held.delete(objectIdx);
  }

  #clearAway(ownerId: number): void {
    const { egg, prop, node } = this.dropped.get(ownerId)!;
    egg.dispose();
    prop.dispose();
    node.removeFromParent();
    this.dropped.delete(ownerId);
  }

  #emptyNest(): void {
    this.settled?.egg.dispose();
    this.settled = null;
  }
}

/** None while the courier is out of sight. */
function carrierAt(objectIdx: number): CharPawn | null {
  const pawn = GZM.findByServerObjectIdx(objectIdx)?.pawn;
  return pawn && 'setEggCarry' in pawn ? (pawn as CharPawn) : null;
}

/**
 * The caller owns the egg: taking its parent out of the scene doesn't dispose it.
 */
function layEgg(parent: THREE.Object3D, lift: number): DragonEggModel {
  const egg = new DragonEggModel({ height: EGG_HEIGHT });
  egg.setMode('ground');
  egg.rootObj.position.z = lift;
  parent.add(egg.rootObj);
  return egg;
}

declare global {
  var EggCourierWorld: typeof import('./EggCourierWorld').EggCourierWorld;
}
globalThis.EggCourierWorld = EggCourierWorld;
