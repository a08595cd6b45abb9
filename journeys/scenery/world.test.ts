/*
 * Flies through the lands in a showroom page and checks what they load, show and leave in memory.
 * The tests share one small game but open a page each. The first visits the zones of `PLACES` in
 * turn, the second breaks one file of a land and mends it again, and the third goes to and fro
 * between two zones while it counts what stays. Inside the page `flight.visit` loads a zone and
 * calls back, after which `flight.map` is the land to look at.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { PLACES } from '#sampleworld/tables/zones/places';
import { type Game, openGame } from '../support/openGame';
import { openRoom } from '../support/openRoom';

/**
 * Counted after the first visit, so 5 changes make six visits. With an odd number the last visit
 * is to Gull Steps, like the one it is compared with.
 */
const CHANGES = Number(process.env.ZONE_CHANGES ?? 5);
const [UNDERCROFT, GULL_STEPS] = [2, 7];

let game: Game;

beforeAll(async () => {
  game = await openGame({ path: '/appversion', browser: { viewport: { width: 320, height: 180 } } });
});
afterAll(() => game?.close());

test('every land is complete, and its portals stand on the ground', async () => {
  const { page, lines } = await openRoom(game, `flight#zone=${GULL_STEPS}`);
  for (const zone of Object.keys(PLACES).map(Number)) {
    const portals = await page.evaluate(async (number) => {
      await new Promise<void>((done) => flight.visit(number, done));
      const map = flight.map!;
      // The portals are updated only after this callback, and their floors are read after that;
      // each step builds on the one before.
      await new Promise<void>((done) => map.setViewerInfo(null, done));
      map.updateWarpPortals();
      return map.warps.map(({ x, y }, i) => map.warpFloorZ(i)! - map.findGroundHeight(x, y)!);
    }, zone);
    // An empty list would pass the loop below without a single check, so the number is compared
    // with the table first.
    expect(portals.length, `zone ${zone}`).toBe(PLACES[zone].gates.length);
    for (const lift of portals) expect(Math.abs(lift), `zone ${zone}`).toBeLessThan(0.3);
  }
  const complaints = /^TORVLoader|could not be loaded|skipping|wants texture|has no mesh/;
  expect(lines.filter((line) => complaints.test(line))).toEqual([]);
  await page.close();
});

test('a land that can not be read is told of, and entered as soon as it can', async () => {
  const page = await game.newPage('/appversion');
  // Set before the page is opened, so that the first request for the file already gets the damaged
  // body.
  await page.route(/35_33\.HIM/, (route) => route.fulfill({ body: 'damaged' }));
  await page.goto(`${game.host.url}/showroom/?flight#zone=${GULL_STEPS}`);
  const notice = page.getByRole('alert').filter({ hasText: '35_33' });
  await notice.getByRole('button', { name: 'Start over' }).waitFor();
  // The route has to go before the click, or the second try would be answered with the same
  // damaged body.
  await page.unroute(/35_33\.HIM/);
  await notice.getByRole('button', { name: 'Try again' }).click();
  await page.waitForSelector('[data-ready]');
  await notice.waitFor({ state: 'detached' });
  await page.close();
});

test(
  `${CHANGES} changes of zone leave nothing behind`,
  async () => {
    const { page } = await openRoom(game, `flight#zone=${GULL_STEPS}`);
    const devtools = await page.context().newCDPSession(page);
    const left: Record<string, number>[] = [];
    await page.evaluate(() => {
      Settings.set('showWeather', false);
      Object.assign(globalThis, { gone: [] });
    });
    for (let i = 0; i <= CHANGES; i++) {
      const zone = i % 2 ? GULL_STEPS : UNDERCROFT;
      const onCard = await page.evaluate(async (number) => {
        // Counts down one animation frame at a time: `frames(3)` waits for one, then for
        // `frames(2)`, then for `frames(1)`, which calls `done`.
        const frames = (count: number): Promise<void> =>
          new Promise((done) => requestAnimationFrame(() => (count > 1 ? frames(count - 1).then(done) : done())));
        await new Promise<void>((done) => flight.visit(number, done));
        await frames(10);
        const map = flight.map!;
        const pictures = [...map.chunks.values()].map(({ lightmapTex }) => lightmapTex!);
        // Weak references let the test ask later whether the map, its root and its lightmaps are
        // gone, without keeping them alive itself.
        gone.push(...[map, map.rootObj, ...pictures].map((it) => new WeakRef(it)));
        map.removeFromScene();
        // The page's own reference must go too, or the map would outlive the collection at the
        // end.
        flight.map = undefined;
        // Files still being loaded or parsed could add to the counts after they are read.
        while (TORVLoader.inflight > 0 || TORVLoader.parseBacklog() > 0) await frames(1);
        await frames(2);
        // What all zones share reaches the graphics card when its turn comes.
        const drawer = renderer as never as {
          initTexture(it: object): void;
          info: { memory: object; programs: object[] };
        };
        for (const texture of TextureManager._cachedTextures.values()) drawer.initTexture(texture);
        return { ...drawer.info.memory, programs: drawer.info.programs.length, nodes: scene.children.length };
      }, zone);
      left.push(onCard);
    }
    // What all zones share may still come once; what is left behind comes with every change.
    const [, first] = left;
    // With 5 changes, four lie between the second visit and the last. Something left by each of
    // them adds 4, which is not less than 4 and fails; three late arrivals of shared things pass.
    for (const [kind, count] of Object.entries(left.at(-1)!)) {
      expect(count - first[kind], `${kind}: ${JSON.stringify(left)}`).toBeLessThan(CHANGES - 1);
    }

    // A weak reference empties only when its object is collected, so the collection is forced
    // before the survivors are counted.
    await devtools.send('HeapProfiler.collectGarbage');
    expect(await page.evaluate(() => gone.filter((it) => it.deref()).length)).toBe(0);
    await page.close();
  },
  240_000 + CHANGES * 10_000,
);

declare global {
  /** Of zones that were left. */
  var gone: WeakRef<object>[];
}
