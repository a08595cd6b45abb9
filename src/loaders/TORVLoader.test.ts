/*
 * Drives a fresh `_TORVLoader` for each test through a fake `XMLHttpRequest`, so that the test
 * decides when and how the host replies. Requests collect in the shared `sent` list, fake timers
 * move retries and stall limits along, and `events` records the order in which loads end. A good
 * answer only queues its file: the reader runs at the next `drainParseQueue`, so the tests drain
 * before they expect a path in `events`. Failures of network requests reach `events` without a
 * drain.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Mesh } from './models/Mesh';
import { DDS } from './textures/DDS';
import './transfer/MutableData';
import { ENDS_EARLY, noteDamage, refuseDamage } from './reading/damage';
import { _TORVLoader } from './TORVLoader';
import type { FileCallback, LoadOptions } from './types';

/** Stands in for the browser's requests; the test plays the host. */
class FakeRequest {
  static sent: FakeRequest[] = [];
  url = '';
  status = 0;
  response: ArrayBuffer | null = null;
  aborted = false;
  headers: Record<string, string> = {};
  onload!: () => void;
  onerror!: () => void;
  onprogress!: () => void;

  open(_method: string, url: string): void {
    this.url = url;
  }

  send(): void {
    FakeRequest.sent.push(this);
  }

  abort(): void {
    // Only notes the call and fires no handler, so a test can still let an abandoned request speak
    // later.
    this.aborted = true;
  }

  getResponseHeader(name: string): string | null {
    return this.headers[name] ?? null;
  }

  answer(status: number, retryAfter?: string): void {
    this.status = status;
    // The ten bytes matter: the byte count and the read past the end below both rely on them.
    this.response = status === 200 ? new ArrayBuffer(10) : null;
    if (retryAfter) this.headers['Retry-After'] = retryAfter;
    // Runs the loader's handler at once, so a request that starts in the freed slot is already in
    // `sent` when this returns.
    this.onload();
  }
}

/**
 * The same array as `FakeRequest.sent`, not a copy. It has to be emptied in place, because a new
 * array there would leave this name on the old one.
 */
const { sent } = FakeRequest;
const urls = () => sent.map((request) => request.url);

let loader: _TORVLoader;
let events: string[];

