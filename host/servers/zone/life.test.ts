/*
 * Plays through life in a zone with two clients, `ann` and `bob`, in a village that is opened once
 * for all tests. A test gives orders through a client, and `until` then ticks the zones by hand
 * until the expected event has been heard. The tests share characters, creatures and object
 * indexes, so they depend on their order: levels, places and health carry over from one to the
 * next.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { expect, test, vi } from 'vitest';
import { randomFrom } from '#sampleworld/randomFrom';
import { isGround, PLACES } from '#sampleworld/tables/zones/places';
import { residentsOf } from '#sampleworld/tables/zones/residents';
import { ITEMTYPE } from '#src/constants/items';
import * as codes from '#src/constants/serverCodes';
import { blow } from '#src/net/packets/game/combat/combat';
import { HIT_FLAG_DEAD } from '#src/net/packets/values/objectCodes';
import { makeItem } from '../itemRows';
import { openVillage } from '../testing/openVillage';
import { TICK_MS } from './const';
import { RunningZones } from './RunningZones';
import type { Creature } from './types';

// biome-ignore lint/suspicious/noExplicitAny: whatever the event carries
type Data = any;

const HOPPER = 1;
const BOAR = 5;
const [BOLT_SLOT, LIGHT_BOLT] = [5, 501];

/** Blows hit, and everything is found. */
let chance = () => 0.3;
/**
 * `chance` is called through a closure, so giving the variable a new function later changes the
 * luck of the running server.
 */
const { games, ann, bob } = await openVillage({ speed: 0, random: () => chance() });

/** Lets time pass until a player hears of something, and everybody of what came with it. */
async function until(player: typeof ann, event: string, isIt: (data: Data) => unknown = () => true): Promise<Data> {
  // The limit is game time, not real time: five minutes' worth of ticks.
  for (let passed = 0; passed < 300_000; passed += TICK_MS) {
    // Looks through all that was heard since the last `forget`, and returns the earliest match
    // without removing it. An old event of the same name would satisfy it at once, so tests forget
    // first.
    const found = player.heard.find(([name, data]) => name === event && isIt(data));
    if (found) return found[1];
    games.zone.zones.tick();
    // Gives the event loop a turn, so that messages under way can arrive between two ticks.
    await wait(0);
  }
  throw new Error(`${event} never came`);
}

/** What happens from now on. */
const forget = () => {
  // Emptied in place, since the lists themselves must stay the ones that are being filled.
  for (const { heard } of [ann, bob]) heard.length = 0;
};
const heardBy = ({ heard }: typeof ann, event: string): Data[] =>
  heard.filter(([name]) => name === event).map(([, data]) => data);
/**
 * The nearest living creature of a kind in Ann's zone. `filter` makes a new array, so the sorting
 * leaves the zone's own list alone.
 */
const nearest = (npcNo: number) => {
  const { position, zoneNo } = ann.character;
  const creatures = games.zone.zones.creatures.filter(
    (each) => each.npcNo === npcNo && each.zoneNo === zoneNo && each.hp > 0,
  );
  return creatures.sort((a, b) => a.position.distanceTo(position) - b.position.distanceTo(position))[0];
};

test('two who arrive at the same place stand side by side', () => {
  expect(ann.character.position.distanceTo(bob.character.position)).toBeCloseTo(1.2);
});

test('who enters sees the village, and is seen coming, going and stopping', async () => {
  const { herds } = PLACES[1];
  expect(heardBy(ann, 'spawn_npc')).toHaveLength(residentsOf(1).length);
  // One spawn is expected for every animal of every herd in the table.
  expect(heardBy(ann, 'spawn_mob')).toHaveLength(herds.reduce((sum, { count }) => sum + count, 0));
  expect(await until(ann, 'spawn_char')).toMatchObject({ name: 'Warden', objectIdx: bob.objectIdx });
  expect(heardBy(bob, 'spawn_char')).toMatchObject([{ name: 'Torv', objectIdx: ann.objectIdx }]);

  ann.client.moveTo(5190, 5210, 1.5);
  const move = await until(bob, 'obj_moveto', ({ objectIdx }) => objectIdx === ann.objectIdx);
  expect(move).toMatchObject({ posTo: { x: 5190, y: 5210 }, posZ: 1.5 });
  ann.client.stopChar(5195, 5205);
  expect(await until(bob, 'obj_stop')).toMatchObject({ objectIdx: ann.objectIdx, posTo: { x: 5195, y: 5205 } });
  expect(heardBy(ann, 'obj_stop')).toEqual([]);
});

