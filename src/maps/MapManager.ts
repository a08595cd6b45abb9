import type * as THREE from 'three';
import { DataManager } from '../datamanagers/DataManager';
import { MAP_BOUNDS_PATH } from '../datamanagers/dataPaths';
import { ModelListManager } from '../datamanagers/scene/ModelListManager';
import { RedLightGuide } from '../effects/fair/RedLightGuide';
import { TugOfWarGuide } from '../effects/fair/TugOfWarGuide';
import { SpareEffects } from '../effects/SpareEffects';
import { ZONE_TABLE } from '../loaders/columns';
import { ZoneData } from '../loaders/zones/ZoneData';
import { distanceBetween } from '../util/distanceBetween';
import { MultiWait } from '../util/MultiWait';
import { WorldChunk } from './chunk/WorldChunk';
import {
  CENTRE_CHUNK,
  CHUNK_HALF_SIZE,
  EVENT_LEAVE_MARGIN,
  MINIMAP_CHUNK_SIZE,
  MINIMAP_MARGIN_CHUNKS,
  MINIMAP_PX_PER_CHUNK,
  RESTREAM_DISTANCE,
  RESTREAM_INTERVAL,
} from './const';
import { FloorWatch } from './FloorWatch';
import { MapGates, type WarpGate } from './gates/MapGates';
import type { ServerGate } from './gates/matchGates';
import { MapBounds } from './MapBounds';
import { chunkKey, MapSurfaces } from './MapSurfaces';
import { loadSky } from './sky/loadSky';
import { disposeMapResources } from './teardown/disposeMapResources';
import { _scheduleLateSweep, _sweepLateTextures } from './teardown/lateSweep';
import type { GroundPoint, MapEvent, Minimap, WarpPoint } from './types';
import { OceanBlock } from './water/OceanBlock';

interface MapData {
  cnstmdls: ModelListManager;
  decomdls: ModelListManager;
  zoneinfo: ZoneData;
  mapbounds: MapBounds;
}

/**
 * One visit to one zone: its ground, buildings and water, its sky and its weather.
 *
 * `setMap` lays the zone out, once; `setViewerInfo` brings in what lies around the viewer; `update` moves it on each
 * frame; `removeFromScene` ends it and frees what the graphics card holds. Where one can stand and walk is for
 * `MapSurfaces` to say, where one can leave the zone for its `gates`.
 */
export class MapManager extends MapSurfaces {
  static readonly RESTREAM_DISTANCE = RESTREAM_DISTANCE;
  static readonly RESTREAM_INTERVAL = RESTREAM_INTERVAL;
  /** Keeps all maps from looking farther than this, in metres, whatever the settings say. */
  static viewDistanceCap = Number.POSITIVE_INFINITY;
  static readonly _scheduleLateSweep = _scheduleLateSweep;
  static readonly _sweepLateTextures = _sweepLateTextures;

  /** The zone's row of the zone table. */
  mapIdx = -1;
  /** The chunks are known; they may be loaded now. */
  isLoaded = false;
  cnstModelMgr: ModelListManager | null = null;
  decoModelMgr: ModelListManager | null = null;
  /** Of the zone's files, with a backslash at its end. */
  basePath: string | null = null;
  /** What is placed on the ground. */
  readonly objects: THREE.Object3D[] = [];
  viewDistSq = Settings.get('viewDistance') ** 2;
  minimap: Minimap | null = null;
  /** Of the chunks that have arrived. */
  readonly events: MapEvent[] = [];

  readonly gates = new MapGates(this);
  readonly floorWatch = new FloorWatch(this);

  readonly tugOfWarGuide = new TugOfWarGuide();
  readonly redLightGuide = new RedLightGuide();
  readonly dragonEggWorld = new DragonEggWorld();
  readonly eggCourierWorld = new EggCourierWorld();
  readonly kingOfTheDragonWorld = new KingOfTheDragonWorld();
  readonly questTrail = new QuestTrail();

