import { ITEMTYPE, SET_GENDER } from '#src/constants/items';
import { SET_DATA } from '#src/loaders/columns';
import { itemCells } from './itemCells';

/** For whom a full-body set is made, as `SET_GENDER` has it; for everybody, as far as is known. */
export const fullSetGender = (setNo: number): number =>
  itemCells(ITEMTYPE.SET, setNo)?.[SET_DATA.GENDER] ?? SET_GENDER.BOTH;

/** Characters are men with gender 0 and women with 1. */
export function fullSetFits(itemType: number, itemNo: number, gender: number): boolean {
  const wanted = itemType === ITEMTYPE.SET ? fullSetGender(itemNo) : SET_GENDER.BOTH;
  return wanted === SET_GENDER.BOTH || wanted === (gender === 0 ? SET_GENDER.MALE : SET_GENDER.FEMALE);
}
