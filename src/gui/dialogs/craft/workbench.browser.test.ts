/*
 * Drives the crafting dialogs through clicks and compares the requests they send and the words
 * they show with expected ones. Templates and the UI root are set up once; before each test the
 * timers, item tables, network stub and bag are made anew. The tests share the bag, the `sent`
 * list and `isFree`, so each one starts from the same slots and an empty record. A typical test
 * opens a dialog through `ui`, changes the bag while a question stands, answers, and then reads
 * `sent`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ITEMLOC, ITEMTYPE } from '#src/constants/items';
import { newItem } from '#src/gamedata/bag/items/newItem';
import { serveTables } from '#src/gamedata/testing/serveTables';
import type { Item } from '#src/net/packets/values/packedItem';
import { samplePlayer } from '../../testing/samplePlayer';
import { setTemplate } from '../../testing/windowSystem';
import '../../windows.list';
import { failureNote } from './refining/refineTexts';

const { NATURAL, USE, WEAPON } = ITEMTYPE;
const SLOT = { BLADE: 0, TALISMAN: 1, CATALYST: 2, RUNE: 3, TOOL: 4 };
const named = (name: string, cells: object) => ({ STRING_KEY: name, ...cells });

const MARKUP = import.meta.glob<string>(['./**/*.html', '../questions/*.html'], {
  query: '?raw',
  import: 'default',
  eager: true,
});
// A template is registered by its bare file name, whatever its folder, so '../questions/ask.html'
// would become 'ask'.
for (const [path, html] of Object.entries(MARKUP)) setTemplate(path.match(/(\w+)\.html/)![1], html);
document.body.append(ui._element);

const { inventory: bag } = samplePlayer();
let sent: string[];
let isFree: boolean;

/**
 * Fills or, with null, empties one slot the way a slot update does, then looks the item up again
 * so that callers get the placed item and not the loose one they passed in.
 */
function put(slotNo: number, item: Item | null) {
  bag.updateSlots([{ location: ITEMLOC.INVENTORY, slotNo, item }]);
  return bag.findByLocSlot(ITEMLOC.INVENTORY, slotNo)!;
}
/**
 * The grade is kept above the low four bits of `refine`: grade 12 is stored as 12 * 16 = 192.
 */
const blade = (grade: number, itemNo = 1) =>
  put(SLOT.BLADE, { ...newItem(WEAPON, itemNo), refine: grade * 16, lifespan: 5 });
const all = (selector: string) => [...ui._element.querySelectorAll(selector)];
/**
 * `detail` is the browser's click count, so 2 stands for the second click of a double click.
 */
const click = (selector: string, detail = 1, index = 0) =>
  all(selector)[index].dispatchEvent(new MouseEvent('click', { bubbles: true, detail }));
const YES = '.button-area .primary';

beforeEach(() => {
  vi.useFakeTimers();
  serveTables({
    items: {
      [WEAPON]: {
        1: named('Blade', { QUALITY: 10, REFINE_RECIPE: 1, CRAFT_RECIPE: 1 }),
        2: named('Heirloom', { REFINE_RECIPE: 1 }),
      },
      [USE]: { 1: { TYPE: 311, AFFECTED_AMOUNT: 80 }, 4: { TYPE: 315 }, 6: { TYPE: 318 }, 12: { TYPE: 319 } },
      [NATURAL]: { 21: named('Talisman', { TYPE: 427 }), 23: { TYPE: 408 }, 27: { TYPE: 409 } },
    },
    recipes: { 1: { SLOTS: [0, 12_021, 2] } },
    refineChances: { 13: { WEAPON: 50 } },
  });
  sent = [];
  isFree = true;
  // Reading any property of the stub gives a function that records its name and arguments. The
  // push returns the new length, so a recorded request yields true; with `isFree` off nothing is
  // recorded and the result is false.
  const sender =
    (_: object, name: string) =>
    (...args: unknown[]) =>
      isFree && sent.push(`${name} ${args}`) > 0;
  vi.stubGlobal('netGame', new Proxy({}, { get: sender }));
  // One bag serves all tests, so it is emptied before the materials go in; the blade and tool
  // slots stay empty until a test fills them.
  bag.setItems([]);
  bag.setMoney(10_000);
  put(SLOT.TALISMAN, newItem(NATURAL, 21, 9));
  put(SLOT.CATALYST, newItem(NATURAL, 23));
  put(SLOT.RUNE, newItem(NATURAL, 27));
});

afterEach(() => {
  // The loop walks a copy, so a close that alters the list cannot make it skip a window.
  for (const window of ui._dialogs.slice()) if (window._element) window.close();
  vi.useRealTimers();
});

/**
 * Stops with the confirming question open; nothing is sent until a test clicks YES.
 */
function askToRefine(): void {
  ui.itemModDialog(blade(12), { refineOnly: true });
  for (const material of [1, 3]) click('.materials .slot', 1, material);
  click('.start-refine');
}

