/*
 * Cuts the line between one page and the server at awkward moments, and checks that both agree
 * again once it is back. The page reaches the host through `line`, which the tests cut directly or
 * through `cutAt`; `restoreAfter` and `sitOut` bring it back, and `expectAt` compares both sides.
 * One page and one player serve all tests, so their order counts: the first sets the player out,
 * and the others go on from there.
 */
import type { Page } from 'playwright';
import * as THREE from 'three';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { PLACES } from '#sampleworld/tables/zones/places';
import { residentsOf } from '#sampleworld/tables/zones/residents';
import { joinZone, warpGate } from '#src/net/packets/game/zone/entry';
import { arrival } from '../support/arrival';
import { Line } from '../support/Line';
import { openPlayground, type Playground } from '../support/openPlayground';

/** A long drop, which is told by the countdown. */
const DROP_S = 20;
const [GATE] = PLACES[1].gates;

// Vitest's usual five seconds would be over long before a drop of twenty.
vi.setConfig({ testTimeout: 150_000 });

let game: Playground;
let line: Line;
let page: Page;

beforeAll(async () => {
  game = await openPlayground();
  line = await Line.to(game.host);
  page = await game.startPage({ url: line.url });
});
afterAll(async () => {
  await game?.close();
  line?.close();
});

const player = () => [...game.zones.players][0];
/**
 * `void` drops what `moveTo` returns, so the call doesn't wait for the walk to end.
 */
const walkTo = (x: number, y: number) => page.evaluate(([east, north]) => void GC.moveTo(east, north, 0), [x, y]);

/** The line drops just as the server answers the next such request. */
function cutAt(cmd: number): void {
  const { faults } = game.host.games.zone;
  faults.set(cmd, (_peer, answer) => {
    // The fault removes itself first, so the same request gets through when it is repeated. The
    // cut comes before the answer, which therefore finds the line already down.
    faults.delete(cmd);
    line.cut();
    answer();
  });
}

/** The player is told, and the line comes back after so many seconds. */
async function restoreAfter(seconds: number): Promise<void> {
  await page.waitForFunction(
    (passed) => {
      const { textContent } = document.querySelector('#connOverlay:not([hidden])') ?? {};
      const left = textContent?.match(/Connection lost\. Reconnecting\.\.\. \(0:(\d\d) left\)/)?.[1];
      // Without a countdown `left` is undefined and the comparison with NaN fails, so the wait
      // goes on. With a grace of 50 seconds, for example, 20 would have passed at "0:30 left"; 0
      // is met as soon as the countdown shows.
      return Number(left) <= RSocket.reconnectGraceMs / 1000 - passed;
    },
    seconds,
    { timeout: 60_000, polling: 100 },
  );
  line.restore();
}

async function sitOut(seconds = DROP_S): Promise<void> {
  await restoreAfter(seconds);
  await page.locator('#connOverlay').waitFor({ state: 'hidden' });
}

/** Page and server agree on where the player is, and the page has them once. */
async function expectAt(zoneNo: number, x: number, y: number): Promise<void> {
  const seen = () =>
    page.evaluate(() => ({
      place: [GZM.map!.mapIdx, Math.round(MC!.position.x), Math.round(MC!.position.y)],
      indexes: GZM.pawns.filter(({ owner }) => owner === MC).map(() => MC!.serverObjectIdx),
    }));
  await expect.poll(async () => (await seen()).place).toEqual([zoneNo, x, y]);
  await arrival(page);
  // `round` changes a vector in place, so without the clone the check itself would move the player
  // on the server.
  await expect.poll(() => [player().zoneNo, ...player().position.clone().round()]).toEqual([zoneNo, x, y]);
  expect((await seen()).indexes).toEqual([player().objectIdx]);
}

test('a line that drops during the loading only delays the arrival', async () => {
  const lost: string[] = [];
  page.on('console', (message) => message.text().startsWith('TORVLoader:') && lost.push(message.text()));
  // The ground is there by then, and hundreds of meshes wait for their turn.
  let meshes = 0;
  // The count passes 20 just once, so this listener, which stays on the page, doesn't cut the line
  // again in later tests.
  page.on('request', (request) => /\.QMS\b/i.test(request.url()) && ++meshes === 20 && line.cut());
  await game.setOut(page);
  await sitOut();
  await expectAt(1, PLACES[1].start.x, PLACES[1].start.y);
  expect(lost, 'files that were given up').toEqual([]);
});

test('a walk goes on, and what happened meanwhile is caught up with', async () => {
  await walkTo(5194, 5204);
  line.cut();
  const ann = await game.invite({ name: 'Ann' });
  // This goal is set while the line is down, and it must replace the one under way.
  await walkTo(5204, 5202);
  await sitOut();
  await expectAt(1, 5204, 5202);
  await page.waitForFunction(() => GZM.objects!.findCharByName('Ann'));
  ann.client.end();
});

test('a gate leads through, when the line drops at it and again at the other end', async () => {
  cutAt(warpGate.cmd);
  await walkTo(GATE.x, GATE.y);
  await page.locator('#connOverlay').waitFor();
  cutAt(joinZone.cmd);
  await restoreAfter(DROP_S);
  // An empty list of faults tells that the join was reached and the line cut a second time. Only
  // then may `sitOut(0)` look for the countdown and restore the line at once.
  await expect.poll(() => game.host.games.zone.faults.size).toBe(0);
  await sitOut(0);
  await expectAt(GATE.to.zoneNo, GATE.to.x, GATE.to.y);
});

test('of two teleports the later one counts, and a gate that it lands on stays shut', async () => {
  const { zones, faults } = game.host.games.zone;
  faults.set(joinZone.cmd, (_peer, answer) => {
    faults.clear();
    // The second teleport goes out before the first join is answered, so the page learns of zone 1
    // while still on its way to zone 5. If the gate opened on landing, `expectAt` would find the
    // player at its far end.
    zones.send(player(), 1, new THREE.Vector2(GATE.x, GATE.y));
    answer();
  });
  zones.send(player(), 5, new THREE.Vector2(5146, 5262));
  await expectAt(1, GATE.x, GATE.y);
  expect(await page.evaluate(() => GZM.objects!.liveObjects.filter(({ type }) => type === 'npc').length)).toBe(
    residentsOf(1).length,
  );
  // The browser reports each request that met the cut line, or came back before the new token.
  expect(game.errors.filter((error) => !/net::ERR_|WebSocket|socket\.io/.test(error))).toEqual([]);
});
