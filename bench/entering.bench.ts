/*
 * Times entering the zone in a real browser against fetching the same files with TORVLoader alone.
 * Each round gets a fresh page from before(). Our way notes which files the page asked for, and
 * the other way loads that list, so ours has to run first.
 */
import type { Page } from 'playwright';
import { openPlayground } from '../journeys/support/openPlayground';
import type { Comparison } from './measure';

export default [
  {
    // Both with the title's tables in, and nothing of the zone in the browser's cache. Ours ends as the eyes begin to blink.
    name: 'enter Willowmere / load the same files through the same loader',
    limit: 1.5,
    rounds: 5,
    async prepare() {
      const game = await openPlayground();
      let page: Page | undefined;
      let files: string[] = [];

      return {
        async before() {
          await page?.close();
          page = await game.startPage();
          await page.evaluate(() => {
            MapManager.viewDistanceCap = Number.POSITIVE_INFINITY;
            // Clearing drops what the start page loaded. The larger buffer matters because a
            // browser stops recording entries once it is full.
            performance.clearResourceTimings();
            performance.setResourceTimingBufferSize(10_000);
          });
        },
        async ours() {
          // Not awaited yet: hide must be replaced before setOut begins, or its call could be
          // missed.
          const asked = page!.evaluate(async () => {
            await new Promise<void>((lifts) => Object.assign(LoadScreen, { hide: lifts }));
            return performance.getEntriesByType('resource').flatMap(({ name }) => name.split('/data/').slice(1));
          });
          await game.setOut(page!);
          files = await asked;
        },
        other: () =>
          page!.evaluate(async (paths) => {
            await Promise.all(
              paths.map((path) => new Promise<unknown>((done) => TORVLoader.load(decodeURI(path), done, done))),
            );
          }, files),
        close: game.close,
      };
    },
  },
] satisfies Comparison[];
