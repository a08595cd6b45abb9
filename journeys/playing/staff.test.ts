/*
 * Lets a member of staff move gates, villagers and gem glows, fly the camera and search the
 * trackers, while an ordinary player looks on. Edits are checked against the server's own objects,
 * the editor's page and the onlooker's page, so a change has to reach everybody. An empty function
 * in `faults` leaves the request of that number unanswered, and has to be cleared before anything
 * else needs the answer. Both players enter once, at the top, and the tests share them and the
 * world they change.
 */
import type { Page } from 'playwright';
import { afterAll, expect, test } from 'vitest';
import { GATES } from '#host/servers/zone/families/zone/entry';
import { AVTBODYPART } from '#src/constants/avatar';
import { gateSetXY } from '#src/net/packets/game/staff/staffEdits';
import { trackedKind, trackItemKind } from '#src/net/packets/game/staff/trackers';
import type { CharPawn } from '#src/pawns/avatar/CharPawn';
import { apart, lookTowards, onScreen, openTile, type Spot, whereIs } from '../support/handsOn';
import { openPlayground } from '../support/openPlayground';

const game = await openPlayground();
afterAll(() => game.close());
const { faults, zones } = game.host.games.zone;
/**
 * The gate and the villager are the server's live objects, whose positions change with an edit, so
 * the tests clone a position to remember it. Keys from `Object.entries` are strings, hence
 * `Number(warpId)` where the id is compared or sent.
 */
const [warpId, { from: gate }] = Object.entries(GATES).find(([, { from }]) => from.zoneNo === 1)!;
const villager = [...zones.villagers.values()].find(({ zoneNo }) => zoneNo === 1)!;

const staff = await game.enter({ name: 'Warden' });
const { page } = staff;
const { page: onlooker, character: torv } = await game.enter();

const say = (where: Page, line: string) => where.evaluate((words) => netGame!.chatSay(words), line);
const panel = page.locator('.staff-editor');
/**
 * Exact matching heeds case and the whole text, so that X or N finds its own button, and `undo`
 * isn't taken for `Undo`.
 */
const press = (label: string) => panel.getByText(label, { exact: true }).click();
/**
 * Attached is enough, as a line may be out of sight in the chat. An earlier line with the same
 * words would satisfy it at once.
 */
const heard = (where: Page, words: string) => where.getByText(words).first().waitFor({ state: 'attached' });

async function openEditor(command: string): Promise<void> {
  // An old panel is closed first, or its text could end the wait below before the new editor is
  // up.
  if (await panel.count()) await press('X');
  await say(page, command);
  await panel.locator('.info div').first().waitFor();
}

/** Takes a handle by its post, and holds it over another spot. */
async function dragPost(from: Spot, to: Spot): Promise<void> {
  await lookTowards(page, from);
  const [post, goal] = [await onScreen(page, from, 1), await onScreen(page, to)];
  await page.mouse.move(post.x, post.y);
  await page.mouse.down();
  // The button stays down: the caller drops with `page.mouse.up()`, and can look at the handle
  // while it is held.
  await page.mouse.move(goal.x, goal.y, { steps: 3 });
}

test('anybody hides the interface for a picture, and finds no way into the tools of staff', async () => {
  await onlooker.locator('[data-action="menu"]').click();
  expect(await onlooker.locator('[data-action$="-tracker"]:visible').count()).toBe(0);
  await onlooker.locator('[data-action="toggle-options"]').click();
  expect(await onlooker.locator('.free-camera').isVisible()).toBe(false);
  await onlooker.locator('.hide-interface .button').click();
  expect(await onlooker.locator('.ui :visible').count()).toBe(0);
  // Even called directly, the camera refuses this player, while the plates are hidden along with
  // the interface.
  expect(await onlooker.evaluate(() => [FreeCam.enterCamera(), FreeCam.platesHidden()])).toEqual([false, true]);
  await onlooker.keyboard.press('Escape');
  await onlooker.locator('[data-action="menu"]').waitFor();
  expect(await onlooker.locator('.dialog.options').isVisible()).toBe(false);

  const before = gate.position.clone();
  // This goes past the interface, straight to the network. The chat command goes out after it, so
  // once that is heard to be refused, the check at the end covers both.
  await onlooker.evaluate(({ id, x, y }) => netGame!.gateSetXY(id, 1, x, y, x + 1, y), {
    id: Number(warpId),
    ...before,
  });
  await say(onlooker, '/gotomap 2');
  await heard(onlooker, 'Only GMs can do that.');
  expect([gate.position, torv.zoneNo]).toEqual([before, 1]);
});

