import type * as THREE from 'three';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { makeItem } from '#host/servers/itemRows';
import { PLACES } from '#sampleworld/tables/zones/places';
import { INVEQUIPIDX, ITMPARTTOTYPE } from '#src/constants/items';
import { openPlayground, type Playground } from '../support/openPlayground';

const ZONES = [1, 2];
const CROWD = 12;
const CHANGES = 50;
/** Each zone is drawn early, which fills what the whole game shares, and again late. */
const DRAWN = [1, 2, CHANGES - 3, CHANGES - 2, CHANGES];
const FIRST_UNDRAWN = 3;
const WORN = [INVEQUIPIDX.HELMET, INVEQUIPIDX.ARMOR, INVEQUIPIDX.BOOTS, INVEQUIPIDX.BACK, INVEQUIPIDX.WEAPON];

/** What the page notes for this journey. */
interface Books {
  /** One entry for each zone that was left, taken when nothing of the next is there yet. */
  stocks: Record<string, number>[];
  /** The maps and figures of those zones. */
  leftBehind: WeakRef<object>[];
  /** Draws one frame with all that is there, wherever the camera looks. No other frame is drawn. */
  drawEverything(): Promise<void>;
}

let game: Playground;
beforeAll(async () => {
  game = await openPlayground();
});
afterAll(() => game?.close());

/** Runs in the page. */
function keepBooks(): Books {
  const webgl = renderer as unknown as THREE.WebGLRenderer;
  const { render } = renderer;
  renderer.render = () => {};
  const books: Books = {
    stocks: [],
    leftBehind: [],
    async drawEverything() {
      scene.traverse((node) => {
        node.frustumCulled = false;
      });
      // All waters share these, and each frame shows another.
      for (const picture of OceanBlock.frames) webgl.initTexture(picture);
      renderer.render = render;
      await new Promise(requestAnimationFrame);
      renderer.render = () => {};
    },
  };
  const listeners = (holder: object) =>
    Object.values(holder)
      .filter((value) => value instanceof EventEmitter)
      .flatMap(({ eventHandlers }) => [...eventHandlers.values()].flat()).length;
  const { prepare } = GZM;
  GZM.prepare = (...args) => {
    const leaving = [GZM.map!, ...GZM.pawns.filter((pawn) => pawn !== MC!.pawn)];
    books.leftBehind.push(...leaving.map((it) => new WeakRef(it)));
    prepare.apply(GZM, args);
    books.stocks.push({
      ...webgl.info.memory,
      listeners: listeners(globalThis) + listeners(MC!),
      animators: AnimationHandler.count,
      nodes: scene.children.length,
    });
  };
  // Fifty blinks and wide views would take minutes.
  LoadScreen.blinkInThemed = (done) => done?.();
  MapManager.viewDistanceCap = 30;
  return books;
}

/** Runs in the page. All is made, freed and counted as ever, but no pixel is moved: that takes minutes without a card. */
function paintNothing(): void {
  const gl = WebGL2RenderingContext.prototype;
  const costly = /^(draw[AE]|tex(Sub)?Image|texStorage|compressedTex|generateMipmap|buffer(Sub)?Data|clear$)/;
  for (const call of Object.keys(gl)) if (costly.test(call)) Object.assign(gl, { [call]() {} });
}

test('fifty zone changes with a crowd leave nothing behind', { timeout: 600_000 }, async () => {
  for (const zoneNo of ZONES) {
    const { x, y } = PLACES[zoneNo].start;
    const guests = Array.from({ length: CROWD }, (_, i) =>
      game.invite({
        name: `Guest${zoneNo}x${i}`,
        at: { zoneNo, x: x + i - CROWD / 2, y: y + 3 },
        prepare({ bag }) {
          for (const slot of WORN) bag.slots[slot] = makeItem(ITMPARTTOTYPE[slot], 1 + ((i + slot) % 3));
        },
      }),
    );
    await Promise.all(guests);
  }
  await game.page.setViewportSize({ width: 320, height: 200 });
  await game.page.addInitScript(paintNothing);
  const { page, send } = await game.enter({ draw: true });
  const books = await page.evaluateHandle(keepBooks);

  for (let change = 1; change <= CHANGES; change++) {
    const next = change % ZONES.length;
    const { x, y } = PLACES[ZONES[next]].start;
    await send(x, y, ZONES[next]);
    await page.waitForFunction((crowd) => {
      const guests = GZM.objects!.liveObjects.filter(({ type }) => type === 'char');
      return guests.length === crowd && GZM.pawns.every((pawn) => !pawn.isLoading);
    }, CROWD);
    if (DRAWN.includes(change)) await books.evaluate((it) => it.drawEverything());
  }

  const stocks = await books.evaluate((it) => it.stocks);
  expect(stocks[FIRST_UNDRAWN].textures).toBeGreaterThan(0);
  expect(stocks.at(-1)).toEqual(stocks[FIRST_UNDRAWN]);
  const tools = await page.context().newCDPSession(page);
  await tools.send('HeapProfiler.collectGarbage');
  expect(await books.evaluate(({ leftBehind }) => leftBehind.filter((it) => it.deref()).length)).toBe(0);
  expect(game.errors).toEqual([]);
});
