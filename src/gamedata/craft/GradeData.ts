import { ITEMTYPE } from '../../constants/items';
import { GRADE_COL } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';

/** Refining adds no dodge to what the other hand holds. */
const DODGE_EXCLUDED_TYPE = ITEMTYPE.SHIELD;

/** A grade past the table's end gets nothing, not the last row. */
function row(grade = 0): readonly string[] | null {
  const whole = grade | 0;
  const table = whole > 0 ? GDM.getIfLoaded('list_grade') : null;
  return table && whole < table.rowCount ? table.row(whole) : null;
}

const rule =
  (addAt: number, percentAt: number) =>
  (base: number, grade?: number): number => {
    const bonus = row(grade);
    if (!bonus) return base;
    const cells = cellNumbers(bonus);
    // In the server's order, by which 29 percent of 100 are 28.
    return base + cells[addAt] + Math.floor(cells[percentAt] * 0.01 * base);
  };

const refineDodge = rule(GRADE_COL.DODGE_ADD, GRADE_COL.DODGE_PCT);

/** What a refine grade makes of a piece's own figures. Before the table is there, they stay as they are. */
export const GradeData = {
  GRADE_COL,
  DODGE_EXCLUDED_TYPE,

  row,
  isLoaded: (): boolean => Boolean(GDM.getIfLoaded('list_grade')),

  applyAttack: rule(GRADE_COL.ATK_ADD, GRADE_COL.ATK_PCT),
  applyAccuracy: rule(GRADE_COL.ACC_ADD, GRADE_COL.ACC_PCT),
  applyDefence: rule(GRADE_COL.DEF_ADD, GRADE_COL.DEF_PCT),
  applyMagicDefence: rule(GRADE_COL.MDEF_ADD, GRADE_COL.MDEF_PCT),
  applyDodge: (base: number, grade: number | undefined, itemType: number): number =>
    itemType === DODGE_EXCLUDED_TYPE ? base : refineDodge(base, grade),
} as const;

declare global {
  var GradeData: typeof import('./GradeData').GradeData;
}
globalThis.GradeData = GradeData;
