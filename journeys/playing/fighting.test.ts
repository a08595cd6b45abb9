/*
 * Fights battles between two visitors and creatures that the tests put into the zone themselves,
 * reaching into the server's objects and the browser pages alike. Chance is fixed and the zone
 * emptied at the start; meet() adds a creature and outlive() takes it out again. The hero's page
 * logs its hit events to the console, from where they flow into the trace, and lines() picks them
 * out for the checks on order and sums. The tests share both characters, so their order matters
 * for level and gear.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { makeItem } from '#host/servers/itemRows';
import { HerdCreature } from '#host/servers/zone/beings/HerdCreature';
import { curse, strike } from '#host/servers/zone/rules/combat/fighting';
import { layDown } from '#host/servers/zone/rules/combat/loot';
import type { Creature } from '#host/servers/zone/types';
import { KNOCK_OUT } from '#sampleworld/tables/skills/skills';
import { AVTBODYPART } from '#src/constants/avatar';
import { INVEQUIPIDX, ITEMTYPE } from '#src/constants/items';
import { travel } from '../support/arrival';
import { lookTowards, onScreen } from '../support/handsOn';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';
import { attack, closeWindows } from '../support/orders';

const MEADOW = { x: 5150, y: 5205 };
const [HOPPER, CRAB, BOAR] = [1, 2, 5];
const GROCER = 1003;
const [SWORD, MALLET, BOW, STAFF] = [1, 2, 6, 8];
const SKILLS = { hobble: 221, hide: 301, bolt: 501, call: 601, rousing: 986 };
const FIRST_SLOT = 40;
/** By this chance blows hit, and nothing rare happens. */
const PLAIN_LUCK = 0.3;

let game: Playground;
let hero: Visitor;
let ann: Visitor;
/** The hero's trace of hit timing, with what the page showed of the foe in between. */
const trace: string[] = [];

beforeAll(async () => {
  game = await openPlayground();
  const { zones } = game;
  // Object.assign returns the zones themselves, so one statement fixes the chance and empties the
  // creature list in place.
  Object.assign(zones, { random: () => PLAIN_LUCK }).creatures.length = 0;
  const prepare = (character: Visitor['character']) => {
    character.level = 10;
    character.skills.appendSkills(
      Object.values(SKILLS).map((skillIdx, i) => ({ slot: FIRST_SLOT + i, skillIdx, expireSec: 0 })),
    );
  };
  hero = await game.enter({ name: 'Hero', at: MEADOW, prepare });
  ann = await game.enter({ name: 'Ann', at: { x: MEADOW.x, y: MEADOW.y + 3 }, prepare });
  hero.page.on('console', (line) => {
    // Keeps the words after the name. A console line of any other shape gives no match, and the
    // empty array leaves the event undefined.
    const [, event] = line.text().match(/^\[hit\] \d+ms {2}(?:Hero|foe) {2}(.*)/) ?? [];
    if (event) trace.push(event);
  });
  await hero.page.evaluate(() => {
    HITDEBUG = true;
    const { fire } = BulletEffect;
    // Wraps the page's own function, so the shot still flies. The arrival is logged before the
    // landing callback runs, and so comes ahead of whatever that callback logs.
    BulletEffect.fire = (idx, from, at, speed, land) => {
      hitLog(MC!.pawn, 'shot');
      fire(idx, from, at, speed, () => [hitLog(MC!.pawn, 'arrival'), land?.()]);
    };
  });
});
afterEach(() => {
  // A test that sets a lag would otherwise slow down the next one, even after failing halfway.
  Object.assign(game.host.lag, { delayMs: 0, jitterMs: 0 });
  expect(game.errors).toEqual([]);
});
afterAll(() => game?.close());

