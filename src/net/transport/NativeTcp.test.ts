/*
 * Tests the phone's TCP transport against a stubbed plugin that records calls in `calls` and keeps
 * its listeners in `callbacks`. A test drives `NativeTcp` from one side and fires the listeners by
 * hand from the other. The setup before each test renews the stubs and clears the settings, since
 * `NativeTcp` looks up plugin and config at the time of a call.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { config } from '../../config';
import './NativeTcp';

const calls: unknown[] = [];
const callbacks: Record<string, (event: object) => void> = {};

beforeEach(() => {
  calls.length = 0;
  vi.stubGlobal('DualClient', { isGuest: () => false });
  const call = (name: string) => async (record: object) => calls.push([name, record]);
  const addListener = (event: string, callback: (event: object) => void) => {
    callbacks[event] = callback;
  };
  const TorvTcp = { connect: call('connect'), send: call('send'), close: call('close'), addListener };
  vi.stubGlobal('TorvBridge', { Plugins: { TorvTcp } });
  Object.assign(config, { nativeTcp: undefined, gameHost: undefined, serverBase: undefined });
});

test('bytes go out and come in as Base64, and events keep their connection', async () => {
  const heard: unknown[] = [];
  expect(NativeTcp.bind((...event) => heard.push(event))).toBe(true);
  // 300 bytes run through all values from 0 to 255 and wrap round to 43, so values above 127 must
  // survive the text form too.
  const bytes = Uint8Array.from({ length: 300 }, (_, i) => i);
  NativeTcp.send(3, bytes);
  // No await is needed: `report` runs its call synchronously up to the first await.
  const { data } = (calls[0] as [string, { data: string }])[1];
  callbacks.data({ id: 3, data });
  callbacks.error({ id: 4 });
  expect(heard).toEqual([
    [3, 'data', bytes],
    [4, 'error', new Error('socket error')],
  ]);
});

// Host names match in any case, and the port of `serverBase` is dropped. `gameHost` wins over
// `serverBase`, an unparsable base leaves the host alone, and an address that isn't loopback is
// never replaced.
test.each([
  ['LocalHost', {}, 'LocalHost'],
  ['LocalHost', { serverBase: 'https://play.test:8443/x' }, 'play.test'],
  ['::1', { serverBase: 'https://play.test', gameHost: 'games.test' }, 'games.test'],
  ['127.0.0.1', { serverBase: 'no address' }, '127.0.0.1'],
  ['203.0.113.9', { gameHost: 'games.test' }, '203.0.113.9'],
])('%s with %o is dialled as %s', (host, settings, dialled) => {
  Object.assign(config, settings);
  NativeTcp.connect(1, host, 2);
  expect(calls).toEqual([['connect', { id: 1, host: dialled, port: 2 }]]);
});

test('it stands back when it is switched off, missing, or on the second screen', () => {
  expect(NativeTcp.isAvailable()).toBe(true);
  config.nativeTcp = false;
  expect(NativeTcp.isAvailable()).toBe(false);
  config.nativeTcp = undefined;
  vi.stubGlobal('DualClient', { isGuest: () => true });
  expect(NativeTcp.isAvailable()).toBe(false);
  vi.stubGlobal('TorvBridge', undefined);
  expect(NativeTcp.bind(() => {})).toBe(false);
});
