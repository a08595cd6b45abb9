import { itemPawn } from '../props/Extra';
import type { Stage } from './Stage';

const MONEY = 31;
/** By their number in the list of ground models, which is their type of item. */
const KINDS = 'Mask Cap Armour Gloves Boots Cloak Ring Weapon Shield Potion Gem Material Letter Wheel'.split(' ');
const IN_A_ROW = 5;
/** Metres. */
const BETWEEN = 1.4;

/** A thing of each kind, as it falls to the ground. */
export function things(stage: Stage): void {
  const drop = () => {
    stage.dismissPawns();
    [itemPawn('340 Zivev', MONEY, 0), ...KINDS.map((name, i) => itemPawn(name, i + 1, i + 1))].forEach((pawn, i) => {
      const row = Math.floor(i / IN_A_ROW);
      stage.add(pawn, ((i % IN_A_ROW) - (IN_A_ROW - 1) / 2 + (row - 1) / 3) * BETWEEN, (row - 1) * 1.6 * BETWEEN);
    });
  };
  drop();
  stage.frame((IN_A_ROW + 1) * BETWEEN, 0.3);
  stage.choices('Motion', { Drop: null }, drop);
}
