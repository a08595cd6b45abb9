import type { Frame, Page } from 'playwright';
import { SAMPLE_PASSWORD } from '#host/settings';

/** Waits for the title, and lets its camera fly forty times as fast from then on. */
export async function hurryTitle(page: Page | Frame): Promise<void> {
  await page.waitForFunction(() => globalThis.StateManager && StateManager._activeState === StateManager.get('login'));
  await page.evaluate(() => {
    const title = StateManager.get('login');
    const { playCamAnim } = Object.getPrototypeOf(title) as typeof title;
    title.playCamAnim = (name, loops, _speed, landed) => playCamAnim.call(title, name, loops, 40, landed);
  });
}

/** Changes how long the login waits. Only who meets a mute server is impatient: a busy machine is slow to answer. */
export function setWaits(page: Page, times: Partial<States['login']['waits']>): Promise<void> {
  return page.evaluate((changes) => void Object.assign(StateManager.get('login').waits, changes), times);
}

/** From the title to the server list, through the windows. */
export async function logIn(page: Page | Frame, account = 'player'): Promise<void> {
  await page.waitForFunction(() => StateManager.get('login')._introActive || document.querySelector('.login'));
  await page.evaluate(() => {
    LoadScreen.hide();
    StateManager.get('login')._skipIntro();
  });
  await page.locator('.username').fill(account);
  await page.locator('.password').fill(SAMPLE_PASSWORD);
  await page.locator('.password').press('Enter');
}

/** From the server list to the choice of the account's first character. */
export async function chooseCharacter(page: Page | Frame): Promise<void> {
  await page.locator('.server-select .ok').click();
  await page.locator('.character-select .start').click();
}
