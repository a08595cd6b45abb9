/*
 * Plays with a real page whose connection is cut at chosen moments, and checks that page and
 * server agree again afterwards. The page reaches the host through a line that the tests can cut
 * and restore, while faults set on the zone server choose the request at which that happens. All
 * tests share one game, line and page, and each goes on from where the one before left the player,
 * so they need their order.
 */
import type { Page } from 'playwright';
import * as THREE from 'three';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { PLACES } from '#sampleworld/tables/places';
import { joinZone, warpGate } from '#src/net/packets/game/zone/entry';
import { Line } from './support/Line';
import { arrival, openPlayground, type Playground } from './support/openPlayground';

const SOON = { timeout: 30_000 } as const;
const [GATE] = PLACES[1].gates;

let game: Playground;
let line: Line;
let page: Page;

beforeAll(async () => {
  game = await openPlayground();
  line = new Line(Number(new URL(game.host.url).port));
  // The page gets the port of the line, not that of the host; otherwise a cut would not touch it.
  page = await game.startPage({ url: `http://localhost:${await line.open()}/` });
});
afterAll(async () => {
  // When the setup fails halfway, game or line is still undefined, and the teardown must get by
  // without them.
  await game?.close();
  line?.close();
});

const player = () => [...game.host.games.zone.zones.players][0];
const walkTo = (x: number, y: number) => page.evaluate(([east, north]) => void GC.moveTo(east, north, 0), [x, y]);

/** The line drops just as the server answers the next such request. */
function cutAt(cmd: number): void {
  const { faults } = game.host.games.zone;
  // The fault removes itself first, so it strikes one request only. The cut comes before the
  // answer, which thus meets a line that is already down.
  faults.set(cmd, (_peer, answer) => {
    faults.delete(cmd);
    line.cut();
    answer();
  });
}

/** The player is told, and the line comes back. */
async function sitOut(): Promise<void> {
  const overlay = page.locator('#connOverlay');
  // Waiting for the countdown before restoring proves that the player was told; a line restored at
  // once might never show it.
  await overlay.filter({ hasText: /Connection lost\. Reconnecting\.\.\. \(0:\d\d left\)/ }).waitFor();
  line.restore();
  await overlay.waitFor({ state: 'hidden' });
}

/** Page and server agree on where the player is, and the page has them once. */
async function expectAt(zoneNo: number, x: number, y: number): Promise<void> {
  // The list gets the index once for each pawn that belongs to the player's character. A duplicate
  // after reconnecting would make it two entries long, and a stale index would differ from the
  // server's.
  const seen = () =>
    page.evaluate(() => ({
      place: [GZM.map!.mapIdx, Math.round(MC!.position.x), Math.round(MC!.position.y)],
      indexes: GZM.pawns.filter(({ owner }) => owner === MC).map(() => MC!.serverObjectIdx),
    }));
  await expect.poll(async () => (await seen()).place, SOON).toEqual([zoneNo, x, y]);
  await arrival(page);
  // In three.js round() changes the vector itself, so without the clone this check would move the
  // player on the server.
  await expect.poll(() => [player().zoneNo, ...player().position.clone().round()], SOON).toEqual([zoneNo, x, y]);
  expect((await seen()).indexes).toEqual([player().objectIdx]);
}

test('a line that drops during the loading only delays the arrival', async () => {
  await page.route(
    /\.QON\b/i,
    (route) => {
      line.cut();
      return route.continue();
    },
    { times: 1 },
  );
  await game.setOut(page);
  const missing = page.locator('#missingData');
  await missing.waitFor({ state: 'attached' });
  expect(await missing.isVisible(), 'the countdown is not covered').toBe(false);
  await sitOut();
  await expectAt(1, PLACES[1].start.x, PLACES[1].start.y);
});

test('a walk goes on, and what happened meanwhile is caught up with', async () => {
  await walkTo(5194, 5204);
  line.cut();
  const ann = await game.invite({ name: 'Ann' });
  // This order is given while the line is down, and the player must still end up at its target.
  // Ann, too, has joined during the gap, so the page can learn of her only by catching up.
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
  // Set before the line is restored, so that the next join runs into it.
  cutAt(joinZone.cmd);
  line.restore();
  // An empty map shows that the second cut has happened. Only then does the wait for the overlay
  // concern that cut and not the first.
  await expect.poll(() => game.host.games.zone.faults.size, SOON).toBe(0);
  await sitOut();
  await expectAt(GATE.to.zoneNo, GATE.to.x, GATE.to.y);
});

test('of two teleports the later one counts, and a gate that it lands on stays shut', async () => {
  const { zones, faults } = game.host.games.zone;
  faults.set(joinZone.cmd, (_peer, answer) => {
    faults.clear();
    // Sends the player on while the answer to the first join is still held back, so the two
    // teleports overlap. The fault is cleared beforehand, so the second join is answered normally.
    zones.send(player(), 1, new THREE.Vector2(GATE.x, GATE.y));
    answer();
  });
  zones.send(player(), 5, new THREE.Vector2(5146, 5262));
  // The target is the gate's own position. Had the gate opened, the player would be in another
  // zone.
  await expectAt(1, GATE.x, GATE.y);
  expect(await page.evaluate(() => GZM.objects!.liveObjects.filter(({ type }) => type === 'npc').length)).toBe(
    PLACES[1].residents.length,
  );
  // The browser reports each request that met the cut line.
  expect(game.errors.filter((error) => !/net::ERR_|WebSocket/.test(error))).toEqual([]);
});
