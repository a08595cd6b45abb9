/*
 * Checks which requests the cache takes, what it answers and keeps, and what a purge leaves. A map
 * from path to text stands in for the browser's cache storage; the tests fill it beforehand and
 * inspect it afterwards. `isFull` makes storing fail, and a stubbed `fetch` plays the network.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { OfflineCache } from './OfflineCache';

const SITE = 'https://game.example';
const offline = new OfflineCache('ours', SITE);

let held: Map<string, string>;
let names: string[];
let isFull: boolean;

beforeEach(() => {
  [held, names, isFull] = [new Map(), ['ours', 'older'], false];
  const cache = {
    keys: async () => [...held.keys()].map((path) => new Request(SITE + path)),
    match: async ({ url }: Request) => (held.has(pathOf(url)) ? new Response(held.get(pathOf(url))) : undefined),
    delete: async ({ url }: Request) => held.delete(pathOf(url)),
    // `answer` doesn't wait for its `put`. The status text can be read at once, unlike a body, so
    // the entry is in the map before the result is compared.
    async put({ url }: Request, { statusText }: Response) {
      if (isFull) throw new Error('quota');
      held.set(pathOf(url), statusText);
    },
  };
  vi.stubGlobal('caches', {
    open: async () => cache,
    keys: async () => [...names],
    delete: async (name: string) => names.splice(names.indexOf(name), 1),
  });
});
afterEach(() => vi.unstubAllGlobals());

const pathOf = (url: string) => url.slice(SITE.length);

// Each row after the first breaks one condition: the method, the range, the folder, the site.
test.each<[string, RequestInit, boolean]>([
  [`${SITE}/data/A.DDS`, {}, true],
  [`${SITE}/data/A.DDS`, { method: 'POST' }, false],
  [`${SITE}/data/A.MP3`, { headers: { Range: 'bytes=0-' } }, false],
  [`${SITE}/assets/index.js`, {}, false],
  ['https://data.example/data/A.DDS', {}, false],
])('%s %o is answered: %s', (url, init, isAnswered) => {
  expect(offline.answers(new Request(url, init))).toBe(isAnswered);
});

// Without a `status` the network fails. The last two columns are the text answered and the text
// held afterwards.
test.each<[string, string, { has?: true; status?: number; cache?: RequestCache; full?: true }, string, string?]>([
  ['a held file', '/data/A', { has: true, status: 200 }, 'old', 'old'],
  ['a new file', '/data/A', { status: 200 }, 'new', 'new'],
  ['a new file on a full disk', '/data/A', { status: 200, full: true }, 'new', undefined],
  ['a missing file', '/data/A', { status: 404 }, 'new', undefined],
  ['a new file without a network', '/data/A', {}, 'error', undefined],
  ['a file that was found damaged', '/data/A', { has: true, status: 200, cache: 'reload' }, 'new', 'new'],
  ['a bundle', '/data/_bundle/b', { has: true, status: 200 }, 'new', 'new'],
  ['a bundle without a network', '/data/_bundle/b', { has: true }, 'old', 'old'],
])('%s', async (_what, path, { has, status, cache, full }, answer, kept) => {
  if (has) held.set(path, 'old');
  isFull = full ?? false;
  vi.stubGlobal('fetch', async () => {
    if (!status) throw new TypeError('offline');
    // A constructed response has the type 'default', and `answer` stores only 'basic' ones.
    return Object.defineProperty(new Response('new', { status, statusText: 'new' }), 'type', { value: 'basic' });
  });
  const response = await offline.answer(new Request(SITE + path, { cache }));
  expect([response.type === 'error' ? 'error' : await response.text(), held.get(path)]).toEqual([answer, kept]);
});

test('a new worker drops other caches and what may have been edited', async () => {
  // The last path has `/STB/` only in its query, which must not make it count as mutable.
  for (const path of ['/data/3ddata/stb/a.stb?cb=1', '/data/PARTS.qsc?s=token', '/data/A.DDS?x=/STB/'])
    held.set(path, '');
  await offline.purge();
  expect([names, [...held.keys()]]).toEqual([['ours'], ['/data/A.DDS?x=/STB/']]);
});
