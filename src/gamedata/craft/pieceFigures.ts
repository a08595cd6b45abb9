import { ITEMTYPE, isArmour } from '../../constants/items';
import { WEAPON_DATA } from '../../loaders/columns';
import { GradeData } from './GradeData';

/** A packed item keeps its refine grade times 16. */
export const gradeOf = (refine: number): number => refine >> 4;
export const REFINE_PER_GRADE = 16;

/** How much of its durability a piece adds to accuracy or dodge. */
const DURABILITY_SHARE = 0.3;

export type PieceFigures = Record<'attack' | 'accuracy' | 'defense' | 'magicDefense' | 'dodge', number>;

const NOTHING: Readonly<PieceFigures> = { attack: 0, accuracy: 0, defense: 0, magicDefense: 0, dodge: 0 };

/** What a piece of equipment brings to a fight at a refine grade. Its tooltip and the zone server both ask here. */
export function pieceFigures(
  itemType: number,
  cells: readonly number[],
  durability: number,
  grade: number,
): Readonly<PieceFigures> {
  const handiness = cells[WEAPON_DATA.DODGE] + Math.floor(durability * DURABILITY_SHARE);
  if (itemType === ITEMTYPE.WEAPON) {
    return {
      ...NOTHING,
      attack: GradeData.applyAttack(cells[WEAPON_DATA.WEAPON_ATK], grade),
      accuracy: GradeData.applyAccuracy(handiness, grade),
    };
  }
  if (!isArmour(itemType)) return NOTHING;
  return {
    ...NOTHING,
    defense: GradeData.applyDefence(cells[WEAPON_DATA.DEFENSE], grade),
    magicDefense: GradeData.applyMagicDefence(cells[WEAPON_DATA.MAGIC_DEF], grade),
    dodge: itemType === ITEMTYPE.SHIELD ? 0 : GradeData.applyDodge(handiness, grade, itemType),
  };
}
