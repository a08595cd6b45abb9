/*
 * Writes people, creatures, pets, effects and things into a temporary folder, then reads them back
 * with the game's own loaders. The tests follow the references from tables and lists to files, and
 * hold motions against the skeletons they move. For creatures they also pose the mesh frame by
 * frame and measure its lowest points, to see that it stays on the ground and that its feet keep
 * pace with its speed. All tests read the same folder, which is removed at the end.
 */
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import * as THREE from 'three';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { SkeletonAnimator } from '#src/animators/SkeletonAnimator';
import * as EFFECT_ROWS from '#src/constants/effectRows';
import { MODEL_LIST_PATHS, SKELETON_PATHS } from '#src/datamanagers/dataPaths';
import { MountData } from '#src/gamedata/pets/MountData';
import { EFFECT_FILE, NPC_DATA } from '#src/loaders/columns';
import { EffectData } from '#src/loaders/effects/EffectData';
import { ParticleSystemData } from '#src/loaders/effects/ParticleSystemData';
import { AnimationData } from '#src/loaders/models/AnimationData';
import { Mesh } from '#src/loaders/models/Mesh';
import { ModelList } from '#src/loaders/models/ModelList';
import { SkeletonData } from '#src/loaders/models/SkeletonData';
import { createSkinnedMesh } from '#src/platform/scene/createSkinnedMesh';
import { BinaryReader } from '#src/util/BinaryReader';
import { writeEffects } from './effects/writeEffects';
import { writeNpcs } from './npcs/writeNpcs';
import { writePeople } from './people/writePeople';
import { writePets } from './pets/writePets';
import { FILE_EFFECT } from './tables/effects';
import { ITEM_TABLES } from './tables/items/items';
import { AVATAR_MOTIONS } from './tables/motions';
import { LIST_NPC, NPC_LOOKS } from './tables/npcs/npcs';
import { PET_NPCS } from './tables/npcs/pets';
import { writeThings } from './things/writeThings';

const folder = mkdtempSync(join(tmpdir(), 'art-'));
beforeAll(async () => {
  for (const write of [writePeople, writeNpcs, writePets, writeEffects, writeThings]) await write(folder);
}, 60_000);
afterAll(() => rmSync(folder, { recursive: true }));

/**
 * The copy gives the reader a buffer that begins at the file's first byte; a Node Buffer can be a
 * view into a larger one.
 */
const open = (path: string) => new BinaryReader(new Uint8Array(readFileSync(join(folder, path))).buffer);
const models = (key: keyof typeof MODEL_LIST_PATHS) => ModelList._parse(open(MODEL_LIST_PATHS[key]));

test('every item that can be worn, held or driven has a body, and every body a mesh and a texture', () => {
  // Where a table has two lists, each item needs a model in both. Tables not named here are passed
  // over.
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
      // The key is the table's name, one more character and the number: for LIST_CAP, 8 characters
      // long, the first 9 are cut. A rest that is no number becomes NaN, finds no model and is
      // reported.
      const numbers = strings.map((item) => Number(item.key.slice(file.length + 1)));
      expect(
        numbers.filter((number) => !models(key).models[number]),
        key,
      ).toEqual([]);
    }
  }
  for (const key of Object.keys(MODEL_LIST_PATHS) as (keyof typeof MODEL_LIST_PATHS)[]) {
    const { meshes, materials } = models(key);
    // Parsing is the check here: a mesh that is absent or can't be read throws and fails the test.
    for (const path of meshes) Mesh._parse(open(path), path);
    expect(materials.filter(({ texturePath }) => !existsSync(join(folder, texturePath)))).toEqual([]);
  }
});

test('every motion moves the bones that its skeleton has', () => {
  // The spy only listens, so that a warning from any parse below fails the test at its end.
  const warn = vi.spyOn(console, 'warn');
  const check = (path: string, skeleton: string) => {
    const { bones } = SkeletonData._parse(open(skeleton), skeleton);
    const { channels } = AnimationData._parse(open(path), path);
    // The highest bone a motion names has to be the skeleton's last: with 30 bones, index 29. This
    // catches a motion made for a larger skeleton as well as one made for a smaller. Gaps in
    // between are not noticed.
    expect(Math.max(...channels.map(({ index }) => index)), path).toBe(bones.length - 1);
  };
  for (const { path } of AVATAR_MOTIONS) check(path, SKELETON_PATHS.male_skel);
  for (const character of NPC_LOOKS.characters) {
    // The 0 serves empty rows only, and these have no motions to check.
    const skeleton = NPC_LOOKS.skeletons[character?.skeletonIdx ?? 0];
    for (const motion of character?.animations.values() ?? []) check(NPC_LOOKS.animations[motion], skeleton);
  }
  expect(warn).not.toHaveBeenCalled();
});

