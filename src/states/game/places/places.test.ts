/*
 * Walks a player through gates and event places frame by frame and checks what is set off. Each
 * walk is a string whose steps are either positions or events such as a teleport. Gates are driven
 * with a faked lookup, event places with the real geometry of MapManager. Both parts check that
 * arriving on a spot sets off nothing, while stepping onto it does.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { MapManager } from '#src/maps/MapManager';
import { EventEmitter } from '#src/util/EventEmitter';
import { type Meadow, meadow } from '../testing/meadow';
import { GateTrigger } from './GateTrigger';
import { MapEventTrigger } from './MapEventTrigger';

let land: Meadow;
beforeEach(() => {
  land = meadow();
  vi.spyOn(console, 'log').mockReturnValue();
});
afterEach(() => vi.restoreAllMocks());

/** A frame for each step: "#" on the gate, "." on clear ground, "T" a teleport. */
function stepThrough(steps: string, gateId: number): void {
  const gates = new GateTrigger();
  for (const step of steps) {
    land.map.findWarpAt = () => (step === '#' ? gateId : null);
    if (step === 'T') gates.disarm();
    else gates.update(land.map, land.player);
  }
}

// A new trigger is not armed, so starting on the gate does nothing. One frame on clear ground arms
// it, the first frame on the gate uses that up, and a teleport takes it away.
test.each([
  ['###', 0],
  ['#.###', 1],
  ['.#.#', 2],
  ['..T##', 0],
  ['..T#.#', 1],
])('the steps %s pass a gate %i times', (steps, times) => {
  stepThrough(steps, 1);
  expect(land.requests('warpGate')).toEqual(Array(times).fill([1]));
});

test('a gate tells who is too low for it; one that asks waits for "Enter", until its player has gone', () => {
  // The trigger closes a question only while it has an _element, so the fake needs one for close
  // to be called.
  const box = Object.assign(new EventEmitter(), { _element: {}, close: vi.fn() });
  const messageBox = vi.fn((_question: string) => box);
  vi.stubGlobal('ui', { messageBox });
  land.player.level = 249;
  stepThrough('.##', 170);
  expect(land.said).toEqual([expect.stringContaining('must be level 250 to enter. Your level is 249.')]);
  stepThrough('.##', 203);
  expect([messageBox.mock.calls.map(([question]) => question), land.sent]).toEqual([
    ['Do you want to enter the Dragon Arena (PvP)?'],
    [],
  ]);
  box.emit('enter');
  expect(land.sent).toEqual([['warpGate', 203]]);
  // The index is the expected total of closings, as all walks share one box: 0 while the player
  // stays on the gate, 1 after the teleport, 2 after walking off.
  for (const [times, steps] of ['.#', '.#T', '.##.'].entries()) {
    stepThrough(steps, 203);
    expect(box.close).toHaveBeenCalledTimes(times);
  }
});

/** A frame at each number of metres to the east; "T" is a teleport, at "S" the scripts arrive, at "Q" the quest is taken. */
test.each([
  ['S 10 10.5', ''],
  ['S 10 0 10', 'altar'],
  ['S 0 10 13.4', 'altar lantern'],
  ['S 0 10 0 10', 'altar'],
  ['S 0 10 T 13.4 0 10', 'altar altar'],
  ['0 10 S 10', ''],
  ['S 0 30 0 30', 'tomb tomb'],
  ['S 0 50 51.1 50 0 50', 'Zerozi Portal Zerozi Portal'],
  ['S 0 70 0 Q 70 0 70', 'ring'],
])('the walk %s sets off "%s"', (walk, expected) => {
  // With a radius of 1, 13.4 is on the lantern, which is reached from the altar without clear
  // ground between. At 51.1 the player is just outside the portal's radius but still counts as
  // inside, so going back to 50 doesn't open it again.
  const places = { altar: 10, lantern: 12.5, tomb: 30, JZP03_Portal: 50, ring: 70 };
  const events = Object.entries(places).map(([name, x]) => ({ id: name, name, x, y: 0, radius: 1 }));
  const { findEventAt, isStillInsideEvent } = MapManager.prototype;
  Object.assign(land.map, { events, findEventAt, isStillInsideEvent });
  const heard: string[] = [];
  // The tomb has a client function that opens a dialog, so it goes off on each visit, whereas the
  // altar is sent once until a reset.
  const scripts = { luaFunctionFor: (trigger: string) => (trigger === 'tomb' ? 'openTomb' : null) };
  let isTaken = false;
  // The first element tells whether the step was sent: 0 while the ring's quest isn't taken,
  // otherwise the new length from push, which is at least 1. An unsent step isn't remembered, so
  // the ring can go off later.
  const send = (trigger: string) => (trigger === 'ring' && !isTaken ? [0] : [heard.push(trigger)]);
  Object.assign(land.player, { quests: {} });
  vi.stubGlobal('QuestScriptManager', { LUA_EVENT_DIALOGS: { openTomb: {} } });
  vi.stubGlobal('QF', { doQuestTrigger: send });
  vi.stubGlobal('NpcConversation', { begin: ({ name }: { name: string }) => heard.push(name) });

  const trigger = new MapEventTrigger();
  for (const step of walk.split(' ')) {
    if (step === 'S') vi.spyOn(GDM, 'getIfLoaded').mockReturnValue(scripts as never);
    else if (step === 'T') trigger.reset();
    else if (step === 'Q') isTaken = true;
    else trigger.update(land.map, { x: Number(step), y: 0 });
  }
  expect(heard.join(' ')).toBe(expected);
});
