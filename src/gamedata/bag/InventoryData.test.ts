/*
 * Checks what `InventoryData` asks of the server or tells the player when items are used, worn,
 * dropped or moved. Before each test, the globals that the model talks to are replaced by
 * recorders that write into one shared list, `heard`, and small tables are served for the item and
 * skill lookups. The helpers act and then empty that list, so what they return was caused by their
 * own step. A question box hands back an emitter, kept in `question`, so that a test can answer
 * late, after the slot has changed. Time is faked, because waits and cooldowns are reckoned from
 * the clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { COSTUMESLOT, INVEQUIPIDX, ITEMLOC, ITEMTYPE, SET_GENDER } from '../../constants/items';
import { AMMO_TYPE } from '../../loaders/columns';
import { makeMoney } from '../../net/packets/values/foundItem';
import type { PlacedItem } from '../../net/packets/values/slotUpdates';
import { Int64 } from '../../types/Int64';
import { EventEmitter } from '../../util/EventEmitter';
import { SkillData } from '../skills/SkillData';
import { serveTables } from '../testing/serveTables';
import { InventoryData } from './InventoryData';
import { itemCells } from './items/itemCells';
import { useRefusal } from './useRefusal';
import * as types from './useTypes';

const { INVENTORY, EQUIPPED_EQUIP, EQUIPPED_AMMO, EQUIPPED_PAT, EQUIPPED_COSTUME } = ITEMLOC;
const { WEAPON, HELMET, JEWEL, USE, GEM, NATURAL, QUEST, RIDE_PART, SET, MOUNT } = ITEMTYPE;
/**
 * Set against a requirement of 41, this job is refused by a consumable but admitted by a skill:
 * the two checks read a job requirement differently.
 */
const KNIGHT_JOB = 121;
const SOLDIER = 41;

/** Consumables by what they do. */
const POTION = 1;
const CHEST = 2;
const DRILL = 3;
const HAMMER = 4;
const FUEL = 5;
const RESET_BOOK = 9;
/**
 * Its stat, 136, is the last one inside the medal range, and the one for `NO_MEDAL`, 137, lies
 * just past it.
 */
const MEDAL = 11;
const NO_MEDAL = 12;
const BOOK = 13;
const PET_HAT = 14;
const FOR_SOLDIERS = 15;
const FOR_HEROES = 16;
const TIRING = 17;

/**
 * Type 311 has no branch of its own in `#useConsumable`, so these rows, the pet hat aside, go
 * through the requirement check to a plain use. The chest asks for level 999 and still opens at
 * level 30, because chests branch off before requirements are looked at.
 */
const TABLES = {
  items: {
    [USE]: {
      [POTION]: { TYPE: 311 },
      [CHEST]: { TYPE: types.USE_TYPE_CHEST, REQUIRE_STAT: types.USE_REQ_LEVEL, REQUIRE_AMOUNT: 999 },
      [DRILL]: { TYPE: types.USE_TYPE_SOCKET_DRILL },
      [HAMMER]: { TYPE: types.USE_TYPE_REPAIR_TOOL },
      [FUEL]: { TYPE: types.USE_TYPE_ENGINE_FUEL },
      [RESET_BOOK]: { TYPE: types.USE_TYPE_RESET_BOOK },
      [MEDAL]: { TYPE: 311, AFFECTED_STAT: 136 },
      [NO_MEDAL]: { TYPE: 311, AFFECTED_STAT: 137 },
      [BOOK]: { TYPE: types.USE_TYPE_SKILLBOOK, SKILL_NUMBER: 20 },
      [PET_HAT]: { TYPE: 311 },
      [FOR_SOLDIERS]: { TYPE: 311, REQUIRE_STAT: types.USE_REQ_JOB, REQUIRE_AMOUNT: SOLDIER },
      [FOR_HEROES]: { TYPE: 311, REQUIRE_STAT: types.USE_REQ_LEVEL, REQUIRE_AMOUNT: 50 },
      [TIRING]: { TYPE: 311, REQUIRE_STAT: types.USE_REQ_STAMINA, REQUIRE_AMOUNT: 10 },
    },
    [NATURAL]: { 1: { TYPE: AMMO_TYPE.ARROW }, 2: { TYPE: 421 }, 3: { TYPE: 408 } },
    [JEWEL]: { 1: { TYPE: 171 }, 2: { TYPE: 179 } },
    [SET]: { 1: { GENDER: SET_GENDER.FEMALE }, 2: { GENDER: SET_GENDER.MALE } },
    [WEAPON]: { 1: {}, 2: { RESTRICTION: 4 } },
  },
  skills: {
    20: {
      SP_COST: 1,
      REQUIRE_JOB: SOLDIER,
      REQUIRE_LEVEL: 30,
      REQUIRE_SKILL1: [30, 2],
      STRING_KEY: 'Cleave',
    },
    30: { BASE_IDX: 30, LEVEL: 1, STRING_KEY: 'Chop' },
    31: { BASE_IDX: 30, LEVEL: 2 },
  },
};

