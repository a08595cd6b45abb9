import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { MODEL_LIST_PATHS, SKELETON_PATHS } from '#src/datamanagers/dataPaths';
import { EFFECT_FILE } from '#src/loaders/columns';
import { EffectData } from '#src/loaders/effects/EffectData';
import { ParticleSystemData } from '#src/loaders/effects/ParticleSystemData';
import { AnimationData } from '#src/loaders/models/AnimationData';
import { Mesh } from '#src/loaders/models/Mesh';
import { ModelList } from '#src/loaders/models/ModelList';
import { SkeletonData } from '#src/loaders/models/SkeletonData';
import { BinaryReader } from '#src/util/BinaryReader';
import { writeEffects } from './effects/writeEffects';
import { writeNpcs } from './npcs/writeNpcs';
import { writePeople } from './people/writePeople';
import { FILE_EFFECT } from './tables/effects';
import { ITEM_TABLES } from './tables/items';
import { AVATAR_MOTIONS } from './tables/motions';
import { NPC_LOOKS } from './tables/npcs';
import { writeThings } from './things/writeThings';

const folder = mkdtempSync(join(tmpdir(), 'art-'));
beforeAll(async () => {
  for (const write of [writePeople, writeNpcs, writeEffects, writeThings]) await write(folder);
}, 60_000);
afterAll(() => rmSync(folder, { recursive: true }));

const open = (path: string) => new BinaryReader(new Uint8Array(readFileSync(join(folder, path))).buffer);
const models = (key: keyof typeof MODEL_LIST_PATHS) => ModelList._parse(open(MODEL_LIST_PATHS[key]));

test('every item that can be worn, held or driven has a body, and every body a mesh and a texture', () => {
  const lists: Partial<Record<string, (keyof typeof MODEL_LIST_PATHS)[]>> = {
    LIST_FACEITEM: ['itm_mfaceitem', 'itm_ffaceitem'],
    LIST_CAP: ['itm_mcap', 'itm_fcap'],
    LIST_BODY: ['itm_mbody', 'itm_fbody'],
    LIST_ARMS: ['itm_marms', 'itm_farms'],
    LIST_FOOT: ['itm_mfoot', 'itm_ffoot'],
    LIST_BACK: ['itm_back'],
    LIST_WEAPON: ['itm_weapon'],
    LIST_SUBWPN: ['itm_subwpn'],
    LIST_PAT: ['pat_models'],
    LIST_SET: ['itm_mset', 'itm_fset'],
  };
  for (const { file, strings } of ITEM_TABLES) {
    for (const key of lists[file] ?? []) {
      const numbers = strings.map((item) => Number(item.key.slice(file.length + 1)));
      expect(
        numbers.filter((number) => !models(key).models[number]),
        key,
      ).toEqual([]);
    }
  }
  for (const key of Object.keys(MODEL_LIST_PATHS) as (keyof typeof MODEL_LIST_PATHS)[]) {
    const { meshes, materials } = models(key);
    for (const path of meshes) Mesh._parse(open(path), path);
    expect(materials.filter(({ texturePath }) => !existsSync(join(folder, texturePath)))).toEqual([]);
  }
});

test('every motion moves the bones that its skeleton has', () => {
  const warn = vi.spyOn(console, 'warn');
  const check = (path: string, skeleton: string) => {
    const { bones } = SkeletonData._parse(open(skeleton), skeleton);
    const { channels } = AnimationData._parse(open(path), path);
    expect(Math.max(...channels.map(({ index }) => index)), path).toBe(bones.length - 1);
  };
  for (const { path } of AVATAR_MOTIONS) check(path, SKELETON_PATHS.male_skel);
  for (const character of NPC_LOOKS.characters) {
    const skeleton = NPC_LOOKS.skeletons[character?.skeletonIdx ?? 0];
    for (const motion of character?.animations.values() ?? []) check(NPC_LOOKS.animations[motion], skeleton);
  }
  expect(warn).not.toHaveBeenCalled();
});

test('every effect finds its parts', () => {
  const missing: string[] = [];
  const need = (path: string | null) => {
    if (path && !existsSync(join(folder, path))) missing.push(path);
  };
  for (const row of FILE_EFFECT) {
    const path = String(row[EFFECT_FILE.PATH] ?? '');
    if (!path) continue;
    const { particles, animations } = EffectData._parse(open(path));
    for (const { meshPath, animationPath, texturePath } of animations)
      [meshPath, animationPath, texturePath].forEach(need);
    for (const { particlePath } of particles) {
      for (const { texturePath } of ParticleSystemData._parse(open(particlePath), path).emitters) need(texturePath);
    }
  }
  expect(missing).toEqual([]);
});
