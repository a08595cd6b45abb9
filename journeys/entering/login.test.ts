/*
 * Leads the built client from the title through login and server choice to the characters, and
 * breaks the way at one point after another. A test puts a `Fault` under a command's number in
 * `login.faults` or `world.faults`, acts in the page, and expects a message and the way back. The
 * tests share one page and run in order: they hand it on at the login window, where the next one
 * begins. Faults and shortened waits are undone after each test, while page errors gather until
 * the last test looks at them.
 */
import type { Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { PacketServer, Peer } from '#host/servers/PacketServer';
import { NETLOGINREPLY } from '#src/constants/serverCodes';
import { connect } from '#src/net/packets/connect';
import * as packets from '#src/net/packets/login';
import { characterList, selectCharacter } from '#src/net/packets/world/characters';
import type { LoginState } from '#src/states/login/LoginState';
import { hurryTitle, setWaits } from '../support/logIn';
import { type Game, openGame } from '../support/openGame';
import { stopDrawing } from '../support/stopDrawing';

/**
 * Takes the place of the host's usual handling of a command. Calling `answer` gives the usual
 * reply, at once or later; a fault that does not call it leaves the client with whatever it sent
 * or did to the peer itself.
 */
type Fault = (peer: Peer, answer: () => void) => void;

const silence: Fault = () => {};
const hangUp: Fault = (peer) => peer.end();
const refuse =
  (result: number): Fault =>
  (peer) =>
    peer.push(packets.loginReply, { result });

let game: Game;
let page: Page;
let login: PacketServer<Peer>;
let world: PacketServer<Peer>;

beforeAll(async () => {
  game = await openGame({ production: true, path: '/appversion', browser: { hasTouch: true, userAgent: 'Android' } });
  login = game.host.games.login as never;
  world = game.host.games.world as never;
  page = game.page;
  await stopDrawing(page);
  await page.goto(game.host.url);
  await page.waitForFunction(() => (globalThis.StateManager?._activeState as LoginState | undefined)?._introActive);
  await hurryTitle(page);
  // Its bar takes its time, too.
  await page.evaluate(() => LoadScreen.hide());
  await page.waitForSelector('#loadScreen', { state: 'hidden' });
  // These three stay short for the whole file, as `afterEach` resets only the handshake and reply
  // waits.
  await setWaits(page, { CONN_RETRY_DELAY_MS: 200, SWITCH_LOGIN_DELAY_MS: 50, SWITCH_LOGIN_RETRY_MS: 50 });
  await holdPhone(false);
});
afterAll(() => game?.close());
// A fault or a short wait left behind would strike the next test, which uses the same page and
// servers.
afterEach(async () => {
  login.faults.clear();
  world.faults.clear();
  await setWaits(page, { HANDSHAKE_MS: 30_000, REPLY_MS: 30_000 });
});

/** The page is one of a device with both a mouse and a touch screen. */
function holdPhone(yes: boolean): Promise<unknown> {
  return page.evaluate((answer) => {
    // The answer holds until the page is loaded anew or this is called again. It begins as no, and
    // the phone test turns it on.
    ui.hasCoarsePointer = () => answer;
  }, yes);
}

async function logIn(password = 'lakeside'): Promise<void> {
  await page.locator('.username').fill('player');
  await page.locator('.password').fill(password);
  await page.locator('.login .confirm').click();
}

/** Every dead end says why, and leads back to the login window. */
async function expectDeadEnd(text: string): Promise<void> {
  await page.locator('.dead-end', { hasText: text }).waitFor();
  await page.locator('.status-close').click();
  await page.locator('.login').waitFor();
}

test('the flight over the lake goes on past a part that is missing, and ends at the login window', async () => {
  const parts = await page.evaluate(async () => {
    const state = StateManager.get('login') as LoginState;
    const { get } = state.flights.DM;
    // Hands an empty animation to the callback for one part, as if that part had nothing to play,
    // and passes other names on with their own `this`.
    state.flights.DM.get = function (this: typeof state.flights.DM, name: string, ...rest: never[]) {
      if (name === 'canim_intro3') (rest[0] as (motion: object) => void)(new AnimationData());
      else get.call(this, name as never, ...rest);
    } as typeof get;
    state.playIntro();
    // A set, so that a part seen over many frames counts once. Looking once per frame until the
    // login window appears gathers the distinct values of `activeCamAnim`, and four are expected
    // although one part is empty.
    const flights = new Set<object | null>();
    while (!document.querySelector('.login')) {
      flights.add(state.flights.activeCamAnim);
      await new Promise(requestAnimationFrame);
    }
    state.flights.DM.get = get;
    return flights.size;
  });
  expect(parts).toBe(4);
});

test('keys alone lead to the characters, and back from a dead end', async () => {
  const { keyboard } = page;
  await page.locator('.username:focus').waitFor();
  await keyboard.type('player');
  await keyboard.press('Enter');
  await page.locator('.password:focus').waitFor();
  await keyboard.type('lakeside');
  // The key is not let go here. The second `down` therefore arrives as a repeat of a held key,
  // which must not confirm the server window as well. Only after `up` does a new press count.
  await keyboard.down('Enter');
  await page.locator('.channels .selected').waitFor();
  await keyboard.down('Enter');
  expect(await page.locator('.server-select').isVisible(), 'a held key answers one window').toBe(true);
  await keyboard.up('Enter');
  await keyboard.press('Enter');
  await page.locator('.character-select').waitFor();
  // The login is over by now, so ending the peers of the world server cuts the line that the
  // character window depends on.
  for (const peer of world.peers) peer.end();
  await page.locator('.dead-end', { hasText: 'The connection to the server was lost.' }).waitFor();
  await keyboard.press('Escape');
  await page.locator('.login').waitFor();
});

test.each<[string, number, Fault, string]>([
  ['a banned account', packets.login.cmd, refuse(0x80 | NETLOGINREPLY.RefusedAccount), 'This account has been banned.'],
  ['an account still in the game', packets.login.cmd, refuse(NETLOGINREPLY.AlreadyLoggedIn), '(AlreadyLoggedIn).'],
  ['an unknown answer', packets.login.cmd, refuse(12), 'Failed to Login (unknown:12).'],
  ['no answer', packets.login.cmd, silence, 'The server does not answer.'],
  ['a line lost at the login', packets.login.cmd, hangUp, 'The connection to the server was lost.'],
  ['a line lost at the server list', packets.channelList.cmd, hangUp, 'The connection to the server was lost.'],
])('%s is told, and leads back', async (_what, cmd, fault, text) => {
  login.faults.set(cmd, fault);
  // Only silence has to be waited out. With 300 ms instead of 30,000 the dead end comes soon,
  // while the other faults answer or hang up without delay.
  if (fault === silence) await setWaits(page, { REPLY_MS: 300 });
  await logIn();
  await expectDeadEnd(text);
});

test('a wrong password is told, and so is a name that cannot be one', async () => {
  await logIn('wrong password');
  await expectDeadEnd('Failed to Login (InvalidPassword).');
  await page.locator('.password:focus').press('Enter');
  // Only the password is asked for again.
  expect(await page.locator('.login .error').innerText()).toBe('Password must be 6-32 characters');
  // The password is still too short here, yet the message is about the name: the name is checked
  // first.
  await page.locator('.username').fill('');
  await page.locator('.password').press('Enter');
  expect(await page.locator('.login .error').innerText()).toBe('Username must be 5-15 characters');
});

const noChannel: Fault = (peer) => peer.push(packets.channelListReply, { serverId: 1, channels: [] });
const noWorld: Fault = (peer) => peer.push(packets.selectServerReply, { result: 1 });

// The second column is a function because the table is built before `beforeAll` has run, when
// `login` and `world` are still undefined.
test.each<[string, () => Map<number, Fault>, number, Fault, string]>([
  ['a server without channels', () => login.faults, packets.channelList.cmd, noChannel, 'Server is offline.'],
  ['a server that refuses', () => login.faults, packets.selectServer.cmd, noWorld, 'The server did not let you in.'],
  ['a choice without answer', () => login.faults, packets.selectServer.cmd, silence, 'The server does not answer.'],
  ['a line lost at the choice', () => login.faults, packets.selectServer.cmd, hangUp, 'connection to the server was'],
  ['a line lost at the characters', () => world.faults, characterList.cmd, hangUp, 'connection to the server was'],
])('%s is told, and leads back', async (_what, faults, cmd, fault, text) => {
  faults().set(cmd, fault);
  await logIn();
  await page.locator('.server-select').waitFor();
  // Shortened only once the server list is there, so that the login before it keeps its full time
  // and only the choice can run out.
  if (fault === silence) await setWaits(page, { REPLY_MS: 300 });
  await page.locator('.server-select .ok').click();
  await expectDeadEnd(text);
});

test('a server that is down or mute freezes the screen until it is back', async () => {
  const overlay = page.locator('#connOverlay');
  // Read before closing, so that the server can come back on the port that the client keeps
  // trying.
  const { port } = login;
  await login.close();
  await logIn();
  await overlay.filter({ hasText: 'under maintenance. Please try again later. Retrying automatically...' }).waitFor();
  let greetings = 0;
  // Counts the greeting and never answers it, so the server is reachable but mute. A second
  // greeting shows that the client gave up the first handshake after 300 ms and tried again.
  login.faults.set(packets.hello.cmd, () => void greetings++);
  await setWaits(page, { HANDSHAKE_MS: 300 });
  await login.listen(port);
  await expect.poll(() => greetings).toBe(2);
  expect(await overlay.isVisible()).toBe(true);
  // The long wait is back before the server answers again; otherwise a slow handshake could still
  // be given up after 300 ms.
  await setWaits(page, { HANDSHAKE_MS: 30_000 });
  login.faults.clear();
  // The test has not logged in again: the client has kept the attempt and finishes it by itself.
  await page.locator('.server-select').waitFor();
  expect(await overlay.isVisible()).toBe(false);

  // A used key opens no door any more, so the way begins anew by itself.
  let refusals = 0;
  // Counts 0, 1 and 2 end the peer and leave the counter at 3. A fourth try would be answered and
  // make it 4, so the 3 expected below proves that the client stopped after three tries and went
  // back for a new key.
  world.faults.set(connect.cmd, (peer, answer) => (refusals++ < 3 ? peer.end() : answer()));
  await page.locator('.server-select .ok').click();
  // The window must first go and then return; waiting only for its presence would be met by the
  // old one.
  await page.locator('.server-select').waitFor({ state: 'detached' });
  await page.locator('.server-select').waitFor();
  expect(refusals).toBe(3);
  await page.locator('.server-select .cancel').click();
  await page.locator('.login').waitFor();
});

test('impatient clicks on a slow line lead to the characters once, and a lost line leads back', async () => {
  // Every step gets 300 ms in which further clicks can arrive before the answer to the first.
  const slow: Fault = (_peer, answer) => void setTimeout(answer, 300);
  for (const { cmd } of [packets.login, packets.channelList, packets.selectServer]) login.faults.set(cmd, slow);
  for (const { cmd } of [connect, characterList]) world.faults.set(cmd, slow);
  await logIn();
  const server = page.locator('.servers .listitem');
  await server.click({ clickCount: 3 });
  await page.mouse.dblclick(640, 360);
  await page.locator('.avatar-card', { hasText: 'Job: Visitor' }).waitFor();
  expect(await page.locator('.ui > .dialog:visible:not(.debug)').count()).toBe(1);
  // One peer at the world server and none at the login server: the extra clicks opened no second
  // line, and the login line was closed.
  expect([login.peers.size, world.peers.size]).toEqual([0, 1]);

  for (const peer of world.peers) peer.end();
  await expectDeadEnd('The connection to the server was lost.');
});

test('who changes servers logs in by itself, and who was sent back reads why', async () => {
  await logIn();
  await page.locator('.server-select').waitFor();
  await page.evaluate(() => {
    StateManager.prepareAndSwitch('empty');
    // Marks the login state to go on at the server list, so the window comes up although nothing
    // is typed here.
    (StateManager.get('login') as LoginState).resumeAtServerSelect();
    StateManager.prepareAndSwitch('login', () => LoadScreen.hide());
  });
  await page.locator('.server-select .cancel').click();
  await page.locator('.login').waitFor();

  // Without that mark the state starts with its title. The message box is opened by the switch
  // itself and must outlast the skipped intro.
  await page.evaluate(() => {
    StateManager.prepareAndSwitch('empty');
    StateManager.prepareAndSwitch('login', () => ui.messageBox('You were logged out.'));
  });
  await page.waitForFunction(() => (StateManager.get('login') as LoginState)._introActive);
  await page.evaluate(() => LoadScreen.hide());
  await page.keyboard.press('Escape');
  await page.locator('.login').waitFor();
  await page.locator('.message-box .button').click();
  await page.evaluate(() => {
    // Pretends that the account is on screen 2. It is set back to 0 afterwards, or logins in the
    // tests that follow would be refused too.
    DualClient.otherScreenWithAccount = () => 2;
  });
  await logIn();
  await expectDeadEnd('That account is already playing on screen 2. Log in with a different account here.');
  await page.evaluate(() => {
    DualClient.otherScreenWithAccount = () => 0;
  });
});

test('a phone leads to the characters by touch alone, held either way, and back', async () => {
  await holdPhone(true);

  /** Everything that the window offers lies on the screen, whichever way the phone is held. */
  async function tap(window: string, ...targets: string[]): Promise<void> {
    await page.locator(window).waitFor();
    for (const [width, height] of [
      [844, 390],
      [390, 844],
    ]) {
      // The game fills the screen at the first touch, perhaps only now, and the size of a full screen is fixed.
      await vi.waitFor(async () => {
        await page.evaluate(() => document.fullscreenElement && document.exitFullscreen());
        await page.setViewportSize({ width, height });
      }, 10_000);
      // Each control in the window must lie fully inside the screen and be at least 30 pixels
      // high. `every` also holds for an empty list, which is why the window is awaited first.
      await page.waitForFunction(
        (selector) =>
          [...document.querySelectorAll(selector)].every((element) => {
            const { left, top, right, bottom } = element.getBoundingClientRect();
            return left >= 0 && top >= 0 && right <= innerWidth && bottom <= innerHeight && bottom - top >= 30;
          }),
        `${window} :is(.button, .textbox, .checkbox, .listitem, .app-download):not([hidden])`,
      );
    }
    // The taps come after both sizes were checked, so they happen on the upright screen of 390 by
    // 844.
    for (const target of targets) await page.locator(`${window} ${target}`).tap();
  }

  await tap('.login', '.app-hide', '.username');
  await page.keyboard.type('player');
  await page.locator('.password').tap();
  await page.keyboard.type('lakeside');
  await page.locator('.remember').tap();
  await page.locator('.confirm').tap();
  await tap('.server-select', '.ok');
  // Stays set until the test ends, but does no harm on the second visit to the characters, which
  // leaves by `.exit` and selects nobody.
  world.faults.set(selectCharacter.cmd, hangUp);
  await tap('.character-select', '.start');
  await tap('.dead-end', '.status-close');
  await page.locator('.password').fill('lakeside');
  await page.locator('.confirm').tap();
  await page.locator('.server-select .ok').tap();
  await tap('.character-select', '.exit');
  await page.waitForFunction(() => (globalThis.StateManager?._activeState as LoginState | undefined)?._introActive);
  // About the middle of the upright screen, 195 being half of 390; the touch skips the title.
  await page.touchscreen.tap(195, 420);
  await page.locator('.login').waitFor();
  expect(await page.locator('.username').inputValue()).toBe('player');
});

// Has to stay last, since it judges the errors that the page gathered during the tests above.
test('nothing of this is an error', () => {
  expect(game.errors).toEqual([]);
});
