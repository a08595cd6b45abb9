/*
 * Plays the dragon egg escort with one browser page and, where needed, other players from the
 * host. The page does the clicking and shows the outcome, while the test holds the run's own
 * objects and uses them to skip walks, end clocks and weaken foes. Such a step on the host is
 * mostly followed by a wait for its trace on the screen, so that the page has caught up before the
 * next one. Each test sets off through setOff and finds its way back to the town at the end.
 */
import { afterAll, afterEach, expect, test } from 'vitest';
import { escortOf } from '#host/servers/zone/families/escorts/dragonEgg';
import type { EscortRun } from '#host/servers/zone/families/escorts/escort/EscortRun';
import { LAYOUT } from '#host/servers/zone/families/escorts/escort/terms';
import { strike } from '#host/servers/zone/rules/combat/fighting';
import type { Fighter, Player } from '#host/servers/zone/types';
import { DRAGON_EGG_MASTER_NPC } from '#src/constants/npcTypes';
import { pointAt } from '#src/gamedata/escorts/eggRoute';
import type { GroundPoint } from '#src/maps/types';
import { ESCORT_MAP, eggSnap } from '#src/net/packets/game/escorts/dragonEgg';
import { arrival } from '../support/arrival';
import { attendEvents } from '../support/attendEvents';
import { apart, lookTowards, onScreen, whereIs } from '../support/handsOn';
import { openPlayground } from '../support/openPlayground';
import { speakTo } from '../support/orders';

const TOWN = 2;

const game = await openPlayground();
afterAll(() => game.close());
const master = game.villager(DRAGON_EGG_MASTER_NPC);
/**
 * Two units from the master, so that the offer can be opened without a walk.
 */
const beside = { zoneNo: TOWN, x: master.position.x + 2, y: master.position.y };
const { events, page, player, textOf, wasShown, endEvents } = await attendEvents(game, beside);
afterEach(() => endEvents());

/**
 * A label may also stand in a hidden element; the filter leaves the visible one to be clicked.
 */
const press = (label: string) => page.getByText(label, { exact: true }).locator('visible=true').click();

/** Instead of a long walk. */
async function put(who: Player, place: GroundPoint): Promise<void> {
  who.position.copy(place);
  // With a goal left over, the host could walk the player on from the new place.
  who.goal = null;
  who.tellAll(eggSnap, { objectIdx: who.objectIdx, posTo: who.position });
  // The page follows its own player, so it has to agree with the host to within 0.1 before a click
  // relies on it. Other players are moved without this wait.
  if (who === player()) await expect.poll(async () => apart(await whereIs(page), place)).toBeLessThan(0.1);
}

/** From a few steps away, with the mouse; again, should the camera still have been on its way. */
async function use({ x, y }: GroundPoint, isUsed: () => unknown): Promise<void> {
  await put(player(), { x, y: y - 3 });
  await page.waitForFunction(() => MC!.position.z > 30);
  // Asks first and clicks second: a click returns nothing, so the poll comes round after 400 ms,
  // and once the thing is used no further click goes out. Any truthy value of isUsed counts, be it
  // a player or a number.
  const click = async () => {
    if (isUsed()) return true;
    await lookTowards(page, { x, y });
    const spot = await onScreen(page, { x, y }, 0.5);
    await page.mouse.click(spot.x, spot.y);
  };
  await expect.poll(click, { interval: 400 }).toBe(true);
}

/**
 * Needs an escort that has been started and a page on its way to the map. It returns the host's
 * run once the page has built the egg's mesh, since there is nothing to click before that.
 */
async function setOff(): Promise<EscortRun> {
  await arrival(page, ESCORT_MAP);
  await textOf('.dragon-egg .phase').toEqual(['GET READY']);
  events.next('escort');
  await textOf('.de-objective').toEqual(['The egg waits on the altar -- pick it up!']);
  await page.waitForFunction(() => GZM.map!.dragonEggWorld.built?.egg.model.mesh);
  return escortOf(player())!;
}

async function expectCleanScreen(): Promise<void> {
  await arrival(page, TOWN);
  await textOf('.dragon-egg .event-banner').toEqual([]);
  await textOf('.de-wash-on').toEqual([]);
  expect(await page.evaluate(() => Boolean(scene.getObjectByName('DragonEgg')))).toBe(false);
}

async function openOffer(): Promise<void> {
  await speakTo(page, master);
  await page.locator('.npc-menu').getByText('Dragon Egg Escort').click();
}

