/*
 * Takes one browser page through duels, tournaments and boss hunts, from the first banner to the
 * pay. Events are started on the host, often on hold, so that a test moves them on with next and
 * can look at each phase in peace; blows and endings are dealt on the host too, while the page's
 * texts, scenes and controls are what gets checked. Several tests cut the player off midway and
 * look at what the next login finds. All share the page and the player, and the events are ended
 * after each test.
 */
import { afterAll, afterEach, expect, test } from 'vitest';
import { strike } from '#host/servers/zone/rules/combat/fighting';
import { arrival } from '../support/arrival';
import { attendEvents } from '../support/attendEvents';
import { lookTowards, onScreen } from '../support/handsOn';
import { openPlayground } from '../support/openPlayground';
import { attack, inSight } from '../support/orders';

const game = await openPlayground();
afterAll(() => game.close());
const { events, warden, page, player, textOf, wasShown, finish, cutOffAndReturn, endEvents } = await attendEvents(game);
afterEach(() => endEvents());

const press = (label: string) => page.locator('.dialog .button:visible').getByText(label, { exact: true }).click();

/**
 * Leads a fresh challenge into the fight and returns the rival. Each next is held back until the
 * page shows the phase before it, so no phase is skipped on the screen. The event stays on hold,
 * and a further next ends the fight as a draw.
 */
async function startFightingDuel() {
  const [rival] = (await events.start('duel', { hold: true })).company;
  await press('Accept');
  await textOf('.duel .phase').toEqual(['GET READY']);
  events.next('duel');
  await textOf('.duel .phase').toEqual(['STARTING']);
  await textOf('.duel-pop').toHaveLength(1);
  events.next('duel');
  await textOf('.duel .phase').toEqual(['FIGHT']);
  return rival;
}

test('a duel goes from the challenge to the payout', async () => {
  const rival = await startFightingDuel();
  await wasShown('GO!');
  await inSight(page, rival.player);
  await attack(page, rival.player);
  // The click in the page has to arrive as a target on the host before the fight is settled there.
  await expect.poll(() => player().foe).toBe(rival.player);
  // The first argument wins, the second is beaten.
  finish(player(), rival.player);
  await wasShown('YOU WIN');
  await wasShown('[Duel] You win! 100,000 ruridu are yours.');
  await textOf('.duel .event-banner').toEqual([]);
  await textOf('.currency-bar .zivev .label').toEqual(['100,000']);
});

test('a challenge is declined, runs out, or is blocked; the menu sends one in return', async () => {
  await warden.send(5200, 5200);
  const [rival] = (await events.start('duel', { hold: true })).company;
  // Settles with the reason of the next refusal. It must be listening before the refusal is
  // caused, hence its place in front in each Promise.all.
  const refusal = () => new Promise((done) => rival.client.once('duel_denied', ({ reason }) => done(reason)));
  const challenge = () => rival.client.duelChallenge(player().objectIdx, 50_000);
  // The rival is given the same reason, 11, for a declined challenge as for a blocked one below.
  expect((await Promise.all([refusal(), press('Decline')]))[0]).toBe(11);

  challenge();
  await wasShown(`${rival.player.character.name} challenges you to a duel!`);
  await textOf('.message').toHaveLength(1);
  // With the challenge still open, the next step is its running out; the question must then leave
  // the screen by itself.
  events.next('duel');
  await wasShown('The duel challenge was withdrawn.');
  await textOf('.message').toEqual([]);

  await page.evaluate(() => Settings.set('blockDuelRequests', true));
  expect((await Promise.all([refusal(), challenge()]))[0]).toBe(11);
  // The setting would otherwise block the challenges of later tests on this page.
  await page.evaluate(() => Settings.set('blockDuelRequests', false));

  await inSight(page, rival.player);
  // The camera is turned first, so that the rival's place on the screen is one the mouse can
  // reach.
  await lookTowards(page, rival.player.position);
  const { x, y } = await onScreen(page, rival.player.position, 1);
  await page.mouse.dblclick(x, y);
  await page.locator('.npc-menu').getByText('Duel').click();
  await page.locator('.message-input').fill('60000');
  await press('Challenge');
  // Both sides stake the same: 2 x 60,000 makes 120,000.
  await textOf('.duel .detail').toEqual(['Winner takes 120,000z']);
  rival.leave();
  await wasShown('The duel was called off. Your stake has been returned.');
});

