import { beforeEach, expect, test, vi } from 'vitest';
import { PLACES } from '#sampleworld/tables/zones/places';
import { MapManager } from '../MapManager';
import { enterZone, openWorld } from '../testing/openWorld';
import { folderOf } from '../testing/testZone';
import type { ServerGate } from './matchGates';
import { TELE_GATES, type TeleGate } from './TELE_GATES';

/** The ground lies at 10, the bridge's deck reaches up to 14.25, and the marker of gate 7 stands at (5210, 5190). */
const GROUND = 10;
const DECK = 14.25;

/**
 * Copied while the module loads, since entering a zone overwrites the shared table in place.
 */
const listed = [...TELE_GATES];
const gate = (id: number, srcx: number, srcy: number, more: Partial<TeleGate> = {}): TeleGate => {
  return { id, srcmap: 1, srcx, srcy, radius: 5, ...more };
};
const places = () => TELE_GATES.map(({ srcx, srcy }) => [srcx, srcy]);

let world: ReturnType<typeof openWorld>;
let now: number;
const effects: { dispose(): void }[] = [];

beforeEach(() => {
  // Comes before the new spies: the one that a test puts on MapManager's prototype would otherwise
  // answer in later tests too.
  vi.restoreAllMocks();
  world = openWorld();
  now = 0;
  effects.length = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  vi.stubGlobal('MC', { pawn: {}, position: { x: 5200, y: 5200, z: GROUND } });
  // Never calls back, so no effect arrives or plays; only its disposal can be observed.
  const loadEffectByIdx = () => {
    effects.push({ dispose: vi.fn() });
    return effects.at(-1);
  };
  vi.stubGlobal('EffectManager', { ...EffectManager, loadEffectByIdx });
});

function enter(...gates: TeleGate[]): MapManager {
  // Spliced, not replaced, because the gate code holds this same array.
  TELE_GATES.splice(0, TELE_GATES.length, ...gates);
  const map = new MapManager();
  // Portals look from the player's height only if the player's world is this very map.
  Object.assign(MC!, { world: map });
  return enterZone(world, map, 1);
}

/** Lets the player stand somewhere for a while; answers the first portal's floor. */
function stand(map: MapManager, x: number, y: number, z = GROUND, looks = 1): number | undefined {
  Object.assign(MC!.position, { x, y, z });
  for (let i = 0; i < looks; i++) {
    // Exactly the least time between two looks; with a smaller step an update would skip the
    // unconfirmed portals.
    now += 1000;
    map.updateWarpPortals();
  }
  return map.warpFloorZ(0);
}

test("the client's gates are the servers'", () => {
  // Integer-like keys come in ascending order, so the client's table has to list its zones that
  // way too.
  const theirs = Object.entries(PLACES).flatMap(([zone, { gates }]) =>
    gates.map(({ warpId, x, y }) => [warpId, Number(zone), x, y]),
  );
  expect(listed.map(({ id, srcmap, srcx, srcy }) => [id, srcmap, srcx, srcy])).toEqual(theirs);
});

test('players leave by the first gate within five metres', () => {
  const map = enter(gate(3, 5210, 5200), gate(4, 5213, 5200), gate(5, 5205, 5200, { srcmap: 2 }));
  const cases = { 5204.99: null, 5205: 3, 5212: 3, 5215.01: 4 };
  // Table order decides, not nearness: 5212 is 2 m from gate 3 and 1 m from gate 4, yet gives 3.
  // At 5205 the distance is exactly 5, which still counts; gate 5 stands there, but on another
  // zone.
  for (const [x, id] of Object.entries(cases)) expect(map.findWarpAt({ x: Number(x), y: 5200 }), x).toBe(id);
});

