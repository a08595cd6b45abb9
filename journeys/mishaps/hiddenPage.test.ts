/*
 * Lets others leave, fight and walk while the page lies behind another tab, and checks that its
 * state keeps up, that nothing piles up, and that all stand right when the player looks again. The
 * server side is driven by hand through packets, blows and client moves, and the page is then
 * asked what it holds. The tests share page, players and boar and depend on their order: the first
 * two run on the hidden page that `beforeAll` leaves, the second ends by looking again, and the
 * third hides it anew.
 */
import type { Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { HerdCreature } from '#host/servers/zone/beings/HerdCreature';
import { strike } from '#host/servers/zone/rules/combat/fighting';
import type { Creature, Fighter, Player } from '#host/servers/zone/types';
import { AVTBODYPART } from '#src/constants/avatar';
import { hpUpdate } from '#src/net/packets/game/character/character';
import { blow } from '#src/net/packets/game/combat/combat';
import { objectGone } from '#src/net/packets/game/zone/objects';
import type { CharObject } from '#src/objects/CharObject';
import { lookAway } from '../support/lookAway';
import { openPlayground, type Playground } from '../support/openPlayground';
import { inSight } from '../support/orders';

const ZONE = 1;
const MEADOW = { x: 5150, y: 5205 };
const [CRAB, BOAR] = [2, 5];
const BOW = 6;
/** What sixteen players deal in half a minute. */
const BLOWS = 3000;
const CRABS = 4;

let game: Playground;
let page: Page;
let torv: Player;
let ann: Player;
let boar: Creature;
/**
 * Undoes the latest `lookAway`, so it is replaced each time the page is hidden.
 */
let lookAgain: () => Promise<void>;

/** Another tab lies in front of the page until the player looks again. */
beforeAll(async () => {
  game = await openPlayground();
  // By this chance blows hit, and nothing rare happens.
  Object.assign(game.zones, { random: () => 0.3 }).creatures.length = 0;
  // The outer parentheses are needed, since a statement that begins with a brace would be read as
  // a block.
  ({ page, player: torv } = await game.enter({ at: MEADOW }));
  ann = await archer('Ann');
  boar = creature(BOAR);
  // Both have to be known to the page before it is hidden, because the fight refers to them by
  // index.
  for (const each of [ann, boar]) await inSight(page, each);
  lookAgain = await lookAway(page);
});
afterAll(() => game?.close());

async function archer(name: string): Promise<Player> {
  const prepare = ({ parts }: Player['character']) => {
    parts[AVTBODYPART.Weapon] = { itemNo: BOW };
  };
  return (await game.invite({ name, at: { x: MEADOW.x, y: MEADOW.y + 3 }, prepare })).player;
}

function creature(npcNo: number): Creature {
  const born = new HerdCreature(game.zones, ZONE, { npcNo, x: MEADOW.x + 5, y: MEADOW.y, radius: 0, count: 1 });
  born.live(0);
  return born;
}

const tellHealth = ({ objectIdx, hp }: Fighter) => game.zones.tell(ZONE, hpUpdate, { objectIdx, hp });

/** Bolts and motions are shown as soon as their files are there. */
const allRead = () => page.waitForFunction(() => TORVLoader.inflight + TORVLoader.parseBacklog() === 0);

test('who leaves is let go, though their names were to be painted anew', async () => {
  const left = await page.evaluateHandle(() => {
    const refs: WeakRef<object>[] = [];
    // Weak references let the test count the removed objects without keeping them alive itself.
    GZM.objects!.on('object_removed', (object) => void refs.push(new WeakRef(object)));
    return refs;
  });
  for (let i = 0; i < CRABS; i++) {
    const crab = creature(CRAB);
    // The name tag must exist first; the change of health and the removal then follow without a
    // wait, so the crab goes while its tag may still be due for painting.
    await page.waitForFunction((idx) => Boolean(GZM.findByServerObjectIdx(idx)?.pawn?.nameTag), crab.objectIdx);
    tellHealth(crab);
    game.zones.tell(ZONE, objectGone, { objectIdx: crab.objectIdx });
  }
  const tools = await page.context().newCDPSession(page);
  const countForgotten = async () => {
    // Collected anew at each poll, since a reference is emptied only after its object was really
    // collected.
    await tools.send('HeapProfiler.collectGarbage');
    return left.evaluate((refs) => refs.filter((it) => !it.deref()).length);
  };
  // The last one goes when the next name is painted.
  await expect.poll(countForgotten).toBeGreaterThanOrEqual(CRABS - 1);
});

test('whoever was hit, fell and was revived is on their feet, and nothing of a long fight waits to be drawn', async () => {
  const countPlaying = () => page.evaluate(() => scene.children.length + AnimationHandler.count);
  const playedBefore = await countPlaying();
  const shot = { attackerObjectIdx: ann.objectIdx, defenderObjectIdx: boar.objectIdx, amount: 7, flags: 0 };
  // Every blow goes to the hidden page alone, as a packet; the boar's health on the server isn't
  // touched.
  for (let i = 0; i < BLOWS; i++) torv.push(blow, shot);

  // The first one gets a body only when the player looks again.
  const fallen = [await archer('Bob'), torv];
  await inSight(page, fallen[0]);
  const actors = await page.evaluateHandle(
    (indexes) => indexes.map((idx) => GZM.findByServerObjectIdx(idx) as CharObject),
    fallen.map(({ objectIdx }) => objectIdx),
  );
  const areDead = () => actors.evaluate((all) => all.map(({ isDead }) => isDead));
  for (const each of fallen) {
    // Each is struck twice, first with 1000 health and then with 1, so that a hit comes before the
    // fall.
    for (const hp of [1000, 1]) strike(game.zones, boar, Object.assign(each, { hp }));
  }
  await expect.poll(areDead).toEqual([true, true]);
  for (const each of fallen) tellHealth(Object.assign(each, { hp: 1 }));
  await expect.poll(areDead).toEqual([false, false]);
  // Effects whose files are still loading would be missing from the count, so it is taken only
  // after all were read.
  await allRead();
  // Of 3000 blows fewer than 50 nodes and animations may be left over, the newcomer's included.
  expect((await countPlaying()) - playedBefore).toBeLessThan(50);

  await lookAgain();
  const stances = () => actors.evaluate((all) => all.map(({ pawn }) => pawn!.activeMotions[0]?.loop === 0));
  await expect.poll(stances).toEqual([true, true]);
  // The motion of the fall comes late.
  await allRead();
  // The stance is checked a second time, because a fall whose file arrives late must not lay down
  // someone already revived.
  expect([await stances(), game.errors]).toEqual([[true, true], []]);
});

test('whoever walked meanwhile is in place as soon as the player looks again', async () => {
  const { client, player: cid } = await game.invite({ name: 'Cid', at: MEADOW });
  await inSight(page, cid);
  lookAgain = await lookAway(page);
  const goal = MEADOW.y + 10;
  client.moveTo(MEADOW.x, goal, 0);
  // The walk has to be over on the server before the player looks, so that there is one settled
  // place to compare with.
  await expect.poll(() => cid.position.y).toBeCloseTo(goal);
  await lookAgain();
  // Read once and without polling: a figure that only now started walking to its goal would fail
  // here.
  expect(await page.evaluate((idx) => GZM.findByServerObjectIdx(idx)!.position.y, cid.objectIdx)).toBeCloseTo(goal);
});
