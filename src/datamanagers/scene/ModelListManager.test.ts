/*
 * Tests how model lists are built into scene objects, with lightmaps, motions, effects and
 * skeletons, against files served from memory. Requests wait until files.deliver() answers them,
 * so a test can look at the state before and after an arrival. Shaders, textures and effects are
 * replaced by small fakes on globalThis before each test, and console warnings are collected. Most
 * tests go through managerOf, which loads a list and hands back its manager, and then swap the
 * served files or deliver again to play out late and failed loads.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { encodeMesh } from '#sampleworld/formats/models/encodeMesh';
import { encodeModelList, PLAIN_MATERIAL } from '#sampleworld/formats/models/encodeModelList';
import { encodeMotion } from '#sampleworld/formats/models/encodeMotion';
import { encodeLightmap } from '#sampleworld/formats/zones/encodeLightmap';
import { mapObject } from '#sampleworld/formats/zones/mapObject';
import { config } from '../../config';
import '../../helpers/sky/WorldEnv';
import type { Model, ModelEffect, ModelMaterial, ModelPart } from '../../loaders/models/ModelList';
import { serveFiles } from '../../loaders/testing/serveFiles';
import { insistAnew } from '../../loaders/transfer/insist';
import { _loadChunkObjectGroup } from '../../maps/chunk/placeObjects';
import { AnimationHandler } from '../../platform/scene/AnimationHandler';
import { Scenery } from '../../platform/scene/Scenery';
import { LightmapManager } from './LightmapManager';
import { ModelListManager } from './ModelListManager';

/**
 * Its least x is 0, which the bounds check further down counts on. The one uv set has two numbers
 * for each of the three vertices.
 */
const TRIANGLE = { vertices: [0, 0, 0, 1, 0, 0, 0, 1, 0], faces: [0, 1, 2], uv: [new Array(6).fill(0)] };
/**
 * Four bone indices and four weights for each vertex. All name bone 0, and the quarters add up to
 * 1, so the mesh follows that bone fully.
 */
const SKIN = { skinIndices: new Array(12).fill(0), skinWeights: new Array(12).fill(0.25) };
/**
 * Neither frame is at x 0, so a part still standing at 0 has not been moved by this motion.
 */
const SLIDE = {
  fps: 10,
  frameCount: 2,
  channels: [{ type: 2, index: 0, frames: [new THREE.Vector3(5, 0, 0), new THREE.Vector3(7, 0, 0)] }],
};

/**
 * The settings are chosen so that the surface checks can see them carried over to the built
 * material, or overridden by a shader.
 */
const material = (change: Partial<ModelMaterial> = {}): ModelMaterial => ({
  ...PLAIN_MATERIAL,
  texturePath: 'WALL.DDS',
  alphaEnabled: true,
  twoSided: true,
  alphaTestEnabled: true,
  depthWriteEnabled: false,
  alpha: 0.5,
  ...change,
});
/**
 * A parent in the extra fields counts from 1: parent 1 is the first part, and 0 in an effect means
 * the root.
 */
const part = (meshIdx: number, more: Partial<ModelPart> = {}): ModelPart => ({ meshIdx, materialIdx: 0, ...more });
const at = (x: number) => ({ position: new THREE.Vector3(x, 0, 0) });

/**
 * What the fake EffectManager was asked for, in order. An effect reaches its caller only when the
 * test calls arrive.
 */
const effects: { path: string; arrive: () => void; rootObj: THREE.Object3D; isPlaying: boolean }[] = [];
let files: ReturnType<typeof serveFiles>;
let warnings: string[];

