import type { Item, ItemKind } from '../../net/packets/values/packedItem';

/** Something that can be made. */
export interface CraftRecipe extends ItemKind {
  /** The craft that makes it, and the level that it takes. */
  craftSkill: number;
  craftLevel: number;
  /** Where the reckoning of a failure starts. */
  craftDifficult: number;
  recipeRow: number;
}

/** One of a recipe's four slots. Type and number are 0 where it names no item. */
export interface CraftIngredient extends ItemKind {
  slotIndex: number;
  amount: number;
  /** Any item of the family pays for it. */
  generic: boolean;
  family: number;
  /** Of the gem that is made; weak chemicals don't serve for the higher ones. */
  gemGrade?: number;
}

/** An ingredient, and the stack that pays for it. */
export interface CraftMatch<Stack extends ItemKind = ItemKind> {
  ingredient: CraftIngredient;
  item: Stack;
}

export interface RefinePick<Stack = Pick<Item, 'itemNo'>> {
  item: Stack;
  count: number;
}

/** Talisman, Catalyst, Enhancement and Protection. */
export type MaterialKey = 'mat1' | 'mat2' | 'mat3' | 'mat4';

export type RefineMaterials<Stack = Pick<Item, 'itemNo'>> = Partial<Record<MaterialKey, RefinePick<Stack> | null>>;
