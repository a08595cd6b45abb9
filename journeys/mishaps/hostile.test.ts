import type { Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import type { Peer } from '#host/servers/PacketServer';
import { HerdCreature } from '#host/servers/zone/beings/HerdCreature';
import { purse } from '#src/net/packets/game/bag';
import { statusRefresh } from '#src/net/packets/game/combat/combat';
import { exitNotice, teleport } from '#src/net/packets/game/zone/entry';
import { Int64 } from '#src/types/Int64';
import { arrival } from '../support/arrival';
import { type AnyPush, type Facts, MADE_OF_MARKUP, Mischief } from '../support/Mischief';
import { openPlayground, type Playground } from '../support/openPlayground';

/** `SEED=7 STORMS=50` looks further than every run has time for. */
const mischief = new Mischief(Number(process.env.SEED ?? 1));
const ROUNDS = Number(process.env.STORMS ?? 4);

const GREEN = { x: 5194, y: 5180 };
const CREATURES = [1, 2, 5];
const SKILL_ROWS = 3000;
const UNKNOWN_OBJECTS = [0, 900, 901, 902, 903, 0xffff];
const DISPENSABLE = '^3ddata/(avatar|motion|npc|npcface|item|weapon|pat|effect|sound|event)/.*';
const ENDINGS = '\\.(qm[dos]|dds|eft|ptl|wav|mp3|con)$';
/** A file that is missing or damaged; a packet whose made-up action byte is that of a longer one. */
const RIGHTLY_TOLD = /status of 404|TORVLoader: failed to parse|RangeError: Packet 0x\w+ holds/;

/** A new family of packets joins by itself. Those that end a visit or choose a character have their own moments. */
const pushesOf = (modules: Record<string, Record<string, AnyPush>>) =>
  Object.values(modules)
    .flatMap((module) => Object.values(module))
    .filter((kind) => kind?.from === 'server');
const FROM_ZONE = pushesOf(
  import.meta.glob(['../../src/net/packets/game/**/*.ts', '!**/entry.ts', '!**/*.test.ts'], { eager: true }),
);
const FROM_WORLD = pushesOf(
  import.meta.glob(['../../src/net/packets/world/**/*.ts', '!**/characters.ts', '!**/*.test.ts'], { eager: true }),
);

let game: Playground;
let page: Page;
/** Indexes are never taken out, so that they grow stale. */
const facts: Facts = { objects: [...UNKNOWN_OBJECTS], skills: [], place: GREEN };
let marks = 0;

const player = () => [...game.zones.players].find(({ character }) => character.name === 'Torv')!;
const citizen = () => [...game.host.games.world.peers].at(-1)!;

beforeAll(async () => {
  game = await openPlayground();
  game.zones.creatures.length = 0;
  const ann = await game.invite({ name: 'Ann', at: { x: GREEN.x + 2, y: GREEN.y } });
  const herd = CREATURES.map((npcNo) => new HerdCreature(game.zones, 1, { npcNo, ...GREEN, radius: 0, count: 1 }));
  for (const creature of herd) {
    game.zones.creatures.push(creature);
    creature.live(0);
    // They stand and bite nobody: only the seed decides what happens.
    creature.live = () => {};
  }
  ({ page } = await game.enter({ at: GREEN }));
  const [villager] = game.zones.villagers.values();
  facts.objects.push(...[ann.player, villager, ...herd].map(({ objectIdx }) => objectIdx));
  facts.skills = Array.from({ length: SKILL_ROWS }, (_, row) => row).filter((row) =>
    GDM.getNow('skill_data').getData(row)?.some(Number),
  );
});
afterEach(() => {
  game.host.faults.clear();
  expect([...new Set(game.errors.splice(0))].filter((line) => !RIGHTLY_TOLD.test(line))).toEqual([]);
});
afterAll(() => game?.close());

function openWindows(): Promise<void> {
  return page.evaluate(() => {
    for (const dialog of StateManager.get('game').gameUI!.dialogs) dialog.show();
  });
}

function pester(peer: Peer, kinds: AnyPush[]): void {
  const { objectIdx } = player();
  const known = { ...facts, objects: [...facts.objects, objectIdx, objectIdx, objectIdx] };
  for (const _ of kinds) {
    const kind = mischief.pick(kinds);
    peer.push(kind, mischief.recordOf(kind, known));
  }
}

/** About one of every kind, in any order. */
function storm(): void {
  pester(citizen(), FROM_WORLD);
  pester(player(), FROM_ZONE);
}

/** Until the page has read all that was sent, and has shown it. */
async function caughtUp(): Promise<void> {
  const mark = 7_654_000 + marks++;
  player().push(purse, { money: new Int64(mark) });
  await page.waitForFunction((money) => (MC!.inventory.money as Int64).lo === money, mark);
  await page.evaluate(() => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))));
  expect
    .soft(await page.locator(MADE_OF_MARKUP).evaluateAll((all) => all.map((it) => it.parentElement!.outerHTML)))
    .toEqual([]);
}

