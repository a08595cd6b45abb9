import { INVEQUIPIDX, ITEMTYPE, VISEQUIPIDX } from '../../constants/items';
import { SKILL, WEAPON_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { SKILL_ACTION_TYPE, SKILL_WEAPON_NAME } from './skillRules';

/** What can be said of a skill by its row alone, and what its caster holds. */

type Row = readonly string[];

/** Monsters, and players and teams that are enemies. */
const HOSTILE_TARGETS: ReadonlySet<number> = new Set([4, 5, 6, 10]);

const REQUIRED_WEAPONS = [
  SKILL.REQUIRE_WEAPON1,
  SKILL.REQUIRE_WEAPON2,
  SKILL.REQUIRE_WEAPON3,
  SKILL.REQUIRE_WEAPON4,
  SKILL.REQUIRE_WEAPON5,
];

/** Casts that go out at a target, when there is a suitable one. */
export const TARGETED_TYPES: ReadonlySet<number> = new Set([
  SKILL_ACTION_TYPE.ACTION_IMMEDIATE,
  SKILL_ACTION_TYPE.ACTION_FIRE_BULLET,
  SKILL_ACTION_TYPE.ACTION_TARGET_BOUND_DURATION,
  SKILL_ACTION_TYPE.ACTION_TARGET_BOUND,
  SKILL_ACTION_TYPE.ACTION_TARGET_STATE_DURATION,
  SKILL_ACTION_TYPE.ACTION_SELF_AND_TARGET,
  SKILL_ACTION_TYPE.ACTION_RESURRECTION,
]);

/** Attacks on many, casts that are no attack, and those that need a choice each time. */
const NEVER_AUTOMATIC: ReadonlySet<number> = new Set([
  SKILL_ACTION_TYPE.ACTION_AREA_TARGET,
  SKILL_ACTION_TYPE.ACTION_SELF_DAMAGE,
  SKILL_ACTION_TYPE.CREATE_WINDOW,
  SKILL_ACTION_TYPE.BASE_ACTION,
  SKILL_ACTION_TYPE.EMOTION_ACTION,
  SKILL_ACTION_TYPE.ACTION_PASSIVE,
  SKILL_ACTION_TYPE.ACTION_WARP,
  SKILL_ACTION_TYPE.ACTION_RESURRECTION,
  SKILL_ACTION_TYPE.ACTION_SUMMON_PET,
]);

export const isTargetFriendly = (row: Row): boolean => !HOSTILE_TARGETS.has(cellNumbers(row)[SKILL.TARGET]);

/** Whether it is an attack on a target, with which the server is done at once. */
export const isQuickCast = (row: Row): boolean =>
  TARGETED_TYPES.has(cellNumbers(row)[SKILL.TYPE]) && !isTargetFriendly(row);

/** Whether the rotation may ever cast it: attacks on one target only. */
export function isAutoSkill(row: Row | null | undefined): boolean {
  if (!row || isTargetFriendly(row)) return false;
  const cells = cellNumbers(row);
  return !NEVER_AUTOMATIC.has(cells[SKILL.TYPE]) && !(cells[SKILL.AOE_RANGE] > 0);
}

/** The kinds of weapon or shield of which one must be held; none means no requirement. */
export function requiredWeaponTypes(row: Row): number[] {
  const cells = cellNumbers(row);
  return [...new Set(REQUIRED_WEAPONS.map((column) => cells[column]).filter((code) => code > 0))];
}

/** The kinds of weapon and shield that the player holds; null when nobody can tell. */
export function equippedWeaponTypes(): number[] | null {
  const items = GDM.getIfLoaded('item_data');
  if (!items || !MC?.stats) return null;
  const { stats, visParts } = MC;
  // The bag may lack a worn piece for a while; what is seen of the character always has it.
  const kindIn = (slot: number, part: number, type: number) => {
    const seen = visParts?.[part]?.itemNo;
    const row = stats._getEquipData(slot) ?? (seen ? items.getData(type, seen) : null);
    return row ? cellNumbers(row)[WEAPON_DATA.TYPE] : 0;
  };
  return [
    kindIn(INVEQUIPIDX.WEAPON, VISEQUIPIDX.WEAPON, ITEMTYPE.WEAPON),
    kindIn(INVEQUIPIDX.SHIELD, VISEQUIPIDX.SHIELD, ITEMTYPE.SHIELD),
  ].filter((kind) => kind > 0);
}

/** "a Bow or a Crossbow". */
export function weaponNames(codes: readonly number[]): string {
  const names = [...new Set(codes.map((code) => `a ${SKILL_WEAPON_NAME[code] ?? `type ${code}`}`))];
  const last = names.pop()!;
  return names.length ? `${names.join(', ')} or ${last}` : last;
}
