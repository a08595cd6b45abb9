import { ITEMTYPE } from '../../constants/items';
import type { PlacedItem } from '../../net/packets/values/slotUpdates';
import type { CarriedItems } from '../bag/CarriedItems';
import { isSameItem } from '../bag/items/isSameItem';
import { CraftData, stackQty } from './CraftData';
import { ItemModData } from './ItemModData';
import { gradeOf } from './pieceFigures';
import type { CraftIngredient, MaterialKey, RefineMaterials } from './types';

const { TALISMAN, CATALYST, ENHANCEMENT, PROTECTION } = ItemModData.REFINE_USETYPE;

interface Material {
  label: string;
  /** What stands under its cell while there is nothing better to say. */
  tag: string;
  family: number;
  /** So many count in one try. */
  cap: number;
  /** Tenths of a percent for each unit. */
  bonusOf?(itemNo: number): number;
}

/** In the order of the request. The recipe chooses the first, and says how many. */
export const MATERIALS: Readonly<Record<MaterialKey, Material>> = {
  mat1: { label: 'Talisman', tag: 'required', family: TALISMAN, cap: 0 },
  mat2: {
    label: 'Catalyst',
    tag: 'required',
    family: CATALYST,
    cap: ItemModData.REFINE_CATALYST_MAX_COUNT,
    bonusOf: ItemModData.getCatalystBonus,
  },
  mat3: {
    label: 'Enhancement',
    tag: '+ success',
    family: ENHANCEMENT,
    cap: ItemModData.REFINE_ENHANCE_MAX_COUNT,
    bonusOf: ItemModData.getRuneBonus,
  },
  mat4: { label: 'Protection', tag: 'anti-loss', family: PROTECTION, cap: 1 },
};
export const MATERIAL_KEYS = Object.keys(MATERIALS) as MaterialKey[];

/** What the player has laid out on the smith's anvil: a piece, and the materials for its next grade. */
export class RefineOrder {
  piece!: PlacedItem;
  /** Null for a piece that can't be refined, and until the recipes have come. */
  talisman: CraftIngredient | null = null;
  readonly picks: RefineMaterials<PlacedItem> = {};
  readonly #bag: CarriedItems;

  constructor(bag: CarriedItems, piece: PlacedItem) {
    this.#bag = bag;
    this.follow(piece);
  }

  /** After each change of the bag: a pick shrinks with its stack, and goes when something else lies in its slot. */
  follow(piece: PlacedItem): void {
    this.piece = piece;
    for (const key of MATERIAL_KEYS) {
      const pick = this.picks[key];
      const there = pick && this.#bag.findByLocSlot(pick.item.location, pick.item.slotNo);
      const stays = there && isSameItem(there, pick.item);
      this.picks[key] = stays ? { item: there, count: Math.min(pick.count, stackQty(there)) } : null;
    }
    this.talisman = ItemModData.getRefineMat1(piece.itemType, piece.itemNo);
    const stack = this.talisman && CraftData.findMatch(this.talisman, this.#bag.items);
    this.picks.mat1 = stack && { item: stack, count: this.talisman!.amount };
  }

  /** The stacks of the bag that are of a slot's family. */
  candidates(key: MaterialKey): PlacedItem[] {
    const fits = ({ itemType, itemNo }: PlacedItem) =>
      itemType === ITEMTYPE.NATURAL && CraftData.getItemFamily(itemType, itemNo) === MATERIALS[key].family;
    return this.#bag.inBag().filter(fits);
  }

  get grade(): number {
    return gradeOf(this.piece.refine);
  }

  get isAtTop(): boolean {
    return this.grade >= ItemModData.REFINE_MAX_GRADE;
  }

  get chance(): number {
    return ItemModData.projectRefineChance(this.piece, this.picks);
  }

  get fee(): number {
    return this.isAtTop ? 0 : ItemModData.getRefinePrice(this.piece);
  }

  /** All but the fee is there. */
  get isComplete(): boolean {
    return !this.isAtTop && Boolean(this.picks.mat1 && this.picks.mat2);
  }

  /** All that a "yes" agrees to spend: it no longer holds once this reads otherwise. */
  get terms(): string {
    return MATERIAL_KEYS.map((key) => `${this.picks[key]?.item.itemNo}x${this.picks[key]?.count}`).join();
  }
}
