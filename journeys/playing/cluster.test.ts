/*
 * Fights from the combat buttons, first with a mouse and then with touch points sent through a CDP
 * session. Both tests use one page and one character, so what the first leaves behind carries
 * over: the touch test sends the veteran back to the herd and waits out a running cooldown before
 * it shoots. fightOnAuto takes the way of pressing as an argument and ends both tests.
 */
import type { CDPSession, Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { restore } from '#host/servers/makeCharacter';
import { PLACES } from '#sampleworld/tables/zones/places';
import { INVEQUIPIDX } from '#src/constants/items';
import { apart, middleOf, whereIs } from '../support/handsOn';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';

const HERD = PLACES[1].herds[0];
/** The veteran's skills on the arc, by their slots in the skill list. */
const [BOLT, HEALING] = [0, 1];

let game: Playground;
let veteran: Visitor;
let page: Page;
let glass: CDPSession;

beforeAll(async () => {
  game = await openPlayground();
  // Unarmed: the staff fells a hopper before a bolt has its turn.
  veteran = await game.enter({ name: 'Warden', at: HERD, prepare: ({ bag }) => bag.take(INVEQUIPIDX.WEAPON) });
  page = veteran.page;
  glass = await page.context().newCDPSession(page);
});
afterAll(() => game?.close());

/** Switches Auto on until a bolt from the arc has landed and something has fallen, and off again. */
async function fightOnAuto(press: (selector: string) => Promise<unknown>): Promise<void> {
  restore(veteran.character);
  // Taken before Auto is pressed, so that a hit or a gain from an earlier fight can't satisfy the
  // wait below.
  const before = await page.evaluate(() => ({ hitAt: MC!._lastSkillHitAt, xp: MC!.xp }));
  await press('.cb-auto');
  await page.waitForFunction(({ hitAt, xp }) => MC!._lastSkillHitAt > hitAt && MC!.xp > xp, before);
  await press('.cb-auto');
  expect(await page.evaluate(() => StateManager.get('game')._autoAttack)).toBe(false);
}

test('the mouse fights from the cluster alone', async () => {
  const click = (selector: string) => page.locator(selector).click();
  await click('.cb-sit');
  await page.locator('.combatbar.sitting').waitFor();
  await click('.cb-sit');
  // The same button sits and stands; the next skill waits until the character is up and idle.
  await page.waitForFunction(() => !MC!.isSitting() && MC!.isIdle());
  await click('.cb-slot-1');
  // A running cooldown is the proof that the cast went through. The attack further down also needs
  // the cast itself to be over.
  await page.waitForFunction((slot) => MC!.skills.getCooldown(slot), HEALING);
  await page.waitForFunction(() => !MC!.skills.castBusy());

  await click('.cb-target');
  // The handle holds on to the object itself, so its death can still be seen after the game has
  // moved its target elsewhere.
  const prey = await page.evaluateHandle(() => StateManager.get('game').targetGo!);
  expect(await page.locator('.cb-target').getAttribute('title')).toBe(await prey.evaluate(({ name }) => name));
  await click('.cb-attack');
  await page.waitForFunction(({ isDead }) => isDead, prey);
  await fightOnAuto(click);
  expect(game.errors).toEqual([]);
});

test.each([
  ['upright', 390, 844],
  ['sideways', 844, 390],
])('two thumbs fight on a phone held %s', async (_how, width, height) => {
  await veteran.send(HERD.x, HERD.y);
  await glass.send('Emulation.setTouchEmulationEnabled', { enabled: true });
  await page.setViewportSize({ width, height });
  // The wanted layout follows from the size: 390 x 844 gives true and waits for the portrait
  // class, 844 x 390 gives false and waits for its absence.
  await page.waitForFunction((upright) => ui._element.matches('.layout-portrait') === upright, height > width);
  await page.evaluate(() => {
    Settings.set('controlScheme', 'joystick');
    const { chatBox, questTracker } = StateManager.get('game').gameUI!;
    // A panel that doesn't exist yields undefined, not false, and is passed over.
    for (const panel of [chatBox, questTracker]) if (panel?.isCollapsed() === false) panel.toggleCollapse();
  });
  await page.locator('.js-base').waitFor();

  // A touchStart names each finger that is down, the held one included; a touchEnd names the
  // finger that lifts.
  const touch = (type: 'touchStart' | 'touchEnd', ...touchPoints: { x: number; y: number; id: number }[]) =>
    glass.send('Input.dispatchTouchEvent', { type, touchPoints });
  const stick = await middleOf(page.locator('.js-base'));
  // Screen y grows downwards, so 25 pixels less pushes the stick up from its middle.
  const left = { x: stick.x, y: stick.y - 25, id: 1 };
  const start = await whereIs(page);
  await touch('touchStart', left);
  await expect.poll(async () => apart(start, await whereIs(page))).toBeGreaterThan(1);

  // The left thumb stays down, which keeps the browser from making clicks of the right one's taps.
  const pad = await middleOf(page.locator('.cb-look'));
  const looking = { x: pad.x + 15, y: pad.y, id: 2 };
  const heading = await page.evaluate(() => StateManager.get('game').rig.forward()!.x);
  await touch('touchStart', left, looking);
  await page.waitForFunction((x) => Math.abs(StateManager.get('game').rig.forward()!.x - x) > 0.1, heading);
  await touch('touchEnd', looking);
  // Fingers given as held go along in the touchStart, which keeps the stick engaged. fightOnAuto
  // passes a selector alone, so there the tap is a single finger.
  const tap = async (selector: string, ...held: (typeof left)[]) => {
    const right = { ...(await middleOf(page.locator(selector))), id: 2 };
    await touch('touchStart', ...held, right);
    await touch('touchEnd', right);
  };
  await page.waitForFunction((slot) => !MC!.skills.getCooldown(slot) && !MC!.skills.castBusy(), BOLT);
  // The nearest may still be falling from the last fight, and is gone before the bolt.
  const shoot = async () => {
    await tap('.cb-target', left);
    await page.locator('.combatbar.has-target').waitFor();
    await tap('.cb-slot-0', left);
    return page.evaluate((slot) => Boolean(MC!.skills.getCooldown(slot)), BOLT);
  };
  // Each try picks a target anew and taps the slot again, until the cooldown shows that a bolt has
  // left.
  await expect.poll(shoot, { interval: 500 }).toBe(true);
  expect(await page.locator('.joystick.engaged').count(), 'the stick is still held').toBe(1);
  await touch('touchEnd', left);

  await veteran.send(HERD.x, HERD.y);
  await fightOnAuto(tap);
  expect(game.errors).toEqual([]);
});
