/*
 * Drills, refines, repairs and crafts items through the page's windows, where chance decides much
 * of the outcome. The server's `random` is replaced by a fixed number, so success or failure is
 * chosen beforehand. `give` puts an item into the server's bag and waits until the page has it;
 * then the windows are used, and the messages and either side's bag are checked. The bag is shared
 * and starts empty, so what one test leaves is there for the next.
 */
import type { Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { tellSlots } from '#host/servers/zone/rules/belongings';
import { residentsOf } from '#sampleworld/tables/zones/residents';
import { ITEMTYPE } from '#src/constants/items';
import type { Item } from '#src/net/packets/values/packedItem';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';
import { speakTo } from '../support/orders';

const { GEM, HELMET, NATURAL, SHIELD, USE, WEAPON } = ITEMTYPE;
const SMITH = 1008;
const WHITTLING = { slot: 60, skillIdx: 701 };
/**
 * A draw below the chance succeeds, so 0.001 passes and 0.999 fails unless the chance itself is
 * next to 0 or 1.
 */
const [LUCKY, UNLUCKY] = [0.001, 0.999];
const BAR_MS = 3000;

let game: Playground;
let ann: Visitor;
let page: Page;

beforeAll(async () => {
  game = await openPlayground();
  const { x, y } = residentsOf(1).find(({ npcNo }) => npcNo === SMITH)!;
  ann = await game.enter({
    at: { x: x - 2, y },
    prepare({ bag, skills }) {
      // With the bag emptied, the lists hold only what comes in during the tests, and `pick` can
      // rely on the first entry.
      bag.slots.fill(null);
      bag.money = 100_000;
      skills.updateSkill(WHITTLING.slot, WHITTLING.skillIdx);
    },
  });
  ({ page } = ann);
  // The bars fill at once: how they keep time is tested with the windows.
  await page.evaluate((barMs) => {
    // Kept under its own name before the replacement goes in, which would otherwise call itself.
    // Only delays of exactly 3000 become 0; others stay as they are.
    const { setTimeout } = window;
    Object.assign(window, {
      setTimeout: (run: () => void, ms: number, ...rest: []) => setTimeout(run, ms === barMs ? 0 : ms, ...rest),
    });
  }, BAR_MS);
}, 180_000);

afterEach(() => expect(game.errors).toEqual([]));
afterAll(() => game?.close());

/**
 * Each draw gives this number until a later call changes it, so a test sets the luck before it
 * rolls.
 */
const setLuck = (luck: number) => void Object.assign(ann.player.zones, { random: () => luck });
const inSlot = (slot: number) => ann.character.bag.at(slot);
const told = (line: string) => page.getByText(line).last().waitFor({ state: 'attached' });
const press = (selector: string) => page.locator(selector).click();
const answer = (label: string) => page.locator('.button-area .button', { hasText: label }).click();
const pick = (list: string, index = 0) => page.locator(`${list} .slot`).nth(index).click();

/** Waits until the page has it so. */
const becomes = (slot: number, item: Partial<Item> | undefined) =>
  expect
    .poll(() => page.evaluate((index) => ({ item: MC!.inventory.findBySlot(index) }), slot))
    .toMatchObject({ item });

async function give(itemType: number, itemNo: number, quantity = 1, more: Partial<Item> = {}): Promise<number> {
  const slot = ann.give(itemType, itemNo, quantity);
  // This alters the server's item only; `tellSlots` then sends it, and `becomes` waits for it to
  // arrive.
  Object.assign(inSlot(slot)!, more);
  tellSlots(ann.player, slot);
  await becomes(slot, { itemNo, ...more });
  return slot;
}

const use = (slot: number) => page.evaluate((index) => MC!.inventory.useItem(MC!.inventory.findBySlot(index)!), slot);

async function askSmith(service: string): Promise<void> {
  await speakTo(page, game.villager(SMITH));
  await page.locator('.npc-menu').getByText(service).click();
}

test('a hat is drilled, gets a gem, gives it back, and is taken apart', async () => {
  setLuck(LUCKY);
  const hat = await give(HELMET, 3);
  await use(await give(USE, 6));
  await pick('.socketpicker');
  await told('Drilling succeeded -- a socket opened.');

  await give(GEM, 301);
  await give(USE, 13);
  await page.evaluate((slot) => void ui.itemModDialog(MC!.inventory.findBySlot(slot)!), hat);
  await pick('.itemmod .gem');
  await answer('Yes');
  await becomes(hat, { gem: 301 });
  await pick('.itemmod .degem');
  await answer('Yes');
  await told('The gem was recovered.');
  await press('.itemmod .dismiss');

  await askSmith('Disassemble');
  await pick('.disassemblepicker');
  await press('.take-apart');
  await told('Disassemble this item for 120 ruridu?');
  await answer('Yes');
  await told('Item disassembled.');
  expect(ann.character.bag.money).toBe(100_000 - 120);
});

test('a blade is refined to +12, fails under each protection, and falls without one', async () => {
  const [CATALYST, ENHANCEMENT, PROTECTION] = [1, 2, 3];
  const blade = await give(WEAPON, 1);
  await give(NATURAL, 21, 20);
  await give(NATURAL, 23, 60);
  await give(NATURAL, 26, 2);
  await askSmith('Upgrade');
  await press('.refinepicker .dismiss');
  await askSmith('Talk');
  await page.locator('.listitem', { hasText: 'Can it be better?' }).click();
  await pick('.refinepicker');

  await pick('.materials', CATALYST);
  await page.locator('.message-input').fill('3');
  await answer('Ok');
  await pick('.materials', ENHANCEMENT);
  await told('Success chance: 100% (certain)');
  await answer('Ok');
  const refine = async (grade: number) => {
    // The stack before the attempt is the measure: the attempt is over when the bar is gone and
    // the page holds one less, 19 after the first. The sixteen attempts of this test fit into the
    // 20 given.
    const { quantity } = ann.character.bag.slots.find((item) => item?.itemType === NATURAL && item.itemNo === 21)!;
    await press('.start-refine');
    await answer('Yes');
    await page.waitForFunction(
      (left) => !ui._refineProgress && MC!.inventory.items.some((item) => item.itemNo === 21 && item.quantity === left),
      quantity - 1,
    );
    // The grade is stored in steps of 16: +12 is 192.
    expect(inSlot(blade)!.refine / 16).toBe(grade);
  };
  setLuck(LUCKY);
  for (let grade = 1; grade <= 12; grade++) await refine(grade);
  await told('Refine succeeded!');

  setLuck(UNLUCKY);
  // The protection's number and the grade left after a failure: the first two hold +12, the third
  // lets it fall to +11. The unprotected attempt after the loop then costs two grades, down to +9.
  for (const [rune, left] of [
    [27, 12],
    [456, 12],
    [1001, 11],
  ]) {
    await give(NATURAL, rune);
    await pick('.materials', PROTECTION);
    await refine(left);
  }
  await told('On failure it drops to +9 (−2 grades).');
  await refine(9);
  await told('Refine failed.');
  await press('.itemmod .dismiss');
  // Taken away, so that the lists of later tests are without it.
  ann.character.bag.take(blade);
  tellSlots(ann.player, blade);
});

// Each row has the hammer, a part of its question, and what the lid holds afterwards. The first
// repair costs 1 of 30 durability, the second none, and the third leaves the lifespan at 10 and
// changes the bonus stat.
test.each([
  [4, ' for 1 durability?', { lifespan: 99, durability: 29 }],
  [291, 'Repair Barrel Lid?', { lifespan: 99, durability: 30 }],
  [292, 'Re-roll the bonus stat on Barrel Lid?', { lifespan: 10, statsOpt: 1 }],
])('hammer %i works on the most worn piece', async (hammer, question, after) => {
  setLuck(LUCKY);
  // Lids mended by the rows before stay in the bag at 99, so the new one at 10 is the most worn
  // and comes first.
  const lid = await give(SHIELD, 1, 1, { lifespan: 10 });
  await use(await give(USE, hammer));
  await pick('.repairpicker');
  await told(question);
  await answer('Yes');
  await becomes(lid, after);
  await page.locator('.repairpicker').waitFor({ state: 'detached' });
});

test('a failed craft burns the amulet or else the reeds, and a lucky one makes a circlet', async () => {
  const reeds = await give(NATURAL, 2, 12);
  // The stack may have held reeds before, so its size is read, not taken to be 12.
  const held = inSlot(reeds)!.quantity;
  await give(NATURAL, 393);
  await page.evaluate((slot) => MC!.skills.useSkill(MC!.skills.findBySlot(slot)!), WHITTLING.slot);
  // The server's line between failure and success lies where the window says.
  const rate = Number((await page.getByText('Success rate: ').textContent())!.match(/\d+/)![0]);
  // Half a point to either side of the rate decides: at 60, 0.605 fails here and 0.595 succeeds
  // later.
  setLuck((rate + 0.5) / 100);
  await page.getByText("Not protected - tap to use Maker's Amulet (have 1)").click();
  await press('.start-craft');
  await told('Your protection item was used up; your materials are safe.');
  // The amulet went with the first failure, so this one burns 5 reeds and the lucky one takes 5
  // more: 12, 7, 2.
  await press('.start-craft');
  await told(`Reed Fibre (have ${held - 5} / need 5)`);
  setLuck((rate - 0.5) / 100);
  await press('.start-craft');
  await told('Crafting succeeded.');
  await becomes(reeds, { quantity: held - 10 });
  expect(ann.character.bag.slots).toContainEqual(expect.objectContaining({ itemType: HELMET, itemNo: 3 }));
  await press('.craft .dismiss');
});

test('the list of materials names what the creatures drop', async () => {
  // A dispatched event needs no visible button, unlike a click.
  await page.locator('[data-action="toggle-material-list"]').dispatchEvent('click');
  await page.locator('.material-list tr', { hasText: /Bog IronMaterial.+1 in \d+\s+\(you: / }).waitFor();
  await page.setViewportSize({ width: 360, height: 740 });
  const table = page.locator('.material-list .table-wrapper');
  // Equal widths mean that the table needs no sideways scrolling in a window 360 wide.
  await expect.poll(() => table.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBe(0);
});
