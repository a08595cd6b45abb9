import type { Page } from 'playwright';
import type { Host } from '#host/startHost';
import { NEWS, NEWS_SEEN_KEY } from '#src/gui/dialogs/guide/news/NEWS';
import { TUTORIAL_SEEN_KEY } from '#src/gui/dialogs/guide/tutorial/seenGuides';

/** Those that open by themselves. */
const GUIDES = ['basics', 'job1', 'mall', 'job2', 'tugofwar'];

/** On this page the news are read, and every character that the host has by now has seen the guides. */
export async function skipGreetings(page: Page, host: Host): Promise<void> {
  const names = host.games.accounts.all.flatMap(({ characters }) => characters.map(({ name }) => name));
  await page.evaluate((marks) => void Object.assign(localStorage, marks), {
    [NEWS_SEEN_KEY]: JSON.stringify(NEWS.map(({ id }) => id)),
    [TUTORIAL_SEEN_KEY]: JSON.stringify(names.flatMap((name) => GUIDES.map((id) => `${name}|${id}`))),
  });
}
