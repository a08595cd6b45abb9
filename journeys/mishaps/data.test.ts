/*
 * Puts the page's data loader through refused, reset and silent requests, a lapsed session and a
 * second tab, and checks that what was asked for still comes. All tests share one playground. Most
 * open a page of their own with `openPage`, set faults, ask for keys through `load`, and lift the
 * fault or bring a new session where one is needed. The last compares two whole pages instead, one
 * loaded smoothly and one with failures.
 */
import type { Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { THRONE_SPOT } from '#sampleworld/lands/dragonarena/SPOTS';
import { arrival } from '../support/arrival';
import { openPlayground, type Playground } from '../support/openPlayground';

/** What the login asks for at once. */
const LOGIN_KEYS = `zone_names list_zone list_status list_sky char_motiontypes char_motions item_data file_sound
  list_stepsound list_hitsound male_skel female_skel
  itm_mface itm_mhair itm_mcap itm_mbody itm_marms itm_mfoot itm_mfaceitem
  itm_fface itm_fhair itm_fcap itm_fbody itm_farms itm_ffoot itm_ffaceitem itm_back itm_weapon itm_subwpn`.split(/\s+/);

/** On the plaza, which lies high above the lava. */
const IN_THE_ARENA = { zoneNo: 100, ...THRONE_SPOT };

let game: Playground;

beforeAll(async () => {
  game = await openPlayground();
});
afterAll(() => game?.close());

/** A page of its own, whose loader gives up a silent request after a second. */
async function openPage(parameters = ''): Promise<Page> {
  // Parameters are joined straight onto the state, so they have to bring their own leading comma.
  const page = await game.newPage(`/#state=empty${parameters}`);
  await page.waitForFunction(() => globalThis.StateManager?._activeState);
  await page.evaluate(() => Object.assign(TORVLoader, { STALL_TIMEOUT_MS: 1000 }));
  return page;
}

/** Asks for the keys, and answers how many have come when all are there. */
const load = (page: Page, keys: string[]) =>
  page.evaluate(
    (names) => new Promise<number>((done) => GDM.get(...(names as ['list_zone']), (...values) => done(values.length))),
    keys,
  );

/** Counts in the page itself: the browser tells us of an end and of the next beginning in any order. */
function countRequests() {
  // The caller keeps a handle to this very object, so a later `jsonValue` reads the counts as they
  // are then, not as they were at the start.
  const inFlight = { now: 0, most: 0 };
  const { send } = XMLHttpRequest.prototype;
  XMLHttpRequest.prototype.send = function (body) {
    // The count goes up before the comparison: with five in flight and a peak of five, the next
    // send makes both six.
    inFlight.most = Math.max(inFlight.most, ++inFlight.now);
    this.addEventListener('readystatechange', () => {
      // A request that fails or is aborted after sending reaches DONE too, so its place is given
      // back just like that of one that succeeds.
      if (this.readyState === XMLHttpRequest.DONE) inFlight.now--;
    });
    send.call(this, body);
  };
  return inFlight;
}

test('the login gets its data through six slots, whatever happens on the way', async () => {
  const { host } = game;
  const page = await openPage();
  host.faults.set(/LIST_ZONE/, { status: 429, retryAfter: 1 }, 2);
  host.faults.set(/LIST_SKY|MALE/, { status: 503 }, 4);
  host.faults.set(/LIST_STATUS/, 'stall', 1);
  await page.route(/FILE_SOUND/, (route) => route.abort('connectionreset'), { times: 1 });

  const inFlight = await page.evaluateHandle(countRequests);
  const statuses = new Set<number>();
  page.on('response', (response) => void statuses.add(response.status()));

  expect(await load(page, LOGIN_KEYS)).toBe(LOGIN_KEYS.length);
  // The 29 keys are more than enough to fill the slots, so a peak of exactly 6 shows that all are
  // used and none is added. Zero now shows that failed tries were counted out as well.
  expect(await inFlight.jsonValue()).toEqual({ now: 0, most: 6 });
  expect([...statuses].sort()).toEqual([200, 429, 503]);
  expect(await page.evaluate(() => [TORVLoader.inflight, TORVLoader.started - TORVLoader.completed])).toEqual([0, 0]);
  await page.close();
});

test('an app whose session has lapsed waits for the next one', async () => {
  const { host } = game;
  const page = await openPage(`,serverBase=${host.url.replace('localhost', '127.0.0.1')}`);
  await page.waitForFunction(() => __tbSessionToken());
  host.sessions.expireAll();

  // The wait is set up before the loading starts, or a quick refusal could slip by unseen.
  const refused = page.waitForResponse((response) => response.status() === 403);
  const loaded = load(page, LOGIN_KEYS);
  await refused;
  // The new token comes only after a refusal was seen; otherwise the files might load without the
  // page ever having had to wait.
  await page.evaluate((token) => __tbSessionArrived(token), host.sessions.mint());
  expect(await loaded).toBe(LOGIN_KEYS.length);
  await page.close();
});

test('a second tab takes no files from the first when it is closed', async () => {
  const page = await openPage();
  const token = () => page.evaluate(() => document.cookie.split('tbsess=')[1]);
  await expect.poll(token).toBeTruthy();
  const own = await token();
  const opened = page.waitForEvent('popup');
  await page.evaluate(() => void open(location.href));
  // Both tabs share one cookie, so reading it in the first tab shows when the second has put its
  // own token there. That later token is the one to expire below, while the first tab must still
  // load everything.
  await expect.poll(token).not.toBe(own);
  await (await opened).close();
  // As the host does a minute later.
  game.host.sessions.expire(await token());
  expect(await load(page, LOGIN_KEYS)).toBe(LOGIN_KEYS.length);
  await page.close();
});

test('the player reads what can not be had, and asks for it again', async () => {
  const page = await openPage();
  await page.route(/LIST_HITSOUND/, (route) => route.abort('connectionreset'));
  const loaded = load(page, ['list_hitsound', 'list_sky']);
  const notice = page.getByRole('alert').filter({ hasText: 'LIST_HITSOUND.STB' });
  await notice.waitFor();
  // Until here the route resets every try. It has to go before the click, or the new try would
  // fail like the others.
  await page.unroute(/LIST_HITSOUND/);
  await notice.getByRole('button', { name: 'Try again' }).click();
  expect(await loaded).toBe(2);
  await notice.waitFor({ state: 'detached' });
  await page.close();
});

test('an icon that was shown without its picture gets it once the line is back', async () => {
  const page = await openPage();
  await page.route(/\/icons\//, (route) => route.abort('connectionreset'));
  const failed = page.waitForEvent('requestfailed');
  await page.evaluate(() => {
    const icon = iconManager.getStatusIcon(1);
    icon.id = 'bare';
    // Fixed in the top left corner and above the rest, so that a change in the screenshots comes
    // from the icon and not from something over it.
    icon.style.cssText += 'position:fixed;inset:0 auto auto 0;z-index:9999';
    document.body.append(icon);
  });
  await failed;
  const icon = page.locator('#bare');
  const bare = await icon.screenshot();
  await page.unroute(/\/icons\//);
  // The test asks for nothing again: the picture has to appear by itself, and any difference in
  // the screenshot's bytes ends the poll.
  await expect.poll(async () => bare.equals(await icon.screenshot()), { timeout: 20_000 }).toBe(false);
  await page.close();
});

test('a land whose every mesh fails once ends up like one that came in time, with the player on its floor', async () => {
  const land = (page: Page) =>
    page.evaluate(() => {
      const places: string[] = [];
      for (const model of GZM.map!.objects) {
        model.traverse((node) => {
          // Each mesh is told by its world matrix, rounded to two decimals. The list is sorted
          // below, because meshes that failed once may join in another order.
          if ('isMesh' in node) places.push(node.matrixWorld.elements.map((value) => value.toFixed(2)).join(' '));
        });
      }
      return { height: Math.round(MC!.position.z), places: places.sort() };
    });
  const { page: inTime } = await game.enter({ at: IN_THE_ARENA });
  const late = await game.startPage();
  const refused = new Set<string>();
  await late.route(/\.QMS/i, (route) => {
    const url = route.request().url();
    if (refused.has(url)) return route.continue();
    // Noted before the refusal, so that the second request for the same address goes through.
    refused.add(url);
    return route.fulfill({ status: 500 });
  });
  await game.setOut(late, { name: 'Ann', at: IN_THE_ARENA });
  await arrival(late);
  const whole = await land(inTime);
  // Makes sure that the model land is complete enough to compare with; two empty lands would be
  // equal as well.
  expect([whole.height, whole.places.length > 20]).toEqual([40, true]);
  await expect.poll(() => land(late)).toEqual(whole);
});
