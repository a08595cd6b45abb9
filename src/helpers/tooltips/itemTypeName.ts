import { ITEMTYPE } from '../../constants/items';
import { SKILL_WEAPON_NAME } from '../../gamedata/skills/skillRules';
import { AMMO_TYPE } from '../../loaders/columns';
import type { DescribedItem } from './itemRuntime';

const TYPE_NAME: Readonly<Record<number, string>> = {
  [ITEMTYPE.FACE_ITEM]: 'Face Accessory',
  [ITEMTYPE.HELMET]: 'Helm',
  [ITEMTYPE.ARMOR]: 'Body Armour',
  [ITEMTYPE.ARMS]: 'Gauntlet',
  [ITEMTYPE.BOOTS]: 'Boots',
  [ITEMTYPE.BACK]: 'Back',
  [ITEMTYPE.JEWEL]: 'Jewellery',
  [ITEMTYPE.WEAPON]: 'Weapon',
  [ITEMTYPE.SHIELD]: 'Shield',
  [ITEMTYPE.USE]: 'Consumable',
  [ITEMTYPE.GEM]: 'Gem',
  [ITEMTYPE.NATURAL]: 'Material',
  [ITEMTYPE.QUEST]: 'Quest Item',
  [ITEMTYPE.RIDE_PART]: 'Cart Part',
  [ITEMTYPE.SET]: 'Costume Set',
  [ITEMTYPE.MOUNT]: 'Mount',
};

/** A weapon is called what the skills that ask for it call it. */
const WPN_TYPE_NAME = SKILL_WEAPON_NAME;

const AMMO_TYPE_NAME = { [AMMO_TYPE.ARROW]: 'Arrow', [AMMO_TYPE.BULLET]: 'Bullet', [AMMO_TYPE.SHELL]: 'Shell' };
const CHEMICALS = 428;

/** Types whose items are named by their family. */
const FAMILY_NAME: Readonly<Record<number, Readonly<Record<number, string>>>> = {
  [ITEMTYPE.WEAPON]: WPN_TYPE_NAME,
  [ITEMTYPE.NATURAL]: { ...AMMO_TYPE_NAME, [CHEMICALS]: 'Chemical' },
};

/** `family` is the code in the type column of the item's row. */
export function _itemTypeName({ itemType, itemNo }: DescribedItem, family: number): string {
  if (PetItems.isWearItem(itemType, itemNo)) return PetItems.typeName(itemNo);
  return FAMILY_NAME[itemType]?.[family] ?? TYPE_NAME[itemType] ?? 'Item';
}