// Each case starts something just before the stall opens. The flag says whether Bob should see Ann
// stop; who merely sits hasn't been moving, so no stop is expected.
test.each<[string, act: (hopper: Creature) => void, isSeenStopping: boolean]>([
  ['walks', () => ann.client.moveTo(5170, 5190, 0), true],
  ['fights', ({ objectIdx }) => ann.client.attackObj(objectIdx), true],
  [
    'casts',
    ({ objectIdx, position }) => {
      // Puts Ann right at the target, undoing the distance that the test has set up.
      ann.character.position.copy(position);
      ann.client.useSkillOnTarget(BOLT_SLOT, objectIdx);
    },
    true,
  ],
  ['sits', () => ann.client.toggleSit(), false],
])('who %s as their stall opens stays there', async (_, act, isSeenStopping) => {
  const { client, character } = ann;
  const player = games.zone.zones.playerOf(character)!;
  character.skills.updateSkill(BOLT_SLOT, LIGHT_BOLT);
  // Enough health to outlast the case; the last line of the test sets it back to 40.
  const hopper = Object.assign(nearest(HOPPER), { hp: 1000 });
  // `copy` returns the vector itself, so Ann ends up 30 away from the hopper along x.
  character.position.copy(hopper.position).x += 30;
  forget();
  act(hopper);
  client.openShop('Odds', [], []);
  // Ordered before the page has heard of the stall
  client.attackObj(hopper.objectIdx);
  client.useSkillOnTarget(BOLT_SLOT, hopper.objectIdx);
  client.moveTo(5170, 5190, 0);
  // Serves as a marker: once the storage list has come, the orders sent before it have been dealt
  // with.
  client.storageOpen();
  await until(ann, 'storage_list');
  // Two more seconds of game time, in which a foe or goal that was wrongly kept would show its
  // effect.
  for (let passed = 0; passed < 2000; passed += TICK_MS) games.zone.zones.tick();
  expect([player.foe, player.goal, player.isSitting]).toEqual([null, null, !isSeenStopping]);
  expect(heardBy(bob, 'obj_stop')).toHaveLength(Number(isSeenStopping));
  client.closeShop();
  // Ann must stand again before the next case.
  if (player.isSitting) client.toggleSit();
  await until(bob, 'shop_close');
  Object.assign(hopper, { hp: 40, foe: null, goal: null });
});

test('a hopper is fought in the rhythm of the swings, and leaves experience and loot', async () => {
  const hopper = nearest(HOPPER);
  const { objectIdx } = hopper;
  const { zones } = games.zone;
  const blows: number[] = [];
  // The spy notes when Ann's blows fall and passes every call on to the real method, so the
  // messages still go out. It needs a `function`, not an arrow, to get the zones as `this`.
  const tell = vi.spyOn(zones, 'tell').mockImplementation(function (this: typeof zones, zoneNo, kind, record, except) {
    const isMine = (record as Data).attackerObjectIdx === ann.objectIdx;
    if (isMine && (kind as unknown) === blow) blows.push(zones.now);
    return RunningZones.prototype.tell.call(this, zoneNo, kind, record, except);
  });
  forget();
  ann.client.attackObj(objectIdx);
  // The flags are a bit field, so the death bit is tested by itself.
  const death = await until(ann, 'damage', ({ flags }) => flags & HIT_FLAG_DEAD);
  expect(death).toMatchObject({ attackerObjectIdx: ann.objectIdx, defenderObjectIdx: objectIdx });
  tell.mockRestore();
  // The time between each blow and the one before: blows at 600, 2000 and 3400 give 1400 twice.
  const gaps = blows.slice(1).map((at, i) => at - blows[i]);
  // At least three blows are needed, or an even rhythm would prove nothing.
  expect(gaps.length).toBeGreaterThan(1);
  expect(new Set(gaps)).toEqual(new Set([1400]));
  expect(heardBy(bob, 'obj_attack')[0]).toMatchObject({ attackerObjectIdx: ann.objectIdx, moveSpeed: 425 });
  // It fights back
  expect(heardBy(ann, 'obj_attack')).toMatchObject([{ attackerObjectIdx: objectIdx }]);
  expect(await until(ann, 'set_xp')).toMatchObject({ xp: 12, fromObjectIdx: objectIdx });

  const shell = await until(ann, 'dropitem');
  // The owner is given as the low 16 bits of the character's id, not as the object index: an id of
  // 65537 would give 1.
  expect(shell.ownerObjectIdx).toBe(ann.character.id & 0xffff);
  // Bob stands right on the shell, so distance can't be the cause of the refusal.
  bob.character.position.copy(shell.position);
  bob.client.pickupItem(shell.objectIdx);
  expect(await until(bob, 'pickup_item')).toMatchObject({ result: codes.REPLY_GET_FIELDITEM_REPLY_NO_RIGHT });
  ann.client.pickupItem(shell.objectIdx);
  expect(await until(ann, 'pickup_item')).toMatchObject({ item: { itemType: shell.item.itemType } });
  await until(bob, 'obj_remove', (gone) => gone.objectIdx === shell.objectIdx);

  await until(ann, 'obj_remove', (gone) => gone.objectIdx === objectIdx);
  // A new hopper appears with full health after the dead one is gone.
  expect(await until(ann, 'spawn_mob')).toMatchObject({ charIdx: HOPPER, hp: 40 });
});

