import type { Page } from 'playwright';
import type { Host } from '#host/startHost';
import { NEWS, NEWS_SEEN_KEY } from '#src/gui/dialogs/guide/news/NEWS';
import { TUTORIAL_SEEN_KEY } from '#src/gui/dialogs/guide/tutorial/seenGuides';

/** Those that open by themselves. */
const GUIDES = ['basics', 'job1', 'mall', 'job2', 'tugofwar'];

const DAY_MS = 24 * 60 * 60_000;

/**
 * On this page the news are read, and every character that the host has by now has seen the guides
 * and spun the day's wheel. Neither the lotto's round nor the day's events are announced.
 */
export async function skipGreetings(page: Page, host: Host): Promise<void> {
  const names = host.games.accounts.all.flatMap(({ characters }) => characters.map(({ name }) => name));
  for (const account of host.games.accounts.all) account.freeSpinAt ??= Date.now() + DAY_MS;
  await page.evaluate(() => void Object.assign(LottoData, { loaded: true }));
  await page.evaluate((marks) => void Object.assign(localStorage, marks), {
    [NEWS_SEEN_KEY]: JSON.stringify(NEWS.map(({ id }) => id)),
    [TUTORIAL_SEEN_KEY]: JSON.stringify(names.flatMap((name) => GUIDES.map((id) => `${name}|${id}`))),
  });
  await page.evaluate(() => {
    const hud = globalThis.ui?.GameUI?.prototype;
    const greet = hud?.showLoginPopups;
    if (!greet) return;
    hud.showLoginPopups = function (isNewCharacter) {
      if (!isNewCharacter) greet.call(this, false);
    };
  });
}