test('the camera flies to another land and back', async () => {
  const lensAway = () => page.evaluate(() => camera.position.distanceTo(MC!.position));
  const framing = await lensAway();
  await openTile(page, 'toggle-options');
  await page.locator('.free-camera .button').click();
  const stood = await whereIs(page);
  await page.keyboard.down('e');
  await expect.poll(lensAway).toBeGreaterThan(framing + 20);
  await page.keyboard.up('e');
  expect(apart(await whereIs(page), stood)).toBe(0);

  for (const zoneNo of [2, 1]) {
    await page.locator('.tb-freecam-mapbar select').selectOption(String(zoneNo));
    // The map counts as arrived when its centre shares the camera's own position object, not
    // merely equal numbers.
    await page.waitForFunction((no) => GZM.map?.mapIdx === no && GZM.centerObj?.position === camera.position, zoneNo);
    expect(await lensAway()).toBeLessThan(framing + 5);
  }
  await page.keyboard.press('Escape');
  await page.waitForFunction(() => GZM.centerObj === MC && document.getElementById('loadScreen')!.hidden);
  expect(await lensAway()).toBeCloseTo(framing, 0);
});

test('a gate is dragged and nudged for everybody; a refused drop puts its portal back', async () => {
  const home = gate.position.clone();
  const seenAway = () =>
    onlooker.evaluate(
      ({ id, x, y }) => {
        const seen = GZM.map!.warps.find((each) => each.warpId === id)!;
        return Math.hypot(seen.x - x, seen.y - y);
      },
      { id: Number(warpId), ...gate.position },
    );
  const portalAway = () =>
    page.evaluate(
      ({ name, x, y }) => {
        const at = scene.getObjectByName(name)?.getWorldPosition(camera.position.clone());
        // Infinity for a portal that isn't in the scene keeps a poll for nearness waiting until it
        // is there.
        return at ? Math.hypot(at.x - x, at.y - y) : Number.POSITIVE_INFINITY;
      },
      { name: `GATE_${warpId}`, ...gate.position },
    );
  await openEditor('/gate');
  // Before the gatehouse: behind it one lands on its roof.
  await staff.send(home.x - 1, home.y - 4);
  await expect.poll(portalAway).toBeLessThan(0.01);

  await dragPost(home, { x: home.x - 3, y: home.y - 3 });
  await page.mouse.up();
  await expect.poll(() => apart(gate.position, home)).toBeGreaterThan(1);
  const dropped = gate.position.clone();
  // Three clicks in one go, with no pause for an answer: each adds half a metre, so none may be
  // lost on the way to 1.5.
  await panel.getByText('N', { exact: true }).evaluate((key: HTMLElement) => [key.click(), key.click(), key.click()]);
  await expect.poll(() => gate.position.y - dropped.y).toBeCloseTo(1.5);
  await expect.poll(seenAway).toBeLessThan(0.01);
  await expect.poll(portalAway).toBeLessThan(0.01);

  faults.set(gateSetXY.cmd, () => {});
  await dragPost(gate.position, { x: home.x - 2, y: home.y - 6 });
  await expect.poll(portalAway).toBeGreaterThan(1);
  await page.mouse.up();
  // No answer comes to this drop, so the portal goes back only once the page gives up waiting,
  // hence the longer timeout.
  await expect.poll(portalAway, { timeout: 20_000 }).toBeLessThan(0.01);
  faults.clear();
});

test('a villager is dragged for everybody, undone, and put back after a refusal', async () => {
  const home = villager.position.clone();
  const seenAway = (where: Page) =>
    where.evaluate(
      ({ idx, x, y }) => {
        const at = GZM.findByServerObjectIdx(idx)?.position;
        return at ? Math.hypot(at.x - x, at.y - y) : Number.POSITIVE_INFINITY;
      },
      { idx: villager.objectIdx, ...villager.position },
    );
  const settled = async () => {
    // The farther of the two pages decides, so both have to agree with the server.
    await expect.poll(async () => Math.max(await seenAway(page), await seenAway(onlooker))).toBeLessThan(0.02);
    await expect.poll(() => panel.locator('.info').textContent()).toMatch(/°$/);
  };
  await staff.send(home.x + 1, home.y - 2);
  await openEditor('/npcedit');
  // A height of 0 counts as not ready, so the wait lasts until the villager is found and has a
  // height.
  await page.waitForFunction((idx) => GZM.findByServerObjectIdx(idx)?.position.z, villager.objectIdx);
  await dragPost(home, { x: home.x + 3, y: home.y - 2 });
  await page.mouse.up();
  await expect.poll(() => apart(villager.position, home)).toBeGreaterThan(1);
  await settled();
  await press('undo');
  await expect.poll(() => apart(villager.position, home)).toBeLessThan(0.02);
  await settled();

  await page.evaluate(() => NpcEditor.nudge(9000, 0));
  await heard(page, 'A villager must stand on dry land.');
  await settled();

  // In the next zone its index may be anybody's.
  await press('+15°');
  await staff.send(home.x + 1, home.y - 2);
  await press('undo');
  await heard(page, 'Nothing to undo here.');
});