test('enough experience makes a level, whose points can be spent', async () => {
  const { character, client } = ann;
  // The hopper's 12 points bring this to 192. The first level needs 184, so 8 are left over.
  character.exp = 180;
  forget();
  client.attackObj(nearest(HOPPER).objectIdx);
  const news = await until(bob, 'level_up');
  expect(news).toMatchObject({ objectIdx: ann.objectIdx, level: 2, xp: 180 + 12 - 184, statPoints: 12 });
  client.addStatPoint(0);
  // Raising the value from 15 to 16 costs 3 of the 12 points, which leaves 9.
  expect(await until(ann, 'add_stat_reply')).toEqual({ statId: 0, value: 16 });
  expect(character.statPoints).toBe(9);
  // `add` returns the slot where the book ended up, and `useItem` takes that slot. The book brings
  // the value back to 15 and the points back to 12.
  client.useItem(character.bag.add(makeItem(ITEMTYPE.USE, 9)!));
  const stats = { str: 15, dex: 15, int: 15, con: 15, cha: 10, sen: 10 };
  expect(await until(ann, 'reset_book_result')).toEqual({ kind: 0, stats, statPoints: 12 });
});

test('a hearth fire fills the gauge, warms who stands near, and burns out when its owner strays', async () => {
  const { character, client } = ann;
  const [slot, HEARTH_FIRE] = [40, 611];
  character.skills.appendSkills([{ slot, skillIdx: HEARTH_FIRE, expireSec: 0 }]);
  character.position.copy(PLACES[1].start);
  character.mp = 100;
  forget();
  client.useSkillOnSelf(slot);
  const flame = await until(bob, 'spawn_mob', ({ isSummon }) => isSummon);
  expect(flame).toMatchObject({ summonOwnerIdx: ann.objectIdx, summonSkillIdx: HEARTH_FIRE });
  await until(ann, 'char_hpmp_info', ({ summonGauge }) => summonGauge === 50);

  const { zones } = games.zone;
  // Starts from 1 health each time, so the results for different distances can be compared.
  const healedIn15s = (metres: number) => {
    character.position.copy(flame.position).x += metres;
    character.hp = 1;
    for (let passed = 0; passed < 15_000; passed += TICK_MS) zones.tick();
    return character.hp;
  };
  // Compares near with far instead of naming an amount, so healing that has nothing to do with the
  // fire doesn't spoil the test.
  expect(healedIn15s(1)).toBeGreaterThan(healedIn15s(10));

  forget();
  // Called only for the 15 seconds spent at 16 metres; the health it returns doesn't matter here.
  healedIn15s(16);
  await until(bob, 'obj_remove', ({ objectIdx }) => objectIdx === flame.objectIdx);
  await until(ann, 'char_hpmp_info', ({ summonGauge }) => summonGauge === 0);
});

