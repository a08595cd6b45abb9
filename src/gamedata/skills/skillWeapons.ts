import { INVEQUIPIDX, ITEMTYPE, VISEQUIPIDX } from '../../constants/items';
import { SKILL, WEAPON_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import type { McStats } from '../character/McStats';
import type { VisibleParts } from '../character/types';
import { SKILL_WEAPON_NAME } from './skillRules';

/** Which weapons a skill asks for, and whether its caster holds one. */

type Row = readonly string[];

interface Holder {
  readonly stats: Pick<McStats, '_getEquipData'>;
  readonly visParts?: VisibleParts | null;
}

const REQUIRED_WEAPONS = [
  SKILL.REQUIRE_WEAPON1,
  SKILL.REQUIRE_WEAPON2,
  SKILL.REQUIRE_WEAPON3,
  SKILL.REQUIRE_WEAPON4,
  SKILL.REQUIRE_WEAPON5,
];

/** The kinds of weapon or shield of which one must be held; none means no requirement. */
export function requiredWeaponTypes(row: Row): number[] {
  const cells = cellNumbers(row);
  return [...new Set(REQUIRED_WEAPONS.map((column) => cells[column]).filter((code) => code > 0))];
}

/** The kinds of weapon and shield that somebody holds; null when nobody can tell. */
export function heldWeaponTypes(holder: Holder | null): number[] | null {
  const items = GDM.getIfLoaded('item_data');
  if (!items || !holder?.stats) return null;
  const { stats, visParts } = holder;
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

/** When nobody can tell what is held, it will do. */
export function holdsWeaponFor(holder: Holder | null, row: Row): boolean {
  const required = requiredWeaponTypes(row);
  if (required.length === 0) return true;
  const held = heldWeaponTypes(holder);
  return held === null || required.some((code) => held.includes(code));
}

/** "a Bow or a Crossbow". */
export function weaponNames(codes: readonly number[]): string {
  const names = [...new Set(codes.map((code) => `a ${SKILL_WEAPON_NAME[code] ?? `type ${code}`}`))];
  const last = names.pop()!;
  return names.length ? `${names.join(', ')} or ${last}` : last;
}
