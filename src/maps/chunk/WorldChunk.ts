import * as THREE from 'three';
import { config } from '../../config';
import { LightmapManager } from '../../datamanagers/scene/LightmapManager';
import type { Effect } from '../../effects/Effect';
import type { EffectCallback } from '../../effects/EffectManager';
import { keepEffect } from '../../effects/keepEffect';
import { HeightmapData } from '../../loaders/zones/HeightmapData';
import { TilemapData } from '../../loaders/zones/TilemapData';
import { ZoneChunkData } from '../../loaders/zones/ZoneChunkData';
import type { ZoneTile } from '../../loaders/zones/ZoneData';
import { Scenery } from '../../platform/scene/Scenery';
import type { SceneTexture } from '../../platform/scene/SceneTexture';
import { MultiWait } from '../../util/MultiWait';
import { once } from '../../util/once';
import {
  BLOCKS,
  CENTRE_CHUNK,
  CHUNK_HALF_SIZE,
  CHUNK_RETRY_MS,
  CHUNK_SIZE,
  EVENT_OBJECT_RANGE,
  LOAD_STATE,
  SAMPLES,
} from '../const';
import type { MapManager } from '../MapManager';
import { TerrainMesh } from '../terrain/TerrainMesh';
import { createTerrainIndices } from '../terrain/terrainIndices';
import { _buildTerrainBlock, type BlockPlace, newTerrainVertices } from '../terrain/terrainVertices';
import type { WaterRect } from '../types';
import { OceanBlock } from '../water/OceanBlock';
import { _loadChunkAnimGroup, _loadChunkObjectGroup } from './placeObjects';

type LoadState = (typeof LOAD_STATE)[keyof typeof LOAD_STATE];

/** What kept a file from arriving: a status, or an error that says what is wrong with it. */
type Failure = number | Error;

/**
 * A square of a zone, with its ground and all that stands on it.
 *
 * It is loaded when the viewer first comes near, and then stays as long as the zone; it only goes out of sight. If a
 * file can't be had, whoever waits is answered all the same, and a later pass of the viewer tries again.
 */
export class WorldChunk {
  /** Serves the ground of every chunk of every zone. */
  static indicesBuffer: THREE.BufferAttribute | null = null;

  readonly world: MapManager;
  readonly name: string;
  readonly chunkX: number;
  readonly chunkY: number;
  /** The ground's, by their number in the zone's list. */
  readonly textures = new Map<number, SceneTexture | null>();
  lightmapTex: SceneTexture | null = null;
  info: ZoneChunkData | null = null;
  heightmap: HeightmapData | null = null;
  tilemap: TilemapData | null = null;
  /** Its centre, in metres from the zone's root. */
  readonly position: THREE.Vector3;
  isVisible = false;
  loadState: LoadState = LOAD_STATE.NONE;
  loadWaiters: (() => void)[] = [];
  readonly rootObj = new Scenery();
  /** The nodes on which motions and effects play. */
  readonly movers: THREE.Object3D[] = [this.rootObj];
  readonly waterRects: WaterRect[] = [];
  _eventsRegistered = false;
  _warpPointsRegistered = false;
  /** Why the last attempt to load it failed. */
  failure: Failure | null = null;
  #retryAt = 0;

  constructor(world: MapManager, chunkX: number, chunkY: number) {
    this.world = world;
    this.name = `${chunkX}_${chunkY}`;
    this.chunkX = chunkX;
    this.chunkY = chunkY;
    this.position = new THREE.Vector3((chunkX - CENTRE_CHUNK) * CHUNK_SIZE, (CENTRE_CHUNK - chunkY) * CHUNK_SIZE, 0);
    this.rootObj.name = `CHUNK_${this.name}`;
    // It appears as a whole: bare ground would show the baked shadows of trees that are still on their way.
    this.rootObj.visible = false;
    // What is placed in it knows its place in the world, also while the chunk is out of sight.
    this.rootObj.matrixWorld.copy(world.rootObj.matrixWorld);
  }

