import { WEAPON_DATA } from '../../loaders/columns';

/** Of bare hands, in metres. */
const DEFAULT_ATTACK_DISTANCE = 1;

/** How far a character reaches with the weapon of that row, in metres. */
export function attackReach(weapon: readonly string[] | null): number {
  return weapon ? (Number.parseFloat(weapon[WEAPON_DATA.RANGE]) || 0) / 100 : DEFAULT_ATTACK_DISTANCE;
}
