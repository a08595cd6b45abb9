import type { Character } from '#host/servers/Character';
import { makeItem } from '#host/servers/itemRows';
import { INVEQUIPIDX, ITEMTYPE } from '#src/constants/items';

/** So worn that the HUD warns of it. */
export function wearOldGear({ bag }: Character): void {
  bag.slots[INVEQUIPIDX.HELMET] = { ...makeItem(ITEMTYPE.HELMET, 1)!, lifespan: 0 };
  bag.slots[INVEQUIPIDX.WEAPON] = { ...makeItem(ITEMTYPE.WEAPON, 1)!, lifespan: 9 };
}