  readonly DM = new DataManager<MapData>();
  _lastStreamPos: GroundPoint | null = null;
  _lastStreamTime = 0;
  _tornDown = false;

  /** Calls back as soon as the zone can be streamed. Files that can't be had are asked for until they come. */
  setMap(mapIdx: number, callback: () => void): void {
    this.#clearScenes();
    EggCourier.clearMapState();
    this.mapIdx = mapIdx;
    this.events.length = 0;
    this.warpPoints.length = 0;
    this._loadWarpGates(mapIdx);
    this._waterChunks = [];
    console.log('[MapManager] setMap called with zone', mapIdx);
    GDM.get('list_zone', 'list_sky', (zones, skies) => {
      if (this._tornDown) return;
      const row = zones.row(mapIdx);
      const skyRow = skies.row(wholeNumber(row[ZONE_TABLE.BG_IMAGE], -1));
      WorldEnv.setZone(row, skyRow);
      const isOutdoors = wholeNumber(row[ZONE_TABLE.IS_UNDERGROUND]) !== 1;
      Weather.setZone(mapIdx, isOutdoors, wholeNumber(row[ZONE_TABLE.WEATHER_TYPE]));
      SoundManager.setZone(row);
      this.minimap = readMinimap(row);
      this.loadSky(skyRow);

      const { DM } = this;
      DM.register('cnstmdls', ModelListManager, row[ZONE_TABLE.CNST_TABLE]);
      DM.register('decomdls', ModelListManager, row[ZONE_TABLE.OBJECT_TABLE]);
      DM.register('zoneinfo', ZoneData, row[ZONE_TABLE.FILE]);
      DM.register('mapbounds', MapBounds, MAP_BOUNDS_PATH);
      DM.get('zoneinfo', 'cnstmdls', 'decomdls', 'mapbounds', (zoneInfo, cnstModels, decoModels, bounds) => {
        if (this._tornDown) return;
        const file = row[ZONE_TABLE.FILE];
        this.basePath = file.slice(0, file.lastIndexOf('\\') + 1);
        this.zoneInfo = zoneInfo;
        this.cnstModelMgr = cnstModels;
        this.decoModelMgr = decoModels;
        cnstModels.isScenery = decoModels.isScenery = true;
        cnstModels.lateParts = decoModels.lateParts = this.lateParts;
        this.#layOut(bounds.getMapBounds(this.basePath), row);
        this.isLoaded = true;
        callback();
      });
    });
  }

  /** Takes a row of the sky table. */
  loadSky(row: readonly string[]): void {
    loadSky(row);
  }

  /**
   * Brings in the chunks around a place, or all of them. With a callback it is done now, and the callback comes when all
   * of them are there; without one it may be left out while the viewer hardly moves.
   */
  setViewerInfo(position: GroundPoint | null, callback?: () => void): void {
    if (!this.isLoaded) {
      console.warn('Attempted to load chunks before map was finished loading.');
      callback?.();
      return;
    }
    if (!callback && position && !this._shouldRestream(position)) return;
    this.viewDistSq = Math.min(Settings.get('viewDistance'), MapManager.viewDistanceCap) ** 2;
    const all = callback && new MultiWait();
    const underViewer = position && this._chunkAt(position.x, position.y);
    const x = position ? position.x - this.rootObj.position.x : 0;
    const y = position ? position.y - this.rootObj.position.y : 0;
    for (const chunk of this.chunks.values()) {
      const dx = Math.max(Math.abs(x - chunk.position.x) - CHUNK_HALF_SIZE, 0);
      const dy = Math.max(Math.abs(y - chunk.position.y) - CHUNK_HALF_SIZE, 0);
      if (position && dx * dx + dy * dy > this.viewDistSq) chunk.markNotNeeded();
      else if (all && chunk === underViewer) this.#loadNeeded(chunk, all.one());
      else chunk.load(all?.one());
    }
    all?.wait(callback);
  }

