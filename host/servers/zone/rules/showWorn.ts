import {
  COSTUMESLOT,
  INVEQUIPIDX,
  ITEMTYPE,
  ITMPARTTOTYPE,
  ITMPARTTOVISPART,
  ITMTYPETOCOSTUMESLOT,
  ITMTYPETOPART,
  SET_VISUAL_FLAG,
} from '#src/constants/items';
import * as packets from '#src/net/packets/game/bag';
import { encodeVisRefine } from '#src/net/packets/values/visRefine';
import { FIRST_AMMO_SLOT } from '../../itemRows';
import type { Player } from '../types';

/** Everyone sees what is worn in a slot now: a set on the body, else a piece of costume, else the gear. */
export function showWorn(player: Player, slot: number): void {
  const { objectIdx, moveSpeed, character } = player;
  const { bag } = character;
  const gear = bag.at(slot);
  if (slot >= FIRST_AMMO_SLOT) {
    const channel = slot - FIRST_AMMO_SLOT;
    player.tellOthers(packets.ammoBroadcast, { objectIdx, ammoSlot: gear ? channel : -1, itemNo: gear?.itemNo });
    return;
  }
  const set = slot === INVEQUIPIDX.ARMOR ? bag.costumes[COSTUMESLOT.SET] : null;
  const item = set ?? bag.costumes[ITMTYPETOCOSTUMESLOT[ITMPARTTOTYPE[slot]]] ?? gear;
  const itemNo = (item?.itemNo ?? 0) | (set ? SET_VISUAL_FLAG : 0);
  const looks = { refineGrade: (item?.refine ?? 0) >> 4, gem: item?.gem ?? 0 };
  const part = ITMPARTTOVISPART[slot];
  if (part !== undefined) character.parts[part] = { itemNo, refine: encodeVisRefine(looks) };
  player.tellAll(packets.equipBroadcast, { objectIdx, equipIdx: slot, itemNo, ...looks, moveSpeed });
}

/** The same for the slot that a costume of this type of item covers. */
export function showCostume(player: Player, itemType: number): void {
  showWorn(player, itemType === ITEMTYPE.SET ? INVEQUIPIDX.ARMOR : ITMTYPETOPART[itemType]);
}
