/*
 * Plays short series of server events into a session and compares the chat lines and the player
 * with what should come of them. The table covers growth, skills, chat, pickups and movement; the
 * tests after it look at ammunition and at who may enter or leave the zone. Fake timers space the
 * events out, so that lines which are gathered before being told can be checked too.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ITEMTYPE } from '../../constants/items';
import { ABILTYPE } from '../../gamedata/character/ABILTYPE';
import { serveTables } from '../../gamedata/testing/serveTables';
import { AMMO_TYPE } from '../../loaders/columns';
import type { MapManager } from '../../maps/MapManager';
import { makeMoney } from '../../net/packets/values/foundItem';
import { type Item, packedSlotToLocation } from '../../net/packets/values/packedItem';
import { CharObject } from '../../objects/CharObject';
import { ItemObject } from '../../objects/ItemObject';
import { openSession, PLAYER_IDX } from './testing/openSession';
import type { ZoneEvents } from './types';

/**
 * Pairs each event name with a partial of its own record, so a field from another event does not
 * compile.
 */
type Event = { [Name in keyof ZoneEvents]: [Name, Partial<ZoneEvents[Name]>] }[keyof ZoneEvents];

/**
 * Ann stands in the zone, `GONE` is an index without an object there, and `DROP` is an item on the
 * ground.
 */
const [ANN, GONE, DROP] = [2, 3, 4];
/**
 * A packed slot number; `packedSlotToLocation` turns it into a location and a slot within it.
 */
const SLOT = 12;
const BULLET = 2;
const bullets = (quantity: number) => ({ itemType: ITEMTYPE.NATURAL, itemNo: BULLET, quantity }) as Item;

let session: ReturnType<typeof openSession>;
let ann: CharObject;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockReturnValue();
  serveTables({
    items: { [ITEMTYPE.NATURAL]: { [BULLET]: { STRING_KEY: 'Bullet', TYPE: AMMO_TYPE.BULLET } } },
    skills: { 7: { STRING_KEY: 'Mend', LEVEL: 2 } },
  });
  session = openSession();
  vi.stubGlobal('SoundManager', { play() {} });
  ann = Object.assign(new CharObject(), { name: 'Ann', serverObjectIdx: ANN });
  GZM.objects!.addObject(ann);
  // Asks for the index without adding an object, which gives the cases somebody who is out of
  // sight.
  GZM.getRefByServerObjectIdx(GONE, ann.position);
});
afterEach(() => {
  session.gn.socket.emit('end');
  vi.useRealTimers();
});

/**
 * Totals, not gains: the first one only sets the base, and 912,345 after 900,000 is told as
 * 12,345.
 */
const legend = (total: number, levelledUp = false): Event => ['legend_state', { level: 1, total, levelledUp }];
/**
 * The count comes in two halves: 1 × 65,536 + 1000 = 66,536. The same count again is silent, and a
 * low half of 999 tells of 1 spent.
 */
const tokens = (value: number, valueHigh: number): Event => [
  'ability_update',
  { offset: ABILTYPE.UNION_TOKENS, value, valueHigh },
];
/**
 * Carries the new value, not the increase. Strength raised to 15 and then to 16 within one burst
 * is told once, as 16, and the unknown stat 6 is left out.
 */
const raise = (statId: number, value: number): Event => ['add_stat_reply', { statId, value }];
/**
 * Result 1 means learned; 7 has a text of its own, and 99 falls back on the general one.
 */
const learn = (result: number, slot = 30): Event => [
  'skill_learn_reply',
  { result, slot, skillIdx: 7, skillPoints: 4 },
];
/**
 * The sender's name decides: a warning counts as one only from "Server", while the same words from
 * Ann remain a whisper.
 */
const whisper = (senderName: string, message: string): Event => ['chat_whisper', { senderName, message }];
/**
 * Puts 150 bullets into the slot beforehand, so that a pickup can be told from what already lay
 * there.
 */
