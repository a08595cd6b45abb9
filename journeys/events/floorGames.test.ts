/*
 * Plays two group games and the day's events in a browser page while the test also holds the
 * host's zones in its hands. The page is clicked, keyed and read; on the server the test moves
 * players, strikes blows and runs the clock. The games are started on hold, and events.next takes
 * them from phase to phase, with waits in between where the page has to catch up. One page and one
 * player serve all the tests, hence the endEvents after each.
 */
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { TugMatch } from '#host/servers/zone/families/fair/TugMatch';
import { strike } from '#host/servers/zone/rules/combat/fighting';
import { TRACK } from '#sampleworld/tables/zones/fairground';
import { arrival } from '../support/arrival';
import { attendEvents } from '../support/attendEvents';
import { openPlayground } from '../support/openPlayground';
import { attack } from '../support/orders';

const game = await openPlayground();
afterAll(() => game.close());
const { zones } = game;
const { events, warden, page, textOf, wasShown, endEvents } = await attendEvents(game);
afterEach(() => endEvents(1));

/** Lets the zones' time run ahead. */
function pass(seconds: number): void {
  // The target is fixed before the first tick: pass(2) runs until now has grown by at least 2000
  // ms. The loop ends only because tick moves now forward.
  for (const until = zones.now + 1000 * seconds; zones.now < until; ) zones.tick();
}

async function open(name: string, players: number) {
  const { company } = await events.start(name, { players, hold: true });
  // A rival counts as there once it stands in zone 87 and has a non-zero objectIdx, the number by
  // which the page looks it up later.
  await expect.poll(() => company.every(({ player }) => player.zoneNo === 87 && player.objectIdx)).toBe(true);
  return company;
}

async function join(banner: string): Promise<void> {
  await page.locator(`${banner}-joinable`).click();
  await arrival(page, 87);
}

test('a runner races on the keys, halts for red, and is paid at the finish', async () => {
  const { player, character } = warden;
  const money = character.bag.money;
  const [rival] = await open('redlight', 1);
  // Opened in town so that joining has a window to close: the list must go from one entry to none.
  await page.keyboard.press('i');
  await textOf('.dialog.inventory').toHaveLength(1);
  await join('.rl');
  await textOf('.dialog.inventory').toEqual([]);
  await textOf('.tut-callout').toEqual([expect.stringContaining('50%')]);
  await page.waitForFunction(() => GZM.map!.redLightGuide.rootObj);
  events.next('redlight');
  await textOf('.rl-pop').toHaveLength(1);
  await page.waitForFunction((idx) => GZM.findByServerObjectIdx(idx)?.pawn, rival.player.objectIdx);
  events.next('redlight');
  // At once, or on a slow machine the rival would be home first.
  rival.player.position.y = TRACK.start.y + TRACK.halfWidth + 2;
  await wasShown('GO!');
  await wasShown(`${rival.player.character.name} left the track`);
  await textOf('.tut-callout').toEqual([]);

  await page.keyboard.down('w');
  await expect.poll(() => player.position.x).toBeGreaterThan(TRACK.start.x + 1);
  await page.keyboard.up('w');
  await page.locator('.rl-stop').click();
  // Red comes next, so the walk must be over on the server as well; a goal left over would carry
  // the runner on.
  await expect.poll(() => player.goal).toBeNull();

  events.next('redlight');
  await textOf('.rl-light-word').toEqual(['RED LIGHT']);
  await textOf('.rl-wash-red').toHaveLength(1);
  await page.waitForFunction(() => GZM.findByServerObjectIdx(RedLight.rodidoObjectIdx)!.direction! > Math.PI);
  pass(2);
  events.next('redlight');
  // Puts the runner on the finish line instead of walking the whole track; the tick lets the zone
  // take note of it.
  player.position.x = TRACK.finish.x;
  zones.tick();
  await wasShown('FINISHED #1');
  await textOf('.rl-phase').toEqual(['ROUND OVER']);
  expect(character.bag.money).toBe(money + 5000);
  events.next('redlight');
  await textOf('.rl-banner').toEqual([]);
});

