import type { Item, ItemKind } from '#src/net/packets/values/packedItem';

export const isSameKind = (one: ItemKind, other: ItemKind | null | undefined): boolean =>
  one.itemType === other?.itemType && one.itemNo === other.itemNo;

/**
 * Whether a slot still holds what the player meant. A slot alone doesn't tell: while a question or a list is open, wearing
 * something or picking something up puts another item there.
 */
export const isSameItem = (one: Item, other: Item): boolean =>
  isSameKind(one, other) &&
  one.socketed === other.socketed &&
  one.refine === other.refine &&
  one.gem === other.gem &&
  one.statsOpt === other.statsOpt;
