import { INVEQUIPIDX, ITEMTYPE, ITMTYPETOPART } from '#src/constants/items';
import * as packets from '#src/net/packets/game/bag';
import { dress } from '../../dress';
import { FIRST_AMMO_SLOT } from '../../itemRows';
import type { Player } from '../types';

/** Everyone sees what is worn in a slot now. */
export function showWorn(player: Player, slot: number): void {
  const { objectIdx, moveSpeed, character } = player;
  if (slot >= FIRST_AMMO_SLOT) {
    const gear = character.bag.at(slot);
    const channel = slot - FIRST_AMMO_SLOT;
    player.tellOthers(packets.ammoBroadcast, { objectIdx, ammoSlot: gear ? channel : -1, itemNo: gear?.itemNo });
    return;
  }
  player.tellAll(packets.equipBroadcast, { objectIdx, equipIdx: slot, ...dress(character, slot), moveSpeed });
}

/** The same for the slot that a costume of this type of item covers. */
export function showCostume(player: Player, itemType: number): void {
  showWorn(player, itemType === ITEMTYPE.SET ? INVEQUIPIDX.ARMOR : ITMTYPETOPART[itemType]);
}
