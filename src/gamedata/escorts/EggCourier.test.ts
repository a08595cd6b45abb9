/*
 * Runs the shared courier model through six situations and checks the one marker that
 * trackingTarget yields for each. The rows share a single model, so a field that a row leaves out
 * may still hold an earlier row's value.
 */
import { expect, test, vi } from 'vitest';
import './EggCourier';
import { STATE } from '../../net/packets/game/escorts/eggCourier';

const gate = (warpId: number, x: number) => ({ warpId, x, y: 0 });

test.each([
  ['the nearer of two gates', { leg: 0 }, { kind: 'gate', x: 30, label: 'Gate to Dozad Eviv' }],
  ["the server's goal, where the gate is missing", { leg: 1 }, { kind: 'gate', x: 7 }],
  ['the Master, as a hand-in', { state: STATE.RETURN, leg: 5 }, { kind: 'npc', x: 7, ready: true }],
  ['a leg that nobody knows', { leg: 9 }, { label: 'Gate to the next map' }],
  ['the egg before the road', { state: STATE.GROUND, eggMap: 2 }, { kind: 'egg', x: 3, ready: false }],
  ['nothing for an egg on another map', { state: STATE.GROUND, eggMap: 25 }, null],
])('the tracker points at %s', (_, run, target) => {
  // From x 20 the two gates numbered 56 are 20 and 10 away, so leg 0 must give x 30.
  vi.stubGlobal('GZM', { map: { mapIdx: 2, warpPoints: [gate(56, 0), gate(2, 20), gate(56, 30)] } });
  vi.stubGlobal('MC', { position: { x: 20, y: 0 } });
  EggCourier.applyState({ state: STATE.CARRIED, waypoint: { x: 7, y: 0 }, eggPos: { x: 3, y: 0 }, ...run } as never);
  expect(EggCourier.trackingTarget()).toEqual(target && expect.objectContaining(target));
});
