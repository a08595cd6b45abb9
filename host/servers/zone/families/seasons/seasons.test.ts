/*
 * Plays the egg courier, the outbreak and the boss hunt with two clients and with players that the
 * console's events bring in. All tests share one village, and what one leaves behind, such as a
 * mount, is there for the next. Events are stopped after each test. Time moves when a test ticks
 * the zones itself.
 */
import { setImmediate as nextTurn } from 'node:timers/promises';
import { afterEach, expect, test } from 'vitest';
import { joinZone } from '#host/servers/testing/joinZone';
import { openVillage } from '#host/servers/testing/openVillage';
import { randomFrom } from '#sampleworld/randomFrom';
import { HALLOWEEN } from '#src/gamedata/seasons/SEASON_EVENTS';
import { DENY, REFUSAL, STATE } from '#src/net/packets/game/escorts/eggCourier';
import { EXCHANGE_OP, EXCHANGE_RESULT, QUEST_OP, QUEST_RESULT } from '#src/net/packets/game/seasons/season';
import { strike } from '../../rules/combat/fighting';
import { ON_FOOT } from '../../rules/riding';
import { MASTER, REWARD_TOKENS } from '../escorts/Delivery';
import { hunterOf, QUEST } from './Outbreak';

const HORSE = 3826;
const BOSS = 6;

const { games, ann, bob } = await openVillage({ speed: 0, random: randomFrom(28) });
const { zones } = games.zone;
const { client } = ann;

afterEach(() => games.events.stopAll());

/**
 * The pause after each tick lets waiting messages and promises be handled; without it the loop
 * would hold up the very answers it waits for. It has no limit of its own, so the test's timeout
 * is what ends a vain wait.
 */
async function tickUntil(isDone: () => boolean): Promise<void> {
  while (!isDone()) {
    zones.tick();
    await nextTurn();
  }
}

test('from afar, nobody gets a quest, a reward or an egg', async () => {
  // No outbreak is running here, yet the answer is TOO_FAR, because the distance is checked before
  // that.
  const quest = await ann.ask(() => client.seasonQuest(HALLOWEEN, QUEST_OP.ACCEPT), 'season_quest');
  const buy = (itemNo: number) =>
    ann.ask(() => client.seasonExchange(HALLOWEEN, EXCHANGE_OP.BUY, itemNo), 'season_exchange');
  // Both purchases are tried from the same spot: number 1 is on the list and fails by distance,
  // while 999 fails earlier as unknown.
  expect([quest, await buy(1), await buy(999)].map(({ result }) => result)).toEqual([
    QUEST_RESULT.TOO_FAR,
    EXCHANGE_RESULT.TOO_FAR,
    EXCHANGE_RESULT.UNKNOWN,
  ]);
  expect(await ann.ask(() => client.courierAccept(), 'courier_offer')).toMatchObject({ deny: DENY.TOO_FAR });
});

test("a courier can't swing, lift a settling egg, or be paid before the nest", async () => {
  Object.assign(ann.character, { zoneNo: 2 }).position.copy(MASTER);
  const refusalOf = async (request: () => void) => (await ann.ask(request, 'courier_refuse')).reason;
  expect(await refusalOf(() => client.courierClaim())).toBe(REFUSAL.NO_RUN);
  expect(await ann.ask(() => client.courierAccept(), 'courier_state')).toMatchObject({ state: STATE.CARRIED, leg: 0 });
  zones.tick();
  const crab = zones.creatures.find(({ zoneNo }) => zoneNo === 2)!;
  expect(await refusalOf(() => client.attackObj(crab.objectIdx))).toBe(REFUSAL.HANDS_FULL);
  expect(await refusalOf(() => client.courierClaim())).toBe(REFUSAL.NOT_IN_NEST);
  // No tick comes between putting the egg down and reaching for it, so it is still settling.
  client.courierPutDown();
  expect(await refusalOf(() => client.courierPickUp())).toBe(REFUSAL.SETTLING);
  // Giving up here also leaves ann without a run for the later tests.
  expect(await ann.ask(() => client.courierAbandon(), 'courier_state')).toMatchObject({ state: STATE.NONE });
});

