/** What the characters in view wear and shoot with. */

import { ITMPARTTOTYPE, ITMPARTTOVISPART, VISEQUIPIDX } from '#src/constants/items';
import { ammoSlotForItemNo } from '#src/gamedata/bag/items/ammunition';
import { playerAt } from '../actors';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';
import { takeSpeed } from '../zone/movement';

export function onEquip(change: ZoneEvents['char_equip_item'], { player }: Session): void {
  const { objectIdx, equipIdx, itemNo, refineGrade, gem, moveSpeed } = change;
  const char = playerAt(objectIdx);
  // Whoever is not in view has nothing to redraw.
  if (!char) return;
  const part = ITMPARTTOVISPART[equipIdx];
  // A slot that has no visible part skips the looks, but the speed below is still taken.
  if (part !== undefined && char.visParts) {
    // Stored before the refreshes, which are handed no item and so depend on what the character
    // holds.
    char.visParts[part] = { itemNo, refineGrade, gem };
    char.pawn?.setModelPart(part, itemNo);
    if (part === VISEQUIPIDX.WEAPON || part === VISEQUIPIDX.SHIELD) char.refreshWeaponGemEffect();
    char.refreshGradeGlow();
    // Item number 0 empties the slot, and makes no sound.
    if (itemNo) SoundEvents.equipItem(ITMPARTTOTYPE[equipIdx], itemNo, char);
  }
  if (moveSpeed) takeSpeed(char, moveSpeed, player);
}

/** The player's own is read from the bag. Taking it off names only what has left. */
export function onAmmunition({ objectIdx, ammoSlot, itemNo }: ZoneEvents['char_ammo'], { player }: Session): void {
  const char = playerAt(objectIdx);
  if (!char || char === player) return;
  const isLoaded = ammoSlot >= 0;
  // A negative slot means unloading, so the channel is worked out from the item that left and then
  // set to 0. A channel the character doesn't have is ignored.
  const channel = isLoaded ? ammoSlot : ammoSlotForItemNo(itemNo);
  if (channel in char.ammoItemNos) char.ammoItemNos[channel] = isLoaded ? itemNo : 0;
}
