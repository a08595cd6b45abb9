/*
 * Lays out the HUD on many screen sizes and checks that it has no layout faults and that events
 * don't cover the player. All tests share one page: each sets touch, size and panels for itself,
 * and those that start an event or a party end it again. The functions marked as running in the
 * page are sent there as source text, so they can use only the page's globals and their own
 * argument. Soft expectations let a loop go on to its next case after a failure.
 */
import type { Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { PartyData } from '#src/gamedata/company/PartyData';
import type { EscortResult } from '#src/gamedata/escorts/DragonEgg';
import type { TugNews, TugPush } from '#src/gamedata/fair/TugOfWar';
import type { BossRage } from '#src/gamedata/seasons/BossHunt';
import type { ZoneEvents } from '#src/helpers/dispatch/types';
import { layoutFaults } from '../support/layoutFaults';
import { openPlayground, type Playground } from '../support/openPlayground';
import { wearOldGear } from '../support/wearOldGear';

const SCREENS = [
  { width: 1920, height: 1080, touch: false },
  { width: 1366, height: 768, touch: false },
  { width: 1280, height: 600, touch: false },
  { width: 844, height: 390, touch: true },
  { width: 390, height: 844, touch: true },
  { width: 360, height: 740, touch: true },
];
const PHONES = SCREENS.filter(({ touch }) => touch);
/** Held sideways. */
const SMALL_PHONES = [
  { width: 667, height: 375 },
  { width: 740, height: 360 },
];
/** `HUD_PICTURES=folder` keeps a picture of each case. */
const PICTURES = process.env.HUD_PICTURES;

let game: Playground;
let page: Page;
let setTouch: (enabled: boolean) => Promise<unknown>;

beforeAll(async () => {
  game = await openPlayground();
  // Drawing is asked for only when pictures are to be kept.
  ({ page } = await game.enter({ name: 'Warden', prepare: wearOldGear, draw: Boolean(PICTURES) }));
  const session = await page.context().newCDPSession(page);
  setTouch = (enabled) => session.send('Emulation.setTouchEmulationEnabled', { enabled });
  // As full as it gets in ordinary play.
  await page.evaluate(() => {
    debugGui.show();
    // The three medals run for 3,000,000 ms, which is 50 minutes from now.
    for (const action of [4, 5, 8]) MC!.medals.setExpiry(action, Date.now() + 3_000_000);
    MC!.inventory.setMoney(123_456_789);
    Settings.set('controlScheme', 'joystick');
    StateManager.get('game').gameUI!.combatBar!.setTarget({ name: 'Old Mossback of the Mere' });
  });
});

afterAll(() => game.close());

/** Every panel that folds. The menu's grid is a case of its own. */
function foldPanels(folded: boolean): void {
  for (const dialog of StateManager.get('game').gameUI!.dialogs) {
    // Toggles only a panel whose state differs from the wanted one, so a repeated call changes
    // nothing. A dialog without toggleCollapse is passed over.
    if (dialog.isCollapsed() !== folded) (dialog as { toggleCollapse?(): void }).toggleCollapse?.();
  }
}

test.each(SCREENS)('the HUD fits a screen of $width x $height', async ({ width, height, touch }) => {
  await setTouch(touch);
  await page.setViewportSize({ width, height });
  // Two sizes with three states of the panels make six cases on each screen.
  for (const size of ['normal', 'huge'] as const) {
    await page.evaluate((hudScale) => {
      Settings.set('hudScale', hudScale);
      ui.refreshHudBoost();
    }, size);
    // The order counts: the menu opens on top of the panels that the step before left open, and is
    // closed again before the next size.
    for (const panels of ['folded', 'open', 'menu']) {
      if (panels === 'menu') await page.evaluate(() => StateManager.get('game').gameUI!.menu!.toggleCollapsed());
      else await page.evaluate(foldPanels, panels === 'folded');
      const name = `${width}x${height}-${size}-${panels}`;
      // Windows settle within a pass of the layout.
      const settled = expect.poll(() => layoutFaults(page)).toEqual([]);
      // When the poll has given up, the layout is measured once more and its faults are noted
      // under the name of the case. The loop then goes on, so one run can tell of several cases.
      await settled.catch(async () => expect.soft(await layoutFaults(page), name).toEqual([]));
      if (PICTURES) await page.screenshot({ path: `${PICTURES}/${name}.png` });
    }
    await page.evaluate(() => StateManager.get('game').gameUI!.menu!.collapse());
  }
  expect(game.errors).toEqual([]);
});

test('the HUD keeps its order while it is hidden', async () => {
  await setTouch(false);
  await page.setViewportSize({ width: 1366, height: 768 });
  await page.evaluate(() => FreeCam.enterHud());
  // The size changes while the HUD is hidden, and the check comes only after Escape has brought it
  // back.
  await page.setViewportSize({ width: 1280, height: 720 });
  // The corner is laid out again in the next frame.
  await page.evaluate(() => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))));
  await page.keyboard.press('Escape');
  expect(await layoutFaults(page)).toEqual([]);
});

