/*
 * Draws each shader material onto a single pixel in a real WebGL context and compares the colour
 * with one worked out by hand. The shader sources are bundled as text and handed out through a
 * stubbed fetch, which also records what was asked for. Every case shares the one renderer made in
 * beforeAll, and the last test counts the fetches that setup caused.
 */
import * as THREE from 'three';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { createWebGLRenderer, type SceneRenderer } from '../../platform/scene/SceneRenderer';
import '../missing/NeededLoads';
import './ShaderManager';

/**
 * Keyed by path relative to this folder, which is why the stub puts ../../ before the path it is
 * asked for.
 */
const FILES = import.meta.glob<string>('../../shaders/*', { eager: true, query: '?raw', import: 'default' });
const fetched: string[] = [];

let renderer: THREE.WebGLRenderer & SceneRenderer;

beforeAll(async () => {
  vi.stubGlobal('fetch', async (path: string) => {
    fetched.push(path);
    return new Response(FILES[`../../${path}`]);
  });
  // Imported only now, so that whatever it fetches meets the stub; a static import would run
  // before it.
  await import('../../render/shaderMaterials');
  // No material can be had until init has called back.
  expect(ShaderManager.get('water')).toBeUndefined();
  await new Promise<void>((ready) => ShaderManager.init(ready));
  renderer = createWebGLRenderer({});
  renderer.setSize(1, 1, false);
  // Opaque blue lies behind every case, so a hole reads as 0, 0, 255 and a half-clear colour keeps
  // about half of the blue.
  renderer.setClearColor(0x0000ff, 1);
});

afterAll(() => {
  // Gives the context back at once, as a browser allows only a limited number of them.
  renderer.dispose();
  renderer.forceContextLoss();
  vi.unstubAllGlobals();
});

/** A texture of one row, opaque unless a colour has a fourth number. */
function row(...colours: [number, number, number, number?][]): { value: THREE.Texture } {
  const pixels = new Uint8Array(colours.flatMap(([r, g, b, a = 255]) => [r, g, b, a]));
  const texture = new THREE.DataTexture(pixels, colours.length, 1);
  // Without this three.js would not upload the pixels. A DataTexture filters to the nearest texel
  // by default, so neighbouring colours don't mix.
  texture.needsUpdate = true;
  return { value: texture };
}

const ORANGE = row([200, 100, 40]);
/**
 * A dark and a bright texel: a shader that ignored the cell's offset and scale would not land on
 * the bright one as expected.
 */
const LIT = row([64, 64, 64], [255, 128, 64]);
const WHITE = { value: new THREE.Color(1, 1, 1) };
const HALF = { value: new THREE.Color(1, 0.5, 1) };
/**
 * Has no image data at all, like a texture that is still loading.
 */
const EMPTY = { value: new THREE.CompressedTexture([], 0, 0) };
const RIGHT_HALF = { value: new THREE.Vector2(0.5, 0) };
const SCALE = { value: new THREE.Vector2(0.5, 1) };
/**
 * Picks the right half: the middle of the plane, u 0.5, becomes 0.5 * 0.5 + 0.5 = 0.75, inside the
 * second texel of LIT.
 */
const tile = { vLmOffset: RIGHT_HALF, vLmScale: SCALE, worldTint: WHITE };
/**
 * Its alpha, 100 / 255 or about 0.39, falls below the alpha test of 0.5 and is cut away.
 */
const THIN = row([200, 100, 40, 100]);

interface Case {
  name: string;
  what: string;
  uniforms: Record<string, THREE.IUniform>;
  settings?: THREE.MaterialParameters;
  /** What one pixel shows over blue. */
  shows: [number, number, number];
}

