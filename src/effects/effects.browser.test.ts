/*
 * Draws single particle emitters and effect meshes with a real WebGL renderer and compares the
 * colour that comes out with one worked out by hand. The setup stubs the globals that the effect
 * code reads, waits for the shaders and makes one renderer of a single pixel, which the tests
 * share. Each case then stubs its own one-colour texture, builds a part, reads the pixel through
 * `look` and disposes of the part.
 */
import * as THREE from 'three';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { encodeMesh } from '#sampleworld/formats/models/encodeMesh';
import '../datamanagers/missing/NeededLoads';
import '../datamanagers/scene/ShaderManager';
import { QQ_BLEND_OP } from '../loaders/effects/convertQadexBlendOp';
import { QQ_BLEND } from '../loaders/effects/convertQadexBlendType';
import type { EffectAnimation } from '../loaders/effects/EffectData';
import { EVENT_TYPE } from '../loaders/effects/ParticleSystemData';
import { RangeColor4 } from '../loaders/effects/ranges';
import { serveFiles } from '../loaders/testing/serveFiles';
import { createWebGLRenderer, type SceneRenderer } from '../platform/scene/SceneRenderer';
import { Color4 } from '../types/Color4';
import './EffectManager';
import { emitterRecord, event, meshEntry, stubEffectServices } from './testing/effectFiles';

const SHADERS = import.meta.glob<string>('../shaders/part*', { eager: true, query: '?raw', import: 'default' });

let drawer: THREE.WebGLRenderer & SceneRenderer;

beforeAll(async () => {
  // Taken before the services are stubbed and put back after, so the real one is used whatever the
  // stubs set.
  const { ShaderManager } = globalThis;
  stubEffectServices();
  vi.stubGlobal('ShaderManager', ShaderManager);
  // Answers from the bundled sources, whose keys are relative to this folder: `shaders/x` is
  // looked up as `../shaders/x`.
  vi.stubGlobal('fetch', async (path: string) => new Response(SHADERS[`../${path}`] ?? ''));
  // Imported here because a static import would run before the stubs above are in place.
  await import('../render/shaderMaterials');
  await new Promise<void>((ready) => ShaderManager.init(ready));
  drawer = createWebGLRenderer({});
  vi.stubGlobal('renderer', drawer);
  drawer.setSize(1, 1, false);
  // A blue of 0.4 is 102 of 255, the value that shows wherever nothing is drawn.
  drawer.setClearColor(new THREE.Color(0, 0, 0.4), 1);
});

afterAll(() => {
  drawer.dispose();
  // Gives the context back at once, as browsers allow only a limited number of live ones.
  drawer.forceContextLoss();
  vi.unstubAllGlobals();
});

/** A texture of one colour, whose opacity is told. */
function textureOf(opacity: number): THREE.Texture {
  const texture = new THREE.DataTexture(new Uint8Array([250, 150, 50, opacity]), 1, 1);
  // Without this three.js would not upload the pixel.
  texture.needsUpdate = true;
  return texture;
}

/** What the middle of the picture shows, over a dark blue. */
function look(node: THREE.Object3D): number[] {
  const world = new THREE.Scene().add(node);
  // The near plane lies behind the camera, so things on either side of z = 0 are drawn.
  drawer.render(world, new THREE.OrthographicCamera(-1, 1, 1, -1, -9, 9));
  const pixel = new Uint8Array(4);
  const gl = drawer.getContext();
  // Must follow the render in the same task: a drawing buffer that is not preserved may be emptied
  // once the browser has shown it.
  gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
  expect(pixel[3], 'the page behind the canvas stays covered').toBe(255);
  return Array.from(pixel.subarray(0, 3));
}

const { ONE, SRC_ALPHA, INV_SRC_ALPHA, ZERO } = QQ_BLEND;

// The texture is 250, 150, 50 at half opacity, over a blue of 102. Fire gives a blue of 25 + 102 =
// 127, smoke 25 + 51 = 76. The shadow subtracts the full colour, 102 - 50 = 52, and red and green
// stop at 0. The brighter one is picked per channel, so blue stays 102.
test.for([
  { what: 'fire adds its light', src: SRC_ALPHA, dst: ONE, op: QQ_BLEND_OP.ADD, shows: [125, 75, 127] },
  {
    what: 'smoke covers what is behind it',
    src: SRC_ALPHA,
    dst: INV_SRC_ALPHA,
    op: QQ_BLEND_OP.ADD,
    shows: [125, 75, 76],
  },
  { what: 'a shadow takes light away', src: ONE, dst: ONE, op: QQ_BLEND_OP.REV_SUBTRACT, shows: [0, 0, 52] },
  { what: 'the brighter one wins', src: ONE, dst: ONE, op: QQ_BLEND_OP.MAX, shows: [250, 150, 102] },
  { what: 'it hides everything', src: ONE, dst: ZERO, op: QQ_BLEND_OP.ADD, shows: [250, 150, 50] },
])('particles blend: $what', ({ src, dst, op, shows }) => {
  vi.stubGlobal('TextureManager', { load: () => textureOf(255) });
  const half = new Color4(1, 1, 1, 0.5);
  // Both ends of the range are the same, so the colour does not vary.
  const events = [event(EVENT_TYPE.COLOR, 0, { color: new RangeColor4(half, half) })];
  const emitter = EffectManager._createEmitter(emitterRecord({ blendSrc: src, blendDst: dst, blendOp: op, events }));
  emitter.update(1.1);
  const off = look(emitter.rootObj).map((value, i) => Math.abs(value - shows[i]));
  // Half an opacity has no exact byte, so rounding may shift a channel by one.
  expect(Math.max(...off), `${off}`).toBeLessThanOrEqual(1);
  emitter.dispose();
});

// The last two cases share an opacity of 100: the alpha test drops the pixel and the blue shows,
// unless opacity is off, when the full colour does.
test.for<{ what: string; opacity: number; changes: Partial<EffectAnimation>; shows: number[] }>([
  { what: 'is opaque without an opacity of its own', opacity: 255, changes: { blendDst: ZERO }, shows: [250, 150, 50] },
  { what: 'has holes where it is thin', opacity: 100, changes: { alphaTestEnabled: true }, shows: [0, 0, 102] },
  {
    what: 'has none if opacity is off',
    opacity: 100,
    changes: { alphaTestEnabled: true, alphaEnabled: false, blendSrc: ONE, blendDst: ZERO },
    shows: [250, 150, 50],
  },
])('a mesh $what', async ({ opacity, changes, shows }) => {
  vi.stubGlobal('TextureManager', { load: () => textureOf(opacity) });
  // Large enough to cover the whole view, which runs from -1 to 1.
  const corners = [-3, -3, 0, 3, -3, 0, 0, 5, 0];
  const files = serveFiles({ 'A.QMS': encodeMesh({ vertices: corners, faces: [0, 1, 2], uv: [[0, 0, 1, 0, 0, 1]] }) });
  const loaded = new Promise<void>((done) => {
    const part = EffectManager._createMeshAnimation(meshEntry('A.QMS', changes), () => {
      expect(look(part.rootObj)).toEqual(shows);
      part.dispose();
      done();
    });
  });
  // Comes after the part is made, since the callback reads `part` and would throw if it ran before
  // that was assigned.
  files.deliver();
  await loaded;
  // The renderer outlives the cases, so geometries that were not freed would add up here.
  expect(drawer.info.memory.geometries).toBeLessThanOrEqual(1);
});
