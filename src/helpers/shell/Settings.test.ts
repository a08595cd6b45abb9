/*
 * Checks how a preference gets from browser storage through normalising into memory, and back out
 * as events and a saved record. A Map stands in for local storage and is emptied before each test.
 * The constructor reads storage once, so a value must be stored before the instance is made.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { _Settings, type SettingKey } from './Settings';

// The page's own settings are read as their module loads.
vi.hoisted(() => vi.stubGlobal('localStorage', { getItem: () => null }));

const KEY = 'torv.settings';
const stored = new Map<string, string>();

beforeEach(() => {
  stored.clear();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
  });
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test.each<[SettingKey, unknown, unknown]>([
  ['viewDistance', 50, 100],
  ['viewDistance', 1000, 600],
  ['viewDistance', 'far', 300],
  ['fpsLimit', 60, 'unlimited'],
  ['fpsLimit', '60', '60'],
  ['questTrackerX', -1, -1],
  ['showSky', 0, false],
])('a stored %s of %j loads as %j', (key, value, loaded) => {
  // `old` is no known key; loading walks the known keys only, so the extra entry is ignored.
  stored.set(KEY, JSON.stringify({ [key]: value, old: 1 }));
  expect(new _Settings().get(key)).toBe(loaded);
});

test('announces and stores what has changed, once', () => {
  const settings = new _Settings();
  const heard: unknown[] = [];
  settings.on('changed:brightness', (value) => heard.push(value));
  settings.on('changed', (key, value) => heard.push([key, value]));

  // 5 is cut to the maximum of 1.5, and so is 9: the second call finds the value unchanged and
  // neither saves nor emits.
  settings.set('brightness', 5);
  settings.set('brightness', 9);
  settings.set('soundVolume', '0.25');
  // `splice(0)` also empties the list, so the check after the reset sees the reset's events alone.
  expect(heard.splice(0)).toEqual([1.5, ['brightness', 1.5], ['soundVolume', 0.25]]);
  expect(Object.keys(JSON.parse(stored.get(KEY)!))).toHaveLength(28);
  expect(new _Settings().get('soundVolume')).toBe(0.25);

  settings.reset();
  expect(heard).toEqual([0.9, ['brightness', 0.9], ['soundVolume', 0.8]]);
});

test('keeps working when storage refuses and when keys are unknown', () => {
  const refuse = () => {
    throw new Error('private');
  };
  vi.stubGlobal('localStorage', { getItem: refuse, setItem: refuse });
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const settings = new _Settings();
  settings.toggle('showSky');
  // Plain objects inherit `constructor`, so only an own-property check finds this key unknown.
  settings.set('constructor' as SettingKey, 1);
  expect(settings.get('showSky')).toBe(false);
  expect(warn.mock.calls.map(([line]) => line)).toEqual([
    'Settings: could not read saved settings:',
    'Settings: could not save settings:',
    'Settings: attempted to set unknown setting `constructor`',
  ]);
});
