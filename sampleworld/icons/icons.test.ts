/*
 * Checks the names and numbers that the data tables and the icon tables must share. An IconTable
 * gives its plain picture for an unknown name without complaint, so a misspelt or forgotten one
 * shows up here instead.
 */
import { expect, test } from 'vitest';
import { ITEMTYPE } from '#src/constants/items';
import { isGemRow } from '#src/gamedata/craft/isGemRow';
import { ITEM_DATA, SKILL_TABLE, STATUS } from '#src/loaders/columns';
import { ITEM_TABLES } from '../tables/items/items';
import { LIST_SKILL } from '../tables/skills/skills';
import { LIST_STATUS } from '../tables/skills/statuses';
import { ITEM_ICONS } from './ITEM_ICONS';
import { SKILL_ICONS } from './SKILL_ICONS';
import { STATUS_ICONS } from './STATUS_ICONS';

/** Rolled stats share the table of gems, and are no things. */
const items = ITEM_TABLES.flatMap(({ rows }, i) => rows.filter((_, no) => i + 1 !== ITEMTYPE.GEM || isGemRow(no)));

test.each([
  ['item', ITEM_ICONS, items, ITEM_DATA],
  ['skill', SKILL_ICONS, LIST_SKILL, SKILL_TABLE],
  ['status', STATUS_ICONS, LIST_STATUS, STATUS],
])('every %s has a picture of its own name', (_, icons, rows, { NAME }) => {
  const names = rows.map((row) => String(row[NAME]));
  // Rows with an empty name are passed over. Comparing with an empty list makes a failure print
  // the missing names.
  expect(names.filter((name) => name && !icons.has(name))).toEqual([]);
});

test('Pick Up and Sit lie where the client looks for them', () => {
  const iconOf = (name: string) => LIST_SKILL.find((row) => row[SKILL_TABLE.NAME] === name)?.[SKILL_TABLE.ICON];
  // The plain rune takes 676, so the first two lines of SKILL_ICONS must stay these two.
  expect([iconOf('Pick Up'), iconOf('Sit')]).toEqual([677, 678]);
});
