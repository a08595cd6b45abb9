/*
 * Checks the verdict on a packaged app's build stamp against the floor that the server answers
 * with. Each run stubs the globals, loads the module afresh and turns the callback into a promise;
 * whatever goes wrong with the request must end in `false`.
 */
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => vi.unstubAllGlobals());

async function verify(buildStamp: string, answer: () => Promise<Response>, isApp = true) {
  const fetch = vi.fn(answer);
  vi.stubGlobal('fetch', fetch);
  vi.stubGlobal('AndroidShell', { isNativeApp: () => isApp });
  vi.stubGlobal('config', { serverBase: 'https://host.example', buildStamp });
  // Without the reset, a later run would get the module from the cache, along with what it had
  // imported under earlier stubs.
  vi.resetModules();
  await import('./AppUpdate');
  const outdated = await new Promise((done) => AppUpdate.verify(done));
  return { outdated, fetch };
}
const floor = (minBuildStamp?: string) => async () => Response.json({ minBuildStamp });

// Stamps compare as text: 10:00 sorts before 10:01 and is outdated, while an equal stamp is not.
// The failing host names a floor that would lock the player out, which shows that the status is
// looked at first.
test.each([
  ['an older build', true, floor('2026-03-01 10:01')],
  ['an equal build', false, floor('2026-03-01 10:00')],
  ['a newer build', false, floor('2026-03-01 09:59')],
  ['no floor', false, floor()],
  ['a host that fails', false, async () => Response.json({ minBuildStamp: '2027-01-01 00:00' }, { status: 404 })],
  ['an answer that is no record', false, async () => new Response('<html>')],
  ['no network', false, () => Promise.reject(new TypeError('Failed to fetch'))],
])('%s is outdated: %s', async (_name, expected, answer) => {
  const { outdated, fetch } = await verify('2026-03-01 10:00', answer);
  expect(outdated).toBe(expected);
  expect(fetch).toHaveBeenCalledWith(expect.stringMatching(/^https:\/\/host\.example\/appversion\?t=\d+$/), {
    signal: expect.any(AbortSignal),
  });
});

test('a browser never asks, and an app without a build stamp is never outdated', async () => {
  const browser = await verify('2000-01-01 00:00', floor('2026-03-01 10:01'), false);
  expect([browser.outdated, browser.fetch.mock.calls]).toEqual([false, []]);
  expect((await verify('', floor('2026-03-01 10:01'))).outdated).toBe(false);
});