test('whoever is cut off in a duel has lost it, and finds nothing of it after the next login', async () => {
  const rival = await startFightingDuel();
  // Read during the fight, so the gain checked below is the payout on its own.
  const purse = rival.player.character.bag.money;
  await cutOffAndReturn();
  expect(rival.player.character.bag.money).toBe(purse + 100_000);
  // Looks at the page's own state after the new login, where no duel or opponent may be left.
  expect(await page.evaluate(() => [Duel.isActive(), Duel.opponentIdx])).toEqual([false, 0]);
  await textOf('.event-banner').toEqual([]);
  await startFightingDuel();
  // Nobody has won by the time the fight is moved on, so it ends in a draw. That a second duel
  // gets this far shows the first one is over on both sides.
  events.next('duel');
  await wasShown('DRAW');
});

test('a round of the tournament is entered by its banner and won, and the crown comes home', async () => {
  const { company } = await events.start('tournament', { players: 2, hold: true });
  // The two places taken belong to the company; the player comes in as a third, which is why the
  // later count reads "2 of 3".
  await textOf('.last-man-standing .detail').toEqual(['2/2 entered  ·  level 49 and under  ·  TAP HERE TO ENTER']);
  await page.locator('.lms-joinable').click();
  await arrival(page, 84);
  await inSight(page, company[0].player);
  await textOf('.last-man-standing .detail').toEqual([expect.stringContaining('You are in.')]);
  // An attack before the start must bring a warning, so it comes before the tournament is moved
  // on.
  await attack(page, company[0].player);
  await wasShown('Wait for GO before attacking.');
  events.next('tournament');
  await textOf('.lms-pop').toHaveLength(1);
  events.next('tournament');
  finish(player(), company[0].player);
  await textOf('.last-man-standing .detail').toEqual(['2 of 3 still standing']);
  finish(player(), company[1].player);
  await wasShown('Warden is the last one standing, and wins the Bronze crown!');

  // The step after the victory takes the players out of the arena, back to zone 1.
  events.next('tournament');
  await arrival(page, 1);
  // Read as pairs: a single crown, under the winner's objectIdx, with the value 1.
  await expect.poll(() => page.evaluate(() => [...LastManStanding.crowns])).toEqual([[player().objectIdx, 1]]);
  await textOf('.event-banner').toEqual([]);
});

test('whoever is cut off in the arena comes back where they entered, to a tournament that has gone on', async () => {
  await events.start('tournament', { players: 2, hold: true });
  await page.locator('.lms-joinable').click();
  await arrival(page, 84);
  events.next('tournament');
  await cutOffAndReturn();
  // The tournament runs on without the player, who sees its phase in the banner but no longer
  // takes part.
  expect(player().zoneNo).toBe(1);
  await textOf('.last-man-standing .phase').toEqual(['GET READY']);
  expect(await page.evaluate(() => LastManStanding.isParticipant())).toBe(false);
  events.stop('tournament');
  await textOf('.lms-pop').toEqual([]);
});

