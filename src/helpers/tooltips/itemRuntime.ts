import { gradeOf } from '../../gamedata/craft/pieceFigures';
import type { SoldItem } from '../../gamedata/trade/shop/prices';

/** A packed item, the longer record of a few packets, or no more than a shop knows of its wares. */
export type DescribedItem = SoldItem;

export interface ItemRuntime {
  refineGrade: number;
  /** Percent. */
  lifespan: number;
  appraised: boolean;
  /** Null for a piece that doesn't exist yet. */
  durability: number | null;
}

const FULL_LIFESPAN = 100;

/** What has become of one piece, whichever record tells it. */
export function _itemRuntime(item: DescribedItem): ItemRuntime {
  return {
    refineGrade: typeof item.refine === 'number' ? gradeOf(item.refine) : (item.refineGrade ?? 0),
    lifespan: item.lifespan ?? item.itemLife ?? FULL_LIFESPAN,
    appraised: Boolean(item.appraised ?? item.isAppraised ?? true),
    durability: item.durability ?? null,
  };
}