test("party's button and thumbstick keep the left column when the player moves the quest tracker away", async () => {
  await page.evaluate(() => {
    const { party, questTracker } = StateManager.get('game').gameUI!;
    if (!party!.isCollapsed()) party!.toggleCollapse();
    if (questTracker!.isCollapsed()) questTracker!.toggleCollapse();
    MC!.party.create();
    // With an empty list the party has no other members, and its button can be tested without
    // them.
    MC!.party.addMembers([]);
    Settings.set('questTrackerX', 0.4);
    Settings.set('questTrackerY', 0.7);
  });
  const topOf = async (selector: string) => (await page.locator(selector).boundingBox())!.y;
  // The poll gives the layout time to settle; the button's top must lie within the upper 200
  // pixels, though the tracker now stands elsewhere.
  await expect.poll(() => topOf('.dialog.party.collapsed')).toBeLessThan(200);
  await setTouch(true);
  await page.setViewportSize({ width: 844, height: 390 });
  await expect.poll(() => page.locator('.dialog.joystick').isVisible()).toBe(true);
  // The page lives on in the tests below, so the party and the tracker's own position are dropped
  // here.
  await page.evaluate(() => {
    MC!.party.clear();
    for (const name of ['questTrackerX', 'questTrackerY'] as const) Settings.set(name, -1);
  });
});

/** Runs in the page. One of the events in full swing, or none. */
function play(name: string): void {
  // In whole seconds, so the phase ends one minute from now.
  const now = Math.floor(Date.now() / 1000);
  // The common part of the events' states. Where it is spread first, later fields override it, as
  // the duel does with its phase.
  const round = { phase: 3, phaseEndsAt: now + 60, serverNow: now, registered: true, total: 14 };
  // Each call updates all of the events, and only the named one becomes active. Calling with
  // "match" thus ends a race that was running, and an empty name ends everything.
  RedLight.updateState({ ...round, active: name === 'race', light: RedLight.LIGHT.RED, yourState: 1, winnerCap: 3 });
  TugOfWar.updateState({ ...round, active: name === 'match', round: 2, rounds: 3, yourTeam: 1 });
  // The arena is set to the map that the page has loaded at the moment.
  const egg = { eggState: DragonEgg.EGG.GROUND, bars: 2, maxBars: 3, arenaMap: GZM.map!.mapIdx, groundLeftMs: 9000 };
  DragonEgg.updateState({ ...round, ...egg, active: name === 'escort' });
  const roster = ['Warden', 'Maren', 'Brannoc', 'Isolde'].map((each) => ({
    name: each,
    alive: true,
    status: 0,
    score: 9,
  }));
  Duel.updateState({
    ...round,
    phase: name === 'duel' ? Duel.PHASE.BATTLE : Duel.PHASE.IDLE,
    opponentIdx: 3,
    opponentName: 'Brannoc',
    stake: 50_000,
  });
  // The host knows of no match, and would end it.
  netGame!.kotdRequestState = () => {};
  const battle = { phase: KingOfTheDragon.PHASE.ACTIVE, throneState: KingOfTheDragon.THRONE.CAPTURING, winScore: 60 };
  KingOfTheDragon.setState({ inMatch: name === 'throne', ...battle, youIndex: 0, roster } as never);
}