/** A creature beside the hero, who sees it whole, and is in good health. */
async function meet(npcNo: number, metres: number, hp?: number): Promise<Creature> {
  const { zones } = game;
  const { x, y } = hero.player.position;
  const foe = new HerdCreature(zones, 1, { npcNo, x: x + metres, y, radius: 0, count: 1 });
  zones.creatures.push(foe);
  foe.live(0);
  // A given hp replaces the creature's own, and must be set after live(); without one the creature
  // keeps the figure it has.
  foe.hp = hp ?? foe.hp;
  hero.character.hp = hero.player.figures.maxHp;
  // The comparison with false matters: while the object or its pawn is missing the result is
  // undefined, and the wait goes on.
  await hero.page.waitForFunction((idx) => GZM.findByServerObjectIdx(idx)?.pawn?.isLoading === false, foe.objectIdx);
  await hero.page.evaluate((idx) => {
    const object = GZM.findByServerObjectIdx(idx)!;
    const pawn = object.pawn!;
    const { playHitEffect } = pawn;
    // The function was taken off the pawn, so it needs call() to keep its this. The log entry
    // comes first, which fixes the spark's place in the trace.
    pawn.playHitEffect = (effectIdx) => [hitLog(MC!.pawn, 'spark'), playHitEffect.call(pawn, effectIdx)];
    object.on('damage', (amount) => hitLog(MC!.pawn, `number ${amount}`));
  }, foe.objectIdx);
  return foe;
}

/** Waits until its body is gone from the hero's page; it never comes back. */
async function outlive(foe: Creature, objectIdx = foe.objectIdx): Promise<void> {
  await hero.page.waitForFunction((idx) => !GZM.findByServerObjectIdx(idx)?.pawn, objectIdx);
  const { creatures } = game.zones;
  // The foe has to be in the list still: for one that is not found indexOf gives -1, and splice
  // would take the last creature instead.
  creatures.splice(creatures.indexOf(foe), 1);
}

/**
 * Returns the poll without a matcher, which the caller adds and awaits. Where the page finds no
 * other character called Hero it falls back to MC, so the same probe serves Ann's page and the
 * hero's own.
 */
const weaponSeenBy = ({ page }: Visitor) =>
  expect.poll(() =>
    page.evaluate(
      (part) => (GZM.objects!.findCharByName('Hero') ?? MC)!.pawn!.modelParts[part]?.id,
      AVTBODYPART.Weapon,
    ),
  );

/**
 * Without a slot a new weapon is given first; with one, the item already lying there is put on. It
 * returns only when the hero's page shows the weapon, so a fight can't start with the old one in
 * hand.
 */
async function hold(weaponNo: number, slot = hero.give(ITEMTYPE.WEAPON, weaponNo)): Promise<void> {
  await hero.page.evaluate(([from, to]) => netGame!.equipItem(from, to), [slot, INVEQUIPIDX.WEAPON]);
  await weaponSeenBy(hero).toBe(weaponNo);
}

/**
 * Mana is filled up on each call, and an earlier cast must be over before the next is asked for.
 */
async function cast({ page, character }: Visitor, skillIdx: number, targetIdx = 0): Promise<void> {
  const slot = FIRST_SLOT + Object.values(SKILLS).indexOf(skillIdx);
  character.mp = 100;
  await page.waitForFunction(() => !MC!.skills.castBusy());
  await page.evaluate(
    ([used, idx]) => {
      // An index of 0 stands for no target and leaves the current one as it is.
      if (idx) StateManager.get('game')._setTarget(GZM.findByServerObjectIdx(idx)!);
      MC!.skills.useSkill(MC!.skills.findBySlot(used)!);
    },
    [slot, targetIdx],
  );
}

/** The rows of somebody's statuses, as a page knows them. */
const statusesOf = ({ objectIdx }: { objectIdx: number }, { page } = hero) =>
  expect.poll(() =>
    page.evaluate(
      (idx) => Object.values(GZM.findByServerObjectIdx(idx)!.ingStatus!.statuses).map((each) => each?.rowIdx),
      objectIdx,
    ),
  );

/**
 * Gives the first group of each line that matches and drops the rest: from "number 12" the pattern
 * for numbers takes "12". The results are strings.
 */
const lines = (pattern: RegExp) => trace.flatMap((line) => line.match(pattern)?.[1] ?? []);
const blowsCame = (count: number) => expect.poll(() => lines(/^(spark)/).length).toBeGreaterThanOrEqual(count);

