import type { Page } from 'playwright';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { makeConsole } from '#host/console';
import { enterZone } from '../support/enterZone';
import { type Game, openGame } from '../support/openGame';

let game: Game;
let ann: Page;
let bob: Page;

beforeAll(async () => {
  game = await openGame({ production: true, config: { state: 'empty' } });
  ann = game.page;
  bob = await game.newPage();
  await enterZone(ann);
  await enterZone(bob, 'staff');
  // Time stands still, so that nothing is told but what these tests ask for
  vi.spyOn(game.host.games.zone.zones, 'tick').mockReturnValue();
  for (const page of [ann, bob]) await page.evaluate(listen);
});
afterAll(() => game?.close());

declare global {
  /** What the page's zone client has told. */
  var told: [event: string, data: Record<string, unknown>][];
}

function listen(): void {
  globalThis.told = [];
  const emit = netGame!._emitPE;
  netGame!._emitPE = function (event: string, data: never) {
    told.push([event, data]);
    emit.call(this, event, data);
  };
}

/** What the last event of that name carried. */
const heardBy = (page: Page, event: string) =>
  expect.poll(() => page.evaluate((wanted) => told.findLast(([name]) => name === wanted)?.[1], event));

test('two browsers see each other walk, stop and speak', async () => {
  for (const [mover, other, x] of [
    [ann, bob, 5190],
    [bob, ann, 5194],
  ] as const) {
    await mover.evaluate((to) => netGame!.moveTo(to, 5210, 1.5), x);
    await heardBy(other, 'obj_moveto').toMatchObject({ posTo: { x, y: 5210 }, posZ: 1.5 });
    await mover.evaluate((to) => netGame!.stopChar(to, 5205), x);
    await heardBy(other, 'obj_stop').toMatchObject({ posTo: { x, y: 5205 } });
    await mover.evaluate((to) => netGame!.chatSay(`I stand at ${to}.`), x);
    await heardBy(other, 'chat_say').toMatchObject({ message: `I stand at ${x}.` });
  }
});

/** The client does by itself what there is to do about these. */
// biome-ignore format: names read best in rows
const SILENT = [
  'clanHouseOwner', 'joinZoneReply', 'hotIconEcho', 'mallListEnd', 'mallListStart', 'offlineAnswer', 'useEcho',
  'gateEditMode', 'gateHeightQuestion', 'gateHeightSet', 'gateMoved', 'gateTable', 'questKill', 'tugUnused',
  'gemAnchorPage', 'gemAnchorSaved', 'gemEditMode', 'npcEditMode', 'npcEditResult',
];

test("the host's console sends a browser every push of the zone server, and its event comes out", async () => {
  const run = await makeConsole(game.host.games);
  const names = Object.values(
    import.meta.glob(['../../src/net/packets/game/**/*.ts', '!**/*.test.ts'], { eager: true }),
  )
    .flatMap((module) => Object.entries(module as Record<string, { from?: string }>))
    .filter(([name, kind]) => kind?.from === 'server' && name !== 'exitNotice')
    .map(([name]) => name);
  await bob.evaluate(() => void (told = []));
  for (const [i, name] of names.entries()) {
    // One of them is only heard with its version, and some only tell of their last part
    run(`send Warden ${name} {"version": 1, "action": 1, "last": true}`);
    run(`send Warden teleport zoneNo=${i + 1}`);
  }
  await heardBy(bob, 'teleport').toMatchObject({ zoneNo: names.length });
  const events = await bob.evaluate(() => told.map(([event, { zoneNo }]) => (event === 'teleport' ? zoneNo : event)));
  const silent = names.filter((_, i) => events.indexOf(i + 1) === events.indexOf(i) + 1);
  expect(silent.sort()).toEqual(SILENT.sort());
  expect(game.errors).toEqual([]);
});
