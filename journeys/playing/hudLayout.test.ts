import type { Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { layoutFaults } from '../support/layoutFaults';
import { openPlayground, type Playground } from '../support/openPlayground';
import { wearOldGear } from '../support/wearOldGear';

const SCREENS = [
  { width: 1920, height: 1080, touch: false },
  { width: 1366, height: 768, touch: false },
  { width: 1280, height: 600, touch: false },
  { width: 844, height: 390, touch: true },
  { width: 390, height: 844, touch: true },
];
/** `HUD_PICTURES=folder` keeps a picture of each case. */
const PICTURES = process.env.HUD_PICTURES;

let game: Playground;
let page: Page;
let setTouch: (enabled: boolean) => Promise<unknown>;

beforeAll(async () => {
  game = await openPlayground();
  ({ page } = await game.enter({ name: 'Warden', prepare: wearOldGear }));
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
