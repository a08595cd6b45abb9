import type { Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { EscortResult } from '#src/gamedata/escorts/DragonEgg';
import type { BossRage } from '#src/gamedata/seasons/BossHunt';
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
/** Where the player's begins, as a share of the screen's height. */
const HEAD = 0.46;
/** `HUD_PICTURES=folder` keeps a picture of each case. */
const PICTURES = process.env.HUD_PICTURES;

let game: Playground;
let page: Page;
let setTouch: (enabled: boolean) => Promise<unknown>;

beforeAll(async () => {
  game = await openPlayground();
  ({ page } = await game.enter({ name: 'Warden', prepare: wearOldGear, draw: Boolean(PICTURES) }));
  const session = await page.context().newCDPSession(page);
  setTouch = (enabled) => session.send('Emulation.setTouchEmulationEnabled', { enabled });
  // As full as it gets in ordinary play.
  await page.evaluate(() => {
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
    if (dialog.isCollapsed() !== folded) (dialog as { toggleCollapse?(): void }).toggleCollapse?.();
  }
}

test.each(SCREENS)('the HUD fits a screen of $width x $height', async ({ width, height, touch }) => {
  await setTouch(touch);
  await page.setViewportSize({ width, height });
  for (const size of ['normal', 'huge'] as const) {
    await page.evaluate((hudScale) => {
      Settings.set('hudScale', hudScale);
      ui.refreshHudBoost();
    }, size);
    for (const panels of ['folded', 'open', 'menu']) {
      if (panels === 'menu') await page.evaluate(() => StateManager.get('game').gameUI!.menu!.toggleCollapsed());
      else await page.evaluate(foldPanels, panels === 'folded');
      const name = `${width}x${height}-${size}-${panels}`;
      // Windows settle within a pass of the layout.
      const settled = expect.poll(() => layoutFaults(page)).toEqual([]);
      await settled.catch(async () => expect.soft(await layoutFaults(page), name).toEqual([]));
      if (PICTURES) await page.screenshot({ path: `${PICTURES}/${name}.png` });
    }
    await page.evaluate(() => StateManager.get('game').gameUI!.menu!.collapse());
  }
  expect(game.errors).toEqual([]);
});

/** Runs in the page. One of the floor games in full swing, or neither. */
function play(name: string): void {
  const now = Math.floor(Date.now() / 1000);
  const round = { phase: 3, phaseEndsAt: now + 60, serverNow: now, registered: true, total: 14 };
  RedLight.updateState({ ...round, active: name === 'race', light: RedLight.LIGHT.RED, yourState: 1, winnerCap: 3 });
  TugOfWar.updateState({ ...round, active: name === 'match', round: 2, rounds: 3, yourTeam: 1, modifier: 2 });
}

/** Runs in the page. */
function shout(): void {
  BossHunt.emit('rage', { scene: true, name: 'Old Mossback', attackPct: 150, speedPct: 130 } as unknown as BossRage);
  DragonEgg.emit('result', { success: true } as EscortResult);
}

/** Runs in the page. The lowest edge of what an event shows, as a share of the screen's height. */
function lowestEdge(): number {
  const parts = [...document.querySelectorAll('.floor-game > .event-banner, .brs-stack, .de-layer > *')];
  const edges = parts.filter((part) => part.checkVisibility()).map((part) => part.getBoundingClientRect().bottom);
  return Math.max(...edges) / innerHeight;
}

test.each(PHONES)('an event ends above the player on $width x $height', async ({ width, height }) => {
  await setTouch(true);
  await page.setViewportSize({ width, height });
  await page.evaluate(() => {
    Settings.set('hudScale', 'normal');
    ui.refreshHudBoost();
  });
  await page.evaluate(foldPanels, true);
  for (const name of ['race', 'match']) {
    await page.evaluate(play, name);
    await expect.poll(() => layoutFaults(page), { message: name }).toEqual([]);
    expect(await page.evaluate(lowestEdge), name).toBeLessThan(HEAD);
    if (PICTURES) await page.screenshot({ path: `${PICTURES}/${width}x${height}-${name}.png` });
  }
  await page.evaluate(play, '');
  await page.evaluate(shout);
  await expect.poll(() => page.evaluate(lowestEdge)).toBeLessThan(HEAD);
  expect(game.errors).toEqual([]);
});