/** Where each vertex of a character is, in each frame of the motion in a slot. */
function framesOf(row: number, slot: number): THREE.Vector3[][] {
  const character = NPC_LOOKS.characters[row]!;
  // A slot without a motion looks up index -1, finds nothing and gives no frames, which the
  // callers have to expect.
  const motionPath = NPC_LOOKS.animations[character.animations.get(slot) ?? -1];
  if (!motionPath) return [];
  const list = models('npc_models');
  // Only the first part of the first model is measured.
  const geometry = Mesh._parse(open(list.meshes[list.models[character.models[0]]!.parts[0].meshIdx]), '');
  const root = new THREE.Object3D();
  const skeleton = SkeletonData._parse(open(NPC_LOOKS.skeletons[character.skeletonIdx]), '').create(root);
  const mesh = createSkinnedMesh(geometry, new THREE.Material(), skeleton);
  const animator = new SkeletonAnimator(skeleton, AnimationData._parse(open(motionPath), motionPath));
  animator.reset();
  return Array.from({ length: animator.data.frameCount }, (_, frame) => {
    animator.resetBlendWeights();
    animator._applyChannels(animator.data.channels, frame, frame, 0);
    // Skinning reads the bones' world matrices, so without this the vertices would not follow the
    // pose just set.
    root.updateMatrixWorld(true);
    return Array.from({ length: geometry.attributes.position.count }, (_, i) =>
      mesh.getVertexPosition(i, new THREE.Vector3()),
    );
  });
}

test.each(NPC_LOOKS.characters.flatMap((character, row) => (character ? [[character.name, row] as const] : [])))(
  '%s neither floats, sinks nor slides',
  (name, row) => {
    // Height is z. The point itself is returned, not a copy, which lets indexOf find its vertex
    // number further down.
    const lowest = (points: THREE.Vector3[]) => points.reduce((low, point) => (point.z < low.z ? point : low));
    const [stand, attack, hit, die, run] = [0, 2, 3, 4, 5].map((slot) => framesOf(row, slot));
    for (const [act, frames] of Object.entries({ stand, attack, hit, die, run })) {
      // For a motion without frames the minimum is Infinity, so it passes.
      expect.soft(Math.min(...frames.map((frame) => lowest(frame).z)), act).toBeGreaterThan(-0.07);
    }
    if (die.length > 0) expect.soft(lowest(die.at(-1)!).z, 'dead').toBeLessThan(0.02);
    if (name === 'Lantern Moth') return;

    // The highest of the lowest points: in every standing frame something has to be near the
    // ground, not just in one of them.
    expect.soft(Math.max(...stand.map((frame) => lowest(frame).z)), 'stand').toBeLessThan(0.02);
    // A pet has no pace of its own: it keeps its owner's, in bounds.
    if (run.length === 0 || MountData.flies(row) || row in PET_NPCS) return;
    // What touches the ground goes back as fast as the body goes on; a foot that lands or leaves may differ.
    const speeds = run.flatMap((frame, i) => {
      // The same vertex is looked up in the next frame, and the last frame is followed by the
      // first, as the run repeats. A sole that goes from y 0.10 to 0.15 counts as 0.05 * 30 = 1.5.
      // Frames with nothing below 0.02 are left out.
      const [sole, next] = [lowest(frame), run[(i + 1) % run.length]];
      return sole.z < 0.02 ? [(next[frame.indexOf(sole)].y - sole.y) * 30] : [];
    });
    // The mesh is measured unscaled, so the table's speed is divided by the size: 300 at size 100
    // is a pace of 3.
    const pace = Number(LIST_NPC[row][NPC_DATA.RUN_SPEED]) / Number(LIST_NPC[row][NPC_DATA.SIZE]);
    // The median keeps single landing or leaving feet from deciding. At a pace of 3 it has to lie
    // between 2.55 and 3.45. If no frame touches the ground the result is NaN, which fails too.
    expect(Math.abs(speeds.sort((a, b) => a - b)[speeds.length >> 1] / pace - 1), 'slide').toBeLessThan(0.15);
  },
);

test.each(Object.entries(EFFECT_ROWS))('there is an effect for %s', (_, row) => {
  expect(FILE_EFFECT[row]?.[EFFECT_FILE.PATH]).toBeTruthy();
});

test('every effect finds its parts', () => {
  const missing: string[] = [];
  // An empty path means that the part has none, which is allowed. Missing files are gathered, so
  // that one run names them all.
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
      // The particle file itself is opened here, so its absence throws at once and does not join
      // the list.
      for (const { texturePath } of ParticleSystemData._parse(open(particlePath), path).emitters) need(texturePath);
    }
  }
  expect(missing).toEqual([]);
});
