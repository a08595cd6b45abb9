/*
 * Drives one shared trail through sync() with made-up maps, then reads the dots back from the
 * mesh's vertices to check their number, place and spacing, along with the label. Stubbed globals
 * supply the player, the setting and both cameras, and the tests move these in place. Time is
 * faked: after a build the trail waits 50 ms, so a second layout needs the clock advanced or the
 * trail cleared.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import '../../gamedata/quests/guide/QuestGuide';
import type { QuestTarget } from '../../gamedata/quests/guide/types';
import { QuestTrail, type TrailMap } from './QuestTrail';

const position = new THREE.Vector3();
const eye = new THREE.PerspectiveCamera(45, 1, 0.1, 100);
const trail = new QuestTrail();
let isWanted = true;

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('MC', { position: position.set(0, 0, 0) });
  vi.stubGlobal('Settings', { get: () => isWanted });
  vi.stubGlobal('camera', eye);
  vi.stubGlobal('spriteCam', new THREE.OrthographicCamera(-300, 300, 300, -300, -1, 1));
  isWanted = true;
});
afterEach(() => {
  trail.clear();
  vi.useRealTimers();
});

function land(more?: Partial<TrailMap>): TrailMap {
  const rootObj = new THREE.Object3D();
  // Vertices are stored relative to this root, so a way along y = 0 has them near y = -100, apart
  // from the zeroed spares that end the loop in lead().
  rootObj.position.set(100, 100, 0);
  return { isLoaded: true, rootObj, getTerrainHeight: () => 0, ...more };
}

/** Leads so far east, and gives the middle of each rib in the world. */
function lead(map: TrailMap, x: number, sameZone = true): THREE.Vector3[] {
  trail.sync(map, { questID: 1, slot: 0, target: { x, y: 0, sameZone } as QuestTarget });
  if (!trail.mesh?.visible) return [];
  const vertices = trail.mesh.geometry.getAttribute('position');
  const at = (i: number) => new THREE.Vector3().fromBufferAttribute(vertices, i);
  const middle = (a: number, b: number) => at(a).lerp(at(b), 0.5).add(map.rootObj.position);
  const ribs = [middle(0, 1)];
  for (let i = 0; at(i).length() > 0; i += 6) ribs.push(middle(i + 2, i + 4));
  return ribs;
}

// At 4.01 m the dots lie 2.4, 1.2 and 0 m before the goal, so the first is at 1.61. 1500 m is cut
// to 80, which holds 66.
test.each([
  [4.01, Number.POSITIVE_INFINITY, 3, 1.61, '4m'],
  [1500, Number.POSITIVE_INFINITY, 66, 2, '1.5km'],
  [200, 30, 24, 2, '200m'],
])('to %d m, with land up to %d m: %d ribs from %d m on', (x, landEnd, count, first, label) => {
  const ribs = lead(land({ getTerrainHeight: (x) => (x < landEnd ? 0 : undefined) }), x);
  expect([ribs.length, trail.labelText]).toEqual([count, label]);
  expect(ribs[0].x).toBeCloseTo(first);
});

test('it goes at once when the goal is reached, elsewhere or not wanted, and leaves nothing on the map', () => {
  const map = land();
  const switchOff = () => {
    isWanted = false;
    return lead(map, 50);
  };
  for (const hide of [() => lead(map, 4), () => lead(map, 50, false), switchOff]) {
    vi.advanceTimersByTime(50);
    expect(lead(map, 50)).not.toEqual([]);
    // No time passes before hide(), so hiding can't wait for the next rebuild. switchOff comes
    // last, as nothing in the loop turns the setting on again.
    expect([hide(), trail.label!.visible]).toEqual([[], false]);
  }
  trail.clear();
  expect([map.rootObj.children, QuestTrail.sprites]).toEqual([[], []]);
});

/** A wall across the way, 40 m ahead, with the given ends. */
const walled = (south: number, north: number) =>
  land({
    isMoveBlocked(fromX, fromY, _z, toX, toY) {
      const y = fromY + ((toY - fromY) * (40 - fromX)) / (toX - fromX);
      return fromX < 40 && toX >= 39.99 && y > south && y < north;
    },
  });

// Corners are tried 10 m left, 10 right, 20 left and 20 right of the midpoint. The second wall
// stops the first three; the third stops all, so the way stays straight.
test.each([
  [-5, 5, 10],
  [-15, 25, -20],
  [-25, 25, 0],
])('a wall from %d to %d is passed at %d, with evenly spaced dots', (south, north, passedAt) => {
  const ribs = lead(walled(south, north), 80);
  expect(ribs.find(({ x }) => x > 40)!.y).toBeCloseTo(passedAt, 0);
  for (const [i, rib] of ribs.slice(1).entries()) expect(rib.distanceTo(ribs[i])).toBeCloseTo(1.2, 1);
});

test('the corner is searched for seldom, and dropped once it is passed', () => {
  const map = walled(-5, 5);
  const probes = vi.spyOn(map, 'isMoveBlocked');
  lead(map, 80);
  probes.mockClear();
  // The corner at (40, 10) now lies behind. The 50 ms allow a rebuild, but not yet the search,
  // which waits 400.
  position.set(50, 4, 0);
  vi.advanceTimersByTime(50);
  expect(Math.max(...lead(map, 80).map(({ y }) => y))).toBeLessThan(4);
  expect(probes).not.toHaveBeenCalled();
  // This leaves the next build time three hours ahead, yet the trail must be laid again.
  vi.setSystemTime(Date.now() - 3 * 3_600_000);
  position.x = 0;
  expect(lead(map, 80)[0].x).toBeLessThan(4);
  expect(probes).toHaveBeenCalled();
});

test.each([
  ['towards the camera', 9, 0, true],
  ['towards it, a little to the left', 9, -2, true],
  ['across the picture', 0, 9, false],
  ['away from it', -9, 0, false],
])('where it leads %s, the distance keeps off the figure', (_way, x, y, stepsAside) => {
  eye.position.set(x, y, 4);
  eye.up.set(0, 0, 1);
  eye.lookAt(0, 0, 1);
  eye.updateMatrixWorld();
  const map = land();
  lead(map, 50);
  map.rootObj.updateMatrixWorld();
  // The label shifts by its last updated world matrix, so it takes this second call, which does so
  // even within the 50 ms.
  lead(map, 50);
  const { offset, matrixWorld, scale } = trail.label!;
  const shown = new THREE.Vector3().setFromMatrixPosition(matrixWorld).project(eye).x * 300 + offset.x;
  expect(offset.x !== 0).toBe(stepsAside);
  if (stepsAside) expect(Math.abs(shown)).toBeGreaterThan(scale.x / 2 + 20);
});
