/*
 * Times the way to the title in a real browser against merely loading the files it needs. The
 * first run notes which data files the page fetched, and the second fetches that list through the
 * game's own loader with the client in its empty state. Both open a new browser context each time
 * and close it at the end.
 */
import type { BrowserContext } from 'playwright';
import { openGame } from '../journeys/support/openGame';
import { stopDrawing } from '../journeys/support/stopDrawing';
import type { Comparison } from './measure';

export default [
  {
    // Both from the typed address on, with the client as players get it and nothing in the browser's cache.
    name: 'reach the title / load the same files through the same loader',
    limit: 1.5,
    rounds: 7,
    async prepare() {
      const { host, browser, close } = await openGame({ path: '/appversion', production: true });
      // Filled by ours and read by other, so ours has to run first. With an empty list, other
      // would load no files at all.
      let files: string[] = [];

      async function open(prepare?: (context: BrowserContext) => Promise<unknown>) {
        const context = await browser.newContext({ viewport: { width: 1280, height: 720 } });
        // The route has to be set before the page exists, so that it catches the very first
        // request for the config.
        await prepare?.(context);
        const page = await context.newPage();
        await stopDrawing(page);
        // Waiting only for the commit returns early and leaves it to the caller to say when the
        // page is ready.
        await page.goto(host.url, { waitUntil: 'commit' });
        return page;
      }

      return {
        async ours() {
          const page = await open();
          await page.waitForFunction(
            () => (globalThis.StateManager?._activeState as { _introActive?: boolean })?._introActive,
          );
          files = await page.evaluate(() =>
            performance.getEntriesByType('resource').flatMap(({ name }) => name.split('/data/').slice(1)),
          );
          await page.context().close();
        },
        async other() {
          const page = await open((context) =>
            context.route('**/config.js', (route) =>
              route.fulfill({
                contentType: 'text/javascript',
                body: 'globalThis.config = { production: true, state: "empty" }',
              }),
            ),
          );
          await page.waitForFunction(() => globalThis.GDM && globalThis.renderer);
          // Resource names are percent-encoded, hence the decoding. Passing done for both
          // callbacks means that a failed file counts as finished instead of holding up the run.
          await page.evaluate(
            (paths) =>
              Promise.all(
                paths.map((path) => new Promise<unknown>((done) => TORVLoader.load(decodeURI(path), done, done))),
              ).then(() => {}),
            files,
          );
          await page.context().close();
        },
        close,
      };
    },
  },
] satisfies Comparison[];
