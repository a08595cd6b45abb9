/*
 * Plays the throne match with one real page and three rivals that the test commands, then with a
 * second browser that watches. The phases last an hour each, so events.next decides when the match
 * moves on, and deaths and positions are set on the server. meetOnTheTowers brings four players
 * from the queue to the arena and needs the player's own registration to come from its caller. The
 * page is shared, so each test leaves the queue or the match before the next begins.
 */
import { afterAll, afterEach, expect, test } from 'vitest';
import { lobbyOf } from '#host/servers/zone/families/arena/throne/Lobby';
import type { Match } from '#host/servers/zone/families/arena/throne/Match';
import { THRONE_SPOT } from '#sampleworld/lands/dragonarena/SPOTS';
import { arrival } from '../support/arrival';
import { attendEvents } from '../support/attendEvents';
import { chooseCharacter, hurryTitle, logIn } from '../support/logIn';
import { openPlayground } from '../support/openPlayground';
import { attack } from '../support/orders';

const [HOME, ARENA] = [1, 100];

const game = await openPlayground();
afterAll(() => game.close());
const { events, page, player, textOf, wasShown, finish, endEvents } = await attendEvents(game);
afterEach(() => endEvents());

const press = (label: string, on = page) => on.getByText(label, { exact: true }).filter({ visible: true }).click();
/**
 * Looked up at each call, and good for a Match only once the player is in one; hence the cast
 * after the arrival.
 */
const matchNow = () => lobbyOf(player().zones).matchOf(player());

/** Three rivals who do only what they are told; the player has registered, or is about to. */
async function meetOnTheTowers() {
  // An hour for each phase keeps the clock from interfering. Only the capture is short, as the
  // test waits it out for real.
  const seconds = { ready: 3600, countdown: 3600, battle: 3600, capture: 0.3, respawn: 3600 };
  const rivals = await (await events.start('throne', { players: 0, hold: true, seconds })).cast(3);
  for (const { client } of rivals) client.kotdRegister();
  await textOf('.kotd-ready .headline').toEqual(['A match is ready!']);
  for (const { client } of rivals) client.kotdAccept();
  // The rivals accept first, so that the player's click is the fourth and last and starts the
  // journey.
  await textOf('.kotd-ready .status').toEqual(['3/4 accepted']);
  await press('Accept');
  await arrival(page, ARENA);
  await textOf('.kotd .phase').toEqual(['PREPARE -- stay at your tower']);
  return { rivals, match: matchNow() as Match };
}

test('a whole match on a phone: queue, opening, fights, a respawn, sudden death, victory and result', async () => {
  // The size belongs to the shared page, so the end of the test sets the wide one again.
  await page.setViewportSize({ width: 390, height: 844 });
  await page.evaluate(() => void ui.kingOfTheDragonOffer());
  await press('1. Register for PvP');
  await press('1. Free for All (any second job)');
  await textOf('.kotd-queue .words').toEqual([expect.stringContaining('You are #1 in its queue')]);
  const { rivals, match } = await meetOnTheTowers();
  const [rival] = rivals;
  const [own, other] = [player(), rival.player].map((each) => match.contenderOf(each)!);
  await wasShown('Four warriors. One throne.');
  await press('Got it');
  // Compares the figure's height with the arena's floor, both rounded: it must stand on the floor,
  // neither sunk in nor floating.
  await expect
    .poll(() => page.evaluate(() => [MC!.position.z, GZM.map!.kingOfTheDragonWorld.floorZ].map(Math.round)))
    .toEqual([40, 40]);

  events.next('throne');
  await wasShown('BATTLE START!');
  await page.evaluate(({ x, y }) => void GC.moveTo(x, y), THRONE_SPOT);
  await textOf('.kotd .holder').toEqual(['♛ Dragon King: Warden']);
  await expect.poll(() => own.score).toBeGreaterThan(0);
  // A second contender on the spot is enough for a contest; no blow is needed.
  rival.player.position.copy(THRONE_SPOT);
  await textOf('.kotd .state').toEqual(['Throne: Contested!']);
  await attack(page, other);
  await expect.poll(() => player().foe).toBe(rival.player);
  finish(rival.player, player());
  await wasShown(`${rival.player.character.name} struck down the Dragon King (you)!`);
  await textOf('.kotd-respawn .count').toEqual([expect.stringMatching(/^Respawning in \d+$/)]);
  // A time long past stands in for the hour's wait, so the respawn is due at once.
  own.respawnAt = 1;
  await wasShown('You rise from the flames -- protected for 3 seconds.');
  await page.waitForFunction(({ x, y }) => !MC!.isDead && MC!.position.x === x && MC!.position.y === y, {
    ...own.towerPos,
  });

  player().position.copy(THRONE_SPOT);
  // Equal reigns leave no winner at the end of the battle, and that tie is what leads to sudden
  // death.
  other.reignMs = own.reignMs;
  events.next('throne');
  await textOf('.kotd .phase').toEqual(['SUDDEN DEATH 1/3']);
  finish(player(), rival.player);
  await wasShown('The throne is yours');
  await wasShown('You placed #1');
  // One death by the rival's hand earlier and one kill in sudden death.
  await wasShown('1 K / 1 D');
  events.next('throne');
  events.next('throne');
  await arrival(page, HOME);
  await textOf('.kotd-banner').toEqual([]);
  await page.setViewportSize({ width: 1280, height: 720 });
});

