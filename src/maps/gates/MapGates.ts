import * as THREE from 'three';
import {
  WARP_GATE_TRIGGER_RANGE,
  WARP_PORTAL_CONFIRM_RANGE,
  WARP_PORTAL_EFFECT_IDX,
  WARP_PORTAL_HEAD_ROOM,
  WARP_PORTAL_HEIGHT_OFFSET,
  WARP_PORTAL_PLACE_RANGE,
} from '../../constants/distances';
import type { Effect } from '../../effects/Effect';
import type { EffectCallback } from '../../effects/EffectManager';
import { keepEffect } from '../../effects/keepEffect';
import { distanceBetween } from '../../util/distanceBetween';
import type { MapSurfaces } from '../MapSurfaces';
import type { GroundPoint, WarpPoint } from '../types';
import { __matchSyncGroup, __matchTeleGateRows, __pickGateRows, type ServerGate } from './matchGates';
import { TELE_GATES, type TeleGate } from './TELE_GATES';

/** Least time between two looks at a gate's floor; milliseconds. */
const WARP_PORTAL_REPROBE_MS = 1000;
/** Two looks in a row that agree so well are believed; metres. */
const WARP_PORTAL_STABLE_TOLERANCE = 0.1;
/** A portal moves only if its floor is farther off than this; metres. */
const PLACEMENT_THRESHOLD = 0.01;
/** How far from a gate its zone's own marker may stand; metres. */
const WARP_POINT_MATCH_RANGE = 10;
/** How far that marker may lie above or below what was found, and still know the floor better; metres. */
const WARP_POINT_TRUST_RANGE = 2.5;

const NEVER = Number.NEGATIVE_INFINITY;

/** A gate of the current zone. World metres. */
export interface WarpGate extends GroundPoint {
  warpId: number;
  radius: number;
  /** The height that its portal is pinned to, if it is. */
  z: number | undefined;
}

interface Placement {
  /** The portal's node. */
  container: THREE.Object3D | null;
  /** The floor that it is drawn from. */
  z: number;
  probedAt: number;
  /** The floor is known for good. */
  confirmed: boolean;
  lastProbeZ: number | undefined;
}

/** What the gates need of their zone. */
type Ground = Pick<MapSurfaces, 'rootObj' | 'lateParts' | '_chunkLoadedAt' | 'findGroundHeight' | 'findHighPoint'>;

/**
 * The gates of a zone: which one the player stands in, and the portals that show them.
 *
 * Where gates stand says the gate table, which the server corrects; on which floor, one finds out by looking at the
 * ground, best from nearby. Staff may move a gate, or pin its height, while people play.
 */
export class MapGates {
  warps: WarpGate[] = [];
  /** Where the chunks that have arrived expect gates. Their heights are good, their places may be old. */
  readonly warpPoints: WarpPoint[] = [];
  /** For each gate, once its portal has been dealt with. */
  _warpPortalState: (Placement | undefined)[] = [];
  _warpPortalEffects: Effect[] = [];
  readonly #ground: Ground;
  /** None until its gates are loaded. */
  #zone = -1;
  /** How many parts of the zone had come late when the floors were last looked for. */
  #lateParts = 0;

  constructor(ground: Ground) {
    this.#ground = ground;
  }

  _loadWarpGates(zone: number): void {
    this.#zone = zone;
    this._disposeWarpPortals();
    this.warps = TELE_GATES.filter(({ srcmap }) => srcmap === zone).map(({ id, srcx, srcy, srcz, radius }) => {
      return { warpId: id, x: srcx, y: srcy, radius, z: srcz };
    });
    console.log('[MapManager]', `${this.warps.length} gates on zone ${zone}`);
  }

  /** The gate whose ground the place lies on. */
  findWarpAt(position: GroundPoint): number | null {
    const { warps } = this;
    for (let i = 0; i < warps.length; i++) {
      if (distanceBetween(warps[i], position) <= WARP_GATE_TRIGGER_RANGE) return warps[i].warpId;
    }
    return null;
  }

  /** Called once a frame. */
  updateWarpPortals(): void {
    const { warps } = this;
    if (warps.length === 0) return;
    const { length } = this.#ground.lateParts;
    if (length > this.#lateParts) {
      // One of them may be the floor of a gate.
      for (const placement of this._warpPortalState) if (placement) forgetFloor(placement);
      this.#lateParts = length;
    }
    const player = this.#findPlayer();
    const now = performance.now();
    for (let i = 0; i < warps.length; i++) this.#updatePortal(i, player, now);
  }

