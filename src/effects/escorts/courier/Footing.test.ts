/*
 * Runs one `Footing` through scripted seconds on a fake map and checks the height of its node, or
 * false while hidden.
 */
import * as THREE from 'three';
import { expect, test } from 'vitest';
import { Footing } from './Footing';

test('a thing waits for its floor, and rises onto a late deck, but not onto a roof, and never sinks', () => {
  const node = new THREE.Object3D();
  const footing = new Footing(node);
  const heightAt = (seconds: number, terrain?: number, top?: number, late = 0) => {
    const map = {
      rootObj: new THREE.Object3D(),
      mapIdx: 24,
      lateParts: new Array<THREE.Object3D>(late),
      getTerrainHeight: () => terrain,
      findHighPoint: () => top,
    };
    footing.standAt(map, { x: 1, y: 2 }, 1000 * seconds, true);
    return node.visible && node.position.z;
  };
  // Above terrain 10, a top of 16 is 6 m up and counts as a roof, while 13 is a deck.
  const heights = [heightAt(0), heightAt(1, 10), heightAt(2, 10, 16), heightAt(3, 10, 13), heightAt(5, 10)];
  // At 13 s the window of 12 s is over, so 14 is not probed.
  expect([...heights, heightAt(13, 10, 14)]).toEqual([false, 10, 10, 13, 13, 13]);
  expect([heightAt(60, 10, 13.5, 1), heightAt(61, 10, 14, 1)], 'once for what comes later').toEqual([13.5, 13.5]);
});