  /** Whether a viewer who only passes by has moved or waited enough. */
  _shouldRestream({ x, y }: GroundPoint): boolean {
    const now = performance.now();
    const last = this._lastStreamPos;
    if (last) {
      const isNear = (x - last.x) ** 2 + (y - last.y) ** 2 < RESTREAM_DISTANCE ** 2;
      if (isNear && now - this._lastStreamTime < RESTREAM_INTERVAL) return false;
      last.x = x;
      last.y = y;
    } else {
      this._lastStreamPos = { x, y };
    }
    this._lastStreamTime = now;
    return true;
  }

  /** `delta` is the frame's time in seconds. */
  update(delta: number): void {
    OceanBlock.update(delta);
    WorldEnv.update(delta);
    Weather.update(delta);
    this.updateWarpPortals();
    this.tugOfWarGuide.sync(this, TugOfWar);
    this.redLightGuide.sync(this, RedLight);
    this.dragonEggWorld.sync(this, DragonEgg);
    this.eggCourierWorld.sync(this, EggCourier);
    this.kingOfTheDragonWorld.sync(this, KingOfTheDragon);
    this.questTrail.sync(this, QuestGuide.tracked);
    this._checkFloorStuck(performance.now());
  }

  _checkFloorStuck(now: number): void {
    this.floorWatch.check(now);
  }

  /** For a player who is trapped and asks for it; false if there is nobody to move, or no safe ground yet. */
  recallToSafeGround(): boolean {
    return this.floorWatch.recall();
  }

  /** Where a place lies on the zone's picture, in its pixels; the place may lie off the picture. */
  worldToMinimap({ x, y }: GroundPoint): GroundPoint | null {
    if (!this.minimap) return null;
    const { startX, startY } = this.minimap;
    const chunksEast = x / MINIMAP_CHUNK_SIZE - (startX - MINIMAP_MARGIN_CHUNKS);
    const chunksSouth = 2 * CENTRE_CHUNK + 1 - y / MINIMAP_CHUNK_SIZE - (startY - MINIMAP_MARGIN_CHUNKS);
    return { x: chunksEast * MINIMAP_PX_PER_CHUNK, y: chunksSouth * MINIMAP_PX_PER_CHUNK };
  }

  /** The event on whose ground the place lies; where several do, the one whose middle is nearest. */
  findEventAt(place: GroundPoint): MapEvent | null {
    let found: MapEvent | null = null;
    let least = Number.POSITIVE_INFINITY;
    for (const event of this.events) {
      const distance = distanceBetween(place, event);
      if (distance > event.radius || distance >= least) continue;
      found = event;
      least = distance;
    }
    return found;
  }

  /** For somebody who was on it: a wobble on the rim doesn't count as leaving. */
  isStillInsideEvent(event: MapEvent, place: GroundPoint): boolean {
    return distanceBetween(place, event) <= event.radius + EVENT_LEAVE_MARGIN;
  }

  // The gates answer these.

  get warps(): WarpGate[] {
    return this.gates.warps;
  }

  get warpPoints(): WarpPoint[] {
    return this.gates.warpPoints;
  }

  _loadWarpGates(zone: number): void {
    this.gates._loadWarpGates(zone);
  }

  findWarpAt(position: GroundPoint): number | null {
    return this.gates.findWarpAt(position);
  }

  updateWarpPortals(): void {
    this.gates.updateWarpPortals();
  }

  findAuthoredWarpZ(gate: WarpGate): number | undefined {
    return this.gates.findAuthoredWarpZ(gate);
  }

  applyGateSync(rows: readonly ServerGate[]): void {
    this.gates.applyGateSync(rows);
  }

  moveWarpGate(id: number, zone: number, x: number, y: number, newX: number, newY: number): boolean {
    return this.gates.moveWarpGate(id, zone, x, y, newX, newY);
  }

