import * as THREE from 'three';
import { vi } from 'vitest';
import '../../pending';
import { DataManager } from '../../datamanagers/DataManager';
import { _NeededLoads } from '../../datamanagers/NeededLoads';
import type { GameData } from '../../datamanagers/registerDataKeys';
import '../../helpers/WorldEnv';
import { DataTable } from '../../loaders/DataTable';
import type { FileCallback, StatusCallback } from '../../loaders/types';
import { BinaryReader } from '../../util/BinaryReader';
import type { MapManager } from '../MapManager';
import { type Files, LIST_SKY, LIST_ZONE, TEST_ZONES } from './testZone';

/** Settings that tests may change. */
export const settings = { viewDistance: 300, showEffects: true };

/** Puts what a map needs of the client under its page-wide names, and the test zones behind the loader. */
export function openWorld(changes: Files = {}) {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const files: Files = { 'ZONES.STB': LIST_ZONE, 'SKIES.STB': LIST_SKY, ...TEST_ZONES, ...changes };
  const asked: string[] = [];
  const waiting: (() => void)[] = [];
  const reported: string[][] = [];
  const textures = new Map<string, THREE.Texture>();
  vi.stubGlobal('TORVLoader', {
    load(path: string, callback: FileCallback, errorCallback?: StatusCallback) {
      asked.push(path);
      waiting.push(() => {
        const file = files[path] ?? 404;
        if (typeof file === 'number') errorCallback?.(file);
        else callback(new BinaryReader(file.slice().buffer));
      });
    },
  });
  /** Lets everything arrive that is on its way. A reader that throws harms nobody else. */
  function deliver(): void {
    for (const arrive of waiting.splice(0)) {
      try {
        arrive();
      } catch {}
    }
  }
  vi.stubGlobal('APPLE_MOBILE', false);
  vi.stubGlobal('Settings', { get: (key: keyof typeof settings) => settings[key] });
  vi.stubGlobal('NeededLoads', new _NeededLoads((paths) => reported.push([...paths])));
  vi.stubGlobal('ShaderManager', { get: () => new THREE.ShaderMaterial() });
  vi.stubGlobal('TextureManager', {
    _cachedTextures: textures,
    load(path: string) {
      const known = textures.get(path) ?? new THREE.Texture();
      textures.set(path, known);
      return known;
    },
  });
  vi.stubGlobal('scene', new THREE.Scene());
  vi.stubGlobal('skyScene', new THREE.Scene());
  vi.stubGlobal('skyObject', undefined);
  const data = new DataManager<GameData>();
  data.register('list_zone', DataTable, 'ZONES.STB');
  data.register('list_sky', DataTable, 'SKIES.STB');
  data.register('morph_anims', { load: (_path, callback) => callback({} as never) });
  data.register('quest_scripts', { load: (_path, callback) => callback({} as never) });
  vi.stubGlobal('GDM', data);

  return {
    files,
    /** The paths of all loads so far. */
    asked,
    /** What the player reads of missing files, whenever that changes. */
    reported,
    textures,
    /** Lets everything arrive, and what is asked for then. */
    deliver,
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
