/*
 * Takes one player through an outbreak quest, an egg delivery, a leaf festival and an earthquake.
 * The page goes through menus, clicks and gates as a player would, while the server side kills,
 * cracks shells and shortens long walks. The tests build on each other: the ten points earned in
 * the first are what the second spends. Several of them cut the line midway, to tell what outlives
 * a connection from what is lost with it.
 */
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { deliveryOf } from '#host/servers/zone/families/escorts/Delivery';
import { QUEST } from '#host/servers/zone/families/seasons/Outbreak';
import { strike } from '#host/servers/zone/rules/combat/fighting';
import { isPresent } from '#host/servers/zone/rules/presence';
import { DRAGON_NEST } from '#sampleworld/tables/zones/places';
import { ITEMTYPE } from '#src/constants/items';
import { DRAGON_EGG_MASTER_NPC, OUTBREAK_NPC } from '#src/constants/npcTypes';
import { HALLOWEEN_ZOMBIE_NPCS } from '#src/gamedata/seasons/SEASON_EVENTS';
import { seasonRewards } from '#src/net/packets/game/seasons/season';
import { travel } from '../support/arrival';
import { attendEvents } from '../support/attendEvents';
import { lookTowards, onScreen } from '../support/handsOn';
import { openPlayground } from '../support/openPlayground';
import { attack, runAction, speakTo } from '../support/orders';

/** In reach of both Vodu and the Dragon Egg Master. */
const BETWEEN = { zoneNo: 2, x: 5192.5, y: 5152.5 };

const game = await openPlayground();
afterAll(() => game.close());
const { events, page, player, textOf, wasShown, cutOffAndReturn, endEvents } = await attendEvents(game, BETWEEN);
afterEach(() => endEvents());
// Only the test cracks shells.
const { creatures } = game.zones;
// Emptied and refilled in place, because the zones go on using this same array. The filter has run
// before splice removes anything, so it still sees the full list.
creatures.splice(0, creatures.length, ...creatures.filter(({ zoneNo }) => zoneNo < 24));

/**
 * The label must match in full. With two dialogs open that both have such a button, as when giving
 * up an egg, within picks the one meant.
 */
const press = (label: string, within = '.dialog') =>
  page.locator(`${within} .button:visible`).getByText(label, { exact: true }).click();
/**
 * Polls the page for eggs held and eggs on the ground: [1, 0] is carried, [0, 1] is dropped, [0,
 * 0] is gone. It returns the open expectation, so a caller has to add a matcher and await it.
 */
const eggs = () =>
  expect.poll(() => page.evaluate(() => [GZM.map!.eggCourierWorld.held.size, GZM.map!.eggCourierWorld.dropped.size]));

const talkTo = (npcNo: number) => speakTo(page, game.villager(npcNo));
const goTo = ({ zoneNo, x, y }: typeof BETWEEN) =>
  travel(page, player(), () => game.zones.send(player(), zoneNo, { x, y }));

/** Only the server's player is put at the gate that the tracker names: the walk would take a minute. */
async function passGate(label: string, warpId: number): Promise<void> {
  await textOf('.quest-tracker .destination .name').toEqual([label]);
  // A goal left from an earlier walk would lead the player away from the gate again. The position
  // comes before the warp, since the gate asks who stands at it.
  player().goal = null;
  player().position.copy(await page.evaluate(() => ({ ...EggCourier.liveWaypoint()! })));
  await travel(page, player(), () => page.evaluate((id) => netGame!.warpGate(id), warpId));
}

/** The Master's menu has more than this. */
async function takeEgg(): Promise<void> {
  await page.evaluate(() => StateManager.get('game').gameUI!.eggCourier!.openStory());
  await press('Yes, I will carry it');
  await textOf('.ec-condition').toEqual(['The shell is sound']);
}

function beStruck(): void {
  const { zones } = player();
  // Repeats until a strike reports a hit, so one call stands for one hit, however many misses come
  // before it.
  while (!strike(zones, zones.creatures[0], player()));
}

