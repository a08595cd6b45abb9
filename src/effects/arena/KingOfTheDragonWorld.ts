/*
 * Keeps one ring mesh in step with the match. `sync` compares map and match with what it last saw,
 * then clears, builds or lifts the ring, and finally animates its colour, opacity and effects.
 * Building needs a known floor height and is tried again later while there is none. `onFx` plays
 * single moments at the height that `sync` found, and ignores them as long as no ring has been
 * built.
 */
import * as THREE from 'three';
import type { _KingOfTheDragon as Model } from '../../gamedata/arena/KingOfTheDragon';
import type { Match } from '../../gamedata/arena/throneMatch';
import type { ZoneEvents } from '../../helpers/dispatch/types';
import type { GroundPoint } from '../../maps/types';
import { ARENA_MAP, FX, PHASE, THRONE } from '../../net/packets/game/arena/kingOfTheDragon';
import { isPaused } from '../../util/isPaused';
import { ArenaFloor, type ArenaMap, arenaFloorAt } from '../stage/ArenaFloor';
import { ON_THE_GROUND } from '../stage/materials';
import { freePiece } from '../stage/pieces';
import { KotdFx } from './KotdFx';
import { paintSeal, SEAL } from './throneTextures';

const FLOOR_LIFT = 0.06;
const RETRY_MS = 250;
/**
 * Seconds. After a gap of three seconds the effects advance by 0.1 only, instead of leaping to
 * their end.
 */
const LONGEST_STEP = 0.1;

const THRONE_TINT: Readonly<Record<number, number>> = {
  [THRONE.NEUTRAL]: 0xfff1c6,
  [THRONE.CAPTURING]: 0xffe066,
  [THRONE.CONTROLLED]: 0xffc23a,
  [THRONE.CONTESTED]: 0xff4f4f,
};
/** The ring's breath, in radians a second, and its opacity. */
const PULSE: Readonly<Record<number, number>> = { [THRONE.CAPTURING]: 6, [THRONE.CONTESTED]: 10 };
/**
 * For the states that `PULSE` doesn't name, neutral and controlled: about 3.1 seconds a breath,
 * against 0.6 when contested.
 */
const IDLE_PULSE = 2;
/**
 * The swing goes both ways, so in battle the opacity runs from 0.54 to 0.9, and while preparing
 * from 0.27 to 0.63.
 */
const OPACITY = { preparing: 0.45, battle: 0.72, swing: 0.18 };

/** The ring of the Dragon Throne on the plaza's floor, and the match's moments around it. Who is inside, the server says. */
export class KingOfTheDragonWorld {
  readonly fx = new KotdFx();
  floor: ArenaFloor | null = null;
  mesh: THREE.Mesh<THREE.PlaneGeometry, THREE.MeshBasicMaterial> | null = null;

  layoutKey = '';
  /**
   * The time in milliseconds before which no new build is tried; 0 when none is pending.
   */
  retryAt = 0;
  floorZ = 0;
  /** No chunk was loading at the last probe. */
  settled = false;
  /**
   * 0 means that no frame came before, and the effects then get a step of 0.
   */
  _lastFrame = 0;
  /** The push whose layout was compared last. */
  #checked: Match | null = null;
  /** How much of the land was there at the last probe. */
  #arrived = 0;

