import * as THREE from 'three';
import type { _KingOfTheDragon as Model } from '../../gamedata/arena/KingOfTheDragon';
import type { Match } from '../../gamedata/arena/throneMatch';
import type { ZoneEvents } from '../../helpers/dispatch/types';
import type { MapSurfaces } from '../../maps/MapSurfaces';
import type { GroundPoint } from '../../maps/types';
import { ARENA_MAP, FX, PHASE, THRONE } from '../../net/packets/game/arena/kingOfTheDragon';
import { KotdFx } from './KotdFx';
import { paintSeal, SEAL } from './throneTextures';

type HostMap = Pick<MapSurfaces, 'rootObj' | 'chunks' | 'getTerrainHeight' | 'findHighPoint'> & {
  mapIdx: number | null;
};

const FLOOR_LIFT = 0.06;
const RETRY_MS = 250;
/** The arena's land is its lava; the plaza is built some 30 m over it. */
const FLOOR_PROBE_LIFT = 37;
const LONGEST_STEP = 0.1;
const CHUNK_LOADING = 1;

const THRONE_TINT: Readonly<Record<number, number>> = {
  [THRONE.NEUTRAL]: 0xfff1c6,
  [THRONE.CAPTURING]: 0xffe066,
  [THRONE.CONTROLLED]: 0xffc23a,
  [THRONE.CONTESTED]: 0xff4f4f,
};
/** The ring's breath, in radians a second, and its opacity. */
const PULSE: Readonly<Record<number, number>> = { [THRONE.CAPTURING]: 6, [THRONE.CONTESTED]: 10 };
const IDLE_PULSE = 2;
const OPACITY = { preparing: 0.45, battle: 0.72, swing: 0.18 };

/** The ring of the Dragon Throne on the plaza's floor, and the match's moments around it. Who is inside, the server says. */
export class KingOfTheDragonWorld {
  readonly fx = new KotdFx();
  rootObj: THREE.Object3D | null = null;
  mesh: THREE.Mesh<THREE.PlaneGeometry, THREE.MeshBasicMaterial> | null = null;
  hostMap: HostMap | null = null;
  layoutKey = '';
  retryAt = 0;
  floorZ = 0;
  /** No chunk was loading at the last probe. */
  settled = false;
  _lastFrame = 0;
  /** The push whose layout was compared last. */
  #checked: Match | null = null;

  sync(map: HostMap, model: Model): void {
    const { match } = model;
    if (!match || map.mapIdx !== ARENA_MAP || !(model.inMatch() || model.isWatching()) || !hasRing(match)) {
      this.clear();
      return;
    }
    const now = Date.now();
    if (map !== this.hostMap || (match !== this.#checked && keyOf(match) !== this.layoutKey))
      this.#build(map, match, now);
    else if (!this.settled) this.#rise(map, match.throne);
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
    const { hostMap, fx, floorZ } = this;
    if (!hostMap || !match) return;
    const { throne, throneRadius, roster } = match;
    const centre = { x: throne.x, y: throne.y, z: floorZ };
    const onFloor = ({ x, y }: GroundPoint) => ({ x, y, z: floorUnder(hostMap, { x, y }) ?? floorZ });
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
      const tower = roster.findLast((entry) => entry.objectIdx === objectIdx)?.towerPos;
      if (tower) fx.rise(tower.x, tower.y, onFloor(tower).z);
    } else if (kind === FX.WINNER) {
      const { x, y, z } = (objectIdx && GZM.findByServerObjectIdx(objectIdx)?.position) || centre;
      fx.victory(x, y, z);
    }
  }

  clear(): void {
    this.retryAt = 0;
    if (!this.mesh) return;
    this.fx.clear();
    this.rootObj?.removeFromParent();
    this.mesh.geometry.dispose();
    this.mesh.material.map?.dispose();
    this.mesh.material.dispose();
    this.rootObj = this.mesh = this.hostMap = this.#checked = null;
    this.layoutKey = '';
    this.floorZ = this._lastFrame = 0;
    this.settled = false;
  }

  #build(map: HostMap, match: Match, now: number): void {
    if (this.mesh) this.clear();
    if (now < this.retryAt) return;
    const floor = floorUnder(map, match.throne);
    this.retryAt = floor === undefined ? now + RETRY_MS : 0;
    if (floor === undefined) return;
    const side = (2 * match.throneRadius * SEAL.half) / SEAL.radius;
    const material = new THREE.MeshBasicMaterial({
      ...{ map: paintSeal(), transparent: true, depthWrite: false, side: THREE.DoubleSide, forceSinglePass: true },
      ...{ polygonOffset: true, polygonOffsetFactor: -1, polygonOffsetUnits: -4 },
    });
    this.mesh = new THREE.Mesh(new THREE.PlaneGeometry(side, side), material);
    Object.assign(this.mesh, { name: 'KingOfTheDragonThrone', renderOrder: 2, raycast() {} });
    this.rootObj = Object.assign(new THREE.Object3D(), { name: 'KingOfTheDragonPresentation', rayCollisionSkip: true });
    map.rootObj.add(this.rootObj.add(this.mesh));
    this.hostMap = map;
    this.layoutKey = keyOf(match);
    this.#lay(map, match.throne, floor);
  }

  /** What is built arrives after the land, so an early probe may have found the lava. The ring only ever rises. */
  #rise(map: HostMap, centre: GroundPoint): void {
    this.#lay(map, centre, Math.max(this.floorZ, floorUnder(map, centre) ?? this.floorZ));
  }

  #lay(map: HostMap, { x, y }: GroundPoint, floor: number): void {
    this.floorZ = floor;
    this.mesh?.position.set(x, y, floor + FLOOR_LIFT).sub(map.rootObj.position);
    this.settled = ![...map.chunks.values()].some(({ loadState }) => loadState === CHUNK_LOADING);
  }
}

const hasRing = ({ throne, throneRadius, phase }: Match): boolean =>
  Number.isFinite(throne.x + throne.y) && throneRadius > 0 && phase !== PHASE.CLEANUP;

const keyOf = ({ throne, throneRadius }: Match): string =>
  [throne.x, throne.y, throneRadius].map((metres) => metres.toFixed(2)).join(' ');

function floorUnder(map: HostMap, { x, y }: GroundPoint): number | undefined {
  const terrain = map.getTerrainHeight(x, y);
  if (terrain === undefined || !Number.isFinite(terrain)) return undefined;
  return Math.max(terrain, map.findHighPoint(x, y, terrain + FLOOR_PROBE_LIFT) ?? terrain);
}

declare global {
  var KingOfTheDragonWorld: typeof import('./KingOfTheDragonWorld').KingOfTheDragonWorld;
}
globalThis.KingOfTheDragonWorld = KingOfTheDragonWorld;
