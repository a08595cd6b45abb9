/*
 * Feeds built server packets to an offline client and checks what the staff handlers do to the map
 * and editors, and what they send back. `hear` delivers a packet, and `send` collects what leaves
 * the client while its callback runs. The handlers reach the map, the editors and the player
 * through globals, so these are set anew before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import * as packets from '../../packets/game/staff/staffEdits';
import { offlineClient } from '../../testing/offlineClient';

const { hear, send } = offlineClient();
const suppressWarpTrigger = vi.fn();
const map = {
  warps: [
    { warpId: 5, x: 900, y: 5200 },
    { warpId: 5, x: 100, y: 5200 },
  ],
  moveWarpGate: vi.fn((_id: number, _zone: number, _x: number, _y: number, newX: number) => newX === 0),
  // Only index 1 has a floor: 12 plus the delta of 0.5 makes the 12.5 expected below. Both gates
  // share id 5, so the coordinates alone decide which is meant.
  warpFloorZ: (index: number): number | undefined => (index === 1 ? 12 : undefined),
};
const system = vi.fn();

// Clearing forgets earlier calls but keeps the behaviour given to `moveWarpGate`, which the first
// test relies on.
beforeEach(() => {
  vi.clearAllMocks();
  vi.spyOn(console, 'log').mockReturnValue();
  const editor = { setEnabled: vi.fn(), noteServerUpdate: vi.fn() };
  Object.assign(globalThis, {
    GZM: { map },
    GateEditor: editor,
    GCM: { system },
    MC: { position: { z: 3 } },
    StateManager: { get: () => ({ suppressWarpTrigger }) },
  });
});

test('a gate that lands on the player does not swallow them', () => {
  const move = { id: 5, map: 1, x: 900, y: 5200 };
  hear(packets.gateMoved.build({ ...move, newX: 1 }));
  expect(suppressWarpTrigger).not.toHaveBeenCalled();
  hear(packets.gateMoved.build({ ...move, newX: 0 }));
  expect(suppressWarpTrigger).toHaveBeenCalledOnce();
  expect(map.moveWarpGate).toHaveBeenLastCalledWith(5, 1, 900, 5200, 0, 0);
});

// With the tolerance of 0.015, 100.01 still meets the gate at 100 while 100.02 misses it. Mode 0
// answers with the player's own height, 3.
test.each([
  ['the feet', { x: 100.01, y: 5199.99, mode: 0 }, 3],
  ['the drawn portal', { x: 100, y: 5200, mode: 1, delta: 0.5 }, 12.5],
  ['a portal that is not drawn', { x: 900, y: 5200, mode: 1 }, 'That portal has not been drawn yet'],
  ['a gate that stands elsewhere', { x: 100.02, y: 5200 }, 'That gate is not on this map'],
])('the height of %s', (_name, question, answer) => {
  const [reply] = send(() => hear(packets.gateHeightQuestion.build({ id: 5, map: 1, ...question })));
  if (typeof answer === 'number') {
    expect(packets.gateSetZ.read(reply)).toMatchObject({ id: 5, map: 1, pinned: true, z: answer });
    return;
  }
  expect(reply).toBeUndefined();
  expect(system).toHaveBeenCalledWith(expect.stringContaining(answer));
});

test('the editor opens without a map', () => {
  Object.assign(globalThis, { GZM: {} });
  hear(packets.gateEditMode.build({ on: true }));
  expect(GateEditor.setEnabled).toHaveBeenCalledWith(true);
});