/** Told to the player, and asked of the server, in order. */
let heard: unknown[];
let inventory: InventoryData;
let player: { isDead: boolean; job: number; level: number; gender: number } & Record<string, unknown>;
/** The question that was asked last. */
let question: EventEmitter;

/**
 * Unless told otherwise, the item lies in bag slot 3. The bag starts at index 12, so requests name
 * it as 3 + 12 = 15.
 */
const item = (itemType: number, itemNo: number, location: number = INVENTORY, slotNo = 3, more = {}): PlacedItem =>
  ({
    itemType,
    itemNo,
    location,
    slotNo,
    quantity: 1,
    refine: 0,
    gem: 0,
    statsOpt: 0,
    lifespan: 60,
    ...more,
  }) as PlacedItem;
/** What comes of using or dropping an item that the player holds. */
const use = (used: PlacedItem, aim?: number) => {
  // Laying the item down again also clears the use still waiting for an answer in that slot.
  // Without this, a second `use` at the same frozen time would be swallowed as a double press.
  inventory.updateSlots([{ location: used.location, slotNo: used.slotNo, item: used }]);
  inventory.useItem(used, aim);
  return heard.splice(0);
};
const drop = (dropped: PlacedItem) => {
  // The model looks the item up again once the question is answered, so it must really lie in its
  // slot.
  inventory.updateSlots([{ location: dropped.location, slotNo: dropped.slotNo, item: dropped }]);
  inventory.dropItem(dropped);
  return heard.splice(0);
};
const answer = (button: string, value?: number) => {
  // The emitter keeps its listeners, so one question can be answered several times in a row.
  question.emit(button, value);
  return heard.splice(0);
};

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 });
  serveTables(TABLES);
  heard = [];
  inventory = new InventoryData();
  const record =
    (name: string) =>
    (...values: unknown[]) =>
      void heard.push([name, ...values]);
  // A request missing from this list is undefined on the stub, and the model's call to it would
  // throw.
  const requests = 'useItem equipItem changeCostume changeCart petWear openChest toggleMount expTimeCoupon dropItem';
  vi.stubGlobal('netGame', Object.fromEntries(requests.split(' ').map((name) => [name, record(name)])));
  vi.stubGlobal('GCM', { system: (text: string) => heard.push(text) });
  vi.stubGlobal('SoundEvents', { useItem() {} });
  vi.stubGlobal('PetItems', { isWearItem: (_: number, itemNo: number) => itemNo === PET_HAT });
  // Part 3 fits cart slot 2, while part 0 gives -1, which the model takes as no slot at all.
  vi.stubGlobal('CartData', { slotForPart: (itemNo: number) => itemNo - 1 });
  vi.stubGlobal('ui', {
    socketPickerDialog: () => heard.push('socket picker'),
    repairPickerDialog: () => heard.push('repair picker'),
    // A question with a number field is heard as a pair of text and limits, a plain one as its
    // text alone.
    messageBox(text: string, _buttons: string[], options?: { input: object }) {
      heard.push(options ? [text, options.input] : text);
      question = new EventEmitter();
      return question;
    },
  });
  // There are no skill points and no stamina here, so tests that need points add them.
  player = { isDead: false, job: KNIGHT_JOB, level: 30, gender: 0, skills: new SkillData() };
  vi.stubGlobal('MC', player);
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('every place has an index, and each index its place', () => {
  // Worn gear comes first, then the bag from 12 to 131, ammunition from 132 and cart parts from
  // 135. Ammunition slot 2 is thus 132 + 2 = 134.
  const places: [location: number, slotNo: number, index: number][] = [
    [EQUIPPED_EQUIP, 11, 11],
    [INVENTORY, 0, 12],
    [INVENTORY, 119, 131],
    [EQUIPPED_AMMO, 2, 134],
    [EQUIPPED_PAT, 4, 139],
  ];
  inventory.setItems(places.map(([location, slotNo]) => item(WEAPON, 1, location, slotNo)));
  for (const [location, slotNo, index] of places) {
    expect(inventory.getSlotFromLocSlot(location, slotNo)).toBe(index);
    expect(inventory.findBySlot(index)).toMatchObject({ location, slotNo });
  }
  // Costumes are numbered on from there, but in one direction: a place gives an index, while
  // looking up 140 throws.
  expect(inventory.getSlotFromLocSlot(EQUIPPED_COSTUME, 3)).toBe(143);
  expect(() => inventory.findBySlot(140)).toThrow('Find by slot 140');
  expect(() => inventory.getSlotFromLocSlot(9, 4)).toThrow('getSlotFromLocSlot 9 4');
});

