/*
 * Checks which paths count as mutable, and how the mark in sessionStorage changes their addresses.
 * The second test is one sequence on a single instance: each step builds on the marks that earlier
 * steps stored.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { _MutableData } from './MutableData';

afterEach(() => vi.unstubAllGlobals());

// Case, slashes, host and query must not matter. The two IFO rows show that the extension alone
// does not decide.
test.for([
  ['3DDATA/STB/LIST_ZONE.STB', true],
  ['stb\\list_zone.stb', true],
  ['https://data.example/data/3DDATA/NPC/PART_NPC.QSC?s=token', true],
  ['3DDATA/NPC/LIST_NPC.CHR', true],
  ['3DDATA/NPC/BODY.QMS', false],
  ['3DDATA/MAPS/JPT01/33_32.IFO', true],
  ['3DDATA/MAPS/JPT01/33_33.IFO', false],
] as const)('%s may change: %s', ([path, changes]) => {
  expect(new _MutableData().isMutable(path)).toBe(changes);
});

test('only after a wipe, what may change is asked for under a new address', () => {
  const stored = new Map<string, string>();
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
  });
  const data = new _MutableData();
  const addresses = () => [
    data.bust('/data/STB/A.STB', 'STB/A.STB'),
    data.bust('/data/A.QSC?x=1', 'A.QSC'),
    data.bust('/data/A.QMS', 'A.QMS'),
  ];
  expect(addresses()).toEqual(['/data/STB/A.STB', '/data/A.QSC?x=1', '/data/A.QMS']);

  expect(data.requestFresh()).toBe(true);
  const mark = stored.get('tbFreshData');
  expect(addresses()).toEqual([`/data/STB/A.STB?cb=${mark}`, `/data/A.QSC?x=1&cb=${mark}`, '/data/A.QMS']);

  // From here the page counts as screen 2. It has no mark of its own yet, so it reads the first
  // screen's.
  vi.stubGlobal('window', { frameElement: { getAttribute: () => '2' } });
  expect(data.token()).toBe(mark);
  stored.set('tbFreshData', 'other');
  data.requestFresh();
  // Screen 2 now has its own mark and prefers it, and its request has left the first screen's
  // untouched.
  expect([data.token(), stored.get('tbFreshData')]).toEqual([stored.get('tbFreshData_2'), 'other']);

  // Without storage the access throws, which must come out as false and an empty mark.
  vi.stubGlobal('sessionStorage', undefined);
  expect([data.requestFresh(), data.token()]).toEqual([false, '']);
});