test('a step under red puts the runner out, and into the pen', async () => {
  await open('redlight', 1);
  await join('.rl');
  // Three steps lead from the open registration to red, the same three that the race above takes
  // one by one.
  for (let phase = 0; phase < 3; phase++) events.next('redlight');
  pass(1);
  await page.waitForFunction(() => RedLight.mustHold());
  await page.keyboard.down('w');
  await wasShown('[Red Light] OUT -- You tried to move under Red Light.');
  await page.keyboard.up('w');
  // The server's position is copied once, as the wait begins, so OUT has to be shown first. The
  // page's own figure must then come within 0.1 of it.
  await page.waitForFunction(({ x, y }) => Math.hypot(MC!.position.x - x, MC!.position.y - y) < 0.1, {
    ...warden.player.position,
  });
});

test('a watcher in town sees the race go on, but no light and no red screen', async () => {
  const [first] = await open('redlight', 2);
  for (let phase = 0; phase < 3; phase++) events.next('redlight');
  first.leave();
  // Shows that red has reached the page. Without this, the empty list below could pass merely for
  // being early.
  await page.waitForFunction(() => RedLight.light === RedLight.LIGHT.RED);
  await textOf('.rl-phase').toEqual(['RACING']);
  await textOf('.rl-count-alive').toEqual(['1 running']);
  await textOf(':is(.rl-light, .rl-wash-red, .rl-stop, .rl-track)').toEqual([]);
});

test('a team pushes the boss into the goal', async () => {
  const { player } = warden;
  // Until the player has joined in, or on a slow machine the rival would win alone.
  const blows = vi.spyOn(TugMatch.prototype, 'onHit').mockImplementation(() => {});
  await open('tugofwar', 1);
  await join('.tow');
  await page.waitForFunction(() => GZM.map!.tugOfWarGuide.rootObj);
  const boss = zones.creatures.find(({ zoneNo }) => zoneNo === 87)!;
  await page.waitForFunction((idx) => GZM.findByServerObjectIdx(idx)?.pawn, boss.objectIdx);
  events.next('tugofwar');
  await textOf('.tow-mine').toHaveLength(1);
  await attack(page, boss);
  await wasShown('Wait for GO before attacking the boss.');
  events.next('tugofwar');
  await wasShown('GO!');
  await attack(page, boss);
  await expect.poll(() => player.foe).toBe(boss);
  // From here on hits count, as the player now has the boss for a foe.
  blows.mockRestore();

  // Until the end of the match stops the fight.
  for (let push = 0; push < 100 && player.foe; push++) {
    for (let blow = 0; blow < 30; blow++) strike(zones, player, boss);
    pass(2);
  }
  await wasShown('STRONG PUSH');
  await wasShown('VICTORY');
  await wasShown('20 RP');
});

test('a match that is called off takes its countdown along', async () => {
  await open('tugofwar', 2);
  events.next('tugofwar');
  // The countdown must be seen first, or its absence after the stop would prove nothing.
  await textOf('.tow-pop').toHaveLength(1);
  events.stop('tugofwar');
  await textOf(':is(.tow-pop, .tow-banner)').toEqual([]);
});

test("the day's events show at a glance", async () => {
  await events.start('daily');
  await open('tugofwar', 1);
  await page.keyboard.press('l');
  // arrayContaining leaves the order and any further lines open, and the patterns pin only the
  // wording around the day's own names.
  await textOf('.server-events .active').toEqual(
    expect.arrayContaining(
      [/^Registration is OPEN -- 1\/2/, /^x2 EXP in \w/, /^Today: \w/, /^Defeat 30 \w/].map((line) =>
        expect.stringMatching(line),
      ),
    ),
  );
  events.stop('daily');
  await textOf('.server-events .title').not.toContain('EXP Rush');
});
