/*
 * Runs one strip through its life on fake timers: refused while ground is missing, built after the
 * wait, kept for a tiny move, rebuilt for a larger one and cleared.
 */
import * as THREE from 'three';
import { afterEach, expect, test, vi } from 'vitest';
import type { GroundPoint } from '../../maps/types';
import { FloorGuide } from './FloorGuide';

afterEach(() => void vi.useRealTimers());

test('a strip waits for all of its ground, follows it, and is built once for each layout', () => {
  vi.useFakeTimers();
  const paint = vi.fn(() => ({}) as HTMLCanvasElement);
  let loadedTo = 100;
  const rootObj = new THREE.Object3D();
  rootObj.position.set(50, 20, 0);
  const map = { mapIdx: 87, rootObj, getTerrainHeight: (x: number) => (x < loadedTo ? x / 10 : undefined) };
  const guide = new (class extends FloorGuide {
    to(end: GroundPoint): void {
      this.follow(map, { x: 0, y: 0 }, end, 15);
    }
  })({ rootName: '', meshName: '', opacity: 1, paint });

  guide.to({ x: 130, y: 0 });
  loadedTo = 200;
  guide.to({ x: 130, y: 0 });
  expect(rootObj.children).toEqual([]);

  vi.advanceTimersByTime(250);
  for (const x of [130, 130, 130.001]) guide.to({ x, y: 0 });
  const { min, max } = new THREE.Box3().setFromObject(rootObj, true);
  // The ends lie 2 beyond 0 and 130, and the heights are x / 10 plus a lift of 0.08: -0.2 gives
  // -0.12, and 13.2 gives 13.28.
  expect([...min, ...max]).toEqual([-2, -7.5, -0.12, 132, 7.5, 13.28].map((each) => expect.closeTo(each)));
  guide.to({ x: 130.01, y: 0 });
  // 130.001 rounds to the same key as 130, but 130.01 does not.
  expect([paint.mock.calls.length, rootObj.children.length]).toEqual([2, 1]);
  guide.clear();
  expect(rootObj.children).toEqual([]);
});
