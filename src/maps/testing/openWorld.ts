import * as THREE from 'three';
import '../../effects/escorts/DragonEggWorld';
import '../../gamedata/pastimes.list';
import '../../objects/MC';
import '../../objects/ZoneManager';
import { DataManager } from '../../datamanagers/DataManager';
import { _NeededLoads } from '../../datamanagers/missing/NeededLoads';
import type { GameData } from '../../datamanagers/registerDataKeys';
import { Effect } from '../../effects/Effect';
import '../../effects/quests/QuestTrail';
import '../../effects/escorts/courier/EggCourierWorld';
import '../../effects/arena/KingOfTheDragonWorld';
import '../../gamedata/escorts/EggCourier';
import '../../gamedata/quests/guide/QuestGuide';
import '../../helpers/sky/WorldEnv';
import { DataTable } from '../../loaders/tables/DataTable';
import type { FileCallback, StatusCallback } from '../../loaders/types';
import { BinaryReader } from '../../util/BinaryReader';
import type { MapManager } from '../MapManager';
import { type Files, LIST_SKY, LIST_ZONE, TEST_ZONES } from './testZone';

/** Settings that tests may change. */
export const settings = { viewDistance: 300, showEffects: true };

/** Effects are switched off. */
const noEffect = (_effect: string | number, callback: (effect: null) => void) => {
  callback(null);
  return new Effect();
};

/** Puts what a map needs of the client under its page-wide names, and the test zones behind the loader. */
export function openWorld(changes: Files = {}) {
  const files: Files = { 'ZONES.STB': LIST_ZONE, 'SKIES.STB': LIST_SKY, ...TEST_ZONES, ...changes };
  const asked: string[] = [];
  const waiting: (() => void)[] = [];
  const reported: string[][] = [];
  const textures = new Map<string, THREE.Texture>();
  /** Lets everything arrive that is on its way. A reader that throws harms nobody else. */
  function deliver(): void {
    for (const arrive of waiting.splice(0)) {
      try {
        arrive();
      } catch {}
    }
  }
  const load = (path: string, callback: FileCallback, errorCallback?: StatusCallback) => {
    asked.push(path);
    waiting.push(() => {
      const file = files[path] ?? 404;
      if (typeof file === 'number') errorCallback?.(file);
      else callback(new BinaryReader(file.slice().buffer));
    });
  };
  const loadTexture = (path: string) => {
    const known = textures.get(path);
    if (known) return known;
    const texture = new THREE.DataTexture(new Uint8Array([200, 200, 200, 255]));
    texture.needsUpdate = true;
    textures.set(path, texture);
    return texture;
  };
  const data = new DataManager<GameData>();
  data.register('list_zone', DataTable, 'ZONES.STB');
  data.register('list_sky', DataTable, 'SKIES.STB');
  data.register('morph_anims', { load: (_path, callback) => callback({} as never) });
  data.register('quest_scripts', { load: (_path, callback) => callback({} as never) });
  Object.assign(globalThis, {
    APPLE_MOBILE: false,
    AndroidShell: { isNativeApp: () => false },
    TORVLoader: { load },
    Settings: { get: (key: keyof typeof settings) => settings[key] },
    NeededLoads: new _NeededLoads((paths) => reported.push([...paths])),
    ShaderManager: { get: () => new THREE.ShaderMaterial() },
    TextureManager: { _cachedTextures: textures, load: loadTexture },
    GDM: data,
    Weather: { setZone() {}, update() {} },
    SoundManager: { setZone() {} },
    EffectManager: { loadEffect: noEffect, loadEffectByIdx: noEffect },
    scene: new THREE.Scene(),
    skyScene: new THREE.Scene(),
    skyObject: undefined,
  });

  return {
    files,
    /** The paths of all loads so far. */
    asked,
    /** What the player reads of missing files, whenever that changes. */
    reported,
    textures,
    deliver,
    /** Lets everything arrive, and what is asked for then. */
    settle() {
      while (waiting.length > 0) deliver();
    },
  };
}

/** A map with the zone laid out, and the chunks around a place loaded; without a place, all of them. */
export function enterZone(
  world: ReturnType<typeof openWorld>,
  map: MapManager,
  zone: number,
  place: { x: number; y: number } | null = null,
): MapManager {
  map.setMap(zone, () => map.setViewerInfo(place, () => {}));
  world.settle();
  return map;
}
