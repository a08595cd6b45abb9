import { COSTUMESLOT, INVEQUIPIDX, ITEMLOC, VISEQUIPIDX } from '../constants/items';
import type { CarriedItems } from '../gamedata/bag/CarriedItems';
import type { Grades } from './pawnTypes';

/** Where the piece that is seen in a slot may lie: costumes cover the gear, and a full set covers the body's costume. */
const GRADE_GLOW_EQUIP = [
  { visible: VISEQUIPIDX.HELMET, worn: INVEQUIPIDX.HELMET, costumes: [COSTUMESLOT.HELMET] },
  { visible: VISEQUIPIDX.ARMOR, worn: INVEQUIPIDX.ARMOR, costumes: [COSTUMESLOT.SET, COSTUMESLOT.ARMOR] },
  { visible: VISEQUIPIDX.ARMS, worn: INVEQUIPIDX.ARMS, costumes: [COSTUMESLOT.ARMS] },
  { visible: VISEQUIPIDX.BOOTS, worn: INVEQUIPIDX.BOOTS, costumes: [COSTUMESLOT.BOOTS] },
  { visible: VISEQUIPIDX.FACE_ITEM, worn: INVEQUIPIDX.FACE_ITEM, costumes: [COSTUMESLOT.FACE_ITEM] },
  { visible: VISEQUIPIDX.BACK, worn: INVEQUIPIDX.BACK, costumes: [COSTUMESLOT.BACK] },
  { visible: VISEQUIPIDX.WEAPON, worn: INVEQUIPIDX.WEAPON, costumes: [] },
  { visible: VISEQUIPIDX.SHIELD, worn: INVEQUIPIDX.SHIELD, costumes: [] },
];

/** The refine grade of what is seen in each of the player's slots. */
export function wornGrades(inventory: CarriedItems): Grades {
  const grades: Grades = {};
  for (const { visible, worn, costumes } of GRADE_GLOW_EQUIP) {
    const costume = costumes.map((slot) => inventory.findByLocSlot(ITEMLOC.EQUIPPED_COSTUME, slot)).find(Boolean);
    const item = costume ?? inventory.findByLocSlot(ITEMLOC.EQUIPPED_EQUIP, worn);
    grades[visible] = (item?.refine ?? 0) >> 4;
  }
  return grades;
}