  /** The floor under a gate, as its zone's own marker says; the nearest one, since gates may share an id. */
  findAuthoredWarpZ(gate: WarpGate): number | undefined {
    let found: number | undefined;
    let least = WARP_POINT_MATCH_RANGE;
    for (const point of this.warpPoints) {
      const away = distanceBetween(point, gate);
      if (point.warpId !== gate.warpId || away > least) continue;
      found = point.z;
      least = away;
    }
    return found;
  }

  /** Takes the server's whole table: the gates that we know move to where it has them. */
  applyGateSync(rows: readonly ServerGate[]): void {
    const keyOf = ({ id, srcmap }: { id: number; srcmap: number }) => `${id} on ${srcmap}`;
    const ours = TELE_GATES.filter(({ pinned }) => !pinned);
    let corrected = 0;
    for (const key of new Set(ours.map(keyOf))) {
      const group = ours.filter((gate) => keyOf(gate) === key);
      const theirs = rows.filter((row) => keyOf(row) === key);
      for (const [gate, { x, y, hasZ, z }] of __matchSyncGroup(group, theirs)) {
        gate.srcx = x;
        gate.srcy = y;
        pin(gate, hasZ, z);
        corrected++;
      }
    }
    console.log('[gate sync]', `${corrected} of ${TELE_GATES.length} gates corrected`);
    if (this.#zone >= 0) this._loadWarpGates(this.#zone);
  }

  /** Somebody moved a gate, which its old place names. Tells whether it stands over the local player now. */
  moveWarpGate(id: number, zone: number, x: number, y: number, newX: number, newY: number): boolean {
    for (const row of __matchTeleGateRows(id, zone, x, y)) {
      TELE_GATES[row].srcx = newX;
      TELE_GATES[row].srcy = newY;
    }
    const moved = this._matchWarps(id, zone, x, y);
    for (const index of moved) {
      const gate = this.warps[index];
      gate.x = newX;
      gate.y = newY;
      const placement = this._warpPortalState[index];
      if (!placement) continue;
      // The height belongs to the floor on which it stood.
      forgetFloor(placement);
      if (placement.container) this.#setPlace(placement.container, gate, placement.z);
      const z = gate.z ?? this.findAuthoredWarpZ(gate) ?? this.#ground.findGroundHeight(newX, newY);
      const origin = gate.z === undefined ? 'gate move' : 'pinned';
      if (z !== undefined) this._placeWarpPortal(placement, gate, z, origin, this.#findPlayer());
    }
    const player = MC?.position;
    return moved.length > 0 && !!player && distanceBetween(player, { x: newX, y: newY }) <= WARP_GATE_TRIGGER_RANGE;
  }

  /** Somebody pinned a portal to a height, or let it find its floor again. */
  setWarpGateZ(id: number, zone: number, x: number, y: number, pinned: boolean, z: number): void {
    for (const row of __matchTeleGateRows(id, zone, x, y)) pin(TELE_GATES[row], pinned, z);
    for (const index of this._matchWarps(id, zone, x, y)) {
      this.warps[index].z = pinned ? z : undefined;
      const placement = this._warpPortalState[index];
      if (placement) forgetFloor(placement);
    }
  }

  /** Shows a portal elsewhere while a gate is dragged; without a place, where it belongs. The gate itself stays. */
  previewWarpGate(index: number, x?: number, y?: number, z?: number): void {
    const gate = this.warps[index];
    const placement = this._warpPortalState[index];
    if (!gate || !placement?.container) return;
    this.#setPlace(placement.container, { x: x ?? gate.x, y: y ?? gate.y }, z ?? placement.z);
  }

  /** The floor that a gate's portal is drawn from, once it is. */
  warpFloorZ(index: number): number | undefined {
    const placement = this._warpPortalState[index];
    return placement?.container ? placement.z : undefined;
  }

  /** The gates of this zone that an id and a point name. */
  _matchWarps(id: number, zone: number, x: number, y: number): number[] {
    if (zone !== this.#zone) return [];
    const candidates = this.warps.flatMap((gate, index) =>
      gate.warpId === id ? [{ index, x: gate.x, y: gate.y }] : [],
    );
    return __pickGateRows(candidates, { x, y }).map(({ index }) => index);
  }

  _placeWarpPortal(
    placement: Placement,
    gate: WarpGate,
    z: number,
    origin: string,
    player: THREE.Vector3Like | null,
  ): void {
    if (placement.container && Math.abs(placement.z - z) < PLACEMENT_THRESHOLD) return;
    const from = player
      ? `player ${distanceBetween(player, gate).toFixed(1)} m away at ${player.z.toFixed(2)}`
      : 'no player';
    const place = `${gate.x.toFixed(1)}, ${gate.y.toFixed(1)}`;
    console.log(
      `[warp portal] gate ${gate.warpId} zone ${this.#zone} at ${place}: floor ${z.toFixed(2)} (${origin}), ${from}`,
    );
    placement.z = z;
    // The height alone: staff may be dragging the portal elsewhere.
    if (placement.container) placement.container.position.z = z + WARP_PORTAL_HEIGHT_OFFSET;
    else placement.container = this._spawnWarpPortal(gate, z);
  }

  _spawnWarpPortal(gate: WarpGate, z: number): THREE.Object3D {
    const container = new THREE.Object3D();
    container.name = `GATE_${gate.warpId}`;
    container.rayCollisionSkip = true;
    this.#setPlace(container, gate, z);
    this.#ground.rootObj.add(container);
    const show = (effect: Effect) => {
      container.add(effect.rootObj, effect.rootObj2);
      effect.play();
    };
    // Noted before it has arrived: one that is disposed of meanwhile never plays.
    const load = (answer: EffectCallback) =>
      void this._warpPortalEffects.push(EffectManager.loadEffectByIdx(WARP_PORTAL_EFFECT_IDX, answer));
    keepEffect(load, () => container.parent !== null, show);
    return container;
  }

  _disposeWarpPortals(): void {
    for (const placement of this._warpPortalState) placement?.container?.removeFromParent();
    for (const effect of this._warpPortalEffects) effect.dispose();
    this._warpPortalState = [];
    this._warpPortalEffects = [];
  }

  /** The local player's feet; none while only a map is shown, or before they stand on this one's ground. */
  #findPlayer(): THREE.Vector3Like | null {
    return MC?.pawn && MC.world === this.#ground && !MC._needsGroundZ ? MC.position : null;
  }

  #updatePortal(index: number, player: THREE.Vector3Like | null, now: number): void {
    const gate = this.warps[index];
    let placement = this._warpPortalState[index];
    if (gate.z === undefined && placement?.confirmed) return;
    // Before its marker and all floors are there, any answer would be wrong.
    if (!this.#ground._chunkLoadedAt(gate.x, gate.y)) return;
    if (gate.z !== undefined) {
      placement ??= this._warpPortalState[index] = newPlacement();
      this._placeWarpPortal(placement, gate, gate.z, 'pinned', player);
      placement.confirmed = true;
      return;
    }
    if (placement && now - placement.probedAt < WARP_PORTAL_REPROBE_MS) return;

    const range = player ? distanceBetween(player, gate) : Number.POSITIVE_INFINITY;
    const authored = this.findAuthoredWarpZ(gate);
    let z: number | undefined;
    let origin = '';
    let confirmed = false;
    if (player && range <= WARP_PORTAL_PLACE_RANGE) {
      // From the storey that the player is on.
      z = this.#ground.findHighPoint(gate.x, gate.y, player.z + WARP_PORTAL_HEAD_ROOM);
      origin = 'probe';
      const isStable = isNear(z, placement?.lastProbeZ, WARP_PORTAL_STABLE_TOLERANCE);
      confirmed = isStable && range <= WARP_PORTAL_CONFIRM_RANGE;
    }
    const probe = z;
    if (isNear(probe, authored, WARP_POINT_TRUST_RANGE)) {
      // On a threshold the look from above meets the step; the marker knows the floor.
      z = authored;
      origin = 'probe+ifo';
    } else if (z === undefined && !placement) {
      z = authored ?? this.#ground.findGroundHeight(gate.x, gate.y);
      origin = authored === undefined ? 'terrain' : 'ifo';
    }

    placement ??= this._warpPortalState[index] = newPlacement();
    placement.probedAt = now;
    placement.confirmed = confirmed;
    placement.lastProbeZ = probe ?? placement.lastProbeZ;
    if (z !== undefined) this._placeWarpPortal(placement, gate, z, origin, player);
  }

  #setPlace(container: THREE.Object3D, { x, y }: GroundPoint, floor: number): void {
    container.position.set(x, y, floor + WARP_PORTAL_HEIGHT_OFFSET).sub(this.#ground.rootObj.position);
  }
}

function newPlacement(): Placement {
  return { container: null, z: 0, probedAt: NEVER, confirmed: false, lastProbeZ: undefined };
}

function forgetFloor(placement: Placement): void {
  placement.confirmed = false;
  placement.probedAt = NEVER;
  placement.lastProbeZ = undefined;
}

function pin(gate: TeleGate, pinned: boolean, z: number): void {
  if (pinned) gate.srcz = z;
  else delete gate.srcz;
}

function isNear(a: number | undefined, b: number | undefined, tolerance: number): boolean {
  return a !== undefined && b !== undefined && Math.abs(a - b) <= tolerance;
}
