import {
  COSTUMESLOT,
  INVEQUIPIDX,
  ITMPARTTOTYPE,
  ITMPARTTOVISPART,
  ITMTYPETOCOSTUMESLOT,
  SET_VISUAL_FLAG,
} from '#src/constants/items';
import { encodeVisRefine } from '#src/net/packets/values/visRefine';
import type { Character } from './Character';

/** Puts on the figure what is worn in a slot, and says how it looks: a set, else a piece of costume, else the gear. */
export function dress(character: Character, slot: number) {
  const { bag } = character;
  const set = slot === INVEQUIPIDX.ARMOR ? bag.costumes[COSTUMESLOT.SET] : null;
  const item = set ?? bag.costumes[ITMTYPETOCOSTUMESLOT[ITMPARTTOTYPE[slot]]] ?? bag.at(slot);
  const itemNo = (item?.itemNo ?? 0) | (set ? SET_VISUAL_FLAG : 0);
  const looks = { refineGrade: (item?.refine ?? 0) >> 4, gem: item?.gem ?? 0 };
  const part = ITMPARTTOVISPART[slot];
  if (part !== undefined) character.parts[part] = { itemNo, refine: encodeVisRefine(looks) };
  return { itemNo, ...looks };
}
