/*
 * Each case builds a trigger out of condition records, runs it through checkOnly against a made-up
 * character and compares the verdict. The character is laid out again for every call, so no case
 * sees what another one changed in it. Within a case the order of conditions matters, because one
 * that selects a quest decides what those behind it read. The last two tests watch the warnings as
 * well.
 */
import { expect, test } from 'vitest';
import { ITEMLOC } from '../../constants/items';
import { CONDITIONS as IF, CHECK_OP as OP, QUEST_VAR_TYPE as VAR } from '../../constants/questCodes';
import { ABILTYPE } from '../../gamedata/character/ABILTYPE';
import type { QuestCondition } from '../../loaders/quests/QuestLogicData';
import type { PlacedItem } from '../../net/packets/values/slotUpdates';
import { tableOf, trigger, withScripts } from '../testing/withScripts';

const item = (itemType: number, itemNo: number, quantity: number, location = 0, slotNo = 0) =>
  ({ itemType, itemNo, quantity, location, slotNo }) as PlacedItem;

/** For a soldier of level 50 on quest 7, with something in each place where a condition may look. */
function passes(conditions: QuestCondition[], company = {}) {
  // Class rows are padded to three cells. The character's job 111 stands in row 1 beside 211,
  // while row 2 lists only 311 and row 99 doesn't exist. Skill row 203 names 201 as its base, so
  // holding 203 must also answer for 201.
  const { scripts, player, log } = withScripts([trigger('it', conditions)], [3, 7], {
    list_class: tableOf(
      [
        ['', 0],
        ['', 211, 111],
        ['', 311],
      ].map((row) => [...row, '', ''].slice(0, 3)),
    ),
    skill_data: { getData: (row: number) => (row === 203 ? ['', '201'] : null) },
  });
  // Company comes last, so a case can add a party or clan, or replace the level, job or tag set
  // here.
  Object.assign(player, { level: 50, job: 111, uniqueTag: 9 }, company);
  player.inventory.items = [
    item(12, 1, 5, ITEMLOC.INVENTORY),
    item(12, 1, 5, ITEMLOC.INVENTORY),
    item(12, 1, 5, ITEMLOC.EQUIPPED_AMMO),
  ];
  // Only slot 3 has something in it; any other slot reads as empty, which is how asking for 0
  // pieces in slot 4 passes.
  player.inventory.findByLocSlot = (_, slot) => (slot === 3 ? item(3, 2, 1) : undefined);
  player.skills.skills = [{ slot: 0, skillIdx: 203, expireSec: 0 }];
  // Entry 1 is quest 7, the second one put in the log. Bit 7 of byte 3 is switch 3 * 8 + 7 = 31.
  Object.assign(log.quests![1], { expiryTime: 30, vars: [0, 0, 0, 20], switches: [0, 0, 0, 0x80] });
  // Bit 7 of byte 63 is switch 63 * 8 + 7 = 511, the highest that 64 bytes can hold.
  Object.assign(log.vars!, { episode: [0, 4], job: [0, 5], planet: [0, 6], union: [0, 7] }).switches[63] = 0x80;
  // The quantities are 1 for quest 3 and 2 and 3 for quest 7, so quest 7 holds 5. A total of 6
  // would mean that the items of both quests were mixed.
  log.setItems([3, 7, 7].map((quest, at) => ({ quest, item: item(13, 211, at + 1) })));
  return scripts.checkOnly('it');
}

const held = { type: IF.SET_ACTIVE_QUEST, questID: 7 };
const is = (varType: number, varNo: number, value: number, op: number = OP.EQUAL) => ({
  type: IF.QUEST_VAR,
  vars: [{ varType, varNo, value, op }],
});
const able = (type: number, op: number, value: number) => ({ type: IF.ABILITY, abils: [{ type, op, value }] });
/**
 * The serial joins type and number: 13211 is item 211 of type 13, and 12001 is item 1 of type 12.
 */
const has = (itemSn: number, count: number, where = 0) => ({
  type: IF.QUEST_ITEMS,
  items: [{ itemSn, where, count, op: OP.EQUAL }],
});

