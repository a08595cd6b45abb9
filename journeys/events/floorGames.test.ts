import type { Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { Director } from '#host/servers/events/Director';
import { TugMatch } from '#host/servers/zone/families/fair/TugMatch';
import type { RunningZones } from '#host/servers/zone/RunningZones';
import { strike } from '#host/servers/zone/rules/combat/fighting';
import { TRACK } from '#sampleworld/tables/fairground';
import { arrival, openPlayground, type Playground, type Visitor } from '../support/openPlayground';

let game: Playground;
let events: Director;
let zones: RunningZones;
let warden: Visitor;
let page: Page;

declare global {
  /** The words that came and went. */
  var written: string[];
}

beforeAll(async () => {
  game = await openPlayground();
  ({ events } = game.host.games);
  ({ zones } = game.host.games.zone);
  warden = await game.enter({ name: 'Warden' });
  ({ page } = warden);
  await page.evaluate(() => {
    globalThis.written = [];
    new MutationObserver((changes) => {
      for (const { addedNodes } of changes) written.push(...[...addedNodes].map((node) => node.textContent ?? ''));
    }).observe(ui._element, { childList: true, subtree: true });
  });
});
afterEach(async () => {
  events.stopAll();
  await arriveIn(1);
  await page.evaluate(() => void written.splice(0));
  expect(game.errors).toEqual([]);
});
afterAll(() => game?.close());

const textOf = (selector: string) => expect.poll(() => page.locator(`${selector}:visible`).allTextContents());
const wasShown = (words: string) => expect.poll(() => page.evaluate(() => written.join('\n'))).toContain(words);

async function arriveIn(zoneNo: number): Promise<void> {
  await page.waitForFunction((wanted) => GZM.map?.mapIdx === wanted, zoneNo);
  await arrival(page);
}

/** Lets the zones' time run ahead. */
function pass(seconds: number): void {
  for (const until = zones.now + 1000 * seconds; zones.now < until; ) zones.tick();
}

async function open(name: string, players: number) {
  const { company } = await events.start(name, { players, hold: true });
  await expect.poll(() => company.every(({ player }) => player.zoneNo === 87 && player.objectIdx)).toBe(true);
  return company;
}

async function join(banner: string): Promise<void> {
  await page.locator(`${banner}-joinable`).click();
  await arriveIn(87);
}

test('a runner races on the keys, halts for red, and is paid at the finish', async () => {
  const { player, character } = warden;
  const money = character.bag.money;
  const [rival] = await open('redlight', 1);
  await join('.rl');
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
  await expect.poll(() => player.goal).toBeNull();

  events.next('redlight');
  await textOf('.rl-light-word').toEqual(['RED LIGHT']);
  await textOf('.rl-wash-red').toHaveLength(1);
  await page.waitForFunction(() => GZM.findByServerObjectIdx(RedLight.rodidoObjectIdx)!.direction! > Math.PI);
  pass(2);
  events.next('redlight');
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
  for (let phase = 0; phase < 3; phase++) events.next('redlight');
  pass(1);
  await page.waitForFunction(() => RedLight.mustHold());
  await page.keyboard.down('w');
  await wasShown('[Red Light] OUT -- You tried to move under Red Light.');
  await page.keyboard.up('w');
  await page.waitForFunction(({ x, y }) => Math.hypot(MC!.position.x - x, MC!.position.y - y) < 0.1, {
    ...warden.player.position,
  });
});

test('a watcher in town sees the race go on, but no light and no red screen', async () => {
  const [first] = await open('redlight', 2);
  for (let phase = 0; phase < 3; phase++) events.next('redlight');
  first.leave();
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
  const attack = () => page.evaluate((idx) => void GC.attackObj(GZM.findByServerObjectIdx(idx)!), boss.objectIdx);
  events.next('tugofwar');
  await textOf('.tow-mine').toHaveLength(1);
  await attack();
  await wasShown('Wait for GO before attacking the boss.');
  events.next('tugofwar');
  await wasShown('GO!');
  await attack();
  await expect.poll(() => player.foe).toBe(boss);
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
  await textOf('.tow-pop').toHaveLength(1);
  events.stop('tugofwar');
  await textOf(':is(.tow-pop, .tow-banner)').toEqual([]);
});

test("the day's events show at a glance", async () => {
  await events.start('daily');
  await open('tugofwar', 1);
  await page.keyboard.press('l');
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