test('the outbreak: the quest is taken, lasts over a lost line, and is paid', async () => {
  const { zones } = await events.start('outbreak', { players: 0 });
  // Looks anew at each call for a zombie present in zone 2, so after a kill it finds the next one.
  const zombie = () =>
    zones.creatures.find((each) => HALLOWEEN_ZOMBIE_NPCS.includes(each.npcNo) && isPresent(each, 2))!;
  await page.waitForFunction((idx) => GZM.findByServerObjectIdx(idx) && Weather._bats, zombie().objectIdx);
  await attack(page, zombie());
  await wasShown('[Halloween] Take "The Zombie Outbreak" from');
  await talkTo(OUTBREAK_NPC);
  await press("I'll put them down");
  await textOf('.zombie-outbreak').toEqual([]);

  // The default is worked out once per call, which keeps the loop on one victim until its hp is
  // used up.
  const slay = (victim = zombie()) => {
    while (victim.hp > 0) strike(zones, player(), victim);
  };
  slay();
  await cutOffAndReturn();
  await talkTo(OUTBREAK_NPC);
  await textOf('.zo-count').toEqual(['1 / 5']);
  // Starts at 1 for the kill made before the line was cut. With the 5 shown above, four more
  // follow.
  for (let kills = 1; kills < QUEST.need; kills++) slay();
  const balanceShown = async (points: string) => {
    await page.locator('.zo-tab[data-tab="rewards"]').click();
    await textOf('.zo-balance').toEqual([points]);
    // Clicks whichever tab isn't on, and so goes back to the quest, where the report button is.
    await page.locator('.zo-tab:not(.on)').click();
  };
  await balanceShown('0');
  await press('Report: 5 Zombies defeated');
  await textOf('.zombie-outbreak .story-note').toEqual(['Quest complete: +10 Halloween Points']);
  await balanceShown('10');

  await runAction(page, 'toggle-season-event');
  await press('Leaderboard');
  // Rank, name and points run together, as the row's cells have no space between them.
  await textOf('.se-row.own').toEqual(['#1Warden10']);
  events.stop('outbreak');
  await textOf('.season-event').toEqual([]);
  await page.waitForFunction(() => !Weather._bats);
});

test('a reward is tried on and bought; while its answer is missing, nothing else is', async () => {
  await talkTo(OUTBREAK_NPC);
  await page.getByText('Halloween Rewards').click();
  await press('Try On', '.zo-list .item-card:first-child');
  await page.keyboard.press('Escape');
  await textOf('.titlebar:text("Fitting Room")').toEqual([]);

  // The server's next answer gets lost.
  const buyer = player();
  // Swallows just one packet: the first of kind seasonRewards puts the real push back and is not
  // sent on, while others pass. The original is called with buyer as its this, which it would lose
  // as a loose function.
  const { push } = buyer;
  buyer.push = (kind, record) => {
    if ((kind as unknown) === seasonRewards) buyer.push = push;
    else push.call(buyer, kind, record);
  };
  await press('Exchange', '.zo-list .item-card:first-child');
  await wasShown('You would have 0 left.');
  await press('Exchange', '.dialog:has(.message)');
  // The purchase itself went through on the server; only the word of it is lost. So the page must
  // not offer a second one, and all the main buttons in the list stay disabled.
  await expect.poll(() => player().character.bag.slots.some((item) => item?.itemType === ITEMTYPE.SET)).toBe(true);
  await wasShown('No answer came.');
  await textOf('.zo-balance').toEqual(['0']);
  await textOf('.zo-list .primary:not(.disabled)').toEqual([]);
  await page.keyboard.press('Escape');
  await textOf('.zombie-outbreak').toEqual([]);
});

