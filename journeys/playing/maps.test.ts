/*
 * Checks the small map and the large world map by the names of their marks and by the colours of
 * single canvas pixels. One visitor is sent from land to land by the server, and the page is
 * polled until the map has followed. The tests lean on each other: the zoom, the fold and the open
 * or closed state of the large map carry over from one to the next. So a test that is added, moved
 * or run alone may find another scale or another window than it expects.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { PLACES, type Place } from '#sampleworld/tables/zones/places';
import { residentsOf } from '#sampleworld/tables/zones/residents';
import { ZONE_NAMES } from '#sampleworld/tables/zones/zones';
import { EVENT_MAPS } from '#src/gamedata/events/EVENT_MAPS';
import { ZONE_TABLE } from '#src/loaders/columns';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';

/** Pixels of the picture to a metre, at the zoom that the map begins with. */
const SCALE = 0.4 * 1.5;

let game: Playground;
let torv: Visitor;

beforeAll(async () => {
  game = await openPlayground();
  torv = await game.enter();
});
afterAll(() => game?.close());

/**
 * A land without a name in the table makes this throw, rather than compare with undefined.
 */
const titleOf = (zoneNo: number) => ZONE_NAMES.find(({ key }) => key === `ZONE${zoneNo}`)!.text;
/**
 * Hands back a poll without a matcher: the caller adds one and must await it. The land's name
 * comes first, then the coordinates.
 */
const plate = () => expect.poll(() => torv.page.locator('.map-zone, .map-coordinates').allTextContents());

/** The names of the marks that lie at a place of the world. */
const marksAt = (place: Place) =>
  expect.poll(() =>
    torv.page.evaluate(
      ({ x, y }) => {
        // A place that the sheet can't show gives an empty list instead of an error, so the poll
        // goes on until the map has caught up. A mark counts when it lies less than 0.5 from the
        // point, which leaves room for rounding.
        const { sheet } = StateManager.get('game').gameUI!.miniMap!;
        const point = sheet?.visiblePoint({ x, y });
        return point
          ? sheet!.markers
              .filter((mark) => Math.hypot(mark.x - point.x, mark.y - point.y) < 0.5)
              .map(({ name }) => name)
          : [];
      },
      { x: place.x, y: place.y },
    ),
  );

/** Red, green, blue and opacity of the canvas, so far from its middle. */
const pixel = (right: number, down: number) =>
  expect.poll(() =>
    torv.page
      .locator('.minimap canvas')
      .evaluate(
        (canvas: HTMLCanvasElement, [x, y]) => [
          ...canvas.getContext('2d')!.getImageData(canvas.width / 2 + x, canvas.height / 2 + y, 1, 1).data,
        ],
        [right, down],
      ),
  );

test('the disc has the player in its middle and north at its top, and names whom the pointer meets', async () => {
  const [east, north] = [60, 50];
  // The name holds a tag on purpose: the tooltip must show it as plain text.
  const ann = await game.invite({ name: '<b>x', at: { x: 5200 + east, y: 5200 + north } });
  await plate().toEqual(['Willowmere', '5200, 5200']);
  // At 0.6 pixels to a metre, 60 m east and 50 m north are 36 pixels right and 30 up. North is
  // negated because a canvas counts downwards.
  await pixel(east * SCALE, -north * SCALE).toEqual([0x55, 0x99, 0xff, 255]);
  const box = (await torv.page.locator('.minimap canvas').boundingBox())!;
  await torv.page.mouse.move(box.x + box.width / 2 + east * SCALE, box.y + box.height / 2 - north * SCALE);
  expect(await torv.page.locator('.map-tooltip:visible > *').allTextContents()).toEqual(['<b>x', 'Level 1']);

  // The zoom ends at 0.4 pixels to a metre, so the same guest now lies 24 right and 20 up. It
  // stays there for the tests that follow.
  for (let i = 0; i < 4; i++) await torv.page.click('.map-zoom-out');
  await pixel(east * 0.4, -north * 0.4).toEqual([0x55, 0x99, 0xff, 255]);
  // Clicking has taken the pointer to the zoom button, away from the mark.
  expect(await torv.page.locator('.map-tooltip:visible').count()).toBe(0);
  // The guest leaves, so that no later test meets her mark.
  ann.client.end();
});

test('the world map unfolds a folded map, and shows each gate and each villager of every land, once', async () => {
  await torv.page.click('.map-fold');
  await torv.page.keyboard.press('u');
  for (const [zone, { start, gates }] of Object.entries(PLACES)) {
    await torv.send(start.x, start.y, Number(zone));
    // On the way to an event the large map is put away.
    if (EVENT_MAPS.includes(Number(zone))) await torv.page.keyboard.press('u');
    await plate().toEqual([titleOf(Number(zone)), `${start.x}, ${start.y}`]);
    for (const gate of gates) await marksAt(gate).toContain(`Portal to ${titleOf(gate.to.zoneNo)}`);
    for (const resident of residentsOf(Number(zone))) {
      // The expected name comes from the client's own lookup, the mark's name from the map.
      const name = await torv.page.evaluate((npcNo) => QuestGuide.npcName(npcNo), resident.npcNo);
      // Exactly one mark of that name may lie at the spot; a plain toContain would let a double
      // pass.
      await marksAt(resident).toSatisfy((names: string[]) => names.filter((each) => each === name).length === 1);
    }
  }
});

test('a land without a picture shows its marks on a plain ground', async () => {
  // Done before the arrival, so that the land is entered with no picture named. The change lasts
  // for the rest of the page's life.
  await torv.page.evaluate(
    (column) => void Object.assign(GDM.getNow('list_zone').row(2), { [column]: '' }),
    ZONE_TABLE.MINIMAP_NAME,
  );
  const { x, y } = PLACES[2].start;
  await torv.send(x, y, 2);
  await plate().toEqual([titleOf(2), `${x}, ${y}`]);
  for (const gate of PLACES[2].gates) await marksAt(gate).toContain(`Portal to ${titleOf(gate.to.zoneNo)}`);
  // Closes the large map that the test before has left open, as the pixels below are those of the
  // small one.
  await torv.page.keyboard.press('u');
  const ann = await game.invite({ name: 'Annika', at: { x, y: y + 40, zoneNo: 2 } });
  // The guest stands 40 m to the north, which at 0.4 is 16 pixels up.
  await pixel(0, -40 * 0.4).toEqual([0x55, 0x99, 0xff, 255]);
  // The ground isn't one exact colour: a red from 74 to 90 will do, but it must be fully opaque.
  await pixel(-30, 0).toSatisfy(([red, , , opacity]: number[]) => red >= 0x4a && red <= 0x5a && opacity === 255);
  ann.client.end();
  await torv.page.keyboard.press('u');
  // Back in a land with a picture, the gate must get its mark again.
  await torv.send(5200, 5200, 1);
  await marksAt(PLACES[1].gates[0]).toContain(`Portal to ${titleOf(2)}`);
  await torv.page.keyboard.press('u');
});

test('with the small map off the large one comes all the same, and leaves nothing behind', async () => {
  const { page } = torv;
  const map = page.locator('.dialog.minimap');
  await page.keyboard.press('m');
  await map.waitFor({ state: 'hidden' });
  // The large map can be closed by its own key or by Escape, and either way the small one must
  // stay off.
  for (const close of ['u', 'Escape']) {
    await page.keyboard.press('u');
    await page.locator('.minimap.world-map canvas').waitFor();
    await page.keyboard.press(close);
    await map.waitFor({ state: 'hidden' });
  }
  expect(game.errors).toEqual([]);
});