  sync(map: ArenaMap, model: Model): void {
    const { match } = model;
    if (!match || map.mapIdx !== ARENA_MAP || !(model.inMatch() || model.isWatching()) || !hasRing(match)) {
      this.clear();
      return;
    }
    const now = Date.now();
    // A new match object alone doesn't rebuild the ring; its layout must differ too. Texts are
    // compared only when the object has changed. If the layout stands, the floor is probed again
    // while chunks load or once more land has arrived.
    if (map !== this.floor?.map || (match !== this.#checked && keyOf(match) !== this.layoutKey))
      this.#build(map, match, now);
    else if (!this.settled || this.floor.countArrived() !== this.#arrived) this.#rise(this.floor, match.throne);
    // A build may have found no floor yet.
    if (!this.mesh) return;
    this.#checked = match;
    this.fx.attach(map);
    this.fx.update(this._lastFrame ? Math.min(LONGEST_STEP, (now - this._lastFrame) / 1000) : 0);
    this._lastFrame = now;

    const { material } = this.mesh;
    const base = match.phase === PHASE.PREPARING ? OPACITY.preparing : OPACITY.battle;
    material.color.setHex(THRONE_TINT[match.throneState] ?? THRONE_TINT[THRONE.NEUTRAL]);
    material.opacity = base + OPACITY.swing * Math.sin((now / 1000) * (PULSE[match.throneState] ?? IDLE_PULSE));
  }

  onFx({ kind, objectIdx }: Pick<ZoneEvents['kotd_fx'], 'kind' | 'objectIdx'>, { match }: Model): void {
    const { floor, fx, floorZ } = this;
    if (!floor || !match) return;
    const { throne, throneRadius, roster } = match;
    const centre = { x: throne.x, y: throne.y, z: floorZ };
    // Where no floor is found under a point, the ring's height stands in.
    const onFloor = ({ x, y }: GroundPoint) => ({ x, y, z: floor.under({ x, y }) ?? floorZ });
    if (kind === FX.BATTLE_START)
      fx.ignite(
        centre,
        roster.map(({ towerPos }) => onFloor(towerPos)),
        throneRadius,
      );
    else if (kind === FX.CLAIMED) fx.coronation(throne.x, throne.y, floorZ, throneRadius);
    else if (kind === FX.THRONE_LOST) fx.dethrone(throne.x, throne.y, floorZ, throneRadius);
    else if (kind === FX.SUDDEN_DEATH) fx.suddenDeath(throne.x, throne.y, floorZ, throneRadius);
    else if (kind === FX.RESPAWN) {
      // If an object is on the roster more than once, its last entry counts.
      const tower = roster.findLast((entry) => entry.objectIdx === objectIdx)?.towerPos;
      if (tower) fx.rise(tower.x, tower.y, onFloor(tower).z);
    } else if (kind === FX.WINNER) {
      // Without an index, or when the winner's object isn't found, the victory is shown at the
      // throne.
      const { x, y, z } = (objectIdx && GZM.findByServerObjectIdx(objectIdx)?.position) || centre;
      fx.victory(x, y, z);
    }
  }

  clear(): void {
    // Comes before the early return, so that a pending retry is dropped even when no ring was ever
    // built.
    this.retryAt = 0;
    if (!this.mesh) return;
    this.fx.clear();
    this.floor?.root.removeFromParent();
    this.mesh.material.map?.dispose();
    freePiece(this.mesh);
    this.floor = this.mesh = this.#checked = null;
    this.layoutKey = '';
    this.floorZ = this._lastFrame = 0;
    this.settled = false;
  }

  #build(map: ArenaMap, match: Match, now: number): void {
    // Clearing also resets `retryAt`, so a changed layout is tried at once.
    if (this.mesh) this.clear();
    if (isPaused(RETRY_MS, this.retryAt)) return;
    const z = arenaFloorAt(map, match.throne);
    this.retryAt = z === null ? now + RETRY_MS : 0;
    if (z === null) return;
    // The seal is painted smaller than its picture, so the plane is enlarged until the painted
    // radius equals the throne's. Were `half` 1.25 times `radius`, a throne radius of 6 would give
    // a side of 15.
    const side = (2 * match.throneRadius * SEAL.half) / SEAL.radius;
    const material = new THREE.MeshBasicMaterial({ ...ON_THE_GROUND, map: paintSeal() });
    this.mesh = new THREE.Mesh(new THREE.PlaneGeometry(side, side), material);
    // The empty `raycast` lets picking rays pass through the ring to whatever lies under it.
    Object.assign(this.mesh, { name: 'KingOfTheDragonThrone', renderOrder: 2, raycast() {} });
    this.floor = new ArenaFloor(map, 'KingOfTheDragonPresentation');
    this.floor.root.add(this.mesh);
    this.layoutKey = keyOf(match);
    // Last, because it moves the mesh and asks the floor that were set just above.
    this.#lay(this.floor, match.throne, z);
  }

  /** The arena's land is its lava, and the plaza over it arrives later. So the ring only ever rises. */
  #rise(floor: ArenaFloor, centre: GroundPoint): void {
    // With the ring at 36, a probe of 10 or none at all keeps 36, and 40 lifts it.
    this.#lay(floor, centre, Math.max(this.floorZ, floor.under(centre) ?? this.floorZ));
  }

  /**
   * `floorZ` is kept without the lift, as the effects start from the floor itself. The two notes
   * at the end let `sync` skip probing until something changes.
   */
  #lay(floor: ArenaFloor, centre: GroundPoint, z: number): void {
    this.floorZ = z;
    floor.toLocal(centre, z + FLOOR_LIFT, this.mesh?.position);
    this.settled = floor.isSettled();
    this.#arrived = floor.countArrived();
  }
}

/**
 * The sum is finite only if both coordinates are, so one test covers them.
 */
const hasRing = ({ throne, throneRadius, phase }: Match): boolean =>
  Number.isFinite(throne.x + throne.y) && throneRadius > 0 && phase !== PHASE.CLEANUP;

/**
 * Rounded to two decimals, so 5200.001 and 5200 give the same key and a tiny difference doesn't
 * rebuild the ring.
 */
const keyOf = ({ throne, throneRadius }: Match): string =>
  [throne.x, throne.y, throneRadius].map((metres) => metres.toFixed(2)).join(' ');

declare global {
  var KingOfTheDragonWorld: typeof import('./KingOfTheDragonWorld').KingOfTheDragonWorld;
}
globalThis.KingOfTheDragonWorld = KingOfTheDragonWorld;