/** Loads a file and notes in `events` how it ended. */
function load(path: string, options?: LoadOptions): void {
  // A read file is noted as its bare path, a failed one with its status after a colon. The path is
  // noted as the caller wrote it, not as the loader normalizes it.
  loader.load(
    path,
    () => events.push(path),
    (status) => events.push(`${path}: ${status}`),
    options,
  );
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('XMLHttpRequest', FakeRequest);
  vi.stubGlobal('AndroidShell', { isNativeApp: () => false });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  sent.length = 0;
  events = [];
  // Slots, bundles and the set of renewed paths live in the instance, so nothing of them carries
  // over from one test to the next.
  loader = new _TORVLoader();
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/** What a load hands to the loader for its file. */
function readerOf(ask: () => void): FileCallback {
  return (file) => {
    // Hands the file that the real loader is reading to the reader that `Mesh.load` or `DDS.load`
    // passes on. Their parse thus runs within the outer reader's call, on the same file object.
    vi.stubGlobal('TORVLoader', { load: (_path: string, read: FileCallback) => read(file) });
    ask();
  };
}

test.each<[string, FileCallback, string[]]>([
  ['a sound file is kept', () => {}, []],
  ['a cut file is fetched anew, once', (file) => noteDamage(file, ENDS_EARLY), ['reload']],
  [
    'a refused file is fetched anew, once',
    (file) => {
      // One byte more than the ten that the file has.
      file.skip(11);
      refuseDamage(file);
    },
    ['reload'],
  ],
  ['so is one whose reader has answered for it: a mesh', readerOf(() => Mesh.load('', vi.fn(), vi.fn())), ['reload']],
  ['or a texture', readerOf(() => DDS.load('')), ['reload']],
])('in the cache of the browser, %s', (_, read, modes) => {
  const fetch = vi.fn(async (_url: string, _init: RequestInit) => new Response());
  vi.stubGlobal('fetch', fetch);
  // The second round finds the path already in the loader's renewed set, so damage met twice still
  // gives one `reload`.
  for (let i = 0; i < 2; i++) {
    loader.load('TREE.QMS', read);
    sent[i].answer(200);
    loader.drainParseQueue();
  }
  // The reload must use the address of the first request, or the browser would replace a different
  // entry than the one that later loads find.
  expect(fetch.mock.calls.map(([url, { cache }]) => [url, cache])).toEqual(modes.map((mode) => [sent[0].url, mode]));
});

test('six files load at once, the urgent ones first, and a slot is free before its file is parsed', () => {
  for (let i = 0; i < 8; i++) load(`slots\\\\${i}`);
  load('slots/urgent', { priority: true });
  expect(urls()).toEqual([0, 1, 2, 3, 4, 5].map((i) => `/data/slots/${i}`));
  expect(loader).toMatchObject({ started: 9, inflight: 9, completed: 0, current: 'slots/urgent' });

  // Files 0 to 5 hold the slots. The first slot to come free goes to the urgent file, though it
  // was asked for last, and the next to file 6.
  sent[2].answer(200);
  sent[0].answer(404);
  expect(urls().slice(6)).toEqual(['/data/slots/urgent', '/data/slots/6']);
  expect(events).toEqual(['slots\\\\0: 404']);
  sent[6].answer(200);
  // Three of nine are over, which leaves six. Two good answers of ten bytes make 20; the 404 adds
  // no bytes and no parse.
  expect(loader).toMatchObject({ inflight: 6, completed: 3, bytes: 20 });
  expect(loader.parseBacklog()).toBe(2);

  loader.drainParseQueue();
  // The urgent file arrived after file 2 but is read before it, since priority holds in the parse
  // queue too.
  expect(events).toEqual(['slots\\\\0: 404', 'slots/urgent', 'slots\\\\2']);
});

test.for<[what: string, answers: (number | 'error')[], outcome: string, warnings: number]>([
  ['a lost connection is tried once more', ['error', 200], '', 0],
  ['a second lost one is given up', ['error', 'error'], ': 0', 1],
  ['throttling is waited out', [429, 503, 429, 503, 429, 200], '', 0],
  ['endless throttling is given up', [429, 429, 429, 429, 429, 429], ': 429', 1],
  ['each kind of trouble has tries of its own', [429, 'error', 503, 200], '', 0],
  ['a missing file is not asked for again', [404], ': 404', 1],
  ['a refusal neither, where no token can come', [403], ': 403', 1],
])('%s', ([what, answers, outcome, warnings]) => {
  load(what);
  for (const answer of answers) {
    const request = sent.at(-1)!;
    if (answer === 'error') request.onerror();
    else request.answer(answer);
    // Five seconds outlast each wait before a retry here, yet stay below the 15 seconds after
    // which a silent request is given up.
    vi.advanceTimersByTime(5000);
  }
  loader.drainParseQueue();
  expect(events).toEqual([what + outcome]);
  expect(sent).toHaveLength(answers.length);
  expect(console.warn).toHaveBeenCalledTimes(warnings);
  // However many tries a load took, it counts as one completion.
  expect(loader).toMatchObject({ inflight: 0, completed: 1 });
});

test('a throttled file waits as long as the host says, if that is short', () => {
  // Pins the random part of the loader's own waits. With 0.5 they come to 500 ms after the second
  // refusal and 1000 ms after the third, where the host's 45 seconds and its date are passed over.
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  load('wait');
  for (const [retryAfter, wait] of [
    ['2', 2000],
    ['45', 500],
    ['Wed, 21 Oct 2026 07:28:00 GMT', 1000],
  ] as const) {
    const asked = sent.length;
    sent.at(-1)!.answer(429, retryAfter);
    vi.advanceTimersByTime(wait - 1);
    expect(sent).toHaveLength(asked);
    vi.advanceTimersByTime(1);
    expect(sent).toHaveLength(asked + 1);
  }
});

test('a missing path is logged once and reported to each caller', () => {
  load('twice');
  load('twice');
  for (const request of sent) request.answer(404);
  expect(events).toEqual(['twice: 404', 'twice: 404']);
  expect(console.warn).toHaveBeenCalledExactlyOnceWith('TORVLoader: HTTP 404 loading twice (reported once per path)');
});

test('only a silent request is abandoned, and what it says later changes nothing', () => {
  load('silent');
  // Forty seconds in all, but no gap above ten: progress restarts the limit, so a slow download
  // survives.
  for (let i = 0; i < 4; i++) {
    vi.advanceTimersByTime(10_000);
    sent[0].onprogress();
  }
  vi.advanceTimersByTime(14_999);
  expect(sent).toHaveLength(1);
  vi.advanceTimersByTime(1);
  expect(sent).toHaveLength(2);
  expect(sent[0].aborted).toBe(true);
  sent[0].answer(200);
  sent[0].onerror();
  // Had the late answer or error been counted, `inflight` would have dropped to 0 while the second
  // request still runs.
  expect(loader.inflight).toBe(1);

  vi.advanceTimersByTime(15_000);
  expect(events).toEqual(['silent: 0']);
  expect(console.warn).toHaveBeenCalledExactlyOnceWith('TORVLoader: No data for 15s loading silent');
});

test('on another host, a refused file waits for a fresh token, three times', () => {
  let token = 1;
  const waiting: ((arrived: boolean) => void)[] = [];
  vi.stubGlobal('__tbSessionToken', () => `t${token}`);
  vi.stubGlobal('__tbDataUrl', (url: string) => `${url}?s=t${token}`);
  const used: string[] = [];
  vi.stubGlobal('__tbAwaitFreshToken', (usedToken: string, answer: (arrived: boolean) => void) => {
    used.push(usedToken);
    waiting.push(answer);
  });
  load('a');
  // The callback in the loop's update runs after the body, so the token has already moved on when
  // the retry builds its address. Three rounds lead from t1 to t4, and the fourth refusal is
  // final.
  for (; token <= 3; waiting.pop()!(true)) {
    sent.at(-1)!.answer(403);
    token++;
  }
  sent.at(-1)!.answer(403);
  expect(urls()).toEqual([1, 2, 3, 4].map((t) => `/data/a?s=t${t}`));

  // The second try after a lost connection goes out with the old token, whatever has arrived since.
  load('b');
  token++;
  sent.at(-1)!.onerror();
  sent.at(-1)!.answer(403);
  // The last entry is from `b`: it names the token that the refused address carried, t4, although
  // t5 is current by then.
  expect(used).toEqual(['t1', 't2', 't3', 't4']);
  waiting.pop()!(false);
  expect(events).toEqual(['a: 403', 'b: 403']);
  expect(loader.inflight).toBe(0);
});

test('loads wait for the data session without taking a slot', () => {
  const gate: (() => void)[] = [];
  vi.stubGlobal('__tbWhenSession', (run: () => void) => gate.push(run));
  load('early');
  expect(loader).toMatchObject({ started: 1, inflight: 1 });
  expect(sent).toHaveLength(0);
  gate[0]();
  expect(urls()).toEqual(['/data/early']);
});

test('a bundle answers for all of its folder, without a request', () => {
  loader.registerBundle('3DDATA/QUESTDATA/', new Map([['3DDATA/QUESTDATA/A.QSD', new ArrayBuffer(7)]]));
  load('3DData\\QuestData\\a.qsd');
  // On a plain object this name would find an inherited member; the map holds only its own
  // entries, so it gives a 404.
  load('3DDATA/QUESTDATA/constructor');
  expect(loader).toMatchObject({ started: 2, completed: 2, inflight: 0, bytes: 7, currentSource: 'bundle' });
  // Even the 404 waits for a timer, so no callback runs within `load`.
  expect(events).toEqual([]);
  vi.advanceTimersByTime(0);
  loader.drainParseQueue();
  expect(events).toEqual(['3DDATA/QUESTDATA/constructor: 404', '3DData\\QuestData\\a.qsd']);
  expect(sent).toHaveLength(0);
});

test('a file that the device has lost comes over the network, with its retry left', () => {
  vi.stubGlobal('NativeDataCache', {
    isAvailable: () => true,
    resolve: (path: string, callback: (url: string | null) => void) => callback(path === 'held' ? 'local:held' : null),
  });
  load('held');
  expect(loader.currentSource).toBe('cache');
  // The local 404 does not use up the one retry: the network request may still lose its connection
  // and be sent again.
  sent[0].answer(404);
  sent[1].onerror();
  sent[2].answer(200);
  load('unknown');
  expect(urls()).toEqual(['local:held', '/data/held', '/data/held', '/data/unknown']);
  loader.drainParseQueue();
  expect(events).toEqual(['held']);
});

test("once the device's copy of a file was damaged, the host's is taken", () => {
  vi.stubGlobal('fetch', async () => new Response());
  vi.stubGlobal('NativeDataCache', {
    isAvailable: () => true,
    resolve: (path: string, callback: (url: string | null) => void) => callback(`local:${path}`),
  });
  loader.load('house', (file) => noteDamage(file, ENDS_EARLY));
  sent[0].answer(200);
  loader.drainParseQueue();
  load('house');
  load('tree');
  expect(urls()).toEqual(['local:house', '/data/house', 'local:tree']);
});

test.for<[where: string, isApp: boolean, newMonster: boolean, order: string]>([
  ['a browser', false, false, 'parsed monster tree fire'],
  ['the packaged app', true, false, 'tree fire monster parsed'],
  ['the packaged app, with monsters in the new zone', true, true, 'parsed monster new tree fire'],
])('after a teleport in %s the old zone waits', ([, isApp, newMonster, order]) => {
  vi.stubGlobal('AndroidShell', { isNativeApp: () => isApp });
  load('parsed', { priority: true, npc: true });
  sent[0].answer(200);
  // Fills all six slots, so that the next three loads are still queued when the teleport comes.
  for (let i = 0; i < 6; i++) load('busy');
  load('fire', { effect: true });
  load('tree');
  load('monster', { priority: true, npc: true });

  loader.deferQueuedEffects();
  // A new monster load moves the deferred ones back ahead of itself, so `monster` comes before
  // `new`, and `parsed` regains its place as well.
  if (newMonster) load('new', { priority: true, npc: true });
  while (loader.inflight > 0) {
    sent.find((request) => request.status === 0)!.answer(200);
    // A budget of 0 reads one file a round, which lets the order of arrival and that of the parse
    // queue both show.
    loader.drainParseQueue(0);
  }
  loader.drainParseQueue();
  expect(events.filter((event) => event !== 'busy').join(' ')).toBe(order);
});

test('a drain stops at its budget, but never before one file is read', () => {
  const clock = vi.spyOn(performance, 'now').mockReturnValue(0);
  let now = 0;
  for (let i = 0; i < 10; i++) {
    loader.load(`budget${i}`, () => {
      // Each read moves the clock by 1 ms, so the default budget ends after six reads. A budget of
      // 0 still reads one, and the last three follow. The reader that throws counts as a read and
      // does not stop the drain.
      clock.mockReturnValue((now += 1));
      events.push('read');
      if (i === 1) throw new Error('damaged');
    });
  }
  while (loader.inflight > 0) sent.find((request) => request.status === 0)!.answer(200);
  const counts = [undefined, 0, undefined, undefined].map((budget) => {
    const before = events.length;
    loader.drainParseQueue(budget);
    return events.length - before;
  });
  expect(counts).toEqual([6, 1, 3, 0]);
  expect(console.error).toHaveBeenCalledTimes(1);
});

test.each([
  ['that ends in time loses no file', 20, 'ABCDEFGH'.split('')],
  ['that lasts gives all of them up', 70, 'ABCDEFGH'.split('').map((path) => `${path}: 0`)],
])('within a session, an outage %s', (_how, seconds, expected) => {
  loader.outage.patienceMs = 60_000;
  for (const path of 'ABCDEFGH') load(path);
  for (let second = 0; second <= seconds; second++) {
    vi.advanceTimersByTime(1000);
    // Taking requests off the list until it is empty also catches those that start while others
    // are being answered, as `G` and `H` do once slots come free.
    for (let request = sent.shift(); request; request = sent.shift()) {
      if (second < seconds) request.onerror();
      else request.answer(200);
    }
  }
  loader.drainParseQueue();
  expect(events).toEqual(expected);
});