// Baked light counts double, so 128 leaves a colour as it is. In the first case the second
// ground's alpha of 128 mixes orange to about 100, 150, 40; the light 64, 128, 255 makes that 50,
// 150, 80, and the tint halves green to 75. The skydome at ratio 0.25 gives 200 * 0.75 = 150 for
// red, 100 * 0.75 * 0.5 = 37.5 for green and 30 + 50 = 80 for blue.
test.for<Case>([
  {
    name: 'terrain',
    what: 'lays the second ground over the first, under the baked light and the tint',
    uniforms: { texture1: ORANGE, texture2: row([0, 200, 40, 128]), texture3: row([64, 128, 255]), worldTint: HALF },
    shows: [50, 75, 80],
  },
  {
    name: 'terrain',
    what: 'keeps its colours while the lightmap and the second ground are on their way',
    uniforms: { texture1: ORANGE, texture2: EMPTY, texture3: EMPTY, worldTint: WHITE },
    shows: [200, 100, 40],
  },
  {
    name: 'terrain',
    what: 'is lit by a lightmap whose fourth channel says nothing',
    uniforms: { texture1: ORANGE, texture2: EMPTY, texture3: row([0, 0, 0, 0], [64, 128, 64, 0]), worldTint: WHITE },
    shows: [100, 100, 20],
  },
  {
    name: 'terrain_lmonly',
    what: 'shows the baked light',
    uniforms: { texture3: row([64, 128, 255]), worldTint: WHITE },
    shows: [64, 128, 255],
  },
  {
    name: 'staticobj',
    what: 'is lit by its own cell of the lightmap',
    uniforms: { texture1: ORANGE, texture2: LIT, ...tile },
    shows: [255, 100, 20],
  },
  {
    name: 'staticobj',
    what: 'is plain, not black, while its texture is on its way',
    uniforms: { texture1: EMPTY, texture2: EMPTY, ...tile },
    shows: [128, 128, 128],
  },
  {
    name: 'staticobj',
    what: 'is black where its opaque texture is empty',
    uniforms: { texture1: row([9, 9, 9], [0, 0, 0, 0]), texture2: EMPTY, ...tile },
    shows: [0, 0, 0],
  },
  {
    name: 'staticobj',
    what: 'lets the background through by its opacity',
    uniforms: { texture1: ORANGE, texture2: EMPTY, ...tile },
    settings: { transparent: true, opacity: 0.5 },
    shows: [100, 50, 148],
  },
  {
    name: 'staticobj',
    what: 'has holes where its texture is thin',
    uniforms: { texture1: THIN, texture2: EMPTY, ...tile },
    settings: { alphaTest: 0.5 },
    shows: [0, 0, 255],
  },
  {
    name: 'staticobj_tree',
    what: 'is green in summer',
    uniforms: { texture1: row([40, 160, 40]), texture2: EMPTY, autumn: { value: 0 }, ...tile },
    shows: [40, 160, 40],
  },
  {
    name: 'staticobj_tree',
    what: 'is brown in autumn',
    uniforms: { texture1: row([40, 160, 40]), texture2: EMPTY, autumn: { value: 1 }, ...tile },
    shows: [166, 94, 39],
  },
  {
    name: 'staticobj_lmonly',
    what: 'shows its cell of the baked light',
    uniforms: { texture1: LIT, ...tile },
    shows: [255, 128, 64],
  },
  {
    name: 'water',
    what: 'adds its colour as far as it is opaque',
    uniforms: { texture1: row([200, 100, 40, 128]), worldTint: HALF },
    settings: { blending: THREE.AdditiveBlending },
    shows: [100, 25, 255],
  },
  {
    name: 'skydome',
    what: 'fades from day to night',
    uniforms: { texture1: ORANGE, texture2: row([0, 0, 200]), blendRatio: { value: 0.25 }, skyTint: HALF },
    shows: [150, 38, 80],
  },
  {
    name: 'particle',
    what: 'shows one cell of its sheet in its own colour',
    uniforms: { texture1: LIT, uvScale: SCALE, uvOffset: RIGHT_HALF, vColor: HALF, vAlpha: { value: 0.5 } },
    shows: [128, 32, 160],
  },
  {
    name: 'particlebatch',
    what: 'takes the colour from its corners',
    uniforms: { texture1: ORANGE },
    shows: [50, 50, 138],
  },
  {
    name: 'partmesh',
    what: 'is seen without an opacity of its own',
    uniforms: { texture1: ORANGE },
    settings: { transparent: true },
    shows: [200, 100, 40],
  },
  {
    name: 'partmesh',
    what: 'has holes where its texture is thin',
    uniforms: { texture1: THIN },
    settings: { alphaTest: 0.5 },
    shows: [0, 0, 255],
  },
])('$name $what', ({ name, uniforms, settings, shows }) => {
  // three.js reports a shader that fails to compile or link through console.error and does not
  // throw, so the spy is what catches it.
  const complaint = vi.spyOn(console, 'error');
  // Cloned because the manager's material is shared; the case's uniforms would otherwise stay on
  // it for the next one.
  const material = ShaderManager.get(name)!.clone();
  // Replaces the whole set, so a case has to list each uniform its shader needs.
  material.uniforms = uniforms;
  material.setValues(settings ?? {});

  // Fills the camera's view from -1 to 1, so the only pixel sees the middle of the plane, at uv
  // 0.5, 0.5.
  const geometry = new THREE.PlaneGeometry(2, 2);
  // The further sets repeat the first, so a shader samples the same spot whichever it reads.
  for (const set of ['uv2', 'uv3']) geometry.setAttribute(set, geometry.getAttribute('uv'));
  // The same at all four corners, so interpolation changes nothing. For particlebatch, red becomes
  // 200 * 0.5 * 0.5 = 50 over the blue.
  const corner = [0.5, 1, 0.5, 0.5];
  const corners = new Float32Array([...corner, ...corner, ...corner, ...corner]);
  geometry.setAttribute('pcolor', new THREE.BufferAttribute(corners, 4));
  const scene = new THREE.Scene().add(new THREE.Mesh(geometry, material));
  renderer.render(scene, new THREE.OrthographicCamera(-1, 1, 1, -1, -1, 1));

  const gl = renderer.getContext();
  const pixel = new Uint8Array(4);
  // Read in the same task as the render, since a browser may clear the drawing buffer once it has
  // shown it.
  gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
  expect(complaint).not.toHaveBeenCalled();
  // Only red, green and blue are compared, as a case names no alpha.
  const off = shows.map((value, channel) => Math.abs(value - pixel[channel]));
  // One step of leeway allows for rounding, as with the 37.5 that a case gives as 38.
  expect(Math.max(...off), `[${pixel}]`).toBeLessThanOrEqual(1);
});

test('each file is fetched once, and each material has a fragment program of its own', () => {
  expect(fetched).toHaveLength(Object.keys(FILES).length);
  // The fixed number makes a shader file that is added or dropped show up here.
  expect(fetched).toHaveLength(17);
  const texts = [...ShaderManager.materials.values()].map((material) => material.fragmentShader);
  // The set folds equal texts into one, and ten is also the number of different names drawn above.
  expect(new Set(texts).size).toBe(10);
});
