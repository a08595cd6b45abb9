/*
 * Drives the zone manager GZM through a whole stage and checks who is listed, destroyed, lifted or
 * picked at the end. Each test opens a stage, spawns objects on it and lets frames pass, since
 * heights and updates settle only as frames are played. Loads have to be settled by hand, so a
 * test decides whether a chunk or mesh arrives before or after an object has moved. What an object
 * went through is read from its `noted` record.
 */
import * as THREE from 'three';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { folderOf, stand, zoneFiles } from '../maps/testing/testZone';
import { CharObject } from './CharObject';
import { GameObject } from './GameObject';
import { MobObject } from './MobObject';
import { MyCharacter } from './MyCharacter';
import { openStage } from './testing/stage';

/**
 * Opened anew before each test; those that need other zone files replace it with a stage of their
 * own.
 */
let stage: ReturnType<typeof openStage>;
beforeEach(() => {
  stage = openStage();
});
afterEach(() => {
  // Some tests fake the clock, and a clock left faked would hold up timers in the tests that
  // follow.
  vi.useRealTimers();
});

/**
 * One frame at sixty a second.
 */
const frame = () => stage.play(1 / 60);
const START = new THREE.Vector3(5200, 5200, 0);

// The reference from the first line is held throughout: it must fill and empty by itself, without
// being asked for again. After the removal it keeps the last place, 5210, rather than the 5200 it
// was named with. Of the two that then share index 5, adding the second removes and destroys the
// first.
test('one reference follows an index from being named, through sight and out of it, to a stale copy', () => {
  const ref = GZM.getRefByServerObjectIdx(5, START);
  expect([ref.object, ref.position.x]).toEqual([null, 5200]);
  const first = stage.spawn(new MobObject(), 5210, 5170, { serverObjectIdx: 5 });
  expect([GZM.getRefByServerObjectIdx(5, START).object, first.position.x]).toEqual([first, 5210]);
  GZM.removeObject(first);
  expect([ref.object, ref.position.x, ref.serverObjectIdx]).toEqual([null, 5210, 5]);
  const [stale, last] = [1, 2].map(() => stage.spawn(new MobObject(), 5220, 5170, { serverObjectIdx: 5 }));
  expect([ref.object, stale.noted.isDestroyed, GZM.pawns, GZM.objects!.objects]).toEqual([
    last,
    true,
    [last.pawn],
    [last],
  ]);
});

// The second Ilse goes when the third is added, because the names match; the player of that name
// stays, since a stale copy is never looked for in MC.
test('a player who comes back under another index leaves no double, and what is refused leaves no pawn', () => {
  const [player, , back] = [new MyCharacter(), new CharObject(), new CharObject()].map((one) => {
    return stage.spawn(one, 5210, 5170, { name: 'Ilse' });
  });
  const refused = stage.spawn(new MobObject(), 5210, 5170, { serverObjectIdx: 0 });
  // Adding one that is already live is refused as well, but unlike the mob with index 0 it must
  // survive that, and its pawn and box must not be listed twice.
  GZM.addObject(back);
  expect([refused, back].map(({ noted }) => noted.isDestroyed)).toEqual([true, false]);
  expect([GZM.pawns, GZM.colObjects.length]).toEqual([[player.pawn, back.pawn], 2]);
});

// At 5202, 5202 a deck lies at 14.25 above ground at 10, and `groundOnTerrain` chooses the lower
// one. The ground at x 5300 comes only with `loadAll`, so the late item stays at 0 until then, and
// waiting for it must raise no warning.
test('objects land on the topmost surface, or on the bare ground, as soon as it is there', () => {
  const [high, low] = [false, true].map((groundOnTerrain) =>
    stage.spawn(new GameObject('item'), 5202, 5202, { groundOnTerrain }),
  );
  const late = stage.spawn(new GameObject('item'), 5300, 5200);
  frame();
  expect([high, low, late].map(({ position }) => position.z)).toEqual([14.25, 10, 0].map((z) => expect.closeTo(z)));
  stage.loadAll();
  frame();
  expect([late.noted.rootObj.position.z, stage.warn.mock.calls]).toEqual([10, []]);
});