const stack: Event = ['inventory_update_slots', { updates: [{ ...packedSlotToLocation(SLOT)!, item: bullets(150) }] }];
/**
 * The item in the reply holds the slot's new total. With 150 there before, 151 means 1 picked up.
 * If the reply names the drop, its own 8 are told instead, and a `pickedQuantity` of 3 wins over
 * both.
 */
const pickUp = (reply: Partial<ZoneEvents['pickup_item']>): Event => [
  'pickup_item',
  { result: 0, slotNo: SLOT, ...reply },
];
/**
 * Formats expected numbers by the locale of the machine, as the chat lines do.
 */
const n = (value: number) => value.toLocaleString();

// The player is of level 5, with 100 experience and 3 stat points.
test.each<[string, Event[], string[], object?]>([
  [
    'a victory',
    [['set_xp', { xp: 130, fromObjectIdx: ANN }]],
    ['You have earned 30 experience points.', 'You have defeated Ann.'],
  ],
  [
    'experience lost, out of sight',
    [['set_xp', { xp: 90, stamina: 7, fromObjectIdx: GONE }]],
    [],
    { xp: 90, stamina: 7 },
  ],
  [
    'a level',
    [['level_up', { objectIdx: PLAYER_IDX, level: 6, xp: 2, statPoints: 15 }]],
    ['You are now level 6!'],
    { level: 6, xp: 2, statPoints: 15 },
  ],
  [
    "level 0, and somebody else's",
    [
      ['level_up', { objectIdx: PLAYER_IDX, level: 0 }],
      ['level_up', { objectIdx: ANN, level: 9 }],
    ],
    [],
    { level: 5 },
  ],
  [
    'a legend',
    [legend(900_000), legend(912_345, true), ['legend_badge', { objectIdx: PLAYER_IDX, level: 8 }]],
    [`You have earned ${n(12_345)} Legend EXP.`, 'You have reached Legend Level 1!'],
    { legendLevel: 1 },
  ],
  [
    'tokens',
    [tokens(1000, 1), tokens(1000, 1), tokens(999, 1)],
    [`Received ${n(66_536)} Union Tokens (${n(66_536)} total).`, `Spent 1 Union Tokens (${n(66_535)} total).`],
  ],
  [
    'union points',
    [85, 87].map((offset): Event => ['ability_update', { offset, value: 9 }]),
    [],
    { unionPoints: [0, 0, 0, 0, 9] },
  ],
  [
    'a burst of raises',
    [raise(0, 15), raise(1, 11), raise(6, 99), raise(0, 16)],
    ['Strength is now 16. Dexterity is now 11.'],
    { statPoints: 0, stats: { str: 16, dex: 11 } },
  ],
  ['one raise', [raise(0, 15)], ['Strength is now 15.'], { statPoints: 1 }],
  [
    'refused skills',
    [learn(7), learn(99)],
    ['You do not have enough skill points.', 'You could not learn that skill.'],
    { skillPoints: 0, skills: { skills: [] } },
  ],
  [
    'skills learned, raised and forgotten',
    [
      learn(1),
      ['skill_level_up_reply', { slot: 60, skillIdx: 7, skillPoints: 3 }],
      ['reset_book_result', { kind: 1, slotFrom: 30, slotTo: 60, skillPoints: 5 }],
    ],
    [
      'You have learned Mend.',
      'Mend is now level 2.',
      'Your skills have been reset. You have 5 skill points to spend.',
    ],
    { skills: { skills: [{ slot: 60 }] } },
  ],
  [
    'words, a sticker, and speakers out of sight',
    [
      ['chat_say', { senderObjectIdx: ANN, message: 'Hello' }],
      ['chat_say', { senderObjectIdx: ANN, message: '\x1dSTKunknown' }],
      ['chat_say', { senderObjectIdx: GONE, message: 'Hello' }],
      ['chat_party', { senderObjectIdx: GONE, message: 'Here' }],
    ],
    ['say Ann: Hello', 'party Party member: Here'],
  ],
  [
    'two warnings, a forged one, and a broadcast',
    [
      whisper('Server', 'Warning from a GM'),
      whisper('Server', 'Last warning from a GM'),
      whisper('Ann', 'Warning from a GM'),
      whisper('Ann', '[Broadcast] Hear'),
    ],
    [
      'Warning from a GM',
      'box: GM WARNING\n\nWarning from a GM',
      'Last warning from a GM',
      'whisper Ann: Warning from a GM',
      'broadcast Ann: Hear',
    ],
  ],
  [
    'money found',
    [['ruze_sync', { money: 1000 as never }], pickUp({ item: makeMoney(250) })],
    ['You have obtained 250 Zivev.'],
    { inventory: { money: 1250 } },
  ],
  ['pieces into an empty slot', [pickUp({ item: bullets(5) })], ['You have obtained Bullet (5)']],
  ['pieces onto a stack', [stack, pickUp({ item: bullets(151) })], ['You have obtained Bullet (1)']],
  ['pieces that lay there', [stack, pickUp({ item: bullets(151), objectIdx: DROP })], ['You have obtained Bullet (8)']],
  [
    'pieces that the server counts',
    [pickUp({ item: bullets(151), objectIdx: DROP, pickedQuantity: 3 })],
    ['You have obtained Bullet (3)'],
  ],
  ['a full bag', [pickUp({ result: 3 })], ['You have no space in your inventory!']],
  [
    'walking, which wins over the speed told before it',
    [
      ['obj_speed', { objectIdx: PLAYER_IDX, moveSpeed: 700 }],
      ['obj_stance', { objectIdx: PLAYER_IDX, sitting: false, walking: true, driving: false }],
      ['obj_moveto', { objectIdx: PLAYER_IDX, posTo: { x: 9, y: 9 } as never }],
    ],
    [],
    { moveSpeed: 200, svMoveSpeed: 700, nextCmd: null },
  ],
])('%s', (_what, events, lines, after = {}) => {
  const { tell, told, player } = session;
  // Lies there in each case, but matters only where the reply gives its index.
  GZM.objects!.addObject(Object.assign(new ItemObject(), { serverObjectIdx: DROP, item: bullets(8) }));
  for (const [name, record] of events) {
    tell(name, record);
    // Events come 100 ms apart, close enough that a burst of raises still ends up in one line.
    vi.advanceTimersByTime(100);
  }
  vi.advanceTimersByTime(150);
  expect(told).toEqual(lines);
  expect(player).toMatchObject(after);
});

