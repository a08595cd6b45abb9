/*
 * Checks that game data stays on the device: in a browser through the service worker and its
 * cache, in an app through a plugin that `installPlugin` imitates. Both tests use a temporary copy
 * of the world, so that `write` can change two files on the host and `read` can load them again
 * through the page's own loader. The text that comes back tells a kept copy from a fresh one. The
 * tests run in order on that one copy.
 */
import { cp, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openPlayground, type Playground } from '../support/openPlayground';

declare global {
  /** What the stand-in for the phone's plugin does with a file, and how many it has handed out. */
  var device: { mood: 'works' | 'full' | 'silent'; served: number; progress?(doneBytes: number): void };
}

/** One that is edited on the host, and one that is kept for good. */
const FILES = ['3DDATA/STB/NOTE.TXT', '3DDATA/NOTE.TXT'];

let world: string;
let game: Playground;

const write = (text: string) => Promise.all(FILES.map((file) => writeFile(join(world, file), text)));
const read = (page: Page, files = FILES) =>
  page.evaluate((paths) => {
    // `done` serves as the error callback too, so a failed load ends in a wrong value instead of a
    // promise that hangs.
    const load = (path: string) =>
      new Promise((done) => TORVLoader.load(path, ({ buffer }) => done(new TextDecoder().decode(buffer)), done));
    return Promise.all(paths.map(load));
  }, files);

beforeAll(async () => {
  world = await mkdtemp(join(tmpdir(), 'world-'));
  await cp('world', world, { recursive: true });
  await write('old');
  game = await openPlayground({ world, browser: { serviceWorkers: 'allow' } });
});
afterAll(async () => {
  await game?.close();
  await rm(world, { recursive: true });
});

test('a browser keeps the data across visits, until the world is made anew', async () => {
  const page = await game.startPage();
  const visit = async () => {
    await page.reload();
    await game.whenStarted(page);
    return read(page);
  };
  // Until the worker controls the page, requests pass it by and nothing would be kept; the visit
  // that follows goes through it.
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  await visit();
  await expect.poll(() => page.evaluate((file) => caches.match(`/data/${file}`).then(Boolean), FILES[1])).toBe(true);

  const asked: string[] = [];
  const { faults } = game.host;
  const { take } = faults;
  // Notes the paths that the host is asked for during the second visit, where the data should come
  // from the cache. The original is put back afterwards.
  faults.take = (path) => void asked.push(path);
  expect(await visit()).toEqual(['old', 'old']);
  // Sound files are asked for by chance, and so may be new.
  expect(asked.filter((path) => !/^_bundle\/|\/SOUND\//i.test(path))).toEqual([]);
  faults.take = take;

  await page.context().setOffline(true);
  expect(await read(page)).toEqual(['old', 'old']);
  await page.context().setOffline(false);

  await write('new');
  const stamp = join(world, '.stamp');
  // Only the digest changes, and the other fields of the stamp are kept. The digest ends up in the
  // cache's name, so `anew` leads to `torv-data-v1-anew`, and the old cache must be gone.
  await writeFile(stamp, JSON.stringify({ ...JSON.parse(await readFile(stamp, 'utf8')), digest: 'anew' }));
  // The update is not awaited, because the page then loads itself anew and would break off a
  // pending evaluation.
  await page.evaluate(() => navigator.serviceWorker.ready.then((worker) => void worker.update()));
  await page.waitForEvent('load');
  await game.whenStarted(page);
  expect([await read(page), await page.evaluate(() => caches.keys())]).toEqual([['new', 'new'], ['torv-data-v1-anew']]);
  await page.close();
});

/** Runs in the page, before its scripts. */
function installPlugin(): void {
  globalThis.device = { mood: 'works', served: 0 };
  const status = { state: 'paused', doneBytes: 0, totalBytes: 2 ** 30 };
  let address = (path: string) => path;
  const TorvDataCache = {
    async configure({ base, token }: { base: string; token: string }) {
      address = (path) => `${base}${path}?s=${token}`;
    },
    async resolve({ path }: { path: string }) {
      // A promise that never settles: the client has to stop waiting by itself.
      if (device.mood === 'silent') return new Promise(() => {});
      const response = await fetch(address(path));
      if (device.mood === 'full' || !response.ok) throw new Error('Not stored.');
      device.served++;
      return { url: URL.createObjectURL(await response.blob()) };
    },
    prefetchStatus: async () => status,
    prefetchStart: async () => Object.assign(status, { state: 'running' }),
    prefetchPause: async () => Object.assign(status, { state: 'paused' }),
    addListener(_name: string, listener: (now: object) => void) {
      // Writes into the same `status` that start and pause change, so the listener also gets the
      // current state.
      device.progress = (doneBytes) => listener(Object.assign(status, { doneBytes }));
    },
  };
  globalThis.TorvBridge = { Plugins: { TorvDataCache } };
  let config: object;
  // A setter catches the configuration when it is assigned, so `dataPath` is in it before later
  // scripts read it.
  Object.defineProperty(globalThis, 'config', {
    get: () => config,
    set: (made) => (config = Object.assign(made, { dataPath: `${location.origin}/data/` })),
  });
}

test('an app plays from the device, shows its download, and goes on when the disk is full or the plugin silent', async () => {
  await write('now');
  const { page } = await game.enter({ beforeLoad: installPlugin });
  expect(await page.evaluate(() => device.served)).toBeGreaterThan(50);
  await page.click('.data-download-ring');
  await page.click('.message-box .button:has-text("Download")');
  // 2 ** 29 of the 2 ** 30 bytes in `status` are half, hence the 50% on the ring.
  await page.evaluate(() => device.progress!(2 ** 29));
  await page.locator('.data-download-ring.running', { hasText: '50%' }).waitFor();

  for (const mood of ['full', 'silent'] as const) {
    await page.evaluate((it) => void Object.assign(device, { mood: it }), mood);
    expect(await read(page)).toEqual(['now', 'now']);
  }
});