  setWarpGateZ(id: number, zone: number, x: number, y: number, pinned: boolean, z: number): void {
    this.gates.setWarpGateZ(id, zone, x, y, pinned, z);
  }

  previewWarpGate(index: number, x?: number, y?: number, z?: number): void {
    this.gates.previewWarpGate(index, x, y, z);
  }

  warpFloorZ(index: number): number | undefined {
    return this.gates.warpFloorZ(index);
  }

  addToScene(): void {
    scene.add(this.rootObj);
  }

  /** The end of the visit. */
  removeFromScene(): void {
    this.#clearScenes();
    scene.remove(this.rootObj);
    this.gates._disposeWarpPortals();
    this._tornDown = true;
    this.DM.dispose();
    this.cnstModelMgr?.dispose();
    this.decoModelMgr?.dispose();
    this._reattachChunksForTeardown();
    this._stopPropAnimations();
    this._disposeGpuResources();
    MapManager._scheduleLateSweep();
  }

  /** Brings back what is out of sight, so that all of the zone hangs under its root. */
  _reattachChunksForTeardown(): void {
    for (const chunk of this.chunks.values()) {
      if (chunk.isVisible) continue;
      chunk.isVisible = true;
      this.rootObj.add(chunk.rootObj);
    }
  }

  /** What moves by itself would go on for the page's life; what still arrives finds the mark. */
  _stopPropAnimations(): void {
    this.rootObj.traverse((node) => {
      node.__released = true;
      for (const playing of [...(node.__animators ?? []), ...(node.__effects ?? [])]) playing.stop();
      node.__animators = node.__effects = undefined;
    });
  }

  _disposeGpuResources(): void {
    SpareEffects.clear();
    disposeMapResources(this.rootObj);
  }

  #clearScenes(): void {
    this.tugOfWarGuide.clear();
    this.redLightGuide.clear();
    this.dragonEggWorld.clear();
    this.eggCourierWorld.clear();
    this.kingOfTheDragonWorld.clear();
    this.questTrail.clear();
  }

  #layOut(listed: readonly (readonly [x: number, y: number])[], row: readonly string[]): void {
    let places = listed;
    if (places.length === 0) {
      console.error('[MapManager]', `nobody knows the chunks of ${this.basePath}; one chunk is used`);
      const first = (cell: string) => wholeNumber(cell) || CENTRE_CHUNK;
      places = [[first(row[ZONE_TABLE.MINIMAP_STARTX]), first(row[ZONE_TABLE.MINIMAP_STARTY])]];
    }
    const inOrder = [...places].sort((a, b) => chunkKey(...a) - chunkKey(...b));
    for (const [x, y] of inOrder) this.chunks.set(chunkKey(x, y), new WorldChunk(this, x, y));
  }

  /** The ground under the viewer's feet: there is no going on without it, so the player hears of it if it's missing. */
  #loadNeeded(chunk: WorldChunk, callback: () => void): void {
    NeededLoads.load<void>(
      this.DM,
      `${this.basePath}${chunk.name}`,
      (loaded, failed) => {
        chunk.load(() => {
          if (chunk.failure === null) loaded();
          else failed(chunk.failure);
        });
      },
      callback,
    );
  }
}

function wholeNumber(cell: string, fallback = 0): number {
  const number = Number.parseInt(cell, 10);
  return Number.isNaN(number) ? fallback : number;
}

function readMinimap(row: readonly string[]): Minimap | null {
  const path = row[ZONE_TABLE.MINIMAP_NAME];
  if (!path) return null;
  return {
    path,
    startX: wholeNumber(row[ZONE_TABLE.MINIMAP_STARTX]),
    startY: wholeNumber(row[ZONE_TABLE.MINIMAP_STARTY]),
  };
}

declare global {
  var MapManager: typeof import('./MapManager').MapManager;
}
globalThis.MapManager = MapManager;