test('a lone carrier goes from the offer past seal, thief and guardian to the pay', async () => {
  events.time('escort', { hold: true });
  await openOffer();
  await wasShown('For a party of 1-4, started by the party leader. A delivery pays 5 Union Tokens each.');
  await press('Start');
  const { egg, gates, phases } = await setOff();
  await wasShown('GO!');
  const lift = async () => {
    await use(egg.position, () => egg.carrier);
    await textOf('.de-carrier-name').toEqual(['You carry the egg']);
  };
  // The egg is set down for the errands and lifted again at the end, so the caller carries it
  // before and after.
  const runErrands = async (things: readonly GroundPoint[], done: (count: number) => string) => {
    await press('SET EGG DOWN');
    await textOf('.de-carrier').toEqual([]);
    for (const [i, thing] of things.entries()) {
      // The lures are told from the switches by identity, so LAYOUT.lures itself must be passed.
      // Bit i of the mask stands for lure i: with the first one used, 0b001 >> 1 is 0 and the
      // second is still to do; 0b011 >> 1 is 1 and it is done.
      await use(thing, () => (things === LAYOUT.lures ? gates.lureMask >> i : gates.holders[i]));
      await wasShown(done(i + 1));
    }
    await lift();
  };
  await lift();
  await put(player(), pointAt(LAYOUT, 33));
  // void keeps evaluate from waiting for the end of a walk which the closed seal is about to stop.
  await page.evaluate(({ x, y }) => void GC.moveTo(x, y), LAYOUT.nest);
  await wasShown('The Dragon Seal is closed');
  await wasShown('SOUTH SEAL WARD');
  // The walk has to be over before the errands move the player elsewhere.
  await page.waitForFunction(() => MC!.isIdle());
  await runErrands([LAYOUT.switches[0]], () => 'THE SEAL OPENS');

  egg.crack();
  await textOf('.de-pip-full').toHaveLength(2);
  // Cracks on until the egg has no carrier any more, which is how the loop ends.
  while (egg.carrier) egg.crack();
  await wasShown('Someone grab it!');
  await textOf('.de-wash-on').toHaveLength(1);
  // The same clock is ended twice: first the wait until the thief comes, then the thief's escape.
  // The alert in between shows that the page has seen the first step.
  egg.clock.finish();
  await textOf('.de-alert-thief').toHaveLength(1);
  egg.clock.finish();
  await wasShown('THE THIEF ESCAPED');
  await textOf('.de-pip-broken').toHaveLength(1);
  await lift();

  await put(player(), pointAt(LAYOUT, 91));
  await wasShown('NORTH SEAL WARD');
  // The counts 1 and 2 read "(lures 1/3)" and "(lures 2/3)"; the third gives the guardian's line
  // instead.
  await runErrands(LAYOUT.lures, (count) => (count < 3 ? `(lures ${count}/3)` : 'GUARDIAN DISTRACTED'));
  await put(player(), LAYOUT.nest);
  await wasShown('+5 Union Tokens  ·  9 RP  ·  5,000 ruze  ·  bonus: delivery, checkpoints, objectives');
  // Ends the phase after the delivery, which takes the players back to the town.
  phases.finish();
  await expectCleanScreen();
  await openOffer();
  await wasShown('You delivered a dragon egg recently.');
  await press('OK');
});

test('an escort sees another carry, is cut off and comes late to a thief, and stays for the delivery', async () => {
  const [carrier] = (await events.start('escort', { players: 1, hold: true })).company;
  const { egg, gates, phases } = await setOff();
  // This carrier has no page, so the pickup is sent straight from the client.
  carrier.client.eggPickup();
  await textOf('.de-carrier-name').toEqual([`Carrier: ${carrier.player.character.name}`]);
  await page.waitForFunction(() => GZM.map!.dragonEggWorld.built!.egg.halo.rootObj.visible);
  await put(carrier.player, pointAt(LAYOUT, 35.5));
  await textOf('.de-objective').toEqual(['Hold the seal switches on the south corner platforms (0/1)!']);

  // Ends the page's connection from the host. After the new login the player must land in the
  // escort map again, with the ward still counted.
  player().end();
  await press('OK');
  await game.setOut(page, { name: 'Warden' });
  await arrival(page, ESCORT_MAP);
  await textOf('.dragon-egg .detail').toEqual(['Ward 1/3']);
  await use(LAYOUT.switches[1], () => gates.holders[1]);
  await textOf('.de-seal').toEqual(['Seal: open']);

  egg.drop();
  egg.clock.finish();
  // Object.assign changes the thief in place and keeps hold of him for the blows below.
  const thief = Object.assign(egg.thief!, { hp: 100_000 });
  await textOf('.de-alert-thief').toHaveLength(1);
  // With 1 hp left, any blow that does damage is enough; the loop covers those that don't. Death
  // comes through strike, so the host treats it as it would in a fight.
  const slay = (foe: Fighter) => {
    foe.hp = 1;
    while (foe.hp > 0) strike(player().zones, player(), foe);
  };
  slay(thief);
  await wasShown('EGG DROPPED -- steady in');
  // No pickup is sent this time; standing at the dropped egg is enough for the carrier to have it
  // again.
  await put(carrier.player, egg.position);
  await expect.poll(() => egg.carrier).toBe(carrier.player);
  await put(carrier.player, pointAt(LAYOUT, 91));
  await wasShown('Guardian: blocking');
  slay(gates.guardian!);
  await wasShown('GUARDIAN DEFEATED');
  await put(carrier.player, LAYOUT.nest);
  await wasShown('ESCORT COMPLETE');
  phases.finish();
  await expectCleanScreen();
});

test('a carrier who leaves early drops the egg for the others', async () => {
  await events.start('escort', { players: 1, hold: true });
  const { egg, members } = await setOff();
  await use(egg.position, () => egg.carrier);
  await textOf('.de-carrier').toHaveLength(1);
  // Moves the player out on the host while the egg is still carried.
  player().zones.send(player(), TOWN);
  await expectCleanScreen();
  // The list is read after the departure, so its first entry is taken from those present by then.
  await expect.poll(() => egg.carrier).toBe(members[0].player);
});
