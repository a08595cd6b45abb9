import type { Character } from '#host/servers/Character';
import { INVEQUIPIDX } from '#src/constants/items';
import { itemCells } from '#src/gamedata/bag/items/itemCells';
import { ABILTYPE } from '#src/gamedata/character/ABILTYPE';
import type { McStats } from '#src/gamedata/character/McStats';
import { gradeOf, type PieceFigures, pieceFigures } from '#src/gamedata/craft/pieceFigures';

/** The abilities by which gems and rolled stats raise each figure. */
const GEM_ABILITY: Readonly<Record<string, number>> = {
  maxHp: ABILTYPE.MAX_HP,
  maxMp: ABILTYPE.MAX_MP,
  attack: ABILTYPE.ATK,
  defense: ABILTYPE.DEF,
  accuracy: ABILTYPE.HIT,
  magicDefense: ABILTYPE.RES,
  dodge: ABILTYPE.AVOID,
  critical: ABILTYPE.CRITICAL,
  hpRecovery: ABILTYPE.RECOVER_HP,
  mpRecovery: ABILTYPE.RECOVER_MP,
};

/**
 * What refining, gems and rolled stats add to a figure, as the worn pieces' tooltips promise. A client's own estimate,
 * `base`, leaves them out.
 */
export function gearBonus({ bag }: Character, stats: McStats, figure: string, base: number): number {
  let bonus = figure in GEM_ABILITY ? stats.getGemBonus(GEM_ABILITY[figure], base) : 0;
  for (let slot = INVEQUIPIDX.FACE_ITEM; slot < INVEQUIPIDX.MAX; slot++) {
    const item = bag.at(slot);
    const cells = item?.refine ? itemCells(item.itemType, item.itemNo) : null;
    if (!item || !cells) continue;
    const at = (grade: number) =>
      pieceFigures(item.itemType, cells, item.durability, grade)[figure as keyof PieceFigures] ?? 0;
    bonus += at(gradeOf(item.refine)) - at(0);
  }
  return bonus;
}