/** Runs in the page. The teams have swapped sides, and there is much to tell; each line is gone again in a moment. */
function swapSides(): void {
  // The modifier ends with the phase that play() has set, so the match must have been started
  // first.
  TugOfWar.setModifier({ kind: 0, modifier: 5, modifierTeam: 0, modifierEndsAt: TugOfWar.phaseEndsAt } as TugNews);
  for (let i = 0; i < 3; i++) TugOfWar.setPush({ position: 50, movedCm: 90, tier: 2, advantage: 60 } as TugPush);
}

/** Runs in the page. */
function callSuddenDeath(): void {
  const { FX } = KingOfTheDragon;
  KingOfTheDragon.emit('fx', {
    kind: FX.SUDDEN_DEATH,
    name: 'Maren, Isolde',
    objectIdx: 0,
    value: 0,
  } as ZoneEvents['kotd_fx']);
}

/** Runs in the page. */
function shout(): void {
  BossHunt.emit('rage', { scene: true, name: 'Old Mossback', attackPct: 150, speedPct: 130 } as unknown as BossRage);
  DragonEgg.emit('result', { success: true } as EscortResult);
}

const BANNERS = '.event-window > .hud-plate, .ticker';
const BIG_WORDS = '.brs-stack, .big-layer > *';

/** Runs in the page. Which of them lie over the player's own name or head. */
function overPlayer(selector: string): string[] {
  // In pixels, from where the plate hangs.
  const REACH = { across: 36, up: 33, down: 25 };
  // project() relies on the camera's inverse world matrix, which is brought up to date here.
  camera.updateMatrixWorld();
  // The cloned vector only gives getWorldPosition() somewhere to write; without the clone the
  // camera itself would be moved.
  const hook = MC!.pawn!.nameTag!.getWorldPosition(camera.position.clone()).project(camera);
  // Turns the range from -1 to 1 into pixels and flips y, which grows downwards on the screen. On
  // 844 x 390, a hook at (0, 0.5) lands at x 422 and y 97.5.
  const [x, y] = [((1 + hook.x) / 2) * innerWidth, ((1 - hook.y) / 2) * innerHeight];
  const covering = [...document.querySelectorAll(selector)].filter((part) => {
    const { left, right, top, bottom } = part.getBoundingClientRect();
    // With the name at x 422 the guarded strip runs from 386 to 458. A plate that ends at 380 is
    // beside it, one that ends at 400 is not.
    const isBeside = right < x - REACH.across || left > x + REACH.across;
    return part.checkVisibility() && !isBeside && bottom > y - REACH.up && top < y + REACH.down;
  });
  // Class and text tell in a failed expectation which part was in the way.
  return covering.map(({ className, textContent }) => `${className}: ${textContent}`);
}

/** Each event in its turn: it leaves all else free, and the player in sight. */
async function playAll(screen: string): Promise<void> {
  for (const name of ['race', 'match', 'escort', 'throne']) {
    await page.evaluate(play, name);
    await expect.poll(() => layoutFaults(page), { message: name }).toEqual([]);
    // Comes after the wait for the layout, and the player's view is measured directly afterwards,
    // while the extra lines still stand.
    if (name === 'match') await page.evaluate(swapSides);
    // Soft, so that the events after this one are still measured.
    expect.soft(await page.evaluate(overPlayer, BANNERS), name).toEqual([]);
    if (PICTURES) await page.screenshot({ path: `${PICTURES}/${screen}-${name}.png` });
  }
}

