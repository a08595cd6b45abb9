/*
 * Opens the showroom's village in a browser page and checks two things: that it is complete when
 * some of its files answer 404, and that leaving it gives back what it took. Both tests share one
 * game, opened once and closed at the end, but each gets its own page from openVillage. The second
 * test works inside the page, where it loads and releases the village six times and compares the
 * counts after each round.
 */
import type { Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Game, openGame } from './support/openGame';

let game: Game;

beforeAll(async () => {
  game = await openGame({ path: '/appversion' });
});
afterAll(() => game?.close());

async function openVillage(missing: RegExp[] = []): Promise<{ page: Page; lines: string[] }> {
  const page = await game.newPage('/appversion');
  const lines: string[] = [];
  page.on('console', (line) => lines.push(line.text()));
  // The routes have to stand before the page is opened, or the first requests would still get the
  // real files.
  for (const path of missing) await page.route(path, (route) => route.fulfill({ status: 404 }));
  await page.goto(`${game.host.url}/showroom/village.html`);
  await page.waitForSelector('[data-ready]', { timeout: 60_000 });
  return { page, lines };
}

test('a village whose files are partly missing stands there all the same', async () => {
  const missing = ['COTTAGE1.QMS', 'OBJECTLIGHTMAPDATA.LIT', 'BANNER.QMO', 'PENNANT.DDS', 'WALK.QMO', 'LOGIN01.QMO'];
  const { page, lines } = await openVillage(missing.map((name) => new RegExp(name)));
  const seen = await page.evaluate(() => {
    const { objects } = showroom.village!;
    return { objects: objects.length, hidden: objects.filter(({ visible }) => !visible).length };
  });
  // Nothing may be dropped or hidden for want of a file, and the loader has to name each missing
  // file in exactly one line: silence fails, and so does telling it twice.
  expect(seen.objects).toBeGreaterThan(50);
  expect(seen.hidden).toBe(0);
  for (const name of missing) {
    const told = lines.filter((line) => line.startsWith('TORVLoader') && line.includes(name));
    expect(told, name).toHaveLength(1);
  }
  expect(game.errors.filter((error) => !error.includes('404'))).toEqual([]);
  await page.close();
});

test('a village that is left leaves nothing behind, also when it is still on its way', async () => {
  const { page } = await openVillage();
  // As text, because the test runner would rewrite the import.
  await page.evaluate(`import('/src/platform/scene/AnimationHandler.ts').then((it) => Object.assign(globalThis, it))`);
  const left = await page.evaluate(async () => {
    const { AnimationHandler } = globalThis as never as { AnimationHandler: Record<string, (player: object) => void> };
    const players = new Set<object>();
    // The originals are taken out first, since the wrappers below replace them and still call
    // them. A set counts a player once, however often it is played.
    const { play, stop } = AnimationHandler;
    AnimationHandler.play = (player) => {
      players.add(player);
      play(player);
    };
    AnimationHandler.stop = (player) => {
      players.delete(player);
      stop(player);
    };
    const frames = (count: number): Promise<void> =>
      new Promise((done) => requestAnimationFrame(() => (count > 1 ? frames(count - 1).then(done) : done())));
    // An empty queue is not yet the end, so three more frames pass for work that follows the last
    // file.
    const quiet = async () => {
      while (TORVLoader.inflight > 0 || TORVLoader.parseBacklog() > 0) await frames(1);
      await frames(3);
    };
    // All waters share these for the page's life; each reaches the graphics card when its turn comes.
    await quiet();
    const drawer = renderer as never as { initTexture(texture: object): void; info: { memory: object } };
    // Uploaded before the first round, these textures are in every round's count; otherwise a
    // later round could show more than an earlier one.
    for (const frame of OceanBlock.frames) drawer.initTexture(frame);
    const rounds: object[] = [];
    for (let round = 0; round < 6; round++) {
      // The last one is left at once.
      if (round < 5) await new Promise<void>((done) => showroom.load(done));
      else showroom.load(() => {});
      await frames(3);
      showroom.release();
      await quiet();
      rounds.push({ ...drawer.info.memory, players: players.size, nodes: scene.children.length });
    }
    return rounds;
  });
  // Equal rounds give equal text, so the set keeps one entry; a single texture or player left over
  // in one round makes it two.
  expect(new Set(left.map((round) => JSON.stringify(round))).size, JSON.stringify(left)).toBe(1);
  await page.close();
}, 120_000);
