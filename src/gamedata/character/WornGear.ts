import { INVEQUIPIDX, ITEMLOC } from '../../constants/items';
import { WEAPON_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import type { StatsOwner, WornItem } from './types';

/** A worn item, and its row in text and in numbers. */
interface Piece {
  item: WornItem;
  itemNo: number;
  /** Its gem or rolled stat, when its row was looked up: items can change where they are. */
  gemOpt: number;
  row: readonly string[];
  cells: readonly number[];
}

/** What everything worn adds to one ability. */
interface GearSum {
  /** By the pieces' own rows. */
  own: number;
  /** By gems and rolled stats; the percents, of the wearer's own points, are rounded down one by one. */
  gems: number;
  percents: number[];
}

export function addedByGems({ gems, percents }: GearSum, baseValue: number): number {
  let sum = gems;
  for (const percent of percents) sum += Math.floor(percent * 0.01 * baseValue);
  return sum;
}

/** What somebody wears, and what all of it adds to each ability. */
export class WornGear {
  readonly #owner: StatsOwner;
  readonly #pieces: Piece[] = [];
  /** By ability, for as long as the same pieces are worn. */
  readonly #sums = new Map<number, GearSum>();

  constructor(owner: StatsOwner) {
    this.#owner = owner;
  }

  sum(abilType: number): GearSum {
    const pieces = this.pieces();
    const known = this.#sums.get(abilType);
    if (known) return known;
    const sum: GearSum = { own: 0, gems: 0, percents: [] };
    let isWhole = true;
    for (const { item, cells } of pieces) {
      if (cells[WEAPON_DATA.ADD1_TYPE] === abilType) sum.own += cells[WEAPON_DATA.ADD1_VALUE];
      if (cells[WEAPON_DATA.ADD2_TYPE] === abilType) sum.own += cells[WEAPON_DATA.ADD2_VALUE];
      const { gem, statsOpt } = item;
      if (gem || statsOpt) isWhole &&= GemData.getRow(gem || statsOpt) !== null;
      const bonus = gem ? GemData.getBonus(gem, abilType) : null;
      if (bonus) {
        sum.gems += bonus.value;
        sum.percents.push(bonus.percent);
      } else if (!gem && statsOpt) {
        sum.gems += GemData.getStatOptionFlatBonus(statsOpt, abilType);
      }
    }
    // The table of gems may still be on its way.
    if (isWhole) this.#sums.set(abilType, sum);
    return sum;
  }

  /**
   * All that is worn and has a row. The bag is asked every time, but the tables only about a piece that is new: each
   * figure needs many sums.
   */
  pieces(): readonly Piece[] {
    const pieces = this.#pieces;
    let count = 0;
    const items = this.#owner.inventory && GDM.getIfLoaded('item_data');
    for (let slot = 1; items && slot < INVEQUIPIDX.MAX; slot++) {
      const item = this.worn(slot);
      if (!item?.itemType || !item.itemNo) continue;
      const known = pieces[count];
      const { itemNo } = item;
      const gemOpt = item.gem || item.statsOpt;
      if (known?.item !== item || known.itemNo !== itemNo || known.gemOpt !== gemOpt) {
        const row = items.getData(item.itemType, itemNo);
        if (!row) continue;
        pieces[count] = { item, itemNo, gemOpt, row, cells: cellNumbers(row) };
        this.#sums.clear();
      }
      count++;
    }
    if (pieces.length > count) {
      pieces.length = count;
      this.#sums.clear();
    }
    return pieces;
  }

  /** By `INVEQUIPIDX`. */
  worn(slot: number): WornItem | null | undefined {
    return this.#owner.inventory?.findByLocSlot(ITEMLOC.EQUIPPED_EQUIP, slot);
  }
}