test('ammunition that comes off is found by its kind', () => {
  // There are three entries, so slot 3 must be ignored and not lengthen the list.
  for (const ammoSlot of [0, 1, 3]) session.tell('char_ammo', { objectIdx: ANN, ammoSlot, itemNo: 9 });
  // Slot -1 means taken off. Entry 1 holds item 9 and not this one, so it can only be found
  // through the ammunition type of the item named.
  session.tell('char_ammo', { objectIdx: ANN, ammoSlot: -1, itemNo: BULLET });
  expect(ann.ammoItemNos).toEqual([9, 0, 0]);
});

test('neither a removal nor a newcomer under their index takes the player out of the zone', () => {
  // The second removal of Ann and the one of `GONE` find nothing to remove, and the player's own
  // index must be refused.
  for (const objectIdx of [ANN, ANN, GONE, PLAYER_IDX]) session.tell('obj_remove', { objectIdx });
  GZM.map = {} as MapManager;
  // A second object under the player's index must not take the player's place.
  GZM.addObject(Object.assign(new CharObject(), { serverObjectIdx: PLAYER_IDX }));
  GZM.map = undefined;
  expect(GZM.objects!.liveObjects).toEqual([session.player]);
});

test('who stands nowhere is not taken into the zone, where they would catch every click', () => {
  const ghost = Object.assign(new CharObject(), { serverObjectIdx: DROP });
  // Comparisons with NaN are false, so a check for being too far away would not sort this one out.
  ghost.position.x = Number.NaN;
  // The refusal shows in the return value.
  expect(GZM.objects!.addObject(ghost)).toBe(false);
});
