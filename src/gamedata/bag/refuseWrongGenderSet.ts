import { SET_GENDER } from '../../constants/items';
import type { ItemKind } from '../../net/packets/values/packedItem';
import { fullSetFits, fullSetGender } from './items/fullSets';

/** Whether the player can't wear a set; they are told so. */
export function refuseWrongGenderSet({ itemType, itemNo }: ItemKind): boolean {
  if (!MC || fullSetFits(itemType, itemNo, MC.gender)) return false;
  GCM.system(`Only ${fullSetGender(itemNo) === SET_GENDER.MALE ? 'male' : 'female'} characters can wear this set.`);
  return true;
}