test('the server changes what is held, and listeners hear of it once', () => {
  const changes: unknown[] = [];
  inventory.on('changed', (change) => changes.push(change));
  inventory.setMoney(new Int64(1000, 0));
  // Money arrives as an item, yet it is added to the sum and takes no slot: 1000 + 500 = 1500.
  inventory.addItem(makeMoney(500));
  expect([inventory.money, changes.splice(0).at(-1)]).toEqual([1500, 1500]);

  inventory.setItems([item(WEAPON, 1), item(USE, 1, INVENTORY, 4)]);
  inventory.appendItems([item(RIDE_PART, 2, EQUIPPED_PAT, 1)]);
  expect(changes.splice(0)).toHaveLength(2);
  // The new potion carries -1 for its own place, so its position has to come from the update
  // around it. Both updates together make one `changed`.
  const updates = [
    { location: INVENTORY, slotNo: 3, item: null },
    { location: INVENTORY, slotNo: 4, item: item(USE, 2, -1, -1) },
  ];
  inventory.updateSlots(updates);
  expect(changes.splice(0)).toEqual([updates]);
  // The potion lies where the one before it lay: a second click on the same spot meets no other piece.
  expect(inventory.items.map(({ itemNo, slotNo }) => [itemNo, slotNo])).toEqual([
    [2, 4],
    [2, 1],
  ]);
  expect(inventory.findByLocSlot(INVENTORY, 3)).toBe(undefined);

  // The engine sits in cart slot 1, and its fuel is the cart's fuel. Index 16 below is bag slot 4.
  inventory.setCartFuel(1, 35);
  inventory.setAppraised(16);
  expect([inventory.getCartFuel(), inventory.findBySlot(16)!.appraised]).toEqual([35, true]);
});

test('using an item asks for the right thing', () => {
  // A row holds the item, the aim and what must be heard, in order; with nothing after the aim,
  // the use stays silent. A 0 in place of a bag slot is `ANY_BAG_SLOT`. Aimed at the costume page,
  // a helmet becomes a costume, but a weapon and a potion have no costume slot and go their usual
  // way; a set is a costume whatever the aim. Item 999 has no table row, so its type counts as 0
  // and the use is still sent.
  const cases: [used: PlacedItem, aim: number | undefined, ...asked: unknown[]][] = [
    [item(HELMET, 1, EQUIPPED_COSTUME, COSTUMESLOT.HELMET), undefined, ['changeCostume', COSTUMESLOT.HELMET, 0]],
    [item(RIDE_PART, 1, EQUIPPED_PAT, 2), undefined, ['changeCart', 2, 0]],
    [item(WEAPON, 1, EQUIPPED_EQUIP, INVEQUIPIDX.WEAPON), undefined, ['equipItem', INVEQUIPIDX.WEAPON, 0]],
    [item(NATURAL, 1, EQUIPPED_AMMO, 1), undefined, ['equipItem', 133, 0]],
    [item(HELMET, 1), EQUIPPED_COSTUME, ['changeCostume', COSTUMESLOT.HELMET, 15]],
    [item(HELMET, 1), EQUIPPED_EQUIP, ['equipItem', 15, INVEQUIPIDX.HELMET]],
    [item(SET, 2), EQUIPPED_EQUIP, ['changeCostume', COSTUMESLOT.SET, 15]],
    [item(SET, 1), undefined, 'Only female characters can wear this set.'],
    [item(WEAPON, 1), EQUIPPED_COSTUME, ['equipItem', 15, INVEQUIPIDX.WEAPON]],
    [item(USE, PET_HAT), undefined, ['petWear', 15]],
    [item(USE, DRILL), undefined, 'socket picker'],
    [item(USE, HAMMER), undefined, 'repair picker'],
    [item(USE, CHEST), undefined, ['openChest', 15]],
    [item(USE, POTION), EQUIPPED_COSTUME, ['useItem', 15]],
    [item(USE, 999), undefined, ['useItem', 15]],
    [item(USE, MEDAL), undefined, ['useItem', 15], ['expTimeCoupon', 7]],
    [item(USE, NO_MEDAL), undefined, ['useItem', 15]],
    [item(MOUNT, 1), undefined, ['toggleMount']],
    [item(RIDE_PART, 3), undefined, ['changeCart', 2, 15]],
    [item(RIDE_PART, 0), undefined],
    [item(NATURAL, 1), undefined, ['equipItem', 15, 132]],
    [item(NATURAL, 2), undefined],
    [item(NATURAL, 3), undefined, 'This is for refining gear -- talk to a smith.'],
    [item(GEM, 301), undefined, 'socket picker'],
    [item(QUEST, 1), undefined],
  ];
  for (const [used, aim, ...asked] of cases) expect(use(used, aim)).toEqual(asked);
  // Death is checked before place and kind, so even taking something off gets this answer.
  player.isDead = true;
  for (const [used, aim] of cases) expect(use(used, aim)).toEqual(['You cannot use items while dead.']);
});