beforeEach(() => {
  warnings = [];
  vi.spyOn(console, 'warn').mockImplementation((...words) => warnings.push(words.join(' ')));
  const shader = new THREE.ShaderMaterial();
  // The clone bears the name that was asked for, so a test can tell from material.name which
  // shader was picked.
  globalThis.ShaderManager = { get: (name: string) => Object.assign(shader.clone(), { name }) } as never;
  const textures = new Map<string, THREE.Texture>();
  // One path gives the same texture object each time, which lets the tests compare textures by
  // identity.
  globalThis.TextureManager = {
    load: (path: string) => textures.get(path) ?? textures.set(path, new THREE.Texture()).get(path),
  } as never;
  globalThis.EffectManager = {
    ...globalThis.EffectManager,
    loadEffect(path, callback) {
      const effect = { path, rootObj: new THREE.Object3D(), rootObj2: new THREE.Object3D(), isPlaying: false };
      const play = () => {
        effect.isPlaying = true;
      };
      effects.push(Object.assign(effect, { play, stop() {}, arrive: () => callback(effect as never) }));
    },
  };
});
// The effects array and config outlive a test, so leftovers would change the next one.
afterEach(() => {
  effects.length = 0;
  delete config.lmonly;
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** Loads a list of these models; its meshes are a triangle, a skinned one, and one that is missing. */
function managerOf(
  models: (Partial<Model> | null)[],
  materials = [material()],
  more: Record<string, Uint8Array> = {},
): ModelListManager {
  let manager: ModelListManager | undefined;
  files = serveFiles({
    ...more,
    'LIST.QSC': encodeModelList({
      meshes: ['A.QMS', 'SKIN.QMS', 'GONE.QMS'],
      materials,
      effects: ['FIRE.EFT', 'nothing', 'SMOKE.EFT'],
      models: models.map((model) => model && { parts: [part(0)], effects: [], ...model }),
    }),
    'A.QMS': encodeMesh(TRIANGLE),
    'SKIN.QMS': encodeMesh({ ...TRIANGLE, ...SKIN }),
    'SLIDE.QMO': encodeMotion(SLIDE),
    'LATE.QMO': encodeMotion(SLIDE),
  });
  ModelListManager.load('LIST.QSC', (loaded) => (manager = loaded));
  // This answers the request for the list alone. Meshes are asked for when a model is created or
  // _createMesh is called, so a test may still replace the served files.
  files.deliver();
  return manager!;
}

test('a model appears whole, its parts under each other, and its meshes are fetched once', () => {
  const parts = [part(0, at(1)), part(0, { ...at(2), parent: 1, collisionMode: 4 }), part(0, { ...at(3), parent: 2 })];
  const manager = managerOf([{ parts }]);
  const done = vi.fn();
  const root = manager.createForStatic(0, null, 0, done);
  // Until the mesh is there the root is hidden and empty, and the callback has not run.
  expect([root.visible, root.children.length, done.mock.calls.length]).toEqual([false, 0, 0]);
  files.deliver();
  expect([root.visible, done.mock.calls.length]).toEqual([true, 1]);
  const [first] = root.children;
  const [second] = first.children;
  root.updateMatrixWorld();
  expect(second.collisionMode).toBe(4);
  // The offsets add up along the chain of parents: 1 + 2 + 3 = 6.
  expect(second.children[0].getWorldPosition(new THREE.Vector3()).x).toBe(6);

  // With everything there, the next one is complete before the call returns.
  const next = manager.createForStatic(0, null, 0, done);
  expect([next.visible, done.mock.calls.length]).toEqual([true, 2]);
  expect((next.children[0] as THREE.Mesh).geometry).toBe((first as THREE.Mesh).geometry);
  expect(files.asked.filter((path) => path === 'A.QMS')).toHaveLength(1);
});

test('what is missing leaves the rest whole and nobody waiting', () => {
  // In turn: a mesh whose file isn't served, a child of that part, a part that names itself as
  // parent, a mesh index past the list and a material index past the list.
  const parts = [
    part(2, at(1)),
    part(0, { ...at(2), parent: 1 }),
    part(0, { parent: 3 }),
    part(9),
    part(0, { materialIdx: 9 }),
  ];
  const manager = managerOf([{ parts }, null]);
  const done = vi.fn();
  const root = manager.createForStatic(0, null, 0, done);
  files.deliver();
  expect(done).toHaveBeenCalledOnce();
  const [empty] = root.children;
  // The part without a mesh leaves an empty object, so its child keeps a place to hang on. That
  // child is the only one of the five not directly under the root, which leaves 4.
  expect([empty.type, empty.children[0].type, root.children.length]).toEqual(['Object3D', 'Mesh', 4]);

  warnings.length = 0;
  // Index 1 is a null entry and index 2 lies past the end. Both still call back, or whoever counts
  // finished objects would wait forever; with the first call that makes 3.
  for (const index of [1, 2]) expect(manager.createForStatic(index, null, 0, done).visible).toBe(false);
  expect(done).toHaveBeenCalledTimes(3);
  expect(warnings).toEqual([1, 2].map((i) => `[ModelListManager] createForStatic: no model at index ${i}, skipping`));
});

test('what the host failed to send comes later, into the houses that stand without it', () => {
  vi.useFakeTimers();
  const manager = managerOf([{ parts: [part(0, { ...at(5), collisionMode: 4 })] }]);
  // The list has been read by now, so only the mesh and the light meet the 503. The light manager
  // is still handed over, since its file may yet come.
  files = serveFiles({ 'A.QMS': 503, 'L.LIT': 503 });
  let light: LightmapManager | null = null;
  LightmapManager.load('L.LIT', (loaded) => (light = loaded));
  files.deliver();
  const chunk = { rootObj: new Scenery(), movers: [], world: { objects: [], colObjects: [] } };
  const place = mapObject(0, new THREE.Matrix4().setPosition(10, 0, 0));
  _loadChunkObjectGroup(chunk as never, 'CNST', [place], manager, light, () => {});
  files.deliver();
  const [early] = chunk.rootObj.children;
  // The house is shown without its mesh, and its bounds are empty as there is no geometry to
  // measure yet.
  expect([early.visible, early.__stillIn?.isEmpty()]).toEqual([true, true]);

  const cell = { name: '', filePath: '', pixelsPerObject: 64, lightmapIndex: 0, objectsPerRow: 1, objectIndex: 0 };
  const lit = encodeLightmap({ objects: new Map([[0, { parts: new Map([[0, cell]]) }]]), textures: ['L.DDS'] });
  files = serveFiles({ 'A.QMS': encodeMesh(TRIANGLE), 'L.LIT': lit });
  // The retries wait on timers, so these must run first to make the new requests, which the next
  // deliver then answers.
  vi.runAllTimers();
  files.deliver();
  const late = early.children[0].children[0] as THREE.Mesh<THREE.BufferGeometry, THREE.Material>;
  // The late mesh hangs below the object that kept its place, with baked light and its collision
  // mode. The bounds now start at 10 for the house + 5 for the part + 0 for the triangle = 15.
  expect([late.material.name, late.collisionMode, early.__stillIn?.min.x]).toEqual(['staticobj', 4, 15]);
  expect(manager.createForStatic(0).children[0].type).toBe('Mesh');
});

test('a land that was left asks for nothing any more', () => {
  vi.useFakeTimers();
  const manager = managerOf([{}]);
  files = serveFiles({ 'A.QMS': 0 });
  manager.createForStatic(0);
  // Each round fails the open request and then runs the pause before the next, until no timer is
  // left: six requests in all.
  for (files.deliver(); vi.getTimerCount() > 0; files.deliver()) vi.runAllTimers();
  const tries = files.asked.length;
  manager.dispose();
  // Without the dispose before it, this call could set the mesh loading again; the count must stay
  // at 6.
  insistAnew();
  expect([tries, files.asked.length]).toEqual([6, 6]);
});

test('motions and effects that come after the map has gone never start', () => {
  const effect = (effectIdx: number, parent: number, x: number): ModelEffect => ({
    effectIdx,
    parent,
    type: 0,
    ...at(x),
  });
  const model = {
    parts: [part(0, { animPath: 'SLIDE.QMO' }), part(0, { parent: 1, animPath: 'LATE.QMO' })],
    effects: [effect(0, 0, 3), effect(2, 2, 4), effect(1, 0, 0), effect(3, 0, 0)],
  };
  const manager = managerOf([model]);
  // Fetches the mesh ahead, so that createForStatic builds at once and only motions and effects
  // are still on their way.
  manager._createMesh(0, () => {});
  files.deliver();
  const root = manager.createForStatic(0);
  const [moving] = root.children;
  expect(moving.__tbAnimated).toBe(true);
  expect(warnings).toEqual(['Warning, model effect had invalid effectIdx 3']);
  expect(effects.map(({ path }) => path)).toEqual(['FIRE.EFT', 'SMOKE.EFT']);
  effects[0].arrive();
  // From here on the root counts as gone. The first effect came before and plays; the second and
  // both motions come after.
  root.__released = true;
  effects[1].arrive();
  files.deliver();
  AnimationHandler.update(0.01);
  expect(effects.map(({ isPlaying }) => isPlaying)).toEqual([true, false]);
  expect(effects.map(({ rootObj }) => [rootObj.position.x, rootObj.parent])).toEqual([
    [3, root],
    [4, moving.children[0]],
  ]);
  // Late arrivals are still attached and listed on the root, two animators and two effects, but
  // the part stays at 0 because its motion never started.
  expect([moving.position.x, root.__animators?.length, root.__effects?.length]).toEqual([0, 2, 2]);
});

test('baked light: each part its own cell, the hour for all but lamps, and plain light for what has none', () => {
  // The path mixes case and both kinds of slash on purpose, and must still be recognized as a
  // tree.
  const tree = material({ texturePath: '3DData\\Rerivu/TREE\\rerivutree01.dds', alphaTestEnabled: false });
  const solid = material({ alphaEnabled: false, twoSided: false, glowType: 1 });
  const model = { parts: [part(0), part(0, { materialIdx: 1 }), part(0, { materialIdx: 2 }), part(0), part(0)] };
  const cell = { name: '', filePath: '', pixelsPerObject: 64 };
  const parts = new Map([
    [0, { ...cell, lightmapIndex: 0, objectsPerRow: 4, objectIndex: 6 }],
    [1, { ...cell, lightmapIndex: 0, objectsPerRow: 1, objectIndex: 0 }],
    [2, { ...cell, lightmapIndex: 0, objectsPerRow: 2, objectIndex: 3 }],
    // Names no texture of the file.
    [3, { ...cell, lightmapIndex: 5, objectsPerRow: 1, objectIndex: 0 }],
    // Has no cells.
    [4, { ...cell, lightmapIndex: 0, objectsPerRow: 0, objectIndex: 0 }],
  ]);
  const light = encodeLightmap({ objects: new Map([[7, { parts }]]), textures: ['L.DDS'] });
  const manager = managerOf([model], [material(), tree, solid], { 'MAP/LIGHT.LIT': light });
  const lights: (LightmapManager | null)[] = [];
  for (const path of ['MAP/LIGHT.LIT', 'NONE.LIT']) LightmapManager.load(path, (loaded) => lights.push(loaded));
  manager._createMesh(0, () => {});
  files.deliver();
  expect([lights[1], warnings]).toEqual([
    null,
    ['[LightmapManager] failed to load NONE.LIT (status 404), rendering unlit'],
  ]);

  // The mesh is already there, so the children can be read as soon as the call returns.
  const build = (lmIdx: number) => {
    const root = manager.createForStatic(0, lights[0], lmIdx);
    return root.children.map((child) => (child as THREE.Mesh).material as THREE.ShaderMaterial);
  };

  const [lit, browning, opaque, plain, cellless] = build(7);
  expect([lit.name, browning.name, opaque.name, plain.type]).toEqual([
    'staticobj',
    'staticobj_tree',
    'staticobj',
    'MeshLambertMaterial',
  ]);
  // Cell 6 in rows of 4 is column 2, row 1, so the offset is 2/4 and 1/4, and the scale is 1/4
  // both ways.
  expect(lit.uniforms.vLmOffset.value.toArray()).toEqual([0.5, 0.25]);
  expect(lit.uniforms.vLmScale.value.toArray()).toEqual([0.25, 0.25]);
  expect(lit.uniforms.texture2.value).toBe(opaque.uniforms.texture2.value);
  // It must be the very same uniform object, so that one change of the tint reaches every such
  // material without visiting it.
  expect(lit.uniforms.worldTint).toBe(WorldEnv.worldTintUniform);
  WorldEnv.worldTintUniform.value.setRGB(0.3, 0.3, 0.6);
  // The material with glowType 1 has a white tint of its own, which the change above leaves alone.
  expect(opaque.uniforms.worldTint.value.toArray()).toEqual([1, 1, 1]);
  expect(browning.uniforms.autumn).toBe(WorldEnv.autumnTreeUniform);
  const surface = ({ transparent, side, alphaTest, opacity, depthWrite }: THREE.Material) => [
    transparent,
    side === THREE.DoubleSide,
    alphaTest,
    opacity,
    depthWrite,
  ];
  expect([lit, browning, opaque, plain].map(surface)).toEqual([
    [true, true, 0.5, 0.5, false],
    [true, true, 0, 0.5, false],
    [false, false, 0, 0.5, false],
    [true, true, 128 / 255, 0.5, false],
  ]);
  // An object that the file doesn't list and a part without cells end with the same shared
  // material as the part whose texture is missing.
  for (const unlit of [build(8)[0], cellless]) expect(unlit).toBe(plain);
  config.lmonly = true;
  const [only] = build(7);
  expect([only.name, ...surface(only)]).toEqual(['staticobj_lmonly', false, true, 0, 0.5, false]);
  // With lmonly set, the light takes the slot texture1 instead of texture2.
  expect(only.uniforms.texture1.value).toBe(lit.uniforms.texture2.value);
});

test('parts of a skinned model ride on its skeleton, with weights or without', () => {
  const parts = [part(1), part(0), part(0, { boneIndex: 1 }), part(0, { boneIndex: 9 }), part(2)];
  const manager = managerOf([{ parts }]);
  const bones = [new THREE.Bone(), new THREE.Bone()];
  bones[0].add(bones[1]);
  bones[0].position.set(0, 0, 1);
  bones[0].updateMatrixWorld();
  // The skeleton takes its rest pose from the bones as they stand now, with bone 0 at z 1, so the
  // move to 4 must come after.
  const skeleton = new THREE.Skeleton(bones);
  // In another pose by now.
  bones[0].position.set(0, 0, 4);
  const body = new THREE.Object3D();
  body.add(bones[0]);
  manager.createForSkinned(0, skeleton, body);
  // There is no model 5; the call must neither throw nor add anything.
  manager.createForSkinned(5, skeleton, body);
  files.deliver();
  body.updateMatrixWorld();
  const [, skinned, loose] = body.children as THREE.SkinnedMesh[];
  const [held, byRest] = [bones[1].children[0], bones[0].children[1]];
  expect([skinned.isSkinnedMesh, loose.isSkinnedMesh, body.children.length]).toEqual([true, undefined, 3]);
  // Skinning counts from the rest pose: 4 - 1 = 3. The unweighted part on bone 0 gets the same
  // offset and lands at 3 too, while the part with boneIndex 1 sits at its bone's own place, 4.
  expect(skinned.applyBoneTransform(0, new THREE.Vector3()).z).toBe(3);
  expect(byRest.getWorldPosition(new THREE.Vector3()).z).toBe(3);
  expect(held.getWorldPosition(new THREE.Vector3()).z).toBe(4);
  expect((held as THREE.Mesh).material).toBe(loose.material);
  // Weighted and unweighted meshes must not share a material, though they use the same entry of
  // the list.
  expect(loose.material).not.toBe(skinned.material);
});