test('a boss is hunted: banner, ranking, rage and pay', async () => {
  const { zones } = await events.start('hunt', { players: 0, seconds: { rage: 60 } });
  // Takes the last creature with this number, should the zone hold more than one.
  const boss = zones.creatures.findLast(({ npcNo }) => npcNo === 6)!;
  await textOf('.bh-damage').toEqual(['no damage']);
  await textOf('.quest-tracker .card .head .name').toEqual(['Boss Hunt']);
  await page.locator('.quest-tracker .card .head').click();
  await wasShown('Defeat <BOSS> Old Undertow in Willowmere.');
  await page.evaluate(() => StateManager.get('game').gameUI!.questList!.hide());

  await inSight(page, boss);
  // Brings the boss down to 40 percent, 400 of 1,000 for instance. Setting the figure alone starts
  // nothing; the rage comes with the next blow that lands.
  boss.hp = Math.floor(0.4 * boss.figures.maxHp);
  // strike gives a falsy result for a blow that doesn't count, so this repeats until one does.
  // Host and test share a process, and no waiting is needed in between.
  while (!strike(zones, player(), boss));
  // The scene takes the controls away from the player; both are checked together, as they are when
  // it ends.
  await page.waitForFunction(() => BossRageScene.isActive() && !StateManager.get('game').controls!.enabled);
  await wasShown('RAGE MODE!ATK x1.5  ·  Attack Speed x2');

  await page.locator('.bh-banner').click();
  await textOf('.bh-row-me .bh-who').toEqual(['Warden']);
  while (boss.hp > 0) strike(zones, player(), boss);
  await wasShown('30 Reward Points and 30,000 Ruze earned.');
  await textOf('.boss-hunt').toEqual([]);
  // The hunt must also leave the quest guide, or the tracker would go on pointing to a boss that
  // is gone.
  await expect.poll(() => page.evaluate(() => QuestGuide.tracked?.name)).toBeUndefined();
  await page.waitForFunction(() => !BossRageScene.isActive() && StateManager.get('game').controls!.enabled);
  await textOf('.boss-rage-cinema').toEqual([]);
});

test('a hunter who is cut off in the rage scene has the camera again, keeps the place, and is paid', async () => {
  const { zones } = await events.start('hunt', { players: 0, hold: true, seconds: { rage: 60 } });
  const boss = zones.creatures.findLast(({ npcNo }) => npcNo === 6)!;
  await inSight(page, boss);
  boss.hp = Math.floor(0.4 * boss.figures.maxHp);
  while (!strike(zones, player(), boss));
  await page.waitForFunction(() => BossRageScene.isActive());

  await cutOffAndReturn();
  // Asked once and not polled: the scene may not be running any more when the player is back.
  expect(await page.evaluate(() => BossRageScene.isActive())).toBe(false);
  await page.waitForFunction(() => StateManager.get('game').controls!.enabled);
  await textOf('.boss-rage-cinema').toEqual([]);
  await page.locator('.bh-banner').click();
  // The place in the ranking was earned before the cut and has to survive the new login.
  await textOf('.bh-row-me .bh-who').toEqual(['Warden']);
  while (boss.hp > 0) strike(zones, player(), boss);
  await wasShown('You placed #1');
  await textOf('.boss-hunt').toEqual([]);
});

test('a hunt is left behind with its map, where a dummy measures the blows', async () => {
  await events.start('hunt', { players: 0, hold: true });
  await textOf('.boss-hunt').toHaveLength(1);
  // set moves the player's position in place and returns it; clone passes on a copy, so the two
  // don't share one object.
  player().zones.send(player(), 40, player().position.set(5183, 5171).clone());
  await arrival(page, 40);
  await textOf('.boss-hunt').toEqual([]);
  // Away from the boss's map the banner goes, and the tracker names the way back to it.
  await textOf('.quest-tracker .destination .name').toEqual(['<BOSS> Old Undertow — Willowmere']);

  const dummy = player().zones.creatures.find(({ npcNo }) => npcNo === 4004)!;
  await inSight(page, dummy);
  await attack(page, dummy);
  await textOf('.td-title').toEqual(['Training Dummy Lv 1']);
  // A first digit from 1 to 9 means that damage was counted; a total of 0 would not match.
  await textOf('.td-info').toEqual([expect.stringMatching(/^Total [1-9]/)]);
});
