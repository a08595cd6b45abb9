/*
 * Asks `classify` and `findUnported` about bare three.js nodes, without a device, and expects a
 * program's label or a worded reason. The last two tests search the source tree instead: they
 * share one list of paths under `src`, read relative to the working directory, and compare what
 * the sources name with what can be drawn.
 */
import { readdirSync, readFileSync } from 'node:fs';
import * as THREE from 'three';
import { expect, test, vi } from 'vitest';
import { classify, findUnported } from './classify';
import { PROGRAMS } from './programs/Programs';

// The lookup finds nothing here, so a ShaderMaterial is known by its uniforms alone; without the
// global, `classify` would throw.
vi.stubGlobal('ShaderManager', { get: () => undefined });

const shader = (...names: string[]) =>
  new THREE.ShaderMaterial({ uniforms: Object.fromEntries(names.map((name) => [name, { value: null }])) });
const mesh = (material: THREE.Material) => new THREE.Mesh(undefined, material);

// For `eggTint` the uniforms must be `tint` and nothing else, and `eggColumn` needs `clock` too:
// `tint` with `alpha` fits neither and is refused.
test.for([
  [mesh(new THREE.MeshPhongMaterial()), 'lambert'],
  [mesh(shader('tint')), 'eggTint'],
  [mesh(shader('tint', 'alpha', 'clock')), 'eggColumn'],
  [mesh(shader('baseTex', 'mrTex', 'c1', 'c2', 'c3', 'clock')), 'eggModel'],
  [new THREE.SkinnedMesh(undefined, shader('uTime', 'uSweepCount', 'uPrism')), 'refine skinned'],
  [mesh(shader('tint', 'alpha')), 'cannot draw yet (a ShaderMaterial unnamed)'],
  [mesh(new THREE.MeshStandardMaterial()), 'cannot draw yet (MeshStandardMaterial)'],
  [mesh(new THREE.MeshBasicMaterial({ alphaMap: new THREE.Texture() })), 'MeshBasicMaterial with alphaMap'],
  [mesh(Object.assign(new THREE.MeshBasicMaterial(), { onBeforeCompile() {} })), 'with onBeforeCompile'],
  [new THREE.InstancedMesh(undefined, new THREE.MeshBasicMaterial(), 1), 'with isInstancedMesh'],
] as const)('a node gets its program, or the reason why there is none: %#', ([node, expected]) => {
  const found = classify(node);
  expect('label' in found ? found.label : found.failure).toContain(expected);
});

test('the journeys hear of what would be ignored without a word, too', () => {
  const turned = new THREE.MeshBasicMaterial({ map: Object.assign(new THREE.Texture(), { rotation: 1 }) });
  const world = new THREE.Scene().add(new THREE.AmbientLight(), new THREE.DirectionalLight(), new THREE.Sprite());
  expect(findUnported(world)).toEqual([]);
  world.add(new THREE.PointLight(), mesh(turned)).fog = new THREE.Fog(0);
  // The order holds because the scene is visited before its children, and those in the order in
  // which they were added.
  expect(findUnported(world).join()).toMatch(/fog.*PointLight.*turned map/);
});

/** Journeys notice a material without a twin only if they come past it; these two notice it in the sources. */
const sources = (readdirSync('src', { recursive: true }) as string[]).filter((path) => !/test/.test(path));

test('the client names no material of the scene library that has no twin', () => {
  // The group is optional, so plain `Material` passes too.
  const hasTwin = /^(Mesh(Basic|Lambert|Phong)|Sprite|Points|LineBasic|Shader)?Material$/;
  const strangers = sources
    .filter((path) => path.endsWith('.ts'))
    .flatMap((path) =>
      [...readFileSync(`src/${path}`, 'utf8').matchAll(/(?:new|extends) THREE\.(\w*Material)\b/g)]
        .filter(([, kind]) => !hasTwin.test(kind))
        .map(([, kind]) => `${kind} in ${path}`),
    );
  expect(strangers).toEqual([]);
});

test('every fragment shader has a program of its name', () => {
  const names = sources.flatMap((path) => path.match(/(\w+)\.frag$/)?.[1] ?? []);
  // Programs without a file are fine; a file without a program fails.
  expect(PROGRAMS.map(({ name }) => name)).toEqual(expect.arrayContaining(names));
});
