/*
 * Asks one loaded zone where its surfaces, walls and water are, and compares the answers with
 * known heights and places. The map and the list of warnings are built once and shared, so a test
 * that counts warnings empties the list first. The last test also hangs an object of its own into
 * the shared map and replaces the clock.
 */
import * as THREE from 'three';
import { beforeAll, expect, test, vi } from 'vitest';
import { MapManager } from './MapManager';
import { enterZone, openWorld } from './testing/openWorld';

let map: MapManager;
let warnings: string[];

beforeAll(() => {
  warnings = [];
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation((...words) => warnings.push(words.join(' ')));
  map = enterZone(openWorld(), new MapManager(), 1);
  // What loading the zone warned of doesn't count.
  warnings.length = 0;
});

/**
 * Without a `fromZ` the search starts at `SKY_HEIGHT`; a missing height means that nothing may be
 * found. The deck at 14.25 shows the difference: from the sky it is met first, from 11 it lies
 * above the start and the ground at 10 is left.
 */
const PLACES: [place: string, x: number, y: number, fromZ: number | undefined, height: number | undefined][] = [
  ['open ground', 5240, 5230, undefined, 10],
  ['on the bridge', 5200, 5200, undefined, 14.25],
  ['under the bridge', 5200, 5200, 11, 10],
  ['from exactly the ground', 5240, 5230, 10, 10],
  ['above the ledge', 5200, 5150, undefined, 10],
  ['below the ledge', 5200, 5140, undefined, 4],
  ['on the ledge, halfway down', 5200, 5148.75, undefined, 7],
  ['the roof over the pit', 5160, 5240, undefined, 10.75],
  ['in the pit', 5160, 5240, 4, 3],
  ['where two chunks meet', 5280, 5200, undefined, 10],
  ['on the easternmost ground', 5439.9, 5200, undefined, 10],
  ['beyond the edge of the map', 5440.1, 5200, undefined, undefined],
  ['below the floor', 5240, 5230, 9, undefined],
];

test.each(PLACES)('finds the highest surface: %s', (_, x, y, fromZ, height) => {
  const found = map.findHighPoint(x, y, fromZ);
  if (height === undefined) expect(found).toBeUndefined();
  else expect(found).toBeCloseTo(height, 4);
});

test('says why there is no surface', () => {
  // The rows of `PLACES` without a height have warned already.
  warnings.length = 0;
  map.findHighPoint(5440.1, 5200);
  // The ground at 10 is known but lies above 9, so this counts as a fall, not as an unloaded
  // chunk.
  map.findHighPoint(5240, 5230, 9);
  expect(warnings).toEqual([
    'Attempted to find high point in an unloaded chunk.',
    'Uhhhh... Someone fell through the floor...',
  ]);
});

// The wall stands along x = 5230, half a metre thick, from y = 5194 to 5206.
const STEPS: [step: string, from: [x: number, y: number, z: number], to: [x: number, y: number], blocked: boolean][] = [
  ['into the wall', [5229, 5200, 10], [5229.5, 5200], true],
  ['up to the wall, with room to spare', [5229, 5200, 10], [5229.3, 5200], false],
  ['away from the wall', [5229, 5200, 10], [5228, 5200], false],
  ['past the end of the wall', [5229, 5207, 10], [5231, 5207], false],
  ['over the wall', [5229, 5200, 14], [5231, 5200], false],
  ['no step at all', [5229.7, 5200, 10], [5229.7, 5200], false],
  ['up the ledge', [5200, 5146, 4], [5200, 5152], false],
  ['into the edge of the deck, which is only a floor', [5190, 5200, 13], [5196, 5200], false],
];

test.each(STEPS)('knows a wall from a way: %s', (_, [x, y, z], [toX, toY], blocked) => {
  // The ray reaches beyond the step by `MOVE_BLOCK_RADIUS`, which is why a step that ends short of
  // the wall can be blocked. A step of no length is answered before its direction would be divided
  // by zero.
  expect(map.isMoveBlocked(x, y, z, toX, toY)).toBe(blocked);
});

test('markers stand on the bare ground, feet on the topmost of the tiles, and water is only water', () => {
  expect(map.findGroundHeight(5200, 5200)).toBeCloseTo(10);
  expect(map.getTerrainHeight(5160, 5240)).toBeCloseTo(3);
  expect(map.getStepTexNo(5200, 5200)).toBe(1);
  expect(map.getStepTexNo(5125, 5125), 'the south-west block has a tile of its own').toBe(2);
  expect(map.getStepTexNo(5441, 5200)).toBeNull();
  expect(map.findWaterHeight(5230, 5190)).toBe(5);
  expect(map.findWaterHeight(5231, 5190)).toBeUndefined();
});

test('a ray in any direction meets what a vertical one would', () => {
  // It falls as fast as it goes north: after 50 metres it is at y = 5200 and z = 64.25 - 50 =
  // 14.25, on the deck.
  const ray = new THREE.Raycaster(new THREE.Vector3(5200, 5150, 64.25), new THREE.Vector3(0, 1, -1).normalize());
  expect(map.rayPick(ray)?.point.toArray()).toEqual([5200, expect.closeTo(5200, 4), expect.closeTo(14.25, 4)]);
  ray.ray.origin.x = 5250;
  expect(map.rayPick(ray)?.point.z, 'the ground beside the bridge').toBeCloseTo(10);
  ray.ray.direction.set(0, 0, 1);
  expect(map.rayPick(ray), 'the sky').toBeNull();
});

test('what isn’t there yet is found as soon as it is, and what is marked never', () => {
  const late = new THREE.Object3D();
  late.position.set(40, 40, 30);
  map.rootObj.add(late);
  map.colObjects.push(late);
  // With the other objects measured by earlier tests, the empty one is noted at 0. The next
  // reading is far beyond the retry time, so its box is measured anew.
  vi.spyOn(performance, 'now').mockReturnValueOnce(0).mockReturnValue(1e9);
  expect(map.findHighPoint(5240, 5240)).toBeCloseTo(10);
  const mesh = new THREE.Mesh(new THREE.BoxGeometry(2, 2, 2));
  late.add(mesh);
  late.updateWorldMatrix(true, true);
  expect(map.findHighPoint(5240, 5240)).toBeCloseTo(31);
  // The box reaches from 5239 to 5241.
  expect(map.findHighPoint(5242, 5240)).toBeCloseTo(10);
  // The mark is read for each ray, so it works although the bounds are already kept.
  mesh.rayCollisionSkip = true;
  expect(map.findHighPoint(5240, 5240)).toBeCloseTo(10);
});