test('an egg cracks, falls, is lifted by a click, goes over three lands, and is paid after a lost line', async () => {
  events.time('delivery', { hold: true });
  await takeEgg();
  await eggs().toEqual([1, 0]);
  beStruck();
  await textOf('.ec-condition').toEqual(['1 crack in the shell']);
  beStruck();
  // The third hit breaks the hold: after one there was a single crack, after three the egg lies on
  // the ground.
  beStruck();
  await eggs().toEqual([0, 1]);
  await press('Give up');
  await press('Keep going');
  events.next('delivery');
  await lookTowards(page, { x: BETWEEN.x + 9, y: BETWEEN.y });
  // The egg fell where the player stood, so BETWEEN is turned into the pixel to click.
  const { x, y } = await onScreen(page, BETWEEN, 0.5);
  await page.mouse.click(x, y);
  await eggs().toEqual([1, 0]);

  await passGate('Gate to Dozad Eviv', 56);
  await eggs().toEqual([1, 0]);
  await passGate('Gate to El Ridodur Desert', 36);
  // Leaves the question open on purpose, to see that the delivery closes it.
  await press('Give up');
  await wasShown('The egg will be lost');
  player().goal = null;
  player().position.copy(DRAGON_NEST);
  await wasShown('DELIVERED');
  // Its answer would now give up the pay.
  await textOf('.message').toEqual([]);

  await passGate('Gate to Dozad Eviv', 33);
  // With the egg delivered, the way back outlives a lost line; the next test shows that an egg not
  // yet delivered doesn't.
  await cutOffAndReturn();
  await textOf('.ec-stop-here').toEqual(['Dozad Eviv']);
  await passGate('Gate to Divid Uzodu', 38);
  await goTo(BETWEEN);
  await talkTo(DRAGON_EGG_MASTER_NPC);
  await wasShown('+5 Union Tokens  ·  5 in all');
  await wasShown('Received 5 Union Tokens (5 total).');
  await textOf('.ec-run').toEqual([]);
});

test("an egg is lost by giving up, by a lost line, and off the road; who comes late sees another's", async () => {
  // Asks three places: the tracker and the eggs on the page, and the delivery on the server.
  const isOver = async () => {
    await textOf('.ec-run').toEqual([]);
    await eggs().toEqual([0, 0]);
    expect(deliveryOf(player())).toBeUndefined();
  };
  // The Master's story stays behind with him.
  await page.evaluate(() => StateManager.get('game').gameUI!.eggCourier!.openStory());
  await textOf('.ec-no').toHaveLength(1);
  await goTo(BETWEEN);
  await textOf('.ec-no').toEqual([]);

  await takeEgg();
  await press('Give up');
  await press('Give up', '.dialog:has(.message)');
  await isOver();

  await takeEgg();
  await press('Set the egg down');
  await eggs().toEqual([0, 1]);
  await cutOffAndReturn();
  await isOver();

  await takeEgg();
  await goTo({ zoneNo: 1, x: 5200, y: 5200 });
  await isOver();
  // Ann takes her egg while the player is in another zone, so the page can learn of it only on
  // coming back.
  const ann = await game.invite({ name: 'Ann', at: BETWEEN });
  ann.client.courierAccept();
  await expect.poll(() => deliveryOf(ann.player)).toBeDefined();
  await goTo(BETWEEN);
  await eggs().toEqual([1, 0]);
  ann.client.end();
  await eggs().toEqual([0, 0]);
});

test('the festival, joined late, pays for a leaf; and an earthquake shakes the camera', async () => {
  await goTo({ zoneNo: 1, x: 5200, y: 5200 });
  const { zones } = await events.start('season');
  // Logging in again while the season runs makes the player a latecomer.
  await cutOffAndReturn();
  await runAction(page, 'toggle-season-event');
  await textOf('.se-points').toEqual(['0']);
  // Leaves fall in their own time, hence the long limit. The newest drop with an onTaken is used,
  // and is then brought to the player.
  const leaf = await vi.waitUntil(() => [...zones.drops.values()].findLast(({ onTaken }) => onTaken), 30_000);
  leaf.position.copy(player().position);
  await page.evaluate((idx) => netGame!.pickupItem(idx), leaf.objectIdx);
  await textOf('.se-balance').toEqual(['1+1']);

  // A warning of 600 seconds outlasts the test, so it is the stop that ends the shaking.
  await events.start('earthquake', { seconds: { warning: 600 } });
  await page.waitForFunction(() => ScreenShake.isActive());
  events.stop('earthquake');
  await page.waitForFunction(() => !ScreenShake.isActive());
});
