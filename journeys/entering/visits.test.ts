/*
 * Takes one browser page through logins, zone visits and failed connections, and checks that a
 * visit leaves nothing behind and that a player who loses one is told why. The host runs in the
 * test's own process, so a test can plant a fault for a packet, push to the player or read the bag
 * while the page is open. Page and host are shared and the order matters: the second test sends
 * away the player whom the first left in the zone, and clicking the notice away leaves the title
 * ready for the next login.
 */
import type { Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import type { PacketServer, Peer } from '#host/servers/PacketServer';
import { residentsOf } from '#sampleworld/tables/zones/residents';
import { connect, connectReply } from '#src/net/packets/connect';
import { whisperLine } from '#src/net/packets/game/chat';
import { joinZone } from '#src/net/packets/game/zone/entry';
import { arrival } from '../support/arrival';
import { chooseCharacter, hurryTitle, logIn, setWaits } from '../support/logIn';
import { openPlayground, type Playground } from '../support/openPlayground';

/**
 * Takes the place of the zone server's handling of one packet. Calling answer lets the usual
 * handling run; a fault that doesn't call it leaves the client waiting.
 */
type Fault = (peer: Peer, answer: () => void) => void;

let game: Playground;
let page: Page;
let zone: PacketServer<Peer>;

beforeAll(async () => {
  game = await openPlayground({ config: { state: undefined } });
  zone = game.host.games.zone as never;
  page = await game.startPage();
  await hurryTitle(page);
  await setWaits(page, { CONN_RETRY_DELAY_MS: 50, SWITCH_LOGIN_DELAY_MS: 50, SWITCH_LOGIN_RETRY_MS: 50 });
});
afterAll(() => game?.close());
afterEach(async () => {
  zone.faults.clear();
  // One fault case lowers this wait to 1500 ms on the shared page, so it goes back up before the
  // next test.
  await setWaits(page, { REPLY_MS: 30_000 });
});

const player = () => [...game.zones.players][0];

/** The player is back at the title, reads why, and no connection is left. */
async function expectNotice(text: string): Promise<void> {
  // hasText matches a part of the text, so 'maintenance' is enough to find a longer notice.
  const box = page.locator('.message-box', { hasText: text });
  await box.waitFor();
  expect(await page.evaluate(() => [netGame, netWorld, document.querySelectorAll('.message-box').length])).toEqual([
    null,
    null,
    1,
  ]);
  await box.locator('.button').click();
}

/** All that a visit could leave behind for the next one. */
function takeStock() {
  // This runs in the page, where the game's globals exist but nothing of this module does.
  const listeners = (emitter: EventEmitterOf) => [...emitter.eventHandlers.values()].flat().length;
  type EventEmitterOf = InstanceType<typeof EventEmitter>;
  const bodies = scene.children.filter((node) => node.owner);
  return {
    bag: MC!.inventory.items.length,
    strangeBodies: bodies.filter((node) => !GZM.pawns.some((pawn) => pawn.rootObj === node)).length,
    strangeObjects: GZM.objects!.liveObjects.filter(({ world }) => world !== GZM.map).length,
    villagers: GZM.objects!.liveObjects.filter(({ type }) => type === 'npc').length,
    scene: scene.children.length - bodies.length,
    windows: ui._dialogs.length,
    hud: ui._element.childElementCount,
    settings: listeners(Settings),
    input: listeners(InputManager),
    reconnect: listeners(RSocket.reconnectEvents),
    camera: [camera.fov, Math.round(camera.position.distanceTo(MC!.position))],
  };
}

test('a visit after the login, and one after the server list, is like the first', async () => {
  await logIn(page);
  await chooseCharacter(page);
  await arrival(page);
  const first = await page.evaluate(takeStock);
  // Later visits are compared with this stock, so it is first held against the host's own figures;
  // a mistake that both visits share would pass otherwise.
  expect(first).toMatchObject({
    bag: player().character.bag.slots.filter(Boolean).length,
    villagers: residentsOf(1).length,
    strangeBodies: 0,
    strangeObjects: 0,
  });

  for (const switchServer of [false, true]) {
    const former = await page.evaluateHandle(() => MC!);
    await page.evaluate((toServers) => {
      // A bag carried over from this visit would now lack an item and differ from the first stock.
      MC!.inventory.dropItem(MC!.inventory.items[0]);
      netGame!.exit(toServers);
    }, switchServer);
    // exit(false) ends at the title and needs a login; exit(true) goes straight to the server
    // list.
    if (!switchServer) await logIn(page);
    await page.locator('.server-select').waitFor();
    expect(await page.locator('.message-box').count(), 'no question outlives the session').toBe(0);
    await chooseCharacter(page);
    await arrival(page);
    expect(await page.evaluate(takeStock)).toEqual(first);
    // A listener left over from the former visit would open the dialog and close it again with one
    // press. The second press puts it away for the next round.
    await page.keyboard.press('o');
    expect(await page.locator('.dialog.options').isVisible(), 'a key is heard once').toBe(true);
    await page.keyboard.press('o');
    expect(await former.evaluate((it) => [it === MC, it.pawn!._destroyed])).toEqual([false, true]);
  }
});

test('who is sent away reads why, as it was written', async () => {
  player().push(whisperLine, { senderName: 'Server', message: 'Banned for <b>spam</b>.' });
  game.zones.dismiss(player());
  await expectNotice('Banned for <b>spam</b>.');
});

/**
 * The next fault but one sends the same empty reply and keeps the line open; ending it here is
 * what changes the notice.
 */
const turnAway: Fault = (peer) => {
  peer.push(connectReply, {});
  peer.end();
};

test.each<[string, number, Fault, string]>([
  ['a character that is still there', connect.cmd, turnAway, 'Your character is still logged in'],
  ['a character that never comes', connect.cmd, (peer) => peer.push(connectReply, {}), 'The server does not answer.'],
  ['a server that goes during the loading', connect.cmd, (peer, answer) => [answer(), peer.end()], 'maintenance'],
  ['a join without answer', joinZone.cmd, () => {}, 'The server does not answer.'],
])('%s is told at the title', async (_what, cmd, fault, text) => {
  zone.faults.set(cmd, fault);
  await logIn(page);
  await page.locator('.server-select .ok').click();
  await page.locator('.character-select').waitFor();
  // Set after the login, so that the short wait touches just the two cases that have to run into
  // it.
  if (text.includes('answer')) await setWaits(page, { REPLY_MS: 1500 });
  await page.locator('.character-select .start').click();
  await expectNotice(text);
});

test('a key that the zone server keeps refusing is replaced by a new login', async () => {
  let refusals = 0;
  // Three connects are cut and the fourth is answered, which leaves refusals at 4.
  zone.faults.set(connect.cmd, (peer, answer) => (refusals++ < 3 ? peer.end() : answer()));
  await logIn(page);
  await chooseCharacter(page);
  // The new login leads back to the character selection, so the choice is made a second time.
  await chooseCharacter(page);
  await arrival(page);
  expect([refusals, game.host.games.world.peers.size]).toEqual([4, 1]);
  expect(game.errors).toEqual([]);
});