  static getIndicesBuffer(): THREE.BufferAttribute {
    return (WorldChunk.indicesBuffer ??= createTerrainIndices());
  }

  /** Shows the chunk, and loads what is missing of it. Whoever waits reads the outcome from `loadState`. */
  load(callback?: () => void): void {
    this.#show();
    if (this.loadState === LOAD_STATE.LOADED) {
      callback?.();
      return;
    }
    if (callback) this.loadWaiters.push(callback);
    if (this.loadState === LOAD_STATE.LOADING) return;
    // Whoever only passes by doesn't ask again and again for what can't be had.
    if (!callback && performance.now() < this.#retryAt) return;

    this.loadState = LOAD_STATE.LOADING;
    this.failure = null;
    const all = new MultiWait();
    this._loadTerrain(all.one());
    this.#loadInfo(all.one());
    all.wait(() => this.#finish());
  }

  /** Puts the chunk out of sight; it keeps all it has, and goes on loading. What moves on it rests. */
  markNotNeeded(): void {
    // Every time, for something may have arrived and begun to play since the last.
    this.#setResting(true);
    if (!this.isVisible) return;
    this.isVisible = false;
    this.world.rootObj.remove(this.rootObj);
  }

  /** The tile under a block, counted from the south-west corner. The file's rows run southward, like the heights. */
  _getBlockTile(blockX: number, blockY: number): ZoneTile | undefined {
    const place = this.tilemap?.map[(BLOCKS - 1 - blockY) * BLOCKS + blockX];
    return place && this.world.zoneInfo?.tiles[place.number];
  }

  _loadTerrain(callback: () => void): void {
    if (this.heightmap) {
      callback();
      return;
    }
    const path = this.world.basePath + this.name;
    this.lightmapTex ??= clamped(TextureManager.load(`${path}/${this.name}_PLANELIGHTINGMAP.DDS`));
    let heights: HeightmapData | undefined;
    const both = new MultiWait();
    this.#request(HeightmapData, `${path}.HIM`, both.one(), (data) => {
      if (data.map.length < SAMPLES ** 2) throw new Error(`${path}.HIM has only ${data.map.length} heights`);
      heights = data;
    });
    this.#request(TilemapData, `${path}.TIL`, both.one(), (data) => {
      if (data.map.length < BLOCKS ** 2) throw new Error(`${path}.TIL has only ${data.map.length} tiles`);
      this.tilemap = data;
    });
    both.wait(() => {
      if (heights && this.tilemap && !this.world._tornDown) {
        this.heightmap = heights;
        this._buildTerrain();
      }
      callback();
    });
  }

  /** One mesh for all blocks that show the same two textures. */
  _buildTerrain(): void {
    const groups = new Map<string, { tile: ZoneTile | undefined; blocks: BlockPlace[] }>();
    for (let y = 0; y < BLOCKS; y++) {
      for (let x = 0; x < BLOCKS; x++) {
        const tile = this._getBlockTile(x, y);
        const key = config.lmonly || !tile ? '' : `${tile.layer1 + tile.offset1} ${tile.layer2 + tile.offset2}`;
        const group = groups.get(key);
        if (group) group.blocks.push({ x, y });
        else groups.set(key, { tile, blocks: [{ x, y }] });
      }
    }
    let number = 0;
    for (const { tile, blocks } of groups.values()) {
      const vertices = newTerrainVertices(blocks.length);
      blocks.forEach((block, slot) => {
        _buildTerrainBlock(vertices, slot, block, this.heightmap!.map, this._getBlockTile(block.x, block.y));
      });
      const material = config.lmonly
        ? this._createLmOnlyMaterial()
        : this._createMaterial(tile ? tile.layer1 + tile.offset1 : -1, tile ? tile.layer2 + tile.offset2 : -1);
      const mesh = new TerrainMesh(blocks, vertices, WorldChunk.getIndicesBuffer(), material);
      mesh.name = `TER_${this.name}_${number++}`;
      mesh.position.set(this.position.x - CHUNK_HALF_SIZE, this.position.y - CHUNK_HALF_SIZE, 0);
      this.#hangStill(mesh);
      this.world.terChunks.push(mesh);
      this.world.colObjects.push(mesh);
    }
  }

  _createMaterial(firstTexture: number, secondTexture: number): THREE.ShaderMaterial {
    const material = ShaderManager.get('terrain')!.clone();
    material.uniforms = {
      texture1: { value: this._getTileTexture(firstTexture) },
      texture2: { value: this._getTileTexture(secondTexture) },
      texture3: { value: this.lightmapTex },
      worldTint: WorldEnv.worldTintUniform,
    };
    return material;
  }

  /** Shows the baked light alone. */
  _createLmOnlyMaterial(): THREE.ShaderMaterial {
    const material = ShaderManager.get('terrain_lmonly')!.clone();
    material.uniforms = { texture3: { value: this.lightmapTex }, worldTint: WorldEnv.worldTintUniform };
    return material;
  }

  _getTileTexture(number: number): SceneTexture | null {
    const known = this.textures.get(number);
    if (known !== undefined) return known;
    const path = this.world.zoneInfo?.textures[number];
    if (!path) console.warn(`[WorldChunk] ${this.name} wants texture ${number} of the ground, which its zone lacks`);
    const texture = path ? clamped(TextureManager.load(path)) : null;
    this.textures.set(number, texture);
    return texture;
  }

  _loadObjects(callback: () => void): void {
    const { info, name, world } = this;
    const folder = `${world.basePath}${name}/LIGHTMAP/`;
    const isKept = () => !world._tornDown;
    const build = (buildingLight: LightmapManager | null, objectLight: LightmapManager | null) => {
      if (!info || world._tornDown) {
        callback();
        return;
      }
      const all = new MultiWait();
      _loadChunkObjectGroup(this, `DECO_${name}`, info.objects, world.decoModelMgr!, objectLight, all.one());
      _loadChunkObjectGroup(this, `CNST_${name}`, info.buildings, world.cnstModelMgr!, buildingLight, all.one());
      _loadChunkAnimGroup(this, `ANIM_${name}`, info.animations, all.one());
      all.wait(callback);
    };
    LightmapManager.load(
      `${folder}BUILDINGLIGHTMAPDATA.LIT`,
      (buildings) =>
        LightmapManager.load(`${folder}OBJECTLIGHTMAPDATA.LIT`, (objects) => build(buildings, objects), isKept),
      isKept,
    );
  }

  _loadEffects(callback?: () => void): void {
    const all = new MultiWait();
    for (const { filePath, position, rotation, scale } of this.info?.effects ?? []) {
      const done = once(all.one());
      const load = (answer: EffectCallback) =>
        EffectManager.loadEffect(filePath, (effect, lack) => {
          answer(effect, lack);
          done();
        });
      const show = (effect: Effect) => {
        if (this.world._tornDown) return;
        effect.rootObj.position.copy(position);
        effect.rootObj.quaternion.copy(rotation);
        effect.rootObj.scale.copy(scale);
        this.rootObj.add(effect.rootObj, effect.rootObj2);
        this.rootObj.__effects ??= [];
        this.rootObj.__effects.push(effect);
        effect.play();
      };
      keepEffect(load, () => !this.world._tornDown, show);
    }
    all.wait(callback);
  }

  _loadWater(callback?: () => void): void {
    const { waterPlanes = [] } = this.info ?? {};
    const { x, y, z } = this.world.rootObj.position;
    for (const { start, end } of waterPlanes) {
      this.#hangStill(new OceanBlock(start, end).load());
      this.waterRects.push({
        minX: x + Math.min(start.x, end.x),
        maxX: x + Math.max(start.x, end.x),
        minY: y + Math.min(start.y, end.y),
        maxY: y + Math.max(start.y, end.y),
        z: z + start.z,
      });
    }
    if (waterPlanes.length > 0 && !this.world._waterChunks.includes(this)) this.world._waterChunks.push(this);
    callback?.();
  }

  _registerEvents(): void {
    if (this._eventsRegistered) return;
    this._eventsRegistered = true;
    const { x, y } = this.world.rootObj.position;
    const { events } = this.world;
    const known = events.length;
    this.info?.events.forEach(({ funcName, position, scale }, i) => {
      if (!funcName || funcName === 'EMPTY') return;
      events.push({
        id: `${this.name}_${i}`,
        name: funcName,
        x: x + position.x,
        y: y + position.y,
        radius: EVENT_OBJECT_RANGE * (Math.abs(scale.x) || 1),
      });
    });
    // They must be there before anybody can step onto the spot.
    if (events.length > known) GDM.get('quest_scripts');
  }

  _registerWarpPoints(): void {
    if (this._warpPointsRegistered) return;
    this._warpPointsRegistered = true;
    const { x, y, z } = this.world.rootObj.position;
    for (const { warpId, position } of this.info?.warps ?? []) {
      this.world.warpPoints.push({ warpId, x: x + position.x, y: y + position.y, z: z + position.z });
    }
  }

  #loadInfo(callback: () => void): void {
    if (this.info) {
      callback();
      return;
    }
    const objects = new MultiWait();
    const arrived = objects.one();
    this.#request(ZoneChunkData, `${this.world.basePath}${this.name}.IFO`, arrived, (info) => {
      this.info = info;
      if (this.world._tornDown) return;
      this._registerWarpPoints();
      this._registerEvents();
      this._loadObjects(objects.one());
      this._loadEffects();
      this._loadWater();
    });
    objects.wait(callback);
  }

  /** Every file answers in the end: with its record, or with the reason why there is none. */
  #request<T>(
    reader: { load(path: string, callback: (data: T) => void, failed: (reason: Failure) => void): void },
    path: string,
    done: () => void,
    use: (data: T) => void,
  ): void {
    const failed = (reason: Failure) => {
      console.warn(`[WorldChunk] ${path} could not be loaded (${reason}); it is tried again later`);
      this.failure = reason;
      done();
    };
    reader.load(
      path,
      (data) => {
        try {
          use(data);
        } catch (error) {
          failed(error as Error);
          return;
        }
        done();
      },
      failed,
    );
  }

  #finish(): void {
    this.rootObj.visible = true;
    if (this.failure === null) {
      this.loadState = LOAD_STATE.LOADED;
      if (this.#retryAt > 0) this.#countAsLate();
      this.#retryAt = 0;
      this.#mergeStillParts();
    } else {
      this.loadState = LOAD_STATE.NONE;
      this.#retryAt = performance.now() + CHUNK_RETRY_MS;
    }
    for (const waiter of this.loadWaiters.splice(0)) waiter();
  }

  /** While it was missing, somebody may have landed next door where its floors reach. */
  #countAsLate(): void {
    const { colObjects, lateParts } = this.world;
    lateParts.push(...colObjects.filter(({ parent }) => parent === this.rootObj));
  }

  /** In the packaged apps, where each thing that is drawn costs more. */
  #mergeStillParts(): void {
    if (!AndroidShell.isNativeApp()) return;
    try {
      StaticBatch.build(this);
    } catch (error) {
      console.warn(`[batch] chunk ${this.name} not batched`, error);
    }
  }

  #show(): void {
    if (this.isVisible || this.world._tornDown) return;
    this.isVisible = true;
    this.world.rootObj.add(this.rootObj);
    this.#setResting(false);
  }

  #setResting(isResting: boolean): void {
    for (const { __animators, __effects } of this.movers) {
      if (__animators) for (const animator of __animators) animator.setResting(isResting);
      if (__effects) for (const effect of __effects) effect.setResting(isResting);
    }
  }

  /** For what never moves. */
  #hangStill(node: THREE.Object3D): void {
    node.updateMatrix();
    node.matrixAutoUpdate = false;
    this.rootObj.add(node);
    this.rootObj.settle(node);
  }
}

function clamped(texture: SceneTexture): SceneTexture {
  texture.wrapS = texture.wrapT = THREE.ClampToEdgeWrapping;
  return texture;
}

declare global {
  var WorldChunk: typeof import('./WorldChunk').WorldChunk;
}
globalThis.WorldChunk = WorldChunk;