test.each([
  ['sword', SWORD, 0, 'spark'],
  ['sword, 150 ms from the server', SWORD, 150, 'spark'],
  ['bow', BOW, 0, 'shot arrival spark'],
  ['staff', STAFF, 0, 'shot arrival spark'],
])('a boar is fought with a %s', async (_, weaponNo, delayMs, reaction) => {
  await hold(weaponNo);
  // Set only now, so that putting on the weapon isn't delayed.
  game.host.lag.delayMs = delayMs;
  const boar = await meet(BOAR, 4);
  // Drops what was logged up to the meeting; the counts and the order below concern this fight
  // alone.
  trace.length = 0;
  await attack(hero.page, boar);
  await blowsCame(4);
  // In its rhythm each blow has one contact, before or after its packet; only then the reaction comes.
  const words = () => lines(/^(CONTACT|number(?= \d)|spark|shot|arrival)/).join(' ');
  // The end of the pattern lets the next blow have begun: "CONTACT number spark CONTACT" passes as
  // well. One moment in which the last full blow reads this way is enough for the poll.
  await expect.poll(words).toMatch(new RegExp(`(CONTACT number|number CONTACT) ${reaction}( CONTACT| number)*$`));
  // Sooner or later the swings lock on to the server's blows, and number and contact are one event to the eye.
  await expect.poll(() => Math.abs(Number(lines(/^PHASE error {2}(-?\d+)/).at(-1)))).toBeLessThan(100);
  boar.hp = 1;
  await outlive(boar);
});

test('on a jittery line no blow is lost, doubled or out of order, be it one of two at once or a last one', async () => {
  const { zones } = game;
  // Enough health to outlast the counted blows; the end is brought about by hand further down.
  const crab = await meet(CRAB, 1, 10_000);
  Object.assign(game.host.lag, { delayMs: 50, jitterMs: 600 });
  trace.length = 0;
  await attack(hero.page, crab);
  await blowsCame(1);
  // Both blows fall in the same moment on the server, while the jitter may bring their packets in
  // at different times.
  for (const power of [30, 60]) strike(zones, hero.player, crab, { power, isBullet: true } as never);
  await blowsCame(5);
  // From here to the last strike nothing is awaited, so no other blow can slip in between the two
  // readings of the crab's health.
  const dealt = 10_000 - crab.hp;
  // With its next blow due now, the crab answers inside the strike() below, as the check of the
  // hero's health directly after it demands.
  Object.assign(crab, { hp: 1, nextBlowAt: zones.now });
  const health = hero.player.hp;
  strike(zones, hero.player, crab);
  expect(hero.player.hp).toBeLessThan(health);
  // Adds the last blow to the earlier ones. If the crab stood at 9,760, dealt is 240; when the
  // last blow takes its health from 1 to 0, the total is 241.
  const total = dealt + 1 - crab.hp;
  await outlive(crab);

  const numbers = lines(/^number (\d+)/);
  // Compares values and order at once. Packets with a damage of 0 are left out by the pattern, as
  // its first digit must be 1 to 9.
  expect(numbers).toEqual(lines(/^PACKET arrived {2}dmg=([1-9]\d*)/));
  // The sum on the page must equal the server's own loss of health, which would expose a number
  // that is missing on both sides of the check above.
  expect(numbers.reduce((sum, each) => sum + Number(each), 0)).toBe(total);
  expect(lines(/^(spark)/)).toHaveLength(numbers.length);
});

test('a kill brings a level, and what is picked up and put on is seen by others', async () => {
  const { character, player, page } = hero;
  const { zones } = game;
  // One point short of the next level, so any gain from the hopper is enough to go from 10 to 11.
  character.exp = player.reckoned.stats.getNeedRawExp() - 1;
  const hopper = await meet(HOPPER, 2, 1);
  await attack(hero.page, hopper);
  await outlive(hopper);
  await page.waitForFunction(() => MC!.level === 11);

  layDown(zones, hopper, makeItem(ITEMTYPE.WEAPON, MALLET)!, character.id);
  // The keys come in the order of insertion, so the last one belongs to the drop just laid down.
  const dropIdx = [...zones.drops.keys()].at(-1)!;
  await page.waitForFunction((idx) => GZM.findByServerObjectIdx(idx), dropIdx);
  // The trailing 0 is what evaluate() hands back, in place of the object that on() returns, which
  // it would have to serialize.
  await page.evaluate(
    (idx) => GC.moveToObj(GZM.findByServerObjectIdx(idx)!)!.on('finish', () => netGame!.pickupItem(idx)) && 0,
    dropIdx,
  );
  const findMallet = () =>
    character.bag.slots.findIndex((item) => item?.itemType === ITEMTYPE.WEAPON && item.itemNo === MALLET);
  // As long as the mallet isn't in the bag the search gives -1, which keeps the poll going.
  await expect.poll(findMallet).toBeGreaterThan(0);
  // The slot is passed along, so hold() puts on the mallet that was picked up and doesn't give a
  // second one.
  await hold(MALLET, findMallet());
  await weaponSeenBy(ann).toBe(MALLET);
});