test('a box that has to wait says so, and sounds of nothing', () => {
  const opened = vi.spyOn(SoundEvents, 'useItem');
  Object.assign(netGame!, { openChest: () => false });
  expect(use(item(USE, CHEST))).toEqual([expect.stringContaining('not finished yet')]);
  expect(opened).not.toHaveBeenCalled();
});

test('a jewel goes to the slot of its kind, or else to a free one', () => {
  const wear = (slotNo: number) => inventory.addItem(item(JEWEL, 1, EQUIPPED_EQUIP, slotNo));
  wear(INVEQUIPIDX.RING);
  wear(INVEQUIPIDX.NECKLACE);
  // Type 171 belongs to the ring slot, 10, and goes there although a ring is worn. Type 179 has no
  // slot of its own and takes the free one, 11.
  expect([item(JEWEL, 1), item(JEWEL, 2)].map((it) => inventory._equipSlotForItem(it))).toEqual([10, 11]);
  // With all three taken, the necklace slot, 9, is the fallback.
  wear(INVEQUIPIDX.EARRING);
  expect(inventory._equipSlotForItem(item(JEWEL, 2))).toBe(9);
});

test('fuel needs a cart with an engine that has room for it', () => {
  const needsParts = 'Fit a frame and an engine to your cart first -- the fuel goes into the engine.';
  expect(use(item(USE, FUEL))).toEqual([needsParts]);
  // The engine's lifespan of 100 is its fuel, but without a frame in slot 0 the answer stays the
  // same.
  inventory.addItem(item(RIDE_PART, 2, EQUIPPED_PAT, 1, { lifespan: 100 }));
  expect(use(item(USE, FUEL))).toEqual([needsParts]);
  inventory.addItem(item(RIDE_PART, 1, EQUIPPED_PAT, 0));
  expect(use(item(USE, FUEL))).toEqual(["Your cart's tank is already full."]);
  // One below the full 100 is room enough.
  inventory.setCartFuel(1, 99);
  expect(use(item(USE, FUEL))).toEqual([['useItem', 15]]);
});

test('a consumable or a skill book that is of no use yet says why', () => {
  expect(use(item(USE, FOR_SOLDIERS))).toEqual(['Your class cannot use this item.']);
  expect(use(item(USE, FOR_HEROES))).toEqual(['You must be level 50 to use this item.']);
  expect(use(item(USE, TIRING))).toEqual(['You do not have enough stamina to use this item.']);

  const skills = player.skills as SkillData;
  // Replaces the whole list, so learning 30 forgets 20.
  const know = (skillIdx: number) => skills.setSkills([{ slot: 0, skillIdx, expireSec: 0 }]);
  know(20);
  Object.assign(player, { job: 211, level: 29 });
  // Each step mends one obstacle and keeps the earlier mends, so the order of the rows is the
  // order of the checks. Row 31 is level 2 of skill 30, which is what the book asks for.
  const steps: [mend: () => unknown, told: unknown][] = [
    [() => {}, 'You have already learned this skill.'],
    [() => know(30), 'Your class cannot learn this skill.'],
    [() => (player.job = KNIGHT_JOB), 'You must be level 30 to learn this skill.'],
    [() => (player.level = 30), 'You need 1 skill point to learn this skill (you have 0).'],
    [() => (player.skillPoints = 1), 'You must learn Chop to level 2 first.'],
    [() => know(31), ['useItem', 15]],
  ];
  for (const [mend, told] of steps) {
    mend();
    expect(use(item(USE, BOOK))).toEqual([told]);
  }
});