test('the server corrects the gates that moved, and no others', () => {
  const row = (id: number, x: number, y: number, more: Partial<ServerGate> = {}): ServerGate => {
    return { id, srcmap: 1, x, y, hasZ: false, z: 0, ...more };
  };
  const map = enter(
    gate(7, 1, 1, { srcz: 3 }),
    gate(7, 1, 1),
    gate(7, 40, 40),
    gate(7, 90, 90),
    gate(8, 2, 2, { pinned: true }),
    gate(9, 3, 3),
  );
  // Both gates at (1, 1) take the row at 1.004, which lies within the 0.01 tolerance. That row is
  // then used up, so the gate at 40 gets the one at 50, and the gate at 90 finds none left and
  // stays.
  map.applyGateSync([
    row(7, 50, 50, { hasZ: true, z: 12 }),
    row(7, 1.004, 1),
    row(8, 20, 20),
    row(9, 30, 30, { srcmap: 2 }),
    row(10, 5, 5),
  ]);
  expect(places()).toEqual([
    [1.004, 1],
    [1.004, 1],
    [50, 50],
    [90, 90],
    [2, 2],
    [3, 3],
  ]);
  // A row without a height also removes the pin that the first gate had.
  expect(TELE_GATES.map(({ srcz }) => srcz)).toEqual([undefined, undefined, 12, undefined, undefined, undefined]);
  expect(map.warps[2], 'at once in the current zone').toMatchObject({ x: 50, z: 12 });
});

test('a portal finds its floor from where the player stands, and keeps it once two looks from nearby agree', () => {
  const map = enter(gate(3, 5200, 5200));
  const looks = vi.spyOn(map, 'findHighPoint');
  expect(stand(map, 5300, 5200), 'from afar, the ground').toBe(GROUND);
  expect(stand(map, 5300, 5200, GROUND, 3)).toBe(GROUND);
  expect(looks).not.toHaveBeenCalled();
  // Three looks agree here, but 40 m is too far to confirm a floor, so the next look from below
  // may still change it.
  expect(stand(map, 5240, 5200, DECK, 3), 'on the level of the deck').toBeCloseTo(DECK);
  expect(stand(map, 5210, 5200), 'below the deck').toBe(GROUND);
  looks.mockClear();
  // The look before this one found the same floor, so the first of these five confirms it and the
  // other four return early.
  expect(stand(map, 5210, 5200, GROUND, 5)).toBe(GROUND);
  expect(looks, 'one look confirms').toHaveBeenCalledOnce();
  expect(stand(map, 5200, 5200, DECK)).toBe(GROUND);
  expect(map.rootObj.getObjectByName('GATE_3')?.position.toArray()).toEqual([0, 0, GROUND + 1.5]);
});

test('whoever is still on the way has no floor to look from', () => {
  const map = enter(gate(3, 5200, 5200));
  Object.assign(MC!, { world: null });
  expect(stand(map, 5210, 5200, DECK, 3)).toBe(GROUND);
  Object.assign(MC!, { world: map, _needsGroundZ: true });
  expect(stand(map, 5210, 5200, DECK, 3)).toBe(GROUND);
  Object.assign(MC!, { _needsGroundZ: false });
  // The ground height was only a first answer without a player; it was never confirmed, so one
  // real look replaces it.
  expect(stand(map, 5210, 5200, DECK)).toBeCloseTo(DECK);
});

test('a portal that has found its floor looks again when another comes late', () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const plate = `${folderOf('ONE')}PLATE.QMS`;
  const { [plate]: whole } = world.files;
  world.files[plate] = 500;
  const map = enter(gate(3, 5200, 5200));
  expect(stand(map, 5205, 5200, GROUND, 3)).toBe(GROUND);
  world.files[plate] = whole;
  vi.runOnlyPendingTimers();
  vi.useRealTimers();
  world.settle();
  // The floor at 10 was already confirmed. Only the longer list of late parts makes the update
  // forget it and look from the deck.
  expect(stand(map, 5205, 5200, DECK)).toBeCloseTo(DECK);
});

