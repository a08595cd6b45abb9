/*
 * Makes icons from the rows of the finery tables, so that a new outfit, pair of wings or draught
 * gets its picture without a line here. ITEM_ICONS spreads the result among its own lines, so the
 * order of those rows settles the cell numbers from there on.
 */
import { boxNameOf, CART_BOX, DRAUGHTS, FINE_WINGS, OUTFITS, type Outfit, piecesOf } from '../tables/items/finery';
import type { Icon } from './IconTable';
import { placed, rod, sparkle, turned } from './painting/layers';
import * as clothes from './pictures/clothes';
import * as goods from './pictures/goods';

const FINE = 'heather';
const HATS = { Hat: clothes.hatIn, Hood: clothes.hoodIn, Helm: clothes.helmIn };

function iconsOf(outfit: Outfit): [string, Icon][] {
  const { cloth, trim, leather, box } = outfit;
  const backdrop = box ? FINE : 'silver';
  const coat = clothes.coatIn(cloth, trim, outfit.cut.plates);
  // The cuff comes after the hand and so lies over it.
  const glove = turned(14, clothes.hand(leather), rod('M37 80 L68 80', 16, trim));
  // These must keep the order of piecesOf, for the two are paired by index below.
  const pictures = [HATS[outfit.hat](cloth, trim), coat, glove, clothes.boot(leather, trim)];
  const icons = piecesOf(outfit).map(({ name }, i): [string, Icon] => [name, [backdrop, pictures[i]]]);
  if (box) icons.push([boxNameOf(outfit), ['gold', [coat, sparkle(16, 74, 13, 'snow'), sparkle(86, 56, 10, 'snow')]]]);
  return icons;
}

/** The pictures of the mall's and the union's own goods, by their names. */
export const FINERY_ICONS: Record<string, Icon> = Object.fromEntries([
  ...OUTFITS.flatMap(iconsOf),
  ...FINE_WINGS.map(({ name, paints }) => [name, [FINE, clothes.featheredWings(paints[0], paints[1])]]),
  ...DRAUGHTS.map(({ name, paint }) => [name, [FINE, goods.flask(paint)]]),
  [CART_BOX.name, ['gold', [goods.chest, placed(68, 68, 0.55, goods.wheel)]]],
]);
