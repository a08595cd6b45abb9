/*
 * Holds our sort rules against the library itself: one frame is rendered, the order in which its
 * meshes are drawn is recorded, and sorting plain records of them must give the same order. The
 * second test patches the library's child operations through `watchChildren`, then puts them back.
 */
import * as THREE from 'three';
import { expect, test } from 'vitest';
import { boundsOf, type Drawable, painter, reversePainter, type Sortable } from './drawRules';
import { watchChildren } from './watchChildren';

test.for([
  ['solid', false, painter],
  ['see-through', true, reversePainter],
] as const)('the library draws %s things in the order that our rules give', ([, transparent, precedes]) => {
  const materials = [0, 1].map(() => new THREE.MeshBasicMaterial({ transparent }));
  const camera = new THREE.PerspectiveCamera();
  const scene = new THREE.Scene();
  const drawn: number[] = [];
  const ours: Sortable[] = [];
  // Every mixture of the five things that count, each twice.
  for (let i = 0; i < 64; i++) {
    // 37 is odd, so 32 steps in a row hit every pattern of the low five bits once, in scattered
    // order; `i` = 1 gives 00101, a render order and a material of 1.
    const [groupOrder, renderOrder, material, further, shifted] = [4, 2, 0, 3, 1].map((bit) => ((i * 37) >> bit) & 1);
    const geometry = new THREE.PlaneGeometry().translate(0, 0, -3 * shifted);
    const node: Drawable = new THREE.Mesh(geometry, materials[material]).translateZ(-5 - further);
    Object.assign(node, { renderOrder, onBeforeRender: () => drawn.push(node.id) });
    scene.add(Object.assign(new THREE.Group(), { renderOrder: groupOrder }).add(node));
    // The camera looks down -z from the origin, so the middle lies 5 + `z` away; further and
    // shifted give 1 + 3 = 4.
    ours.push({ groupOrder, renderOrder, materialId: material, z: further - boundsOf(node).center.z, id: node.id });
  }
  const renderer = new THREE.WebGLRenderer();
  renderer.render(scene, camera);
  renderer.forceContextLoss();
  expect(drawn).toEqual(ours.sort((a, b) => (precedes(a, b) ? -1 : 1)).map(({ id }) => id));
});

test('every way to gain or lose a child is told, until the watch ends', () => {
  const [parent, child] = [new THREE.Group(), new THREE.Mesh()];
  const told = new Set<THREE.Object3D>();
  const end = watchChildren((node) => told.add(node));
  // Each way leaves the child where the next needs it; the fourth takes it from `parent` by giving
  // it to another group.
  const ways = [
    () => parent.add(child),
    () => child.removeFromParent(),
    () => parent.attach(child),
    () => new THREE.Group().add(child),
    () => parent.add(child),
    () => parent.clear(),
  ];
  for (const way of ways) {
    told.clear();
    way();
    expect(told.has(parent), String(way)).toBe(true);
  }
  end();
  told.clear();
  parent.add(child);
  expect(told.size).toBe(0);
});