test('an open second screen is logged out when the player gets in line', async () => {
  // Screen 2 goes the player's way, by the title.
  await page.route('**/config.js', async (route) =>
    route.fulfill({
      body: `${await (await route.fetch()).text()} delete config.state;`,
      contentType: 'text/javascript',
    }),
  );
  // By now the route above is in place: the second screen loads config.js for itself and has to
  // get the version without a state.
  await page.evaluate(() => DualClient.open());
  await press('Open');
  const second = (await (await page.waitForSelector('.tb-dual-frame')).contentFrame())!;
  await hurryTitle(second);
  await logIn(second, 'player');
  await chooseCharacter(second);
  await arrival(second);
  await page.evaluate(() => netGame!.kotdRegister());
  await wasShown('Vado za rad Izudur is not allowed with dual client, so screen 2 was logged out.');
  await page.locator('.tb-dual-frame').waitFor({ state: 'detached' });
  await expect.poll(() => player().zones.players.size).toBe(1);
  await press('OK');
  // Leaves the queue that the player joined above, so the next test can register afresh.
  await press('Cancel');
  await textOf('.kotd-queue').toEqual([]);
});

test('a second browser watches each fighter in turn and leaves; nothing of a match stays in the next login', async () => {
  const torv = await game.enter();
  const seat = torv.page;
  const takeSeat = async () => {
    await seat.evaluate(() => void ui.kotdWatchList());
    await press('Watch', seat);
    await arrival(seat, ARENA);
    // A watcher has a figure, too, but an unseen one. Waiting for that shows that watching has
    // begun, not just that the zone was reached.
    await seat.waitForFunction(() => !MC!.pawn!.rootObj.visible);
  };
  await page.evaluate(() => netGame!.kotdRegister());
  const { rivals, match } = await meetOnTheTowers();
  events.next('throne');
  await takeSeat();
  // The first contender comes again after the last, so four fighters make five looks: the list has
  // to wrap around. Nobody has moved yet, so the camera must be within 1 of each one's tower.
  for (const { record } of [...match.contenders, match.contenders[0]]) {
    await textOf('.kotd .watched', seat).toEqual([record.name]);
    await seat.waitForFunction(
      ({ x, y }) => {
        const { position } = StateManager.get('game').rig.anchor;
        return Math.hypot(position.x - x, position.y - y) < 1;
      },
      { ...record.towerPos },
    );
    await press('▸', seat);
  }
  await textOf('.kotd .own', seat).toEqual([expect.stringContaining('1 watching')]);
  // The fighter's page counts the watcher but isn't told of the watcher as an object.
  expect(await page.evaluate((idx) => Boolean(GZM.findByServerObjectIdx(idx)), torv.player.objectIdx)).toBe(false);
  await press('Stop Watching', seat);
  await arrival(seat, HOME);
  await seat.waitForFunction(() => MC!.pawn!.rootObj.visible);

  await takeSeat();
  // Gives the page a target, so that finding none after the next login means it was cleared. The
  // search repeats until the rival is known there.
  await page.waitForFunction((idx) => {
    MC!.target = GZM.findByServerObjectIdx(idx)?.ref ?? null;
    return MC!.target !== null;
  }, rivals[0].player.objectIdx);
  for (const [on, line, name] of [
    [seat, torv.player, 'Torv'],
    [page, player(), 'Warden'],
  ] as const) {
    line.end();
    await press('OK', on);
    await game.setOut(on, { name });
    await arrival(on, HOME);
    await textOf(':is(.kotd-banner, .kotd-queue, .kotd-respawn, .kotd-brief)', on).toEqual([]);
    // Match and target are objects of the page; as plain true or false they can be handed over to
    // the test.
    const left = await on.evaluate(() => [KingOfTheDragon.match, KingOfTheDragon.watching, MC!.target].map(Boolean));
    expect(left).toEqual([false, false, false]);
    expect(await on.evaluate(() => MC!.pawn!.rootObj.visible)).toBe(true);
  }
  await seat.close();
});