test("a gem's glow is placed on the weapon, saved for everybody, and undone", async () => {
  await openEditor('/gem');
  await panel.getByText(/weapon #/).waitFor();
  // The weapon sways, so it is aimed at and pressed within one frame.
  const model = await page.evaluate((hand) => {
    const { id, meshes } = (MC!.pawn as CharPawn).modelParts[hand]!;
    const { geometry } = meshes[0];
    const aim = camera.position.clone().setScalar(0);
    // Sums the corners of the first triangle; divided by 3 below, that is its centre, a point on
    // the weapon's surface.
    for (const corner of [0, 1, 2])
      aim.add(aim.clone().fromBufferAttribute(geometry.attributes.position, geometry.index!.getX(corner)));
    camera.position.lerp(MC!.position, 0.8);
    // `project` uses the camera's matrices, which would still be those of its former place.
    camera.updateMatrixWorld();
    const { x, y } = meshes[0].localToWorld(aim.divideScalar(3)).project(camera);
    // `project` gives -1 to 1 with y upwards. In a window of 1000 by 800, 0.5 and 0.5 become 750
    // and 200.
    const at = { clientX: ((x + 1) / 2) * innerWidth, clientY: ((1 - y) / 2) * innerHeight };
    // A real event would round the point, and miss.
    const event = { ...at, button: 0, preventDefault() {} } as MouseEvent;
    for (const name of ['mousedown', 'mousemove', 'mouseup'] as const) InputManager.emit(name, event);
    return id;
  }, AVTBODYPART.Weapon);
  const saved = () => onlooker.evaluate((id) => GemAnchors.get(0, id), model);
  const before = await saved();
  await panel.getByText('not saved').waitFor();
  await press('Save');
  await expect.poll(saved).not.toEqual(before);
  // Exact, since "not saved" contains the word too.
  await panel.getByText('saved', { exact: true }).waitFor();
  await press('Undo');
  await expect.poll(saved).toEqual(before);

  // What is nudged while a save is on its way isn't saved by it.
  await page.evaluate(() => {
    GemEditor.nudge(0, -1);
    GemEditor.save();
    // This second nudge comes before any answer to the save can, so it is what the closing reports
    // as dropped.
    GemEditor.nudge(0, 1);
  });
  await page.waitForFunction((id) => GemAnchors.get(0, id)?.[0] === 0, model);
  await press('X');
  await heard(page, 'Gem editor closed. The unsaved change was dropped.');
});

test('the trackers show full, empty and unanswered look-ups, and serials of any size', async () => {
  const tracker = page.locator('.staff-tracker');
  const results = () => tracker.locator('.results').textContent();
  async function search(tab: string, text: string): Promise<void> {
    await tracker.locator(`[data-tab="${tab}"]`).click();
    await tracker.locator('input').fill(text);
    await page.keyboard.press('Enter');
  }
  await openTile(page, 'toggle-item-tracker');
  await search('char', 'Torv');
  await tracker.locator('.link').first().click();
  await expect.poll(() => tracker.locator('.summary').textContent()).toContain('Now: Torv (player) - Inventory');
  await search('flag', 'Torv');
  await expect.poll(results).toBe('Nothing recorded.');
  await search('char', 'Nobody');
  await expect.poll(results).toBe('No character by that name.');

  faults.set(trackItemKind.cmd, () => {});
  await search('find', '8:1');
  // With the request unanswered this text stays, until the answer pushed by hand below.
  expect(await results()).toBe('Searching...');
  const copy = {
    origin: 19,
    originRef: 0,
    born: 0,
    holder: 0,
    holderName: '',
    holderAcct: '',
    location: 4,
    dead: 0,
    death: 0,
  };
  // 2^63 + 1 needs the bigint: as a plain number it would round to 9223372036854775808, the serial
  // of another item.
  staff.player.push(trackedKind, { itemType: 8, itemNo: 1, entries: [{ ...copy, uid: 2n ** 63n + 1n }] });
  await tracker.getByText('#9223372036854775809').click();
  expect(await tracker.locator('input').inputValue()).toBe('9223372036854775809');
  faults.clear();
  // Both trackers answer to `.staff-tracker`, so the first has to go before the second is used.
  await page.evaluate(() => ui.itemTrackerDialog().hide());

  await openTile(page, 'toggle-points-tracker');
  await tracker.getByText('Top Points').click();
  await tracker.getByText('Torv').click();
  await expect.poll(results).toContain('Reward Point history (1)+200Opening balance');
});
