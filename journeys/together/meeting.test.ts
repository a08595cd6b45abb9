/*
 * Lets two browser pages share one playground and polls what each page shows of a character. The
 * tests run in order on the same two visitors: Ann arrives, walks and sits, then changes what she
 * wears while Torv is in another zone, and at the end leaves the game. A browser needs time to
 * catch up, so the tests poll for a state and seldom read it once.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { AVTBODYPART } from '#src/constants/avatar';
import { ITEMTYPE } from '#src/constants/items';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';

let game: Playground;
let torv: Visitor;
let ann: Visitor;

beforeAll(async () => {
  game = await openPlayground();
  torv = await game.enter();
  ann = await game.enter({ name: 'Ann', at: { x: 5194, y: 5204 } });
});
afterAll(() => game?.close());

/** What a visitor's page shows of another player; null for one who isn't there. */
const seenBy = ({ page }: Visitor, name: string) =>
  expect.poll(() =>
    page.evaluate((wanted) => {
      // A page keeps its own character in MC and finds others by name among its objects, so one
      // question serves the viewer and the viewed.
      const char = wanted === MC!.name ? MC : GZM.objects!.findCharByName(wanted);
      // A pawn counts once it hangs in the scene and has finished loading. Until then the answer
      // is null, and the poll asks again.
      if (!char?.pawn?.rootObj.parent || char.pawn.isLoading) return null;
      const { position, moveSpeed, pawn } = char;
      const at = [Math.round(position.x), Math.round(position.y)];
      return { at, isSitting: char.isSitting(), moveSpeed, worn: { ...pawn.modelParts.map((part) => part?.id) } };
    }, name),
  );

test('two browsers see each other arrive, walk and sit', async () => {
  await seenBy(torv, 'Ann').toMatchObject({ at: [5194, 5204] });
  await seenBy(ann, 'Torv').not.toBeNull();
  await ann.page.evaluate(() => void GC.moveTo(5198, 5206, MC!.position.z));
  await seenBy(torv, 'Ann').toMatchObject({ at: [5198, 5206] });
  // The place is rounded: she may still be taking her last step.
  for (const { page } of [torv, ann])
    await page.waitForFunction(() => (MC!.name === 'Ann' ? MC : GZM.objects!.findCharByName('Ann'))!.isIdle());

  await ann.page.evaluate(() => netGame!.toggleSit());
  for (const viewer of [torv, ann]) await seenBy(viewer, 'Ann').toMatchObject({ isSitting: true });
  await ann.page.evaluate(() => netGame!.toggleSit());
  await ann.page.evaluate(() => netGame!.toggleRun());
  for (const viewer of [torv, ann]) await seenBy(viewer, 'Ann').toMatchObject({ isSitting: false, moveSpeed: 200 });
});

test('what one puts on and takes off, both see, and so does who comes later', async () => {
  const use = (type: number) => MC!.inventory.useItem(MC!.inventory.items.find(({ itemType }) => itemType === type)!);
  for (const type of [ITEMTYPE.HELMET, ITEMTYPE.WEAPON]) await ann.page.evaluate(use, type);
  const dressed = { worn: { [AVTBODYPART.Cap]: 1, [AVTBODYPART.Weapon]: 1 } };
  for (const viewer of [torv, ann]) await seenBy(viewer, 'Ann').toMatchObject(dressed);

  await torv.send(5200, 5146, 2);
  await seenBy(ann, 'Torv').toBeNull();
  // Torv is in zone 2 now, so what he sees on his return has to include a change made in his
  // absence.
  await ann.page.evaluate(use, ITEMTYPE.HELMET);
  await seenBy(ann, 'Ann').not.toMatchObject(dressed);
  await torv.send(5200, 5204, 1);
  await seenBy(torv, 'Ann').toMatchObject({ worn: { [AVTBODYPART.Weapon]: 1 } });
  await seenBy(torv, 'Ann').not.toMatchObject(dressed);
  await seenBy(ann, 'Torv').toMatchObject({ at: [5200, 5204] });
});

test('who leaves is gone, and is no longer the target', async () => {
  await torv.page.evaluate(() => StateManager.get('game')._setTarget(GZM.objects!.findCharByName('Ann')!));
  await ann.page.evaluate(() => netGame!.exit());
  await seenBy(torv, 'Ann').toBeNull();
  // Read once, without polling: the line above has already waited until Ann is gone from this
  // page.
  expect(await torv.page.evaluate(() => StateManager.get('game').targetGo)).toBeNull();
  expect(game.errors).toEqual([]);
});
