import { SET_GENDER } from '../../constants/items';
import type { Item } from '../../net/packets/values/packedItem';
import { fullSetFits, fullSetGender } from './items/fullSets';

/** Whether the player can't wear a set; they are told so. */
export function refuseWrongGenderSet({ itemType, itemNo }: Pick<Item, 'itemType' | 'itemNo'>): boolean {
  if (!MC || fullSetFits(itemType, itemNo, MC.gender)) return false;
  GCM.system(`Only ${fullSetGender(itemNo) === SET_GENDER.MALE ? 'male' : 'female'} characters can wear this set.`);
  return true;
}