async function sendHome(meanwhile = async () => {}): Promise<void> {
  const formerIdx = player().objectIdx;
  facts.objects.push(formerIdx);
  game.zones.send(player(), 1, player().position.clone().set(GREEN.x, GREEN.y));
  await meanwhile();
  // A join that was overtaken is dealt an index too.
  const hasJoined = (idx: number) => idx !== formerIdx && idx === player().objectIdx;
  await expect.poll(() => page.evaluate(() => MC!.serverObjectIdx)).toSatisfy(hasJoined);
  await arrival(page);
}

/** The server takes back what would rightly hold a player; then the legs and the camera must work. */
async function expectToWalk(): Promise<void> {
  player().push(statusRefresh, { objectIdx: player().objectIdx });
  await caughtUp();
  await page.evaluate(({ x, y }) => void MC!._moveTo(x + 2, y), GREEN);
  await page.waitForFunction(
    ({ x }) => MC!.position.x > x + 1 && camera.position.distanceTo(MC!.position) < 100,
    GREEN,
  );
}

async function comeAgain(): Promise<void> {
  await page.waitForFunction(() => !netGame && StateManager._activeState === StateManager.get('login'));
  await expect.poll(player).toBeUndefined();
  await game.setOut(page, { at: GREEN });
  await arrival(page);
}

test('nonsense from both servers costs a playing page nothing', async () => {
  await openWindows();
  for (let round = 0; round < ROUNDS; round++) {
    storm();
    await caughtUp();
  }
  expect
    .soft(
      await page.evaluate(
        () =>
          GZM.pawns.filter(({ rootObj }) => !Number.isFinite(rootObj.position.length() + rootObj.quaternion.length()))
            .length,
      ),
      'figures that are nowhere',
    )
    .toBe(0);
  await sendHome();
  await expectToWalk();
});

test('nor does it in the middle of a zone change', async () => {
  await sendHome(async () => {
    storm();
    await caughtUp();
    storm();
  });
  await caughtUp();
  await sendHome();
  await expectToWalk();
});

test('a teleport to nowhere is overtaken by the next', async () => {
  for (const [zoneNo, x] of [
    [0xffff, GREEN.x],
    [1, Number.NaN],
  ]) {
    const former = await page.evaluateHandle(() => GZM.map);
    player().push(teleport, { zoneNo, position: player().position.clone().setX(x) });
    await page.waitForFunction((map) => GZM.map !== map, former);
  }
  await sendHome();
  await expectToWalk();
});

test('a session that ends in nonsense leaves none for the next', async () => {
  await page.evaluate(() => void ui.npcMenuDialog('Ada', [], MC));
  storm();
  player().push(exitNotice, {});
  storm();
  await comeAgain();
  const leftOver = page.locator('.npc-menu, .message-box');
  expect(await leftOver.count(), 'only the notice of why it ended').toBe(1);
  await expectToWalk();
});

test('bodies, effects, sounds and talks that are cut short or refused are done without', async () => {
  await (await page.context().newCDPSession(page)).send('Network.clearBrowserCache');
  await page.reload();
  // What the title needs is waited for until it comes, and isn't meant here.
  await game.whenStarted(page);
  // By the last letter of their names, so that each kind of file meets both faults.
  game.host.faults.set(new RegExp(`${DISPENSABLE}[13579a-m]${ENDINGS}`, 'i'), 'truncate');
  game.host.faults.set(new RegExp(`${DISPENSABLE}[04n-r]${ENDINGS}`, 'i'), { status: 404 });
  await expect.poll(player).toBeUndefined();
  await game.setOut(page, { at: GREEN });
  await arrival(page);
  await page.keyboard.press('Shift');
  await expectToWalk();
  await page.evaluate(() => {
    for (const npc of GZM.objects!.liveObjects)
      if (npc instanceof NpcObject) StateManager.get('game')._interactNpc(npc);
  });
  storm();
  await caughtUp();
});
