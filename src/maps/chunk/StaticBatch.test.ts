/*
 * Builds small chunks by hand and checks which parts are merged, into how many batches, and what
 * the merged geometry holds. The parts share one texture and agree in their other state unless a
 * case changes it, so each case differs from a mergeable pair in one respect. The globals are
 * stubbed because building reads them when it runs.
 */
import * as THREE from 'three';
import { expect, test, vi } from 'vitest';
import { Scenery } from '../../platform/scene/Scenery';
import { StaticBatch } from './StaticBatch';

vi.stubGlobal('ShaderManager', { get: () => new THREE.ShaderMaterial() });
vi.stubGlobal('WorldEnv', {});

const picture = new THREE.Texture();

/**
 * Each vertex lies at (1, 1, 1), which makes moved coordinates easy to read. There is one triangle
 * however many vertices are asked for.
 */
function part(vertices = 3, state: THREE.ShaderMaterialParameters = {}): THREE.Mesh {
  const ones = (size: number) => new THREE.BufferAttribute(new Float32Array(size * vertices).fill(1), size);
  const geometry = new THREE.BufferGeometry().setIndex([0, 1, 2]);
  geometry.setAttribute('position', ones(3)).setAttribute('uv', ones(2)).setAttribute('uv2', ones(2));
  const uniforms = {
    texture1: { value: picture },
    texture2: { value: picture },
    vLmScale: { value: new THREE.Vector2(0.25, 0.25) },
    vLmOffset: { value: new THREE.Vector2(0.5, 0.25) },
  };
  return new THREE.Mesh(geometry, new THREE.ShaderMaterial({ uniforms, ...state }));
}

/**
 * Only placements whose name begins like this one are searched for parts.
 */
function chunkOf(parts: THREE.Object3D[], name = 'DECO_1') {
  const placement = Object.assign(new THREE.Object3D(), { name }).add(...parts);
  return { name: '32_32', rootObj: new Scenery().add(placement) };
}

const moving = () => Object.assign(part(), { __tbAnimated: true });
const pair = (state: THREE.ShaderMaterialParameters) => [part(3, state), part(3, state)];

// The numbers are merged parts and batches. Two of 30,000 make 60,000, and a third would pass
// 65,535; it stays alone and unmerged. With 45,000 and 30,000 the first is closed off as a batch
// of one.
test.each<[string, () => THREE.Object3D[], number, number]>([
  ['a part alone', () => [part()], 0, 0],
  ['parts that are drawn differently', () => [part(), part(3, { side: THREE.DoubleSide })], 0, 0],
  ['a third that no longer fits', () => [part(30_000), part(30_000), part(30_000)], 2, 1],
  ['two that do not fit together', () => [part(45_000), part(30_000)], 1, 1],
  ['a giant among others', () => [part(), part(100_000), part()], 2, 1],
  ['fences', () => pair({ transparent: true, alphaTest: 0.5 }), 2, 1],
  ['glass', () => pair({ transparent: true }), 0, 0],
  ['glows', () => pair({ transparent: true, alphaTest: 0.5, depthWrite: false }), 0, 0],
  ['sails, and what hangs on them', () => [part(), moving().add(part())], 0, 0],
])('%s', (_, parts, merged, batches) => {
  const chunk = chunkOf(parts());
  expect(StaticBatch.build(chunk)).toEqual({ merged, batches });
  // A second run must not take the merged parts again.
  expect(StaticBatch.build(chunk).merged).toBe(0);
});

test('merged parts keep their place, their light and their outside, and are still in the way', () => {
  const [plain, mirrored] = [part(), part()];
  plain.position.x = 10;
  mirrored.scale.x = -1;
  const chunk = chunkOf([plain, mirrored]);
  chunk.rootObj.children[0].position.y = 5;
  StaticBatch.build(chunk);

  const { geometry, rayCollisionSkip } = chunk.rootObj.getObjectByName('BATCH_32_32_0') as THREE.Mesh;
  const { position, uv2 } = geometry.attributes;
  // The last vertex of the first part, moved by 10 and 5, then the first of the mirrored one.
  expect(Array.from(position.array.subarray(6, 12))).toEqual([11, 6, 1, -1, 6, 1]);
  // 1 * 0.25 + 0.5 and 1 * 0.25 + 0.25.
  expect([uv2.getX(0), uv2.getY(0)]).toEqual([0.75, 0.5]);
  expect([...geometry.index!.array]).toEqual([0, 1, 2, 5, 4, 3]);
  // Still visible, but off the layer that a camera draws by default.
  expect([rayCollisionSkip, plain.visible, plain.layers.test(new THREE.Layers())]).toEqual([true, true, false]);
});
