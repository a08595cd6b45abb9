/*
 * Checks the flying camera's motion, reporting and landing, and the tap gesture, against a bare
 * zone and a mocked server. A helper takes off from a known pose and hands back the start, so that
 * each test measures from there. The globals are renewed before each test, because flights change
 * the zone's centre.
 */
import * as THREE from 'three';
import { beforeEach, expect, test, vi } from 'vitest';
import { Flight } from './Flight';
import { TripleTap } from './TripleTap';

const [W, A, D, E, SHIFT, CTRL] = [87, 65, 68, 69, 16, 17];
const server = { spectateAt: vi.fn(), spectateOff: vi.fn() };

/** In the air, looking east and 30 degrees down. */
function fly() {
  const camera = new THREE.PerspectiveCamera();
  // Ten metres from the target at the origin: the height of 5 gives a sine of a half, hence 30
  // degrees down. W then covers 18 × cos 30° = 15.59 along x and -9 along z.
  camera.position.set(-Math.sqrt(75), 0, 5);
  const rig = {
    camera,
    anchor: new THREE.Object3D(),
    controls: { target: new THREE.Vector3(), enabled: true, update() {} },
  };
  const flight = new Flight();
  flight.takeOff(rig);
  // The start must be a clone, since the flight moves the camera's own position vector in place.
  return { flight, ...rig, start: camera.position.clone() };
}

beforeEach(() => {
  vi.clearAllMocks();
  const player = {};
  // The centre starts as the very object that is MC, so taking off finds a centre to replace.
  const zone = { centerObj: player as unknown, setCenterObject: (centre: unknown) => (zone.centerObj = centre) };
  Object.assign(globalThis, { MC: player, GZM: zone, netGame: server });
});

test.each([
  [[W], [15.59, 0, -9]],
  [
    [A, D],
    [0, 0, 0],
  ],
  [
    [D, SHIFT],
    [0, -72, 0],
  ],
  [
    [E, SHIFT, CTRL],
    [0, 0, 18],
  ],
])('a second with the keys %j', (keys, way) => {
  const { flight, camera, start } = fly();
  for (const key of keys) flight.press(key);
  flight.update(1);
  expect(camera.position.sub(start).toArray()).toEqual(way.map((metres) => expect.closeTo(metres)));
});

test('a still camera keeps reporting, and comes back to where the player is by then', () => {
  const { flight, camera, anchor, start } = fly();
  // Taking off reports once. Frames of 300 ms then reach 600 at the second and the fourth, which
  // makes three.
  for (let frame = 0; frame < 4; frame++) flight.update(0.3);
  anchor.position.x = 100;
  flight.land();
  flight.land();
  expect([server.spectateAt.mock.calls.length, server.spectateOff.mock.calls.length]).toEqual([3, 1]);
  expect(camera.position).toEqual(start.add(anchor.position));
  expect(GZM.centerObj).toBe(MC);
});

// Landing gives the centre back only if it is still the flight's own, and null isn't.
test('in the middle of a teleport, neither landing nor taking off gives the zone a centre', () => {
  const { flight } = fly();
  GZM.setCenterObject(null);
  flight.land();
  fly();
  expect(GZM.centerObj).toBeNull();
});

test.each([
  ['quick and close', [0, 600, 1200], [0, 44, -44], 2],
  ['a late third begins anew', [0, 500, 1200, 1300, 1400], [0, 0, 0, 0, 0], 4],
  ['a third beside the first', [0, 100, 200], [0, 30, 45], -1],
])('taps: %s', (_name, times, xs, last) => {
  const taps = new TripleTap();
  const events = times.map((timeStamp, i) => ({
    timeStamp,
    touches: [],
    changedTouches: [{ clientX: xs[i], clientY: 0 }],
  }));
  expect(events.findIndex((event) => taps.isCompletedBy(event as unknown as TouchEvent))).toBe(last);
});
