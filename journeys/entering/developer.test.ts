/*
 * Opens the client in its gametest, particle and test states and checks what it logs, shows and
 * leaves in local storage. The tests share one page and one host, and take `launch` as their way
 * in: it fills the storage, empties `logged` and opens the state, after which `hear` polls that
 * log. The dialog handler types whatever `password` holds when the prompt appears, so a test sets
 * it before launching. After each test the list of page errors must still be empty.
 */
import type { Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { makeCharacter } from '#host/servers/makeCharacter';
import { SAMPLE_PASSWORD } from '#host/settings';
import { arrival } from '../support/arrival';
import { type Game, openGame } from '../support/openGame';
import { stopDrawing } from '../support/stopDrawing';

const GAMETEST = 'state=gametest,testHost=127.0.0.1,testServer=Lakeside,testChannel=Channel 1';

let game: Game;
let page: Page;
let password = SAMPLE_PASSWORD;
let logged: string[] = [];

// From the sources: the built client takes no state from its address.
beforeAll(async () => {
  game = await openGame({ path: '/appversion' });
  page = game.page;
  page.on('dialog', (prompt) => prompt.accept(password));
  page.on('console', (line) => logged.push(line.text()));
  await stopDrawing(page);
});
afterAll(() => game?.close());
afterEach(() => expect(game.errors).toEqual([]));

/**
 * The stop at `/appversion` gives access to the origin's storage before the client starts. It also
 * forces a real load, since going from one hash to another on the same page would load nothing.
 */
async function launch(parameters: string, stored: Record<string, string> = {}): Promise<void> {
  await page.goto(`${game.host.url}/appversion`);
  await page.evaluate((entries) => {
    localStorage.clear();
    Object.assign(localStorage, entries);
  }, stored);
  // Emptied once the old page is left, so that `hear` cannot find a line of an earlier launch.
  logged = [];
  await page.goto(`${game.host.url}/#${parameters}`);
}

const hear = (text: string) => expect.poll(() => logged.join('\n'), { timeout: 60_000 }).toContain(text);
const pressDebug = (caption: string) => page.locator('.debug').getByText(caption).dispatchEvent('click');

test('gametest without an account makes its keys, and stays idle', async () => {
  await launch(GAMETEST);
  await hear('must both be given');
  // `launch` has just cleared the storage, so these three keys were made by the page itself.
  const keys = await page.evaluate(() => Object.keys(localStorage).filter((key) => key.startsWith('autologin')));
  expect([keys.length, await page.locator('.dialog.status').count()]).toEqual([3, 0]);
});

test.each([
  ['', 'wrong password', 'Failed to Login (InvalidPassword).'],
  [',testChannel=Other', SAMPLE_PASSWORD, 'Failed to find a channel.'],
])('gametest%s with %s says why it stops, and hangs up', async (more, typed, text) => {
  password = typed;
  // The added `testChannel=Other` comes after the one in GAMETEST, and the expected message
  // depends on the later one being used.
  await launch(GAMETEST + more, { autologin_user: 'player' });
  await page.locator('.dialog.status', { hasText: text }).waitFor();
  await expect.poll(() => game.host.games.login.peers.size).toBe(0);
});

test('gametest leads the named character into the world, and stores no password', async () => {
  game.host.games.accounts.all[0].characters.push(makeCharacter('Second', 1, 1, 0));
  password = SAMPLE_PASSWORD;
  await launch(GAMETEST, { autologin_user: 'player', autologin_char: 'Second' });
  await page.waitForFunction(() => globalThis.netGame);
  await arrival(page);
  // The whole storage is searched as one text, so the password would be found under whatever key
  // it lay.
  const [name, stored] = await page.evaluate(() => [MC!.name, JSON.stringify(localStorage)]);
  expect([name, stored.includes(SAMPLE_PASSWORD)]).toEqual(['Second', false]);
});

test('particle spawns creatures and plays effects', async () => {
  await launch('state=particle');
  await hear('Map Ready');
  for (const caption of ['Spawn Bonfire', 'Spawn Random NPCs', 'Test Meteors', 'Test Pointer'])
    await pressDebug(caption);
  await hear('EFFECT FINISHED!');
  await page.waitForFunction(() => {
    const { pawns, avatar } = StateManager.get('particle');
    return pawns.length === 101 && pawns.every((pawn) => pawn.activeMotions.length > 0) && !avatar!.isLoading;
  });
});

test('test shows its avatar and its bag, and flies the camera', async () => {
  await launch('state=test');
  await hear('Map Ready');
  await page.locator('.dialog.inventory .purse', { hasText: '200' }).waitFor();
  await pressDebug('Go In Select');
  await page.waitForFunction(() => {
    const { avatar } = StateManager.get('test');
    return skyObject && !avatar!.isLoading && camera.position.distanceTo(avatar!.rootObj.position) < 10;
  });
});
