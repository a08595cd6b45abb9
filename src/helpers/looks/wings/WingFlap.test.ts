/*
 * Checks the wing beat by its results: posed vertices and normals, effort, tip points and the
 * number of writes, and then the dust shed at the tips. The tests build tiny meshes along the
 * span, hand them to a `WingFlap`, and either set its phase directly or run it frame by frame. The
 * settings and the cap on writes are shared state, which the hooks put back between tests.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TAU } from './stroke';
import { WingDust } from './WingDust';
import { WingFlap } from './WingFlap';

let isAnimated = true;
beforeEach(() => {
  isAnimated = true;
  // The getter reads the variable at each call, so a test can switch the animation off halfway
  // through.
  vi.stubGlobal('Settings', { get: () => isAnimated });
});
afterEach(() => {
  vi.restoreAllMocks();
  // A static outlives its test: a cap left over would make `poseAt`, which passes no time, skip
  // its write.
  WingFlap.MAX_HZ = 0;
});

function mesh(...places: number[][]): THREE.Mesh {
  const geometry = new THREE.BufferGeometry();
  const normals = places.flatMap(() => [1, 0, 0]);
  geometry.setAttribute('position', new THREE.Float32BufferAttribute(places.flat(), 3));
  return new THREE.Mesh(geometry.setAttribute('normal', new THREE.Float32BufferAttribute(normals, 3)));
}
/**
 * Vertices on the z axis only, so that a flap shows up purely as a trade between z and x.
 */
const along = (...spans: number[]) => mesh(...spans.map((z) => [0, 0, z]));
/**
 * The spread copies the array, so a list taken at rest isn't changed by later poses.
 */
const numbers = ({ geometry }: THREE.Mesh, name = 'position') => [...geometry.attributes[name].array];
/**
 * three.js raises the version whenever `needsUpdate` is set, which makes it a counter of writes.
 */
const writes = ({ geometry }: THREE.Mesh) => (geometry.attributes.position as THREE.BufferAttribute).version;
const near = (values: number[]) => values.map((value) => expect.closeTo(value, 2));

function flapOf(...meshes: THREE.Mesh[]): WingFlap {
  const flap = new WingFlap();
  for (const each of meshes) flap.add(each, 'WING.QMS');
  return flap;
}

/** At full effort, with the tips at this part of their cycle. */
function poseAt(flap: WingFlap, u: number): void {
  // `tipStroke` takes the lag off again, so `u` counts from the top of the tips' stroke: 0 is the
  // top, 0.35 the bottom.
  Object.assign(flap, { amp: WingFlap.MOVE_AMP, phase: u * TAU + WingFlap.TIP_LAG });
  flap.update(0, WingFlap.moving());
}

test('wings are known by the names of their files', () => {
  const wings = ['back_wing01', 'A/B\\WINGS.QMS', 'a/KATAYOKU2', 'neon_dragon'];
  const others = ['old_katayoku', 'wings/cape', 'wings\\cape', '', undefined];
  expect([...wings, ...others].filter(WingFlap.isWingMesh)).toEqual(wings);
});

test('the root stays, and both tips rise, fall, sweep back and twist together', () => {
  const wing = along(0, 1, -1);
  const flap = flapOf(wing);
  poseAt(flap, 0);
  // At the top the flap is 0.85 radians, without twist or sweep: sin 0.85 = 0.751 goes to x, cos
  // 0.85 = 0.66 stays in z.
  expect(numbers(wing)).toEqual(near([0, 0, 0, 0.751, 0, 0.66, 0.751, 0, -0.66]));
  poseAt(flap, 0.35);
  // At the bottom the full sweep of 0.22 is added: y = -sin 0.22 * 0.66 = -0.144.
  expect(numbers(wing)).toEqual(near([0, 0, 0, -0.751, -0.144, 0.644, -0.751, -0.144, -0.644]));
  expect(flap.getTipStroke()).toBeCloseTo(-1);
  poseAt(flap, 0.175);
  // Halfway down the flap is 0 but the speed is greatest, so the normal shows the twist of -0.3
  // alone with half the sweep: cos 0.3 = 0.955.
  expect(numbers(wing, 'normal')).toEqual(near([1, 0, 0, 0.955, -0.294, -0.032, 0.955, -0.294, 0.032]));
});

