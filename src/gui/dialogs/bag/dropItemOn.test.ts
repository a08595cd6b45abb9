/*
 * Drops sample items on named targets and compares what comes of it with a table. The stubs for
 * netGame and GCM and the trade callback all write their calls into one list of texts, so a case
 * can check a request, a message or a trade in the same way. A last test covers identifying an
 * item whose slot has been taken by another while the question was open. The list, the inventory
 * and the stubs are made anew before a test runs.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ITEMLOC, ITEMTYPE } from '#src/constants/items';
import { InventoryData } from '#src/gamedata/bag/InventoryData';
import { HotIcons } from '#src/gamedata/skills/shortcuts/HotIcons';
import { serveTables } from '#src/gamedata/testing/serveTables';
import { AMMO_TYPE } from '#src/loaders/columns';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { EventEmitter } from '#src/util/EventEmitter';
import { dropItemOn } from './dropItemOn';

/**
 * The extra fields are spread last, so they can add to the defaults or override them. The cast
 * lets an item go without the fields that these tests don't need.
 */
const item = (location: number, slotNo: number, itemType: number, more = {}) =>
  ({ location, slotNo, itemType, itemNo: 1, quantity: 1, ...more }) as PlacedItem;

/** Those in the bag lie in its cells 1 to 8, which are the server's 12 to 19. */
const ITEMS = {
  gem: item(ITEMLOC.INVENTORY, 0, ITEMTYPE.GEM),
  sword: item(ITEMLOC.INVENTORY, 1, ITEMTYPE.WEAPON),
  drilled: item(ITEMLOC.INVENTORY, 2, ITEMTYPE.WEAPON, { socketed: true }),
  potion: item(ITEMLOC.INVENTORY, 3, ITEMTYPE.USE),
  hat: item(ITEMLOC.INVENTORY, 4, ITEMTYPE.HELMET),
  arrows: item(ITEMLOC.INVENTORY, 5, ITEMTYPE.NATURAL),
  wheels: item(ITEMLOC.INVENTORY, 6, ITEMTYPE.RIDE_PART),
  gown: item(ITEMLOC.INVENTORY, 7, ITEMTYPE.SET),
  wornHelmet: item(ITEMLOC.EQUIPPED_EQUIP, 2, ITEMTYPE.HELMET, { socketed: true, gem: 301 }),
  loadedArrows: item(ITEMLOC.EQUIPPED_AMMO, 0, ITEMTYPE.NATURAL),
  costumeHat: item(ITEMLOC.EQUIPPED_COSTUME, 2, ITEMTYPE.HELMET),
  fittedWheels: item(ITEMLOC.EQUIPPED_PAT, 2, ITEMTYPE.RIDE_PART),
};

let inventory: InventoryData;
let done: string[];
/**
 * Builds a recorder: note('trades') called with 0 and 3 adds "trades 0 3". It returns undefined,
 * so code that looks at the answer of a request gets none.
 */
const note =
  (name: string) =>
  (...args: unknown[]) =>
    void done.push([name, ...args].join(' '));

beforeEach(() => {
  done = [];
  inventory = InventoryData.fromPacketData({ money: 0, items: Object.values(ITEMS) });
  // Holds just the rows that the rules look up: the kind of ammunition, the model path of the
  // wheels and the gender of the gown.
  serveTables({
    items: {
      [ITEMTYPE.NATURAL]: { 1: { TYPE: AMMO_TYPE.ARROW } },
      [ITEMTYPE.RIDE_PART]: { 1: { MODEL_PATH: 'WHEEL/a.txt' } },
      [ITEMTYPE.SET]: { 1: { GENDER: 2 } },
    },
  });
  // This gender doesn't fit the gown's row, which is what makes the gown's case end in a refusal.
  vi.stubGlobal('MC', { gender: 0, hotIcons: new HotIcons() });
  vi.stubGlobal('GCM', { system: note('says') });
  // Answers to whatever method is called, so an unexpected request lands in the list as well and
  // fails the case.
  vi.stubGlobal('netGame', new Proxy({}, { get: (_, name: string) => note(name) }));
});

// Without a third entry the drop must do nothing at all. Targets in the bag count from 1, items
// from 0 and requests from 12: inventory-slot-30 is slot 29 and goes out as 41, while the hat in
// slot 4 goes out as 16.
test.each<[keyof typeof ITEMS, string, string?]>([
  ['gem', 'inventory-slot-2', 'says Drill a socket into this item before setting a gem.'],
  ['gem', 'inventory-slot-3', 'modifyItemGem 14 12'],
  ['gem', 'equip-slot-2', 'says That item already holds a gem.'],
  ['gem', 'inventory-slot-4', 'trades 0 3'],
  ['gem', 'pat-slot-2'],
  ['hat', 'equip-slot-6', 'equipItem 16 2'],
  ['hat', 'costume-slot-2', 'changeCostume 2 16'],
  ['hat', 'costume-slot-3'],
  ['gown', 'costume-slot-1', 'says Only female characters can wear this set.'],
  ['wornHelmet', 'inventory-slot-4', 'equipItem 2 0'],
  ['wornHelmet', 'costume-slot-2'],
  ['arrows', 'ammo-slot-0', 'equipItem 17 132'],
  ['arrows', 'ammo-slot-1'],
  ['loadedArrows', 'inventory-slot-30', 'equipItem 132 0'],
  ['costumeHat', 'inventory-slot-5', 'changeCostume 2 16'],
  ['costumeHat', 'inventory-slot-30', 'changeCostume 2 41'],
  // The potion would be worn as a hat, or fitted as wheels.
  ['costumeHat', 'inventory-slot-4', 'changeCostume 2 0'],
  ['fittedWheels', 'inventory-slot-4', 'changeCart 2 0'],
  ['fittedWheels', 'inventory-slot-7', 'changeCart 2 18'],
  ['wheels', 'pat-slot-1'],
  ['wheels', 'pat-slot-2', 'changeCart 2 18'],
  ['potion', 'quick-slot-3', 'setHotIcon 3 1 15'],
  ['potion', 'quick-slot-16', 'says The combat slots hold skills only.'],
  ['potion', 'storage-slot-1'],
  ['costumeHat', 'quick-slot-3'],
  ['costumeHat', 'drop'],
])('%s on %s: %s', (name, target, outcome) => {
  dropItemOn(inventory, ITEMS[name], target, note('trades'));
  // The whole list is compared, so a second call beside the expected one fails too.
  expect(done).toEqual(outcome ? [outcome] : []);
});

test('identifies the item that was asked about, not what has taken its slot', () => {
  const question = new EventEmitter();
  // Every message box is the same emitter, which lets the test give the player's answer, and give
  // it twice.
  vi.stubGlobal('ui', { messageBox: () => question });
  inventory.identifyItem(ITEMS.sword);
  question.emit('yes');
  // The hat now lies in slot 1, where the sword was. The first yes has sent 13, which is 1 + 12;
  // the second must end in the message and not send 13 for the hat.
  inventory.appendItems([{ ...ITEMS.hat, slotNo: ITEMS.sword.slotNo }]);
  question.emit('yes');
  expect(done).toEqual(['identifyItem 13', 'says That item is no longer there.']);
});
