import type { Row } from '../table';

/** Grades from 0, which nothing has, to the highest. */
const GRADES = Array.from({ length: 31 }, (_, grade) => grade);

/** What a refine grade adds, in points and percent: attack, accuracy, defence, magic defence, dodge. */
export const LIST_GRADE: Row[] = GRADES.map((g) => [2 * g, 3 * g, g, g, 2 * g, 3 * g, g, 3 * g, g, g]);

/** Chances in percent to reach a grade: in column 1 for armour, in column 3 for weapons. */
export const LIST_UPGRADE: Row[] = GRADES.map((g) => ['', Math.max(95 - 3 * g, 5), '', Math.max(90 - 3 * g, 4)]);