test('boars kill whoever comes too near, and the dead stand up again in town', async () => {
  const { client, character } = ann;
  forget();
  const { x, y } = nearest(BOAR).position;
  // The goal is the boar's own place, which brings Ann near enough to be attacked.
  client.moveTo(x, y, 0);
  const death = await until(ann, 'damage', ({ flags, defenderObjectIdx }) => {
    return flags & HIT_FLAG_DEAD && defenderObjectIdx === ann.objectIdx;
  });
  expect(death.attackerObjectIdx).not.toBe(0);
  await until(bob, 'set_hp', ({ objectIdx, hp }) => objectIdx === ann.objectIdx && hp <= 0);
  client.userDied(1);
  const { zoneNo, position } = await until(ann, 'teleport');
  expect([zoneNo, position.x, position.y]).toEqual([1, PLACES[1].start.x, PLACES[1].start.y]);
  // Opened while Ann is between two maps. She can learn of the stall only from Bob's spawn when
  // she joins.
  bob.client.openShop('Odds', [], []);
  await until(bob, 'shop_open');
  const reply = await new Promise<Data>((done) => client.joinZone(0, done));
  expect(await until(ann, 'spawn_char')).toMatchObject({ name: 'Warden', shopName: 'Odds' });
  expect(reply.curHp).toBe(character.hp);
  expect(reply.curHp).toBeGreaterThan(0);
  // Joining gives a new object index. Without this, later tests would look for Ann under the old
  // one.
  ann.objectIdx = reply.objectIdx;

  forget();
  const flask = character.bag.slots.findIndex((item) => item?.itemType === ITEMTYPE.USE && item.itemNo === 1);
  client.useItem(flask);
  // The flask must restore at least 80 above the health reported on joining.
  await until(ann, 'set_hp', ({ objectIdx, hp }) => objectIdx === ann.objectIdx && hp >= reply.curHp + 80);
});

test('of two teleports in a row each is joined, and nothing else is', async () => {
  const { client } = ann;
  const { zones } = games.zone;
  // Both teleports are ordered before either is joined, so two joins are due.
  for (const zoneNo of [2, 1]) zones.send(zones.playerOf(ann.character)!, zoneNo);
  const joined = () => new Promise<Data>((done) => client.joinZone(0, done));
  // Joined one after the other; each promise resolves with its own reply, and the second holds the
  // index that counts from here on.
  const first = await joined();
  ann.objectIdx = (await joined()).objectIdx;
  expect(ann.objectIdx).not.toBe(first.objectIdx);
});

test('a gate lets through who asked for it while still on the way, as after a cut line', async () => {
  const { client, character } = ann;
  const [gate] = PLACES[1].gates;
  // About 17.7 metres from the gate (the root of 12² + 13²), beyond the 10 that a gate allows.
  // Only the goal is near enough, so the request waits and is checked again every 250 ms.
  character.position.set(gate.x - 12, gate.y - 13);
  forget();
  client.moveTo(gate.x, gate.y, 0);
  client.warpGate(1);
  expect(await until(ann, 'teleport')).toMatchObject({ zoneNo: 2 });
  await new Promise((done) => client.joinZone(0, done));
  // Otherwise the first teleport would be found again.
  forget();
  // No walk is needed, as the first gate sets Ann down close to the second.
  client.warpGate(2);
  expect(await until(ann, 'teleport')).toMatchObject({ zoneNo: 1 });
  ann.objectIdx = (await new Promise<{ objectIdx: number }>((done) => client.joinZone(0, done))).objectIdx;
});

test('a gate leads into the cellars, and the exit out of the game', async () => {
  const { client } = ann;
  forget();
  client.warpGate(1);
  // Still meant for the old map
  client.moveTo(5200, 5160, 0);
  const { zoneNo, position } = await until(ann, 'teleport');
  expect(zoneNo).toBe(2);
  await until(bob, 'obj_remove', ({ objectIdx }) => objectIdx === ann.objectIdx);
  await new Promise((done) => client.joinZone(0, done));
  await until(ann, 'char_hpmp_info');
  // The walk order was dropped on the way between the maps, so Ann stands exactly where the
  // teleport put her.
  expect(ann.character.position).toMatchObject({ x: position.x, y: position.y });
  expect(heardBy(ann, 'spawn_mob').map(({ charIdx }) => charIdx)).toContain(6);
  client.exit();
  expect(await until(ann, 'exit')).toMatchObject({ requested: true });
});

test('no creature ever leaves the ground', () => {
  const { zones } = games.zone;
  // Replaces the constant 0.3 by a seeded sequence, so creatures roam in varied ways, yet each run
  // is the same. No test comes after this one, so nothing else is affected.
  chance = randomFrom(7);
  for (let i = 0; i < 20_000; i++) {
    zones.tick();
    // Checked after every single tick, so a creature that strays only for a moment is caught too.
    // The dead are left out.
    const lost = zones.creatures.find(({ hp, position, zoneNo }) => hp > 0 && !isGround(zoneNo, position));
    if (lost) expect.fail(`${lost.npcNo} stands at ${lost.position.toArray()}`);
  }
});