describe('a floor that comes late', () => {
  type Place = [x: number, y: number, z: number];
  // Under the bridge's deck, under the wall's top, and under the open sky.
  const DECK: Place = [5202, 5202, 10];
  const WALL: Place = [5230, 5200, 10];
  const OPEN: Place = [5210, 5170, 10];
  // The second wall stands in the roofed pit.
  const walls = [stand(1, 5230, 5200, 11.5), stand(1, 5160, 5240, 4.5)];
  const buildings = [stand(0, 5200, 5200, 10), stand(2, 5160, 5240, 10.5), ...walls];
  const files = zoneFiles('ONE', { '32_32': { buildings }, '33_32': {} });

  // Where the object is put before the mesh arrives, which mesh that is, and the height expected
  // afterwards.
  type Step = [gone: Place, comes: 'PLATE' | 'WALL', height: number];
  // In the row about the part that was missed, the object starts at the wall and moves under the
  // deck. The wall's mesh changes nothing there, so it stays at 10; the plate then arrives above
  // it and lifts it to 14.25.
  test.each<[whom: string, dropped: Place, ...steps: Step[]]>([
    ['lifts who waits there', DECK, [DECK, 'PLATE', 14.25]],
    ['lifts who has waded on beneath it', DECK, [[5198, 5204, 10], 'PLATE', 14.25]],
    ['lifts nobody who has left', DECK, [OPEN, 'PLATE', 10]],
    ['lifts nobody who has gone under it since', OPEN, [DECK, 'PLATE', 10]],
    ['lifts nobody onto another roof', WALL, [[5157, 5240, 3], 'WALL', 3]],
    ['lifts nobody through another roof', WALL, [[5160, 5240, 3], 'WALL', 6]],
    ['lets nobody fall out of the air', WALL, [[5210, 5140, 10], 'WALL', 10]],
    ['lifts with its second part whom the first has missed', WALL, [DECK, 'WALL', 10], [DECK, 'PLATE', 14.25]],
    ['lifts with its second part who stands under the first', WALL, [DECK, 'PLATE', 10], [DECK, 'WALL', 14.25]],
    ['lifts nobody onto a part that was there before them', WALL, [OPEN, 'PLATE', 10], [DECK, 'WALL', 10]],
  ])('%s', (_, [x, y], ...steps) => {
    vi.useFakeTimers();
    const paths = steps.map(([, mesh]) => `${folderOf('ONE')}${mesh}.QMS`);
    // A 500 in place of a file makes its load fail, so the buildings stand there at first without
    // these meshes.
    stage = openStage({ ...files, ...Object.fromEntries(paths.map((path) => [path, 500])) });
    const object = stage.spawn(new GameObject('char'), x, y);
    // It has found its ground already, so a later lift can't come from an object still waiting to
    // be dropped.
    expect([object.position.z, object._needsGroundZ]).toEqual([10, false]);
    steps.forEach(([gone, , height], i) => {
      object.setPosition(...gone);
      frame();
      // The file is whole again before the clock moves on, so that a new try within that minute
      // finds it.
      stage.world.files[paths[i]] = files[paths[i]];
      vi.advanceTimersByTime(60_000);
      stage.world.settle();
      // Somebody else bumps into a wall.
      GZM.map!.isMoveBlocked(5229, 5200, 10, 5230, 5200);
      frame();
      expect(object.position.z).toBeCloseTo(height);
    });
  });

  // The building stands at 5284 but also covers x 5279, so an object on this side of the border
  // depends on the neighbour's list.
  test('lifts with the chunk next door, when that had failed', () => {
    const list = `${folderOf('ONE')}33_32.IFO`;
    const whole = zoneFiles('ONE', { '32_32': {}, '33_32': { buildings: [stand(2, 5284, 5200, 14)] } });
    stage = openStage({ ...whole, [list]: 500 });
    const low = stage.spawn(new GameObject('char'), 5279, 5200);
    stage.loadAll();
    low.setPosition(5279, 5203, 10);
    stage.world.files[list] = whole[list];
    stage.loadAll();
    frame();
    expect(low.position.z).toBeCloseTo(14.25);
  });
});

