import { ITEMTYPE } from '#src/constants/items';
import { itemPawn } from '../props/extras';
import type { Stage } from '../stage/Stage';

/** The types of items that have a table, from face wear to the parts of carts. */
const KINDS = 14;
const IN_A_ROW = 5;
/** Metres. */
const BETWEEN = 1.4;

/** Money and the first thing of each kind, as they fall to the ground. */
export function things(stage: Stage): void {
  const items = Array.from({ length: KINDS }, (_, i) => ({ itemType: i + 1, itemNo: 1 }));
  const drop = () => {
    stage.dismissPawns();
    [{ itemType: ITEMTYPE.MONEY, money: 340 }, ...items].forEach((item, i) => {
      const row = Math.floor(i / IN_A_ROW) - 1;
      stage.add(itemPawn(item), ((i % IN_A_ROW) - (IN_A_ROW - 1) / 2 + row / 3) * BETWEEN, row * 1.6 * BETWEEN);
    });
  };
  drop();
  stage.frame((IN_A_ROW + 1.5) * BETWEEN, -0.2, 0.55);
  stage.choices('Motion', { Drop: null }, drop);
}
