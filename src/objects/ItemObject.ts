import type { GameObject } from './GameObject';

/** An item, or money, on the ground. */
export interface ItemObject extends GameObject {
  item: { readonly itemType: number } | null;
  /** For whom it is reserved: the low half of a character's tag; 0 for nobody. */
  ownerTag: number;
  /** When the client heard of it, in milliseconds. */
  droppedAt: number;
  name: string;
}
