/*
 * Checks the tooltips through the global manager, from table rows to the text a player reads.
 * Small tables are served and a fresh player is put in the global MC before each test; the tooltip
 * is then flattened by linesOf into strings such as "unmet> [Muse]", which the cases compare.
 * Tests that need a target, or no player, replace MC again, and the stubs are dropped afterwards.
 * The last group measures the real position of the panel, so it needs a browser with layout.
 */
import { CraftData } from '../../gamedata/craft/CraftData';
import '../../gui/testing/windowSystem';
import { afterEach, beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import { ITEMTYPE } from '../../constants/items';
import { ABILTYPE } from '../../gamedata/character/ABILTYPE';
import { NpcStats } from '../../gamedata/character/NpcStats';
import { PvmPolicy } from '../../gamedata/combat/PvmPolicy';
import { SkillList } from '../../gamedata/skills/SkillList';
import { serveTables } from '../../gamedata/testing/serveTables';
import '../../gamedata/company/UnionData';
import { block } from '../../platform/markup';
import type { DescribedItem } from './itemRuntime';

const { WEAPON, ARMOR, SHIELD, JEWEL, USE, GEM, NATURAL, SET, MOUNT } = ITEMTYPE;
const { STR, DEX, HP, ATK, HIT, ATK_SPD, LEVEL, CLASS, IGNORE_DEF } = ABILTYPE;
const [SOLDIER, MUSE, KNIGHT] = [41, 42, 61];
const [AT_ONCE, PASSIVE] = [3, 15];

/**
 * The string key doubles as the visible name, so a tooltip is expected to start with it.
 */
const named = (STRING_KEY: string, cells: object) => ({ STRING_KEY, ...cells });
/**
 * Shared by both swords, so their cases differ only by what each row adds. The range of 350
 * centimetres reads as 3.5M.
 */
const SWORD = { TYPE: 211, WEAPON_ATK: 100, DODGE: 10, RANGE: 350, DURABILITY: 40 };

/**
 * An array fills the named column and those after it: the eight numbers in BUFF_STATUS1 of Thrift
 * are two groups of four. Only grade 7 has a row, which is why a piece of grade 8 counts as past
 * the table. Names with angle brackets show that a name is printed as text and not parsed as
 * markup.
 */
const TABLES = {
  items: {
    [WEAPON]: {
      1: named('Sword', { ...SWORD, WEIGHT: 5, STANDARD_PRICE: 2000, GRADE: 3 }),
      2: named('<b>Quick</b>', { ...SWORD, CLASSES: 3, ADD1_TYPE: [ATK_SPD, 50] }),
    },
    [ARMOR]: { 1: named('Robe', { CLASSES: MUSE, CONDITIONS: [LEVEL, 20, STR, 31], DEFENSE: 100, DURABILITY: 10 }) },
    [SHIELD]: { 1: named('Lid', { DODGE: 450, RESTRICTION: 0x14 }) },
    [JEWEL]: { 1: named('Ring', { DEFENSE: 9, ADD2_TYPE: [DEX, -2] }) },
    [USE]: {
      1: named('Potion', { TYPE: 311, AFFECTED_STAT: [HP, 1500], REQUIRE_STAT: [CLASS, SOLDIER] }),
      2: named('Stew', { TYPE: 313, SKILL_NUMBER: 7, REQUIRE_STAT: [CLASS, KNIGHT] }),
      3: named('Book', { TYPE: 314, SKILL_NUMBER: 2 }),
    },
    [GEM]: {
      1: named('Rolled', { STAT1_TYPE: [ATK, 4, IGNORE_DEF, 2] }),
      301: named('Opal', { STAT1_TYPE: [HIT, 8], STAT1_PERCENT: 5, RESTRICTION: 0x02 }),
    },
    [NATURAL]: {
      1: named('Arrow', { TYPE: 431, QUALITY: 15, EFFECT: 2 }),
      2: named('Salt', { TYPE: 428, QUALITY: 28 }),
    },
    [SET]: { 1: named('Gown', { GENDER: 2 }) },
  },
  grades: { 7: { ATK_ADD: [5, 29], ACC_ADD: [1, 50], DEF_ADD: [5, 29], DODGE_ADD: 2 } },
  skills: {
    1: named('Cut', { TYPE: AT_ONCE, FORMULA: 1, ATTACK_POWER: 120, RANGE: 350, COOLDOWN: 7, SUCCESS_RATE: 60 }),
    2: named('Guard', { BASE_IDX: 2, LEVEL: 2, TYPE: PASSIVE, REQUIRE_JOB: SOLDIER, REQUIRE_SKILL1: [986, 2] }),
    3: named('Thrift', { TYPE: PASSIVE, BUFF_STATUS1: [0, 61, 5, 0, 0, 38, 0, 5] }),
    4: named('Bash', { REQUIRE_LEVEL: 21, REQUIRE_JOB: MUSE, SP_COST: 1, REQUIRE_WEAPON1: [261, 262, 299] }),
    5: named('Craft', { TYPE: 2, ATTACK_POWER: 1, SUCCESS_RATE: 100 }),
    6: named('Fire', { SUMMON_NPC: 802 }),
    7: named('Meal', { BUFF_STATUS1: [0, 16, 200, 0, 0, 16, 100, 0] }),
    8: named('Hex', { ATTACK_POWER: 9, BUFF_STATUS1: [15, 0, 0, 30, 36, 18, 5, 5, 1, 0, 0, 0] }),
    11: named('Sit', { TYPE: 1, BASIC_COMMAND: 1 }),
    921: named('Cure', { BUFF_STATUS1: [0, 16, 100, 0, 0, 39, 10, 5] }),
    986: named('Rouse', { BASE_IDX: 986, LEVEL: 1, DURATION: 300, BUFF_STATUS1: [18, 18, 20, 0] }),
    2971: { AOE_RANGE: 500, BUFF_STATUS1: [0, 38, 0, 5] },
    5557: named('Chorus', { AOE_RANGE: 1000, REQUIRE_SKILL1: 986 }),
  },
  statuses: { 1: { NAME: 'Stung', IS_DEBUFF: 1 } },
  monsters: { 1: { LEVEL: 20, DEFENSE: 400 }, 2: { LEVEL: 1, DEFENSE: 400 }, 3: { LEVEL: 20 } },
};

/** The classes that colour a line, as they stand before it in the cases. */
const COLOURS = ['met', 'unmet', 'neutral', 'inert', 'heal', 'buff', 'debuff'];

/** The lines as a player reads them, with a bar between what stands side by side. */
function linesOf(element: Element | null): string[] {
  // A thing without a tooltip gives no lines, which lets the cases expect an empty list for it.
  if (!element) return [];
  // An element with a div inside is a container. Its child nodes are walked, not just its
  // elements, so text that stands beside a div becomes a line too.
  if (element.querySelector('div')) {
    return [...element.childNodes].flatMap((node) => (node instanceof Element ? linesOf(node) : [node.textContent!]));
  }
  // Only rows and effects hold parts that stand side by side; in other elements the text is read
  // as one piece.
  const parts = element.matches('.tt-row, .tt-effect') ? [...element.children] : [element];
  // Matches whole class names, so "unmet" isn't mistaken for "met".
  const colour = COLOURS.find((name) => element.classList.contains(name));
  return [(colour ? `${colour}> ` : '') + parts.map((part) => part.textContent).join(' | ')];
}

/** A knight of level 20. */
function makePlayer() {
  // The figures sit on the edges of the cases. Level 20 meets the Robe's 20 but not Bash's 21,
  // strength 30 is one short of 31, and the single skill point just pays Bash's cost of 1. Knowing
  // row 2 makes its book "Already learned", while row 986 is known at level 1 and fails the demand
  // for level 2.
  const skills = new SkillList();
  skills.setSkills([2, 986].map((skillIdx, slot) => ({ slot, skillIdx, expireSec: 0 })));
  const stats = {
    str: 30,
    sen: 50,
    _eff: (base: number) => base + 10,
    _getEquipData: () => null,
    getAttack: () => 400,
    getMagicAttack: () => 0,
    getHealPower: () => 115,
    getBuffPower: () => 78,
  };
  // Job 121 passes as Knight for the stew and as Soldier for the skill in the book, yet fails the
  // potion that asks for Soldier.
  return { level: 20, job: 121, gender: 0, union: 3, skillPoints: 1, skills, stats };
}

// The manager keeps the item and skill tables it first receives, so a test can't count on serving
// different rows later; shared rows belong in TABLES.
beforeEach(() => {
  serveTables(TABLES);
  vi.stubGlobal('MC', makePlayer());
});
// Without this a stubbed target, or the null player, would reach the next test.
afterEach(() => void vi.unstubAllGlobals());

describe('an item', () => {
  // FREE is what an item without a standard price shows. NO_PRICE matches the price lines, and the
  // cases keep the lines that don't match it.
  const [FREE, NO_PRICE] = [['Buy Price: 0z', 'Sell Price: 0z'], /Price/];
  // What a sword shows when its record has no wear of its own: full life, and the durability of 40
  // from its row.
  const WORN = 'Life Span: 100% | Durability: 40';
  // The row names no class, so the line is only advice and stays neutral for whoever looks at it.
  const ADVICE = ['Equipment Conditions:', 'neutral> [Soldier]'];
  const SPEED = 'Attack Distance: 3.5M';

  // biome-ignore format: a tooltip's lines read best side by side
  it.each<[what: string, type: number, no: number, item: Partial<DescribedItem>, lines: string[]]>([
    ['refined', WEAPON, 1, { refine: 7 * 16 }, [
      'Sword +7', 'Type: One-Hand Sword', 'Accuracy: 34', WORN, 'Attack Power: 133 | Attack Speed: 100', SPEED,
      'Item Grade: 3', ...ADVICE, 'Weight: 5']],
    ['refined past the table, broken, in the long record', WEAPON, 1, { refineGrade: 8, itemLife: 0, durability: 0 }, [
      'Sword +8', 'Type: One-Hand Sword', 'Accuracy: 10', 'Life Span: 0% | Durability: 0',
      'Attack Power: 100 | Attack Speed: 100', SPEED, 'Item Grade: 3', ...ADVICE, 'Weight: 5']],
    ['of a union, quick, with a gem that binds it', WEAPON, 2, { gem: 301, socketed: true }, [
      '<b>Quick</b>', 'Type: One-Hand Sword', 'Accuracy: 30 (+8)', WORN, 'Attack Power: 100 | Attack Speed: 114 (+15%)',
      SPEED, 'Equipment Conditions:', 'met> [Righteous Wardens]', 'Attack Speed +15%', 'Socket: Opal', 'Accuracy +8',
      'Accuracy +5%', 'Cannot be traded (socketed gem)']],
    ['for another job, with a rolled stat', ARMOR, 1, { refine: 7 * 16, statsOpt: 1 }, [
      'Robe +7', 'Type: Body Armour', 'Defence: 133', 'Dodge: 5', 'Life Span: 100% | Durability: 10',
      'Equipment Conditions:', 'unmet> [Muse]', 'met> [Level 20]', 'unmet> [Strength 31]', 'Sub Stat', 'Attack Power +4',
      'inert> Ignore Defence +2 (no effect on this server)']],
    ['a bound shield, drilled', SHIELD, 1, { socketed: true }, [
      'Lid', 'Type: Shield', 'Block Rate: 4%', 'Life Span: 100% | Durability: 0', 'Empty Socket', 'Cannot be dropped',
      'Bound to this character -- cannot be stored']],
    ['a ring with a gem that nobody knows', JEWEL, 1, { gem: 400 }, [
      'Ring', 'Type: Jewellery', 'Dexterity -2', 'Socket: Gem #400']],
    ['a stack of potions for the first job alone', USE, 1, { quantity: 20 }, [
      'Potion', 'Type: Consumable', 'Restores HP: +1,500', 'unmet> Required Class: Soldier', 'Quantity: 20']],
    ['food that heals by a skill', USE, 2, { quantity: 1 }, [
      'Stew', 'Type: Consumable', 'Restores HP: +300', 'met> Required Class: Knight']],
    ['a book that was read', USE, 3, {}, [
      'Book', 'Type: Consumable', 'Teaches: Guard Lv.2', 'Passive', 'met> For: Soldier', 'unmet> Requires: Rouse Lv.2',
      'unmet> Already learned']],
    ['a gem', GEM, 301, {}, ['Opal', 'Type: Gem', 'Accuracy +8', 'Accuracy +5%', 'Cannot be traded']],
    ['arrows', NATURAL, 1, {}, ['Arrow', 'Type: Arrow', 'Attack Power: +7.5 while loaded', 'Projectile: Dart']],
    ['a set for the other gender', SET, 1, {}, [
      'Gown', 'Type: Costume Set', 'Equipment Conditions:', 'unmet> [Female only]']],
    ['of a type without a table', MOUNT, 1, {}, []],
  ])('%s', (_, itemType, itemNo, item, expected) => {
    // The records come in both forms. A packed refine of 7 * 16 = 112 reads as +7, while the long
    // form gives refineGrade directly. Its itemLife and durability of 0 must show as 0 and not
    // fall back to the full values. MOUNT has no table here, so its tooltip is null.
    const lines = linesOf(tooltipManager.getItemTooltip({ itemType, itemNo, ...item }));
    expect(lines.filter((line) => !NO_PRICE.test(line))).toEqual(expected);
  });

  it('names its prices behind its weight, a price of 0 too, and nothing while it is unidentified', () => {
    const linesFor = (item: DescribedItem) => linesOf(tooltipManager.getItemTooltip(item));
    // The amounts are matched by shape, not by value: a buying price of four digits for a standard
    // price of 2000. The joined string also fixes the order of the last three lines.
    expect(linesFor({ itemType: WEAPON, itemNo: 1, lifespan: 99 }).slice(-3).join()).toMatch(
      /^Weight: 5,Buy Price: \d,\d{3}z,Sell Price: [\d,]+z$/,
    );
    expect(linesFor({ itemType: USE, itemNo: 1 }).slice(-2)).toEqual(FREE);
    // An item that isn't appraised stops after its type: no stats, conditions, weight or prices.
    expect(linesFor({ itemType: WEAPON, itemNo: 1, appraised: false })).toEqual([
      'Sword',
      'Type: One-Hand Sword',
      '(Unidentified)',
    ]);
  });

  it('that is a chemical tells what it costs in success', () => {
    // The key is the item number of Salt, so the expectation doesn't hang on the real list of
    // chemicals.
    vi.spyOn(CraftData, 'GEM_CHEM_MAX_GRADE', 'get').mockReturnValue({ 2: 4 });
    const lines = linesOf(tooltipManager.getItemTooltip({ itemType: NATURAL, itemNo: 2 }));
    // Skips the name, the type and the general sentence about chemicals. Salt's quality of 28 is
    // what costs the 18 percent.
    expect(lines.slice(3, 5)).toEqual(['Gem Crafting: Gem [1] - Gem [4]', 'Craft Success: -18%']);
  });
});

// Chorus has no duration or effect in its own row; the expected 300 seconds and the buff come from
// row 986, which it names as its required skill. The flat 20 there grows by 2 through buff power
// to +22. Cure shows a heal and a percentage restore in one skill, and Hex shows three statuses
// with different sources for their value.
describe('a skill', () => {
  const linesFor = (skillIdx: number) => linesOf(tooltipManager.getSkillTooltip({ skillIdx }));

  // biome-ignore format: a tooltip's lines read best side by side
  it.each<[skillIdx: number, lines: string[]]>([
    [1, ['Cut', 'Active', 'Cast Range: 3.5M', 'Attack Power: 120', 'Cooldown: 1.4s', 'Success Rate: 60%',
      'Skill Power: 220']],
    [3, ['Thrift', 'Passive', 'Effects', 'buff> MP Cost | -5%', 'buff> Max HP | +5%']],
    [4, ['Bash', 'Active', 'unmet> Required Level: 21', 'unmet> Required Class: Muse', 'met> SP Cost: 1',
      'unmet> Required Weapon: Shield / Type 299']],
    [5, ['Craft', 'Active (Crafting)']],
    [6, ['Fire', 'Active', 'Effects', 'heal> Restores HP | 5% of Max HP every 3s', 'buff> Flame lasts | 60s',
      'buff> Affects | allies within 5M', 'The flame burns out if you move more than 15M away from it.']],
    [8, ['Hex', 'Active', 'Attack Power: 9', 'Effects', 'debuff> Movement Speed | -30%', 'buff> Added Damage | +9',
      'debuff> Stung']],
    [11, ['Sit', 'Command']],
    [921, ['Cure', 'Active', 'Effects', 'heal> Restores HP | 258', '100 base +158 from your Heal Power',
      'heal> Restores MP | 5% of Max MP +10']],
    [5557, ['Chorus', 'Active', 'Skill Level: 1', 'AOE Range: 10M', 'Duration: 300s', 'Effects',
      'buff> Attack Power | +22']],
    [9999, []],
  ])('of row %i', (skillIdx, lines) => {
    // Row 9999 doesn't exist, so its tooltip is null and the list is empty.
    expect(linesFor(skillIdx)).toEqual(lines);
  });

  it.each([
    ['a monster of the same level', 1, 'Damage vs <i>Boar: ~120'],
    ['a weak one, for which it counts double at most', 2, 'Damage vs <i>Boar: ~240'],
    ['one without defence', 3, 'Skill Power: 220'],
    ['a player', 0, 'Skill Power: 220'],
  ])('reckons its damage to %s', (_, monster, last) => {
    // Row 0 stands for a target with no monster stats, as a player has. The open tag in the name
    // must come out as plain text.
    const object = { name: '<i>Boar', stats: monster ? new NpcStats({}, monster) : {} };
    vi.stubGlobal('MC', { ...makePlayer(), target: { object } });
    // The damage line comes last, and it falls back to the plain skill power when there is no
    // monster defence to reckon with.
    expect(linesFor(1).at(-1)).toBe(last);
  });

  // At 200 percent the damage to a mob doubles from 120 to 240, while the same stats on an npc
  // keep 120.
  it.each([
    ['mob', 'Damage vs Boar: ~240'],
    ['npc', 'Damage vs Boar: ~120'],
  ])("reckons by the server's dial for monsters only: %s", (type, last) => {
    PvmPolicy.applyFromServer({ enabled: true, playerDmgPct: 200 });
    // The policy is shared by the whole module, so it is put back even when the expectation below
    // fails.
    onTestFinished(() => PvmPolicy.applyFromServer({ enabled: false, playerDmgPct: 100 }));
    vi.stubGlobal('MC', { ...makePlayer(), target: { object: { type, name: 'Boar', stats: new NpcStats({}, 1) } } });
    expect(linesFor(1).at(-1)).toBe(last);
  });
});

// Covers the null verdicts: conditions may still be listed, but only as neutral.
it('judges nothing and adds no power without a player', () => {
  vi.stubGlobal('MC', null);
  const items = [
    [ARMOR, 1],
    [USE, 1],
    [USE, 3],
    [SET, 1],
  ].map(([itemType, itemNo]) => tooltipManager.getItemTooltip({ itemType, itemNo }));
  const lines = [...items, ...[1, 2, 4, 921].map((skillIdx) => tooltipManager.getSkillTooltip({ skillIdx }))].flatMap(
    linesOf,
  );
  // The pattern "met>" also catches "unmet>", so either verdict would fail here.
  expect(lines.filter((line) => /met>|Skill Power|Heal Power/.test(line))).toEqual([]);
  // The heal falls back to the 100 in its row, with no note about heal power.
  expect(lines).toContain('heal> Restores HP | 100');
});

// 42,400 ms round to 42 seconds, an end already past is held at 0, and a status without an end
// shows no time at all.
it.each([
  [false, 42_400, 'Buff — 42s remaining'],
  [true, -400, 'Debuff — 0s remaining'],
  [false, null, 'Buff'],
])('tells of a status (bad: %s) that ends in %s ms', (isDebuff, left, line) => {
  // The clock is fixed so that the remaining time is exact, and given back before the expectation
  // runs. A null time stays null and isn't added to it.
  const now = vi.spyOn(Date, 'now').mockReturnValue(1e6);
  const tooltip = tooltipManager.getStatusTooltip({ name: '<b>', isDebuff, endTime: left && 1e6 + left });
  now.mockRestore();
  expect(linesOf(tooltip)).toEqual(['<b>', line]);
});

// Two cases press the panel against an edge and one makes it 3000 pixels tall, so that moving it
// can't be enough and it has to shrink.
it.each([
  ['right of the pointer', 100, 100, 50, true],
  ['left of it at the right edge', innerWidth - 10, 100, 50, false],
  ['above the lower edge', 100, innerHeight - 5, 50, true],
  ['smaller when it is taller than the screen', 100, 100, 3000, true],
])('shows the panel within the screen, %s', (_, x, y, height, isRight) => {
  // The panel is appended to this element, which must be in the document or the measured box would
  // be empty.
  document.body.append(ui._element);
  const content = block('');
  content.style.height = `${height}px`;
  tooltipManager.showTooltip(content, x, y);
  const { left, top, right, bottom } = tooltipManager._tooltipElement!.getBoundingClientRect();
  // Beside the pointer means clear of it: the whole panel lies on one side and never covers x.
  expect(isRight ? left > x : right < x).toBe(true);
  // The smallest distance to the four edges must not be negative; half a pixel is allowed for
  // rounding. The top is held one pixel lower because moveTooltip adds that pixel.
  expect(Math.min(left, top - 1, innerWidth - right, innerHeight - bottom)).toBeGreaterThan(-0.5);
  tooltipManager.hideTooltip();
  // Hiding only marks the panel as hidden, so the content stays inside it and is invisible through
  // its parent.
  expect(content.checkVisibility()).toBe(false);
});
