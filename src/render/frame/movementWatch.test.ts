/*
 * Feeds made-up frames to the movement watch and reads what it writes to `console.warn`. The watch
 * remembers late frames and the player's last place from call to call, so the order of frames
 * matters.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { _watchMovement } from './movementWatch';

let now = 100_000;
vi.spyOn(performance, 'now').mockImplementation(() => now);
const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
afterEach(() => warn.mockClear());

/** The lines that a frame reports, with the player at a place or nowhere. */
function frame(rawDelta: number, place?: [x: number, y: number, z: number], world: object | null = {}): string[] {
  const [x, y, z] = place ?? [];
  vi.stubGlobal('MC', place ? { pawn: {}, position: { x, y, z }, moveSpeed: 650, world } : null);
  _watchMovement(rawDelta);
  // Takes the calls out of the mock, so each frame answers only for its own lines.
  return warn.mock.calls.splice(0).map(([line]) => line);
}

test('late frames are counted, and told every few seconds', () => {
  expect(frame(0.3)).toHaveLength(1);
  now += 1000;
  // 0.25 and 0.4 are over 100 ms, but come too soon after the last report and wait for the next;
  // the 0.3 is already told and isn't counted again.
  expect([frame(0.25), frame(0.016), frame(0.4)]).toEqual([[], [], []]);
  now += 5000;
  expect(frame(0.016, [0, 0, 0])).toEqual([
    '[frame hitch] 2 frame(s) over 100ms in the last 5s, worst 400ms. ' +
      'Each one steps the character up to 0.65m in a single drawn frame.',
  ]);
});

test('a jump of the player is told, a new character is none', () => {
  // A frame without a player makes the watch forget the place where the test before left one.
  frame(0.016);
  expect(frame(0.016, [5200, 5100, 10])).toEqual([]);
  expect(frame(0.016, [5200.5, 5100, 10])).toEqual([]);
  // 4 along x and 3 down make the 5.00 m.
  expect(frame(0.05, [5204.5, 5100, 7])).toEqual([
    '[position jump] 5.00m in one frame (50ms, dz -3.00) -- 5200.5,5100.0,10.0 -> 5204.5,5100.0,7.0',
  ]);
  expect(frame(0.016), 'gone').toEqual([]);
  expect(frame(0.016, [0, 0, 0]), 'another character').toEqual([]);
  expect(frame(0.016, [50, 0, 0], null), 'on the way to another zone').toEqual([]);
  expect(frame(0.016, [50, 0, 9]), 'there').toEqual([]);
});