// Each row gives a title, the verdict and then the conditions in the order they are judged.
// Several rows ask the same thing before and after a quest is selected, so swapping their
// conditions would change what they prove.
test.each<[string, boolean, ...QuestCondition[]]>([
  ['nothing', true],
  ['a quest that is not held', false, { ...held, questID: 8 }],
  ['quest 0, though a slot is empty', false, { ...held, questID: 0 }],
  [
    "a quest's variable, switch and timer",
    true,
    held,
    is(VAR.QUEST_VAR, 3, 20),
    is(VAR.QUEST_SWITCH, 31, 1),
    is(VAR.QUEST_TIMER, 0, 30),
  ],
  ['a variable before its quest is selected', false, is(VAR.QUEST_VAR, 0, 1, OP.NOT_EQUAL), held],
  ['a variable out of range, as -1', true, held, is(VAR.QUEST_VAR, 10, -1)],
  [
    "the character's variables",
    true,
    is(VAR.EPISODE, 1, 4),
    is(VAR.JOB, 1, 5),
    is(VAR.PLANET, 1, 6),
    is(VAR.UNION, 1, 7),
  ],
  ['a clan war', false, is(VAR.CLAN_WAR, 0, 1, OP.NOT_EQUAL)],
  ['the last switch', true, { type: IF.QUEST_SWITCH, id: 511, op: 1 }, { type: IF.QUEST_SWITCH, id: 510, op: 0 }],
  ['a switch that there is not', false, { type: IF.QUEST_SWITCH, id: 600, op: 0 }],
  ['a class with the job', true, able(ABILTYPE.CLASS, OP.NOT_EQUAL, 1)],
  ['the class of beginners', false, able(ABILTYPE.CLASS, OP.EQUAL, 0)],
  ['a missing class', false, able(ABILTYPE.CLASS, OP.EQUAL, 99)],
  ['what is worn', true, has(3002, 1, 3), has(3002, 0, 4)],
  ['the stacks in the bag alone', true, has(12001, 10)],
  ["the selected quest's items alone", true, has(13211, 0), held, has(13211, 5)],
  ['a skill by its first level', true, { type: IF.SKILL, skillNo1: 201, skillNo2: 201, op: 1 }],
  ['the lack of a known skill', false, { type: IF.SKILL, skillNo1: 203, skillNo2: 209, op: 0 }],
  ['a party, reversed, without one', false, { type: IF.PARTY, level: 5, reverse: 1 }],
  [
    'no clan',
    true,
    { type: IF.CLAN, reg: 0 },
    { type: IF.CLAN_POINTS, op: OP.EQUAL, point: 0 },
    { type: IF.CLAN_SKILL, op: 0 },
  ],
  ['what only the server can judge', true, { type: IF.LOCATION, zoneNo: 9 }, { type: 22 }],
])('asking for %s gives %s', (_, verdict, ...conditions) => expect(passes(conditions)).toBe(verdict));

test.each([
  [OP.EQUAL, [50]],
  [OP.GREATER, [49]],
  [OP.AT_LEAST, [49, 50]],
  [OP.LESS, [51]],
  [OP.AT_MOST, [50, 51]],
  [OP.NOT_EQUAL, [49, 51]],
  [7, []],
])('level 50 passes comparison %i with %j', (op, stated) => {
  // The character stays at level 50 and the stated level varies, so "greater" passes with 49 and
  // "less" with 51. Operator 7 is unknown and passes with none.
  expect([49, 50, 51].filter((level) => passes([able(ABILTYPE.LEVEL, op, level)]))).toEqual(stated);
});

test.each<[QuestCondition, boolean]>([
  [{ type: IF.PARTY, isLeader: 1, level: 9 }, true],
  [{ type: IF.PARTY, isLeader: 0, level: 9 }, false],
  [{ type: IF.PARTY, level: 3, reverse: 1 }, false],
  [{ type: IF.CLAN, reg: 0 }, false],
  [{ type: IF.CLAN_POS, op: OP.EQUAL, pos: 2 }, true],
  [{ type: IF.CLAN_LEVEL, op: OP.EQUAL, grd: 3 }, true],
  [{ type: IF.CLAN_POINTS, op: OP.EQUAL, point: 4 }, true],
])('in company %j gives %s', (condition, verdict) => {
  // The leader's tag equals the player's own, 9. That lets a leader pass a demand for level 9
  // though the party is only level 3.
  const company = { party: { exists: true, leaderTag: 9, level: 3 }, clan: { exists: true, rank: 2, grade: 3, cp: 4 } };
  expect(passes([condition], company)).toBe(verdict);
});

test('a kind that the client cannot judge is reported once', () => {
  // The record of reported kinds outlives a single test, so this count of one needs a kind that no
  // earlier case has asked for.
  const { scripts, warnings } = withScripts([trigger('it', [{ type: IF.TEAM }, { type: IF.TEAM }])]);
  scripts.checkOnly('it');
  expect(warnings).toHaveBeenCalledOnce();
});

test('naming the villager of a trigger passes without a report', () => {
  const { scripts, warnings } = withScripts([trigger('it', [{ type: IF.NPC_VAR, npcNo: 5 }])]);
  expect(scripts.checkOnly('it')).toBeTruthy();
  expect(warnings).not.toHaveBeenCalled();
});
