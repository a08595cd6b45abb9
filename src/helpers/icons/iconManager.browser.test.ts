import './iconManager';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ITEMTYPE } from '../../constants/items';
import { serveTables } from '../../gamedata/testing/serveTables';

const { WEAPON, USE, MOUNT } = ITEMTYPE;

beforeEach(() =>
  serveTables({
    items: { [WEAPON]: { 1: { ICON: 168 } }, [USE]: { 1: { ICON: 169 } } },
    skills: { 1: { ICON: 678 }, 2: { ICON: 677, LEVEL: 10 } },
  }),
);
afterEach(() => void vi.restoreAllMocks());

const item = (itemType: number, more: object) => iconManager.getItemIcon({ itemType, itemNo: 1, ...more });
const badgesOf = (icon: Element | null) =>
  [...icon!.children].map((each) => `${each.className} ${each.textContent}`.trim());

it.each<[make: () => HTMLElement | null, sheet: string, file: string, offset: string]>([
  [() => item(WEAPON, {}), 'item-iconsheet-1', 'ICON01', '-480px -480px'],
  [() => item(USE, { quantity: 1 }), 'item-iconsheet-2', 'ICON02', '0px 0px'],
  [() => iconManager.getSkillIcon({ skillIdx: 1 }), 'skill-iconsheet-5', 'SKILL05', '-80px 0px'],
  [() => iconManager.getStatusIcon(183), 'status-iconsheet', 'STATEICON', '-21px -294px'],
])('cuts an icon out of its sheet: %$', (make, sheet, file, offset) => {
  const { className, style } = make()!;
  expect([className, style.backgroundPosition]).toEqual([`icon ${sheet}`, offset]);
  expect(style.backgroundImage).toContain(file);
});

it.each<[type: number, item: object, badges: string[], warnings: number]>([
  [USE, { quantity: 0 }, ['quantity 0'], 0],
  [USE, { quantity: 1000 }, ['quantity 999'], 1],
  [USE, { quantity: -1 }, ['quantity 1'], 1],
  [USE, { quantity: Number.NaN }, ['quantity 1'], 1],
  [WEAPON, { quantity: 5, socketed: true }, ['socket'], 0],
  [WEAPON, { gem: 301, socketed: true }, ['socket gemmed'], 0],
])('marks an item of type %i with %o', (type, more, badges, warnings) => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  expect([badgesOf(item(type, more)), warn.mock.calls.length]).toEqual([badges, warnings]);
});

it('shows the level of a skill that has one, and never of an emote', () => {
  const icons = [1, 2].map((skillIdx) => iconManager.getSkillIcon({ skillIdx }));
  expect([...icons, iconManager.getEmoteIcon({ skillIdx: 2 })].map(badgesOf)).toEqual([[], ['level 10'], []]);
});

it('has no icon for what the tables lack', () => {
  const icons = [item(MOUNT, {}), iconManager.getSkillIcon({ skillIdx: 3 }), iconManager.getEmoteIcon(null)];
  expect(icons).toEqual([null, null, null]);
});

it('names a medal for the style', () => {
  const classes = ['Egg Points x2', undefined].map((name) => iconManager.getMedalIcon('x2', name).className);
  expect(classes).toEqual(['icon medal-icon medal-egg-points-x2', 'icon medal-icon']);
});
