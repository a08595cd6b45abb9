/*
 * Plays the seasonal quest, the egg courier and two staged events on one village that all tests
 * share. The first two tests send requests as a client and look at the packet that answers; the
 * last two start an event and turn the clock by hand until it has done its work. Order matters:
 * the first test expects the character to be far from everything, and the second moves it to the
 * courier's master.
 */
import { setImmediate as nextTurn } from 'node:timers/promises';
import { afterEach, expect, test } from 'vitest';
import { randomFrom } from '#sampleworld/randomFrom';
import { HALLOWEEN } from '#src/gamedata/seasons/SEASON_EVENTS';
import { DENY, REFUSAL, STATE } from '#src/net/packets/game/escorts/eggCourier';
import { EXCHANGE_OP, EXCHANGE_RESULT, QUEST_OP, QUEST_RESULT } from '#src/net/packets/game/seasons/season';
import { openVillage } from '../testing/openVillage';
import { MASTER, REWARD_TOKENS } from './families/escorts/Delivery';
import { hunterOf, QUEST } from './families/seasons/Outbreak';

const { games, ann } = await openVillage({ speed: 0, random: randomFrom(28) });
const { zones } = games.zone;
const { client } = ann;

// Also runs after a failed test, so that its event doesn't go on into the next one.
afterEach(() => games.events.stopAll());

async function tickUntil(isDone: () => boolean): Promise<void> {
  // The pause after each tick lets pending callbacks and timers run. Without it the loop would
  // block the event loop, and even the test's time limit couldn't end it.
  while (!isDone()) {
    zones.tick();
    await nextTurn();
  }
}

test('from afar, nobody gets a quest, a reward or an egg', async () => {
  const quest = await ann.ask(() => client.seasonQuest(HALLOWEEN, QUEST_OP.ACCEPT), 'season_quest');
  const buy = (itemNo: number) =>
    ann.ask(() => client.seasonExchange(HALLOWEEN, EXCHANGE_OP.BUY, itemNo), 'season_exchange');
  // Both purchases are made from the same distance, so the last two results show that an unknown
  // item is refused as such before distance counts.
  expect([quest, await buy(1), await buy(999)].map(({ result }) => result)).toEqual([
    QUEST_RESULT.TOO_FAR,
    EXCHANGE_RESULT.TOO_FAR,
    EXCHANGE_RESULT.UNKNOWN,
  ]);
  expect(await ann.ask(() => client.courierAccept(), 'courier_offer')).toMatchObject({ deny: DENY.TOO_FAR });
});

test("a courier can't swing, lift a settling egg, or be paid before the nest", async () => {
  // `copy` writes into the character's own vector, so MASTER stays a separate object that later
  // moves can't change.
  Object.assign(ann.character, { zoneNo: 2 }).position.copy(MASTER);
  const refusalOf = async (request: () => void) => (await ann.ask(request, 'courier_refuse')).reason;
  expect(await refusalOf(() => client.courierClaim())).toBe(REFUSAL.NO_RUN);
  expect(await ann.ask(() => client.courierAccept(), 'courier_state')).toMatchObject({ state: STATE.CARRIED, leg: 0 });
  zones.tick();
  const crab = zones.creatures.find(({ zoneNo }) => zoneNo === 2)!;
  expect(await refusalOf(() => client.attackObj(crab.objectIdx))).toBe(REFUSAL.HANDS_FULL);
  expect(await refusalOf(() => client.courierClaim())).toBe(REFUSAL.NOT_IN_NEST);
  // No tick comes between putting the egg down and reaching for it, so the zones' clock stands
  // still and the egg can't have settled.
  client.courierPutDown();
  expect(await refusalOf(() => client.courierPickUp())).toBe(REFUSAL.SETTLING);
  expect(await ann.ask(() => client.courierAbandon(), 'courier_state')).toMatchObject({ state: STATE.NONE });
});

test("the console's courier walks the whole road, and is paid", async () => {
  const stage = await games.events.start('delivery', { players: 1 });
  const { vault } = stage.company[0].player.account;
  const before = vault.unionPoints;
  await tickUntil(() => stage.isOver);
  expect(vault.unionPoints).toBe(before + REWARD_TOKENS);
}, 60_000);

test("the console's hunter takes the quest, fights and reports; the zombies go with the outbreak", async () => {
  // Counted before the outbreak starts, as the mark to which the number must return. If zombies
  // stayed behind, the last wait would run into the time limit.
  const creatures = zones.creatures.length;
  const [{ player }] = (await games.events.start('outbreak', { players: 1 })).company;
  await tickUntil(() => hunterOf(player)?.earned === QUEST.reward);
  games.events.stop('outbreak');
  await tickUntil(() => zones.creatures.length === creatures);
}, 60_000);
