/*
 * Fits hair under simple headgear built around a centre at the origin: the helpers measure the
 * shapes, then cut a few triangles of hair by the result. The nearest-sample search and the
 * triangle overlap are tried by themselves.
 */
import * as THREE from 'three';
import { describe, expect, test } from 'vitest';
import { HairFit } from './HairFit';

const CENTRE = new THREE.Vector3();
const SKULL_RADIUS = 0.1;

/** Up is y. */
const crown = () => new THREE.SphereGeometry(0.12, 16, 8, 0, 2 * Math.PI, 0, Math.PI / 2);
/**
 * Flat and level with the centre, so rays from there don't hit it and it makes no canopy.
 */
const brim = () => new THREE.RingGeometry(0.12, 0.3, 16).rotateX(Math.PI / 2);
/**
 * From the centre it spans about 0.14 radians up and down, too little within `EROSION_ANGLE` for
 * neighbours to agree, so it makes no canopy.
 */
const band = () => new THREE.CylinderGeometry(0.11, 0.11, 0.03, 16, 1, true);

function measure(headgear: THREE.BufferGeometry[]) {
  const meshes = headgear.map((geometry) => new THREE.Mesh(geometry));
  const shell = HairFit.prepareShell(HairFit.trianglesInFrame(meshes, new THREE.Group()), CENTRE);
  return { shell, coverage: HairFit.buildCoverage(shell, CENTRE) };
}

function cutUnder(
  headgear: THREE.BufferGeometry[],
  points: number[][],
  faces: number[],
  toFrame = new THREE.Matrix4(),
) {
  const { shell, coverage } = measure(headgear);
  const base = new Float32Array(points.flat());
  return HairFit.cut(base, new Uint16Array(faces), coverage, toFrame, CENTRE, shell, SKULL_RADIUS);
}

/** Two corners under the crown, and one through it. */
const TUFT = [
  [0.01, 0.1, 0],
  [0, 0.1, 0.01],
  [0, 0.2, 0],
];
/** From below the brim up through it. */
const STRAND = [
  [0.2, -0.05, 0.03],
  [0.2, -0.05, 0.04],
  [0.2, 0.02, 0.035],
  [0.21, 0.04, 0.03],
  [0.21, 0.04, 0.04],
];

describe('hair under headgear', () => {
  test.each([
    ['no hair', [crown()], [], []],
    ['no headgear', [], TUFT, [0, 1, 2]],
    ['a band', [band()], [TUFT[0], TUFT[1], [0.2, 0, 0]], [0, 1, 2]],
    ['hair that stays under the crown', [crown()], [TUFT[0], TUFT[1], [0, 0, 0]], [0, 1, 2]],
    ['a strand through a brim, with nothing beyond a crown', [brim()], STRAND, [0, 1, 2, 2, 3, 4]],
  ])('is drawn as it is with %s', (_, headgear, points, faces) => {
    expect(cutUnder(headgear, points, faces)).toBeNull();
  });

  test('loses a whole triangle for one corner beyond the crown', () => {
    // Corner 2 lies at 0.2, beyond a crown at 0.12, so the first triangle shrinks to its own first
    // corner, 1.
    const result = cutUnder([crown()], [...TUFT, [0, 0.05, 0]], [1, 2, 0, 0, 1, 3]);
    expect(result).toEqual({ faces: new Uint16Array([1, 1, 1, 0, 1, 3]), positions: null });
  });

  test('ends against a brim that it pierces, measured in the frame and written in its own space', () => {
    // The tuft goes beyond the crown; without that `cut` returns null before it looks for
    // piercings.
    const points = [...STRAND, ...TUFT].map(([x, y, z]) => [x, y - 1, z]);
    const toFrame = new THREE.Matrix4().makeTranslation(0, 1, 0);
    // The skull's centre lies below this brim.
    const { faces, positions } = cutUnder(
      [crown(), brim().translate(0, 0.005, 0)],
      points,
      [0, 1, 2, 2, 3, 4, 5, 6, 7],
      toFrame,
    )!;
    // The strand's second triangle lies wholly above the brim and goes; the first stays.
    expect([...faces]).toEqual([0, 1, 2, 2, 2, 2, 5, 5, 5]);
    // Corner 2 came up to 0.02 and is pressed to 0.005 - 0.004 = 0.001, or -0.999 in its own
    // space.
    points[2][1] = 0.005 - HairFit.PRESS_DEPTH - 1;
    expect([...positions!]).toEqual(points.flat().map((number) => expect.closeTo(number, 5)));
  });

  test('finds the nearest sample in every direction', () => {
    const { dirs, canopy } = measure([]).coverage;
    // With each sample's reach set to its own number, `canopyReach` returns the number of the
    // sample it chose.
    const numbered = { dirs, canopy: canopy.fill(1), reach: Float32Array.from(canopy, (_, i) => i) };
    const samples = Array.from(canopy, (_, i) => new THREE.Vector3().fromArray(dirs, 3 * i));
    const { position } = new THREE.SphereGeometry(1, 41, 37).attributes;
    for (let i = 0; i < position.count; i++) {
      const direction = new THREE.Vector3().fromBufferAttribute(position, i);
      // This tries every sample, `canopyReach` just those close in x, so too small a `WIDEST_GAP`
      // would show.
      const cosines = samples.map((sample) => sample.dot(direction));
      const found = HairFit.canopyReach(numbered, direction.x, direction.y, direction.z);
      expect(found).toBe(cosines.indexOf(Math.max(...cosines)));
    }
  });
});

test.each([
  ['cuts through', [0.2, 0.2, -1, 0.3, 0.2, 1, 0.2, 0.3, 1], true],
  ['crosses the plane beside it', [2, 2, -1, 2.1, 2, 1, 2, 2.1, 1], false],
  ['touches with a corner', [0.2, 0.2, 0, 0.3, 0.2, 1, 0.2, 0.3, 1], false],
  ['lies in the same plane', [0.1, 0.1, 0, 0.5, 0.1, 0, 0.1, 0.5, 0], false],
  ['has no area', [0.2, 0.2, -1, 0.2, 0.2, 1, 0.2, 0.2, 1], false],
])('a triangle that %s overlaps: %j', (_, other, overlaps) => {
  // The fixed triangle lies in the plane z = 0; the last 0 is where the other begins in its array.
  expect(HairFit.trianglesOverlap(0, 0, 0, 1, 0, 0, 0, 1, 0, 0, other)).toBe(overlaps);
});
