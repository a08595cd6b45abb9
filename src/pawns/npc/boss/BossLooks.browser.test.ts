import * as THREE from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createSkinnedMesh } from '#src/platform/scene/createSkinnedMesh';
import { EventEmitter } from '#src/util/EventEmitter';
import type { NpcPawn } from '../NpcPawn';
import { BossLooks } from './BossLooks';

const FRAME_MS = 20;
let shakes: [atMs: number, intensity: number][];

beforeEach(() => {
  vi.useFakeTimers({ now: 0, toFake: ['Date'] });
  shakes = [];
  // 29 metres off along x is just within the shake range of 30. The height of 50 would put the
  // player far outside it if height counted.
  vi.stubGlobal('MC', { position: new THREE.Vector3(29, 0, 50) });
  vi.stubGlobal('ScreenShake', { trigger: (intensity: number) => shakes.push([Date.now(), intensity]) });
});
afterEach(() => void vi.useRealTimers());

/** A cube, each of whose corners is there three times. */
function boss() {
  const geometry = new THREE.BoxGeometry(2, 2, 2).translate(0, 0, 1);
  for (const name of ['skinIndex', 'skinWeight']) {
    geometry.setAttribute(name, new THREE.BufferAttribute(new Float32Array(24 * 4), 4));
  }
  geometry.computeBoundingSphere();
  geometry.computeBoundingBox();
  const skel = new THREE.Skeleton([new THREE.Bone()]);
  const rootObj = new THREE.Object3D().add(createSkinnedMesh(geometry, new THREE.MeshBasicMaterial(), skel));
  // A scale other than 1 tells model units from metres: the cube is 2 units tall, so the frenzy
  // reckons with 2 × 2 = 4 metres.
  rootObj.scale.setScalar(2);
  const owner = Object.assign(new EventEmitter(), { position: new THREE.Vector3() });
  const blobShadow = new THREE.Object3D();
  const looks = new BossLooks({
    rootObj,
    skel,
    owner,
    blobShadow,
    boundingBox: geometry.boundingBox,
  } as never as NpcPawn);
  const play = (ms: number, check = () => {}) => {
    for (let time = 0; time < ms; time += FRAME_MS) {
      vi.setSystemTime(Date.now() + FRAME_MS);
      // Stands in for the owner placing its pawn anew; without it the hops would add up from frame
      // to frame.
      rootObj.position.set(0, 0, 0);
      looks.update(FRAME_MS / 1000);
      looks.applyFrenzy();
      check();
    }
  };
  const aura = () => rootObj.children.find((node) => node.rayCollisionSkip);
  return { looks, rootObj, geometry, owner, blobShadow, play, aura };
}

test('the halo is closed at seams, is there once, and shares no attribute with the body', () => {
  const { looks, rootObj, geometry } = boss();
  looks.setGlow(true);
  looks.refit();
  const [, ...shells] = rootObj.children as THREE.Mesh[];
  expect(shells).toHaveLength(3);
  const { attributes, index } = shells[0].geometry;
  const corners = Array.from({ length: 24 }, (_, i) => attributes.position.array.slice(3 * i, 3 * i + 3).join());
  // The three copies of a corner must be pushed the same way, or the 24 vertices would end up in
  // more than 8 places and the hull would gape at its edges.
  expect(new Set(corners).size).toBe(8);
  expect(index).not.toBe(geometry.index);
  expect(attributes.skinWeight).not.toBe(geometry.attributes.skinWeight);
  looks.setGlow(false);
  expect(rootObj.children).toHaveLength(1);
});

test('a frenzy erupts, stomps three times with its shadow on the ground, and leaves only the aura', () => {
  const { looks, rootObj, blobShadow, play, aura } = boss();
  looks.playFrenzy(3000);
  play(880);
  expect(aura()).toBeUndefined();
  // The shadow is a child of the root, so it must sink by the hop divided by the current,
  // stretched scale: 1 metre up at scale 2 is 0.5 units down.
  play(2200, () => expect(rootObj.position.z + blobShadow.position.z * rootObj.scale.z).toBeCloseTo(0));
  // Times are those of the first 20 ms frame at or after each event.
  expect(shakes).toEqual([
    [900, 0.55],
    [1640, 0.3],
    [2060, 0.3],
    [2480, 0.3],
  ]);
  expect(rootObj.scale.toArray()).toEqual([2, 2, 2]);
  expect(rootObj.rotation.z).toBeCloseTo(0);
  expect(aura()!.scale.x).toBeCloseTo(1);
  // Right after an eruption there are 8 children; those of the burst have gone by now.
  expect(aura()!.children).toHaveLength(5);
});

// NaN fails the comparison with the shortest duration, and so takes the immediate path too.
test.each([undefined, 0, 1399, Number.NaN])(
  'with %s ms rage begins at once, and shakes only who is near',
  (duration) => {
    const { looks, owner, aura } = boss();
    looks.playFrenzy(duration);
    expect(aura()!.children).toHaveLength(8);
    // Now 31 metres apart, so the second eruption adds no shake.
    owner.position.x = -2;
    looks.playFrenzy(duration);
    expect(shakes).toHaveLength(1);
  },
);

test('a dead boss does not burn, whatever comes late; one that leaves takes all with it', () => {
  const { looks, rootObj, owner, play, aura } = boss();
  looks.setGlow(true);
  looks.setRage(true, false);
  owner.emit('died');
  // Builds a new aura after the death, which has to start hidden as well.
  looks.refit();
  expect(aura()!.visible).toBe(false);
  looks.playFrenzy(3000);
  looks.destroy();
  // Runs past the peak near 900 ms, where a frenzy that outlived `destroy` would kindle the aura
  // again.
  play(1000);
  expect(rootObj.children).toHaveLength(1);
});