test('an object that breaks or leaves in its turn costs the others nothing', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const [broken, leaving, last] = [1, 2, 3].map(() => stage.spawn(new MobObject(), 5210, 5170));
  broken.update = () => {
    throw new Error('broken');
  };
  // Removes itself while the objects are being updated; the one after it must still get its turn.
  leaving.update = () => GZM.removeObject(leaving);
  frame();
  expect([last.noted.notes, error.mock.calls[0][0]]).toEqual([['idle'], 'Error updating object 1:']);
});

test('the pointer takes the nearest box, looks past markers and the hidden, and stops at a roof', () => {
  const marker = stage.spawn(new MobObject(), 5210, 5170, { isMarker: true });
  const [hidden, seen] = [1, 2].map(() => stage.spawn(new CharObject(), 5210, 5170));
  const covered = stage.spawn(new MobObject(), 5202, 5202, { groundOnTerrain: true });
  // From above, the ray would meet the marker first, then the hidden one, and only then the one
  // that is seen.
  marker.position.z = 14;
  hidden.position.z = 12;
  Object.assign(GC, { isStealthHidden: (other: object) => other === hidden });
  frame();
  const above = ({ position: { x, y } }: GameObject) =>
    new THREE.Raycaster(new THREE.Vector3(x, y, 50), new THREE.Vector3(0, 0, -1));
  expect(GZM.rayPick(above(seen))?.object).toBe(seen);
  expect(GZM.rayPick(above(covered))).toMatchObject({ object: null, point: { z: expect.closeTo(14.25) } });
  expect(GZM.objectRayPick(above(covered))).toBe(covered);
});

test('only the player outlasts a zone, and only the last zone asked for answers', () => {
  const [player, other] = [new MyCharacter(), new CharObject()].map((one) => stage.spawn(one, 5210, 5170));
  const [overtaken, arrived] = [vi.fn(), vi.fn()];
  // The old zone has to leave the scene before `prepare` ends it.
  GZM.removeFromScene();
  GZM.prepare(1, START, overtaken);
  GZM.prepare(2, START, arrived);
  stage.world.settle();
  // Ending a zone empties the list of pawns, so the player must be added again. Its `world` was
  // set to null, hence no warning about another zone.
  GZM.addObject(player);
  expect([overtaken.mock.calls.length, arrived.mock.calls.length, stage.warn.mock.calls]).toEqual([0, 1, []]);
  expect([player.noted.isDestroyed, other.noted.isDestroyed, GZM.pawns]).toEqual([false, true, [player.pawn]]);
});

describe('the back seat', () => {
  const driver = () => stage.spawn(new CharObject(), 5220, 5170, { serverObjectIdx: 50, driving: true });
  const passenger = (serverObjectIdx = 51) => stage.spawn(new CharObject(), 5210, 5170, { serverObjectIdx });

  // Passenger 52 takes the seat from 51, and linking 52 again answers false. Its walk to 5230
  // waits while it is carried to the driver's 5220, and resumes after the ride: one second brings
  // it to 5225.5.
  test('carries one passenger, who runs no commands until the ride is over', () => {
    const [front, first, second] = [driver(), passenger(), passenger(52)];
    expect([51, 52, 52].map((idx) => CharObject.linkBackSeat(50, idx))).toEqual([true, true, false]);
    second._moveTo(5230, 5170);
    stage.play(1);
    expect([first.backSeatOf, front.getBackSeatRider(), second.position.x]).toEqual([null, second, 5220]);
    front.setDriving(false);
    stage.play(1);
    expect([front.getBackSeatRider(), second.position.x]).toEqual([null, expect.closeTo(5225.5)]);
  });

  test.each([
    ['soon', true, () => vi.advanceTimersByTime(9000)],
    ['too late', false, () => vi.advanceTimersByTime(11_000)],
    ['in another zone', false, () => GZM.prepare(2, START)],
  ])('is taken when the two come into sight %s: %s', (_, isTaken, meanwhile) => {
    vi.useFakeTimers();
    // Neither of the two is there yet, so the ride is only kept as pending. It lasts 10 seconds,
    // which 9 keep and 11 exceed, and preparing another zone clears it.
    CharObject.linkBackSeat(50, 51);
    meanwhile();
    const [rider, front] = [passenger(), driver()];
    frame();
    expect(rider.backSeatOf === front).toBe(isTaken);
  });
});
