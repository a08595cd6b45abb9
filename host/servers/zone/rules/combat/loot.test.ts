/*
 * Tests the limit on things lying in a land, and the dice of a kill. The first test plays through
 * two clients in a village. The others call `rollLoot` directly with seeded dice, so their counts
 * come out the same on each run.
 */
import { expect, test } from 'vitest';
import { rowOf } from '#host/servers/data/rows';
import { openVillage } from '#host/servers/testing/openVillage';
import { randomFrom } from '#sampleworld/randomFrom';
import { bestiary } from '#sampleworld/tables/npcs/bestiary';
import { dropOdds, shortlistStats } from '#src/gamedata/guide/dropOdds';
import { NPC_DATA } from '#src/loaders/columns';
import { isMoney } from '#src/net/packets/values/foundItem';
import { rollLoot } from './loot';

const BOAR = 5;
const KILLS = 10_000;
const { games, ann, bob } = await openVillage({ speed: 0 });

test('a land never fills up, and who drops coin after coin loses the own ones first', async () => {
  const { drops } = games.zone.zones;
  await bob.ask(() => bob.client.dropItem(0, 7), 'ruze_sync');
  // A Map keeps the order of insertion, so this is the oldest thing there, Bob's.
  const [first] = drops.keys();
  for (let i = 0; i < 1000; i++) ann.client.dropItem(0, 1);
  // The drops above are not awaited. The answer to this later request shows that they have been
  // dealt with.
  await ann.ask(() => ann.client.storageOpen(), 'storage_list');
  expect(drops.size).toBe(300);
  expect(drops.has(first)).toBe(true);
});

test("a clan's fortune brings a tenth more", () => {
  const found = (fortune: number) => {
    const random = randomFrom(7);
    return Array.from({ length: KILLS }, () => rollLoot(random, BOAR, 5, { level: 5, charm: 0, fortune })).flat()
      .length;
  };
  // Both runs start from the same seed. One decimal place lets the ratio stray by less than 0.05.
  expect(found(1.1) / found(1)).toBeCloseTo(1.1, 1);
});

test.each([
  { level: 1, charm: 0 },
  { level: 40, charm: 60 },
  { level: 150, charm: 10 },
])('the odds that the bestiary tells a player of level $level are those of the dice', (finder) => {
  const { itemDrops, competition, spawns, dropConfig } = bestiary();
  const random = randomFrom(7);
  expect(itemDrops.length).toBeGreaterThan(5);
  for (const { mob, type, item, prob } of itemDrops) {
    const level = Number(rowOf('list_npc', mob)[NPC_DATA.LEVEL]);
    let paid = 0;
    // A kill counts once, even if several of its rolls bring the same item.
    for (let kill = 0; kill < KILLS; kill++) {
      const loot = rollLoot(random, mob, level, finder);
      if (loot.some((found) => !isMoney(found) && found.itemType === type && found.itemNo === item)) paid++;
    }
    const { ev, variance, probs } = shortlistStats(competition, mob, level, spawns[mob]![0]);
    const contest = { level, ownProbs: [prob], rivals: ev, rivalsVar: variance, rivalProbs: probs };
    const told = dropOdds(dropConfig, contest, finder.level, finder.charm);
    // In percentage points. Over 10,000 kills the standard error is at most half a point, so two
    // points leave room for chance.
    expect(Math.abs((100 * paid) / KILLS - told), `monster ${mob}`).toBeLessThan(2);
  }
});
