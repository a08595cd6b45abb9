import { ITEMTYPE } from '../../constants/items';
import type { ItemKind } from '../../net/packets/values/packedItem';
import type { PlacedItem } from '../../net/packets/values/slotUpdates';
import type { CarriedItems } from '../bag/CarriedItems';
import { isSameKind } from '../bag/items/isSameItem';
import { CraftData, exactly } from './CraftData';
import type { CraftIngredient, CraftMatch, CraftRecipe } from './types';

/** What the player chose holds for all recipes, as long as the page lives: an item for each family, and the protections. */
const lastPick = new Map<number, ItemKind>();
const protectOn = new Set<number>();

/** A recipe, and the stacks that would pay for it as the bag is now. */
export class CraftOrder {
  readonly recipe: CraftRecipe;
  readonly ingredients: readonly CraftIngredient[];
  /** What may burn instead of the materials. */
  readonly protection: CraftIngredient | null;
  readonly #bag: CarriedItems;

  constructor(bag: CarriedItems, recipe: CraftRecipe) {
    this.#bag = bag;
    this.recipe = recipe;
    this.ingredients = CraftData.ingredientsOf(recipe);
    const itemNo = CraftData.protectionItemFor(recipe.itemType, recipe.itemNo);
    this.protection = itemNo ? exactly({ itemType: ITEMTYPE.NATURAL, itemNo }) : null;
  }

  /** The player's choice while it can pay, else the largest stack. */
  stackFor(ingredient: CraftIngredient): PlacedItem | null {
    const chosen = this.choices(ingredient).find((stack) => isSameKind(stack, lastPick.get(ingredient.family)));
    return chosen ?? CraftData.findMatch(ingredient, this.#bag.items);
  }

  held(ingredient: CraftIngredient): number {
    return CraftData.ownedQty(ingredient, this.#bag.items);
  }

  /** Of each item that can pay for a generic slot its largest stack, in the order of the tables. */
  choices(ingredient: CraftIngredient): PlacedItem[] {
    if (!ingredient.generic) return [];
    const { items } = this.#bag;
    const isBest = (item: PlacedItem) => item === CraftData.findMatch(exactly(item, ingredient.amount), items);
    return items
      .filter((item) => CraftData.itemQualifies(ingredient, item) && isBest(item))
      .sort((a, b) => a.itemType - b.itemType || a.itemNo - b.itemNo);
  }

  /** All that the world has for a generic slot, each name once. */
  members(ingredient: CraftIngredient): (ItemKind & { name: string })[] {
    const byName = new Map<string, ItemKind>();
    for (const member of CraftData.getFamilyMembers(ingredient.family)) {
      const name = GDM.getNow('item_data').getName(member.itemType, member.itemNo);
      if (name && !byName.has(name) && CraftData.itemQualifies(ingredient, member)) byName.set(name, member);
    }
    return Array.from(byName, ([name, member]) => ({ ...member, name }));
  }

  choose({ family }: CraftIngredient, { itemType, itemNo }: ItemKind): void {
    lastPick.set(family, { itemType, itemNo });
  }

  chooseNext(ingredient: CraftIngredient): void {
    const choices = this.choices(ingredient);
    const now = Math.max(choices.indexOf(this.stackFor(ingredient)!), 0);
    if (choices.length > 0) this.choose(ingredient, choices[(now + 1) % choices.length]);
  }

  get matches(): CraftMatch<PlacedItem>[] {
    return this.ingredients.flatMap((ingredient) => {
      const item = this.stackFor(ingredient);
      return item ? { ingredient, item } : [];
    });
  }

  get isComplete(): boolean {
    return this.ingredients.length > 0 && this.matches.length === this.ingredients.length;
  }

  /** Null while it is switched off, as it is at first: nothing bought is spent unasked. */
  get protectionStack(): PlacedItem | null {
    return this.protection && protectOn.has(this.protection.itemNo) ? this.stackFor(this.protection) : null;
  }

  switchProtection(): void {
    if (this.protection && !protectOn.delete(this.protection.itemNo)) protectOn.add(this.protection.itemNo);
  }
}