test('a reader is judged by their own skills, whatever the player knows', () => {
  const knowing = (skillIdx: number) => {
    const skills = new SkillData();
    skills.updateSkill(0, skillIdx);
    return { job: KNIGHT_JOB, level: 30, skillPoints: 1, skills };
  };
  const book = itemCells(USE, BOOK)!;
  // The player knows enough and the reader doesn't, then there is no player at all: neither may
  // sway the verdict on the reader.
  vi.stubGlobal('MC', knowing(31));
  expect(useRefusal(knowing(30), book)).toBe('You must learn Chop to level 2 first.');
  vi.stubGlobal('MC', null);
  expect(useRefusal(knowing(31), book)).toBeNull();
});

test('all consumables share an interval, and a double press spends one piece', () => {
  const potion = item(USE, POTION);
  const cooled = vi.fn();
  inventory.on('cooldown', cooled);
  expect(use(potion)).toEqual([['useItem', 15]]);
  // Called directly, because the `use` helper would clear the waiting use that has to block this
  // press.
  inventory.useItem(potion);
  expect(heard).toEqual([]);
  // Lost on the way: it can be tried again.
  vi.advanceTimersByTime(1000);
  inventory.useItem(potion);
  expect(heard.splice(0)).toEqual([['useItem', 15]]);

  inventory.startUseCooldown(1.5);
  expect([inventory.getUseCooldown(), cooled.mock.calls.length]).toEqual([{ remaining: 1.5, duration: 1.5 }, 1]);
  // The medal lies in another slot, so the shared interval is what stops it, and its coupon
  // request too. Drill and chest leave before the interval is consulted.
  expect([use(item(USE, MEDAL, INVENTORY, 7)), use(item(USE, DRILL)), use(item(USE, CHEST))]).toEqual([
    [],
    ['socket picker'],
    [['openChest', 15]],
  ]);
  vi.advanceTimersByTime(1500);
  expect([inventory.getUseCooldown(), inventory.getUseCooldown()]).toEqual([null, null]);

  // A clock that is set back locks nothing.
  inventory.startUseCooldown(60);
  vi.setSystemTime(0);
  expect(inventory.getUseCooldown()).toBe(null);
  expect([POTION, DRILL, 999].map((itemNo) => inventory.isConsumable(item(USE, itemNo)))).toEqual([true, false, false]);
});

test('a drop asks first, and drops what was meant', () => {
  const sword = item(WEAPON, 1);
  const arrows = item(NATURAL, 1, INVENTORY, 8, { quantity: 5 });
  expect(drop(item(WEAPON, 1, EQUIPPED_EQUIP, 7))).toEqual([]);
  expect(drop(item(WEAPON, 2))).toEqual(['That item cannot be dropped.']);
  expect(drop(sword)).toEqual(['Are you sure you want to drop item?']);
  expect([answer('no'), answer('yes')]).toEqual([[], [['dropItem', 15, 1]]]);

  expect(drop(arrows)).toEqual([['How many do you want to drop?', { min: 1, max: 5, value: 5 }]]);
  // 9 is cut to the 5 offered; 0 and NaN both fail the test for at least 1, so nothing is sent.
  const answers = [answer('drop', 9), answer('drop', 2), answer('drop', 0), answer('drop', Number.NaN)];
  expect(answers).toEqual([[['dropItem', 20, 5]], [['dropItem', 20, 2]], [], []]);
  const lie = (slotNo: number, now: PlacedItem | null) =>
    inventory.updateSlots([{ location: INVENTORY, slotNo, item: now }]);
  // A smaller stack still counts as the same item, but the drop is cut to what is left: 3, not 5.
  lie(8, { ...arrows, quantity: 3 });
  expect(answer('drop', 5)).toEqual([['dropItem', 20, 3]]);

  // Meanwhile the sword was put on, and a refined one came off.
  drop(sword);
  lie(3, { ...sword, refine: 144 });
  expect(answer('yes')).toEqual(['That item is no longer there.']);
});

test('a reset book asks first, and is still the book when the answer comes', () => {
  const asked = use(item(USE, RESET_BOOK));
  expect(asked).toEqual([expect.stringMatching(/^Reset your stats\?<br><br>Every stat point/)]);
  expect([answer('cancel'), answer('reset')]).toEqual([[], [['useItem', 15]]]);
  use(item(USE, RESET_BOOK));
  // The index is unchanged, so without a second look the answer would spend the potion.
  inventory.updateSlots([{ location: INVENTORY, slotNo: 3, item: item(USE, POTION) }]);
  expect(answer('reset')).toEqual(['That item is no longer there.']);
  expect(types.resetBookPrompt(999)).toBe('Use this reset book? It cannot be undone.');
});