test('a courier stays on foot until the run is over', async () => {
  Object.assign(bob.character, { zoneNo: 2 }).position.copy(MASTER);
  // Returns the mount the server names in its answer, which need not be the one asked for.
  const mountAfterWhistle = async () => (await bob.ask(() => bob.client.mountRide(HORSE), 'mount_state')).mountNpcId;
  await bob.ask(() => bob.client.courierAccept(), 'courier_state');
  expect(await mountAfterWhistle()).toBe(ON_FOOT);
  await bob.ask(() => bob.client.courierAbandon(), 'courier_state');
  // Bob is left on the horse, which is why the last test has him dismount first.
  expect(await mountAfterWhistle()).toBe(HORSE);
});

test("the console's courier walks the whole road, and is paid", async () => {
  const stage = await games.events.start('delivery', { players: 1 });
  const { vault } = stage.company[0].player.account;
  // A plain number, so it stays as it was while the vault it came from is paid into.
  const before = vault.unionTokens;
  await tickUntil(() => stage.isOver);
  expect(vault.unionTokens).toBe(before + REWARD_TOKENS);
}, 60_000);

test("the console's hunter takes the quest, fights and reports; the zombies go with the outbreak", async () => {
  // Counted before the start, since the village must come back to this number when the zombies are
  // gone.
  const creatures = zones.creatures.length;
  const [{ player }] = (await games.events.start('outbreak', { players: 1 })).company;
  // The sum earned grows only with a claim, so reaching it shows that the quest was taken, filled
  // and reported.
  await tickUntil(() => hunterOf(player)?.earned === QUEST.reward);
  games.events.stop('outbreak');
  await tickUntil(() => zones.creatures.length === creatures);
}, 60_000);

test('a hunter who is cut off finds the hunt and the place again, and is paid', async () => {
  // Looked up each time, because the new login brings another player for the same character.
  const hunter = () => zones.playerOf(ann.character)!;
  await games.events.start('hunt', { players: 0, hold: true });
  // The hunt has just added its boss, so it is the last creature with this number.
  const boss = zones.creatures.findLast(({ npcNo }) => npcNo === BOSS)!;
  // A blow may fail, so it is repeated until one lands.
  while (!strike(zones, hunter(), boss));
  // Just that one blow has landed, so the health lost is ann's whole tally.
  const myDamage = boss.figures.maxHp - boss.hp;
  hunter().end();
  // The old player must be gone before the same character joins again.
  await tickUntil(() => !hunter());

  const back = await joinZone(games, 'player', 'secret');
  expect(Object.fromEntries(back.heard)).toMatchObject({
    boss_hunt_state: { active: true },
    boss_hunt_ranking: { myRank: 1, myDamage },
  });
  const slay = () => {
    while (boss.hp > 0) strike(zones, hunter(), boss);
  };
  // As the only one in the tally she is first, and first place pays 30 points.
  expect(await back.ask(slay, 'boss_hunt_result')).toMatchObject({ myRank: 1, rewardPoints: 30 });
  back.client.end();
});

test('a courier who falls hears that the run is over', async () => {
  await bob.ask(() => bob.client.mountRide(ON_FOOT), 'mount_state');
  await bob.ask(() => bob.client.courierAccept(), 'courier_state');
  const courier = zones.playerOf(bob.character)!;
  const crab = zones.creatures.find(({ zoneNo }) => zoneNo === 2)!;
  const fall = () => {
    while (courier.hp > 0) strike(zones, crab, courier);
  };
  expect(await bob.ask(fall, 'chat_whisper')).toMatchObject({ message: expect.stringContaining('you fell') });
});