// A vertex reaches the spine when the tangent of the flap equals z / x. For 1.5 and 1 that is
// 0.588 radians, below the full 0.85. For 10 and 1 it would be 0.1, but the limit never drops
// under 0.25.
test.for([
  [[0.5, 0, 0.6], 1],
  [[1.5, 0, 1], 0.588 / 0.85],
  [[10, 0, 1], 0.25 / 0.85],
  [[-10, 0, 1], 1],
] as const)('with a vertex at %j a wing beats with an effort of %f, lest it cross the spine', ([place, effort]) => {
  const flap = flapOf(mesh([0, 0, 0], [0, 0, 1], [...place]));
  poseAt(flap, 0);
  expect(flap.getEffort()).toBeCloseTo(effort);
});

test('the meshes of an item share one span, and each is taken once', () => {
  const inner = along(0, 0.2);
  const flap = flapOf(inner, inner);
  // A span of 0.2 is under the minimum of 0.25, so the mesh is kept but doesn't beat. The vertex
  // at 0.3 then widens the shared span enough for both.
  expect([flap.isEmpty(), flap.meshes.length]).toEqual([true, 1]);
  expect(flap.add(along(0.3), 'wing')).toBe(true);
});

test('switched off, wings settle exactly as they came and are written no more', () => {
  const wing = mesh([0, 0, 0.1], [0.3, -0.1, 0.7], [0.2, 0, -1]);
  const rest = numbers(wing);
  const flap = flapOf(wing);
  poseAt(flap, 0.1);
  isAnimated = false;
  // 110 frames are 1.83 seconds, enough for the amplitude to ease from 0.85 to below 0.002, where
  // the last pose is written.
  for (let frame = 0; frame < 110; frame++) flap.update(1 / 60, WingFlap.idle());
  const before = writes(wing);
  flap.update(1 / 60, WingFlap.idle());
  // Adding 0 turns -0 into 0, which `toEqual` tells apart.
  expect([numbers(wing).map((value) => value + 0), writes(wing)]).toEqual([rest, before]);
});

test('a cap on the writes keeps its rate, and a stall banks none', () => {
  WingFlap.MAX_HZ = 16;
  const wing = along(0, 1);
  const flap = flapOf(wing);
  flap.update(5, WingFlap.idle());
  for (let frame = 0; frame < 62; frame++) flap.update(1 / 64, WingFlap.idle());
  // The stall writes once and leaves one interval of 4 frames over. So frame 1 writes, then frame
  // 4, and every fourth up to 60: 1 + 1 + 15 = 17. Steps of 1/64 add up without rounding.
  expect(writes(wing)).toBe(17);
});

test.for([
  ['a pair', [[-1, 0, 1]], [1, -1]],
  ['one wing', [[0.045, 1.5]], [1.5]],
  ['one wing whose root crosses the spine', [[-0.05, 1.5]], [1.5]],
  [
    'a left and a right one',
    [
      [-0.1, -1],
      [0.1, 1],
    ],
    [1, -1],
  ],
  [
    'one pair inside another',
    [
      [-0.5, 0, 0.5],
      [-1, 0, 1],
    ],
    [1, -1],
  ],
] as const)('the tips of %s', ([, spans, tips]) => {
  const flap = flapOf(...spans.map((each) => along(...each)));
  expect(flap.getTips()!.map(({ z }) => z)).toEqual(tips);
  for (const each of flap.meshes) each.visible = false;
  expect(flap.getTips()).toBeNull();
});

test('their dust is switched off; behind the gate it puffs once a beat, and drops what a long frame owes', () => {
  const [dust, root, tips] = [new WingDust(), new THREE.Object3D(), [new THREE.Vector3(), new THREE.Vector3()]];
  const lit = () => dust.cloud!.colors.filter((value, i) => i % 3 === 0 && value > 0).length;
  dust.update(0.1, tips, 1, -1, root);
  expect(root.children).toEqual([]);

  vi.spyOn(WingDust, 'isEnabled').mockReturnValue(true);
  // The first puff is 7 specks for each of 2 tips. Strokes of -1, 0 and -0.9 add none, because
  // only 0.3 arms the next puff, which comes at exactly -0.8. The frames are too short for the
  // steady trickle to owe a whole speck.
  const counts = [-0.9, -1, 0, -0.9, 0.3, -0.8].map((stroke) => {
    dust.update(0.0001, tips, 1, stroke, root);
    return lit();
  });
  expect(counts).toEqual([14, 14, 14, 14, 14, 28]);
  dust.clear();
  dust.update(0.5, tips, 1, 0, root);
  // Half a second owes 32 * 2 * 0.5 = 32 specks, but a frame sheds 12 at most. A stroke of 0 adds
  // no puff.
  expect(lit()).toBe(12);
});