test.each(PHONES)('an event leaves the player in sight on $width x $height', async ({ width, height }) => {
  await setTouch(true);
  await page.setViewportSize({ width, height });
  await page.evaluate(() => {
    Settings.set('hudScale', 'normal');
    ui.refreshHudBoost();
  });
  await page.evaluate(foldPanels, true);
  await playAll(`${width}x${height}`);
  // Gone again in a moment, and so without the animation by which they come larger.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  // Relies on the throne event, which playAll() starts last and leaves running.
  await page.evaluate(callSuddenDeath);
  expect.soft(await page.evaluate(overPlayer, BIG_WORDS)).toEqual([]);
  // Null lifts the emulation, so what comes next is animated again.
  await page.emulateMedia({ reducedMotion: null });
  await page.evaluate(play, '');
  // The poll that follows gives up after six seconds, before the nine are over, so an empty result
  // comes from words that have shrunk and not from words that have left.
  await page.evaluate(shout);
  // They come larger than they stay, and stay for nine seconds.
  await expect.poll(() => page.evaluate(overPlayer, BIG_WORDS), { timeout: 6000 }).toEqual([]);
  expect(game.errors).toEqual([]);
});

test.each(SMALL_PHONES)('so it does beside the open quest tracker on $width x $height', async ({ width, height }) => {
  await setTouch(true);
  await page.setViewportSize({ width, height });
  await page.evaluate(foldPanels, true);
  await page.evaluate(() => {
    const { questTracker, miniMap } = StateManager.get('game').gameUI!;
    // Both panels have just been folded, so one toggle opens each.
    for (const panel of [questTracker!, miniMap!]) panel.toggleCollapse();
  });
  await playAll(`${width}x${height}`);
  await page.evaluate(play, '');
  expect(game.errors).toEqual([]);
});

/** Runs in the page. The player leads, and so has all of the panel's buttons; the open map has the menu stand lower. */
function openParty(): void {
  const { party, miniMap } = StateManager.get('game').gameUI!;
  // The import of PartyData is a type and doesn't exist at run time, so the class is reached
  // through the constructor of the living party.
  const { Member } = MC!.party.constructor as typeof PartyData;
  MC!.party.create();
  MC!.party.setLeader(0, MC!.uniqueTag);
  const names = ['Maren', 'Brannoc', 'Isolde'];
  // The members are real Member objects with the tags 900, 901 and 902, so the panel gets whatever
  // the class itself brings along.
  MC!.party.addMembers(
    names.map((name, i) => Object.assign(new Member(), { serverTag: 900 + i, name, hp: 9, maxHP: 9 })),
  );
  for (const panel of [party!, miniMap!]) if (panel.isCollapsed()) panel.toggleCollapse();
}

test.each(PHONES)('the open party panel leaves all else free on $width x $height', async ({ width, height }) => {
  await setTouch(true);
  await page.setViewportSize({ width, height });
  await page.evaluate(foldPanels, true);
  await page.evaluate(openParty);
  // Two control schemes with four names make eight cases on each phone; the empty name is the
  // party panel without an event.
  for (const scheme of ['tap', 'joystick'] as const) {
    await page.evaluate((wanted) => Settings.set('controlScheme', wanted), scheme);
    for (const name of ['', 'duel', 'escort', 'throne']) {
      await page.evaluate(play, name);
      const settled = expect.poll(() => layoutFaults(page)).toEqual([]);
      // As in the test of the screens above, a second measurement after the poll names the faults
      // and lets the loop go on.
      await settled.catch(async () => expect.soft(await layoutFaults(page), `${scheme} ${name}`).toEqual([]));
      // The player's sight is checked only while an event is running.
      if (name) expect.soft(await page.evaluate(overPlayer, '.dialog.party'), `${scheme} ${name}`).toEqual([]);
      if (PICTURES) await page.screenshot({ path: `${PICTURES}/${width}x${height}-party-${scheme}-${name}.png` });
    }
  }
  await page.evaluate(play, '');
  await page.evaluate(() => MC!.party.clear());
  expect(game.errors).toEqual([]);
});