test("beside a step the zone's own marker knows the floor", () => {
  vi.spyOn(MapManager.prototype, 'findHighPoint').mockReturnValue(GROUND + 1.52);
  // The marker is 1 m from the gate and 1.52 m below the mocked look, within the limits of 10 and
  // 2.5, so its height wins.
  expect(stand(enter(gate(7, 5209, 5190)), 5205, 5190)).toBe(GROUND);
  expect(stand(enter(gate(8, 5209, 5190)), 5205, 5190), 'a gate without one').toBe(GROUND + 1.52);
});

test('a gate that has no ground yet shows no portal, but works', () => {
  TELE_GATES.splice(0, TELE_GATES.length, gate(3, 5200, 5200));
  const map = new MapManager();
  map.setMap(1, () => {});
  world.settle();
  expect(stand(map, 5200, 5200)).toBeUndefined();
  // The trigger reads the list of gates alone and needs no portal.
  expect(map.findWarpAt({ x: 5200, y: 5200 })).toBe(3);
});

test('staff move and pin gates while people play', () => {
  const map = enter(gate(3, 5200, 5200), gate(3, 5200, 5200), gate(3, 5100, 5200), gate(4, 1, 1, { srcmap: 2 }));
  expect(stand(map, 5220, 5200, DECK)).toBeCloseTo(DECK);
  // True because the player at 5220 is now 4 m from the gate, within its range of 5.
  expect(map.moveWarpGate(3, 1, 5200, 5200, 5216, 5200)).toBe(true);
  expect(places().slice(0, 3), 'two rows at one spot are one gate').toEqual([
    [5216, 5200],
    [5216, 5200],
    [5100, 5200],
  ]);
  // A move drops the old floor and, with neither pin nor marker, takes the ground height at the
  // new place.
  expect(map.warpFloorZ(0), 'off the bridge').toBe(GROUND);

  map.setWarpGateZ(3, 1, 5216, 5200, true, 20);
  expect(stand(map, 5220, 5200)).toBe(20);
  expect(map.moveWarpGate(3, 1, 5216, 5200, 5240, 5200)).toBe(false);
  expect(map.warpFloorZ(0), 'it keeps its pin').toBe(20);
  const portal = map.rootObj.getObjectByName('GATE_3')!;
  map.previewWarpGate(0, 5250, 5210, 5);
  expect(portal.position.toArray()).toEqual([50, 10, 6.5]);
  map.setWarpGateZ(3, 1, 5240, 5200, true, 30);
  stand(map, 5220, 5200);
  // Only the height follows the new pin, 30 + 1.5; x and y stay where the preview put them.
  expect(portal.position.toArray(), 'a new floor in the middle of a drag').toEqual([50, 10, 31.5]);
  map.previewWarpGate(0);
  expect(portal.position.toArray()).toEqual([40, 0, 31.5]);
  map.setWarpGateZ(3, 1, 5240, 5200, false, 0);
  expect(stand(map, 5230, 5200)).toBe(GROUND);

  // The table row moves, but no gate of the current zone does, so the answer is false although the
  // player stands on the spot.
  expect(map.moveWarpGate(4, 2, 1, 1, 5230, 5200), 'a gate of another zone').toBe(false);
  expect(places()[3]).toEqual([5230, 5200]);
  expect(map.moveWarpGate(99, 1, 5230, 5200, 5230, 5200)).toBe(false);
});

test('the portals go with their zone', () => {
  const map = enter(gate(3, 5200, 5200));
  stand(map, 5200, 5200);
  const [first] = effects;
  // Even an empty table reloads the zone's gates, which disposes of their portals.
  map.applyGateSync([]);
  expect(first.dispose).toHaveBeenCalledOnce();
  stand(map, 5200, 5200);
  expect(map.rootObj.children.filter(({ name }) => name === 'GATE_3').length).toBe(1);
  map.removeFromScene();
  expect(effects[1].dispose).toHaveBeenCalledOnce();
});