test('skills work on oneself, a friend and a far foe; a status counts down and ends', async () => {
  const [MIRED, KEEN_EDGE, THICK_HIDE] = [15, 18, 20];
  await cast(hero, SKILLS.hide);
  // Read from Ann's page, which shows that others learn of the status too.
  await statusesOf(hero.player, ann).toEqual([THICK_HIDE]);
  const ends = await hero.page.evaluate(() => Object.values(MC!.ingStatus.statuses)[0]!.endTime - Date.now());
  expect(ends).toBeGreaterThan(60_000);
  // Moves the end into the past on the server alone; the hero's page has to hear of it from there.
  hero.player.statuses[0].until = 0;
  await statusesOf(hero.player).toEqual([]);

  await cast(hero, SKILLS.rousing, ann.player.objectIdx);
  await statusesOf(ann.player, ann).toEqual([KEEN_EDGE]);

  const boar = await meet(BOAR, 9);
  await cast(hero, SKILLS.hobble, boar.objectIdx);
  await statusesOf(boar).toEqual([MIRED]);
  boar.hp = 1;
  await outlive(boar);
});

test('Auto clears a group alone, though it is stunned on the way', async () => {
  const group = [await meet(HOPPER, 3, 15), await meet(HOPPER, -3, 1), await meet(HOPPER, 5, 1)];
  // Noted before the fight, so that the waits below look for the bodies met here, whatever the
  // creatures' own index says later.
  const indexes = group.map(({ objectIdx }) => objectIdx);
  await hero.page.evaluate(() => StateManager.get('game')._setAutoAttack(true));
  // The stun is held back until Auto has picked a foe, so it falls into a running fight.
  await expect.poll(() => hero.player.foe).toBeTruthy();
  curse(game.zones, group[0], hero.player, KNOCK_OUT);
  for (const [i, hopper] of group.entries()) await outlive(hopper, indexes[i]);
  await hero.page.evaluate(() => StateManager.get('game')._setAutoAttack(false));
});

test('the dead are called back by a friend, or choose where to rise', async () => {
  const { page, player, character } = hero;
  const prompt = page.locator('.respawn-box');
  const boar = await meet(BOAR, 20);
  async function die(): Promise<void> {
    // With 1 hp left the single strike is deadly; it is called directly, and so doesn't wait for
    // the boar to come near.
    character.hp = 1;
    strike(game.zones, boar, player);
    await prompt.waitFor();
    // Ann's page must know of the death before she casts, as her skill is aimed at a dead player.
    await ann.page.waitForFunction(() => GZM.objects!.findCharByName('Hero')!.isDead);
  }

  await die();
  await cast(ann, SKILLS.call, player.objectIdx);
  // The box must be gone before the second death, or the wait in die() would be met by the old
  // one.
  await prompt.waitFor({ state: 'detached' });
  await page.getByText('You have been resurrected.').waitFor({ state: 'attached' });

  await die();
  await travel(page, player, async () => {
    await page.keyboard.press('Escape');
    await prompt.getByText('Save Town').click();
  });
  expect(await page.evaluate(() => [MC!.isDead, MC!.hp! > 0])).toEqual([false, true]);
  expect(await prompt.count()).toBe(0);
});

test('Auto leaves the player to a villager, until the last window is closed', async () => {
  const { page, player } = hero;
  // So much health that the hopper can't fall during the test, and the same foe can be expected
  // again at the end.
  const hopper = await meet(HOPPER, -6, 100_000);
  await page.evaluate(() => StateManager.get('game')._setAutoAttack(true));
  await expect.poll(() => player.foe).toBe(hopper);
  const { position } = game.villager(GROCER);
  await lookTowards(page, position);
  // Worked out after the camera has turned, since turning moves the villager on the screen.
  const { x, y } = await onScreen(page, position, 1);
  await page.mouse.click(x, y);
  await page.getByText('1. Talk').click();
  await page.getByText('Show me what you have.').click();
  await page.locator('.npc-shop').waitFor();
  // Leaves Auto the time to take up its foe again. Checked at once, an empty foe would prove
  // little.
  await wait(2500);
  expect([player.foe, await page.locator('.npc-shop').count()]).toEqual([null, 1]);
  await closeWindows(page);
  await expect.poll(() => player.foe, { timeout: 5000 }).toBe(hopper);
});