// An early result is held back until 3000 ms have passed, while one at 5000 ms shows at once.
test.each([
  [500, 3000],
  [5000, 5000],
])('a result that comes after %i ms shows at %i ms, once, and with the bar gone', (comesAt, showsAt) => {
  const bar = ui.beginRefineProgress();
  const start = Date.now();
  const shown: unknown[] = [];
  const present = () => shown.push([Date.now() - start, ui._refineProgress]);
  expect(bar.dismiss()).toBe(false);
  vi.advanceTimersByTime(comesAt);
  // The second call must add nothing, and `ui._refineProgress` must already be null when `present`
  // runs.
  for (const _ of ['comes', 'twice']) bar.setResult(present);
  vi.advanceTimersByTime(9000);
  expect(shown).toEqual([[showsAt, null]]);
});

test('impatient clicks refine once, and a refining that is never answered frees the button', () => {
  askToRefine();
  click(YES, 2);
  click('.start-refine');
  // Neither the double click nor a second press of the start button counts: one question still
  // stands and no request is out.
  expect([sent, all(YES).length]).toEqual([[], 1]);
  click(YES);
  click('.start-refine');
  expect([sent, all(YES).length]).toEqual([['modifyItemRefine 12,13,14,0,15,2,1,0,1'], 0]);
  // The start button stays dead after the request until these 8 seconds without an answer have
  // gone by.
  vi.advanceTimersByTime(8000);
  click('.start-refine');
  expect(all(YES)).toHaveLength(1);
});

test('a protection that has gone by the answer is not done without: the player is asked again', () => {
  askToRefine();
  put(SLOT.RUNE, null);
  click(YES);
  expect(sent).toEqual([]);
  // The 50% is read from the chance row of the grade aimed at, 13, and not from that of the
  // present grade, 12.
  expect(all('.message')[0].textContent).toBe(
    'Refine +12 → +13?  50% success.  Fee 9,360 ruridu (charged either way).  On failure it drops to +10 (−2 grades).  A Protection rune prevents it.',
  );
});

test('no bar runs for a request that could not go out, and a craft that lacks something sends none', () => {
  isFree = false;
  askToRefine();
  click(YES);
  ui.craftDialog();
  expect(all('.recipes .picked'), 'what would be made').toHaveLength(1);
  click('.start-craft');
  expect(all('.timed:not([hidden])')).toEqual([]);
  isFree = true;
  // The recipe asks for two talismans; the nine put in by the setup were enough, this single one
  // is not.
  put(SLOT.TALISMAN, newItem(NATURAL, 21));
  click('.start-craft');
  expect([sent, all('.ingredients .note')[0].textContent]).toEqual([[], 'Talisman (have 1 / need 2)']);
});

const tool = (itemNo: number) => put(SLOT.TOOL, newItem(USE, itemNo));
// Each row opens its question about item 1; item 2 then takes the same slot. A yes must hold for
// the piece that was asked about, not for whatever lies in its slot.
test.each([
  ['refined', askToRefine],
  ['taken apart', () => ui.itemModDialog(blade(12), { disassembleOnly: true }) && click('.take-apart')],
  ['drilled', () => tool(6) && ui.itemModDialog(blade(12)) && click('.drill .slot')],
  ['hammered', () => blade(12) && ui.repairPickerDialog(tool(4)) && click('.repairpicker .slot')],
])('a piece that takes the slot while the question is open is not %s', (_, ask) => {
  ask();
  blade(12, 2);
  click(YES);
  expect(sent).toEqual([]);
});

test('nor does a drilled piece pass for its plain twin', () => {
  ui.itemModDialog(blade(0), { disassembleOnly: true });
  click('.take-apart');
  // Slot, item number and grade all stay the same and only `socketed` differs, so comparing item
  // numbers alone would not pass.
  put(SLOT.BLADE, { ...blade(0), socketed: true });
  click(YES);
  expect(sent).toEqual([]);
});

test('a potion is no drill, and a picker ends when another tool takes the place of its own', () => {
  tool(1);
  ui.itemModDialog(blade(0));
  expect(all('.drill .cells')[0].textContent).toBe('No drill tools in your bag.');
  ui.socketPickerDialog(tool(6));
  // The picker was opened for the tool in this slot, so replacing that tool has to close it.
  tool(12);
  expect(all('.socketpicker')).toEqual([]);
});

// The third row shows partial protection: a failure at +20 costs 2 grades, rune 27 takes back 1,
// and 20 - 1 leaves +19.
test.each([
  [3, 0, 'On failure it stays at +3 (safe up to +5); only the materials and fee are lost.'],
  [8, 27, 'On failure it would drop 1 grade, but your Protection cancels that — it stays at +8.'],
  [20, 27, 'On failure it drops to +19 (−1 grade).  Your Protection is absorbing 1 of the 2.'],
  [
    20,
    0,
    'On failure it drops to +18 (−2 grades).  A Nepturune prevents it; other Protection runes cut that to 1 grade.',
  ],
])('what is said of a failure at +%i with rune %i', (grade, rune, note) => {
  expect(failureNote(grade, rune)).toBe(note);
});
