/** What the script of a conversation (CON) finds before it runs. */
import { ITEMLOC, ITEMTYPE } from '../../constants/items';
import { numberOfSerial, typeOfSerial } from '../../gamedata/quests/itemSerial';
import { baseSkillOf, quantityInBag } from '../triggers/conditions';
import { countDeed } from './countDeed';
import { GF, VAR_INDEX } from './GF';
import { QF } from './QF';
import type { HostFunction } from './types';

/** The kinds of items, by the names that scripts have for them. */
const ITEM_TYPES = {
  FACE_ITEM: ITEMTYPE.FACE_ITEM,
  HELMET: ITEMTYPE.HELMET,
  ARMOR: ITEMTYPE.ARMOR,
  GAUNTLET: ITEMTYPE.ARMS,
  BOOTS: ITEMTYPE.BOOTS,
  KNAPSACK: ITEMTYPE.BACK,
  JEWEL: ITEMTYPE.JEWEL,
  WEAPON: ITEMTYPE.WEAPON,
  SUBWPN: ITEMTYPE.SHIELD,
  USE: ITEMTYPE.USE,
  ETC: ITEMTYPE.ETC,
  GEM: ITEMTYPE.GEM,
  NATURAL: ITEMTYPE.NATURAL,
  QUEST: ITEMTYPE.QUEST,
};

/**
 * Keeps each value and puts the prefix before its name: `GAUNTLET` behind `ITEM_TYPE_` becomes the
 * pair of `ITEM_TYPE_GAUNTLET` and `ITEMTYPE.ARMS`.
 */
const behind = <T>(prefix: string, members: Readonly<Record<string, T>>) =>
  Object.entries(members).map(([name, value]) => [prefix + name, value] as const);

export const SCRIPT_CONSTANTS = [...behind('SV_', VAR_INDEX), ...behind('ITEM_TYPE_', ITEM_TYPES)];

/** Some scripts pass the conversation first: the first number is the one that is meant. */
function ofNumber(answer: (number: number) => number, withoutOne = 0): HostFunction {
  return (...args) => {
    // Arguments of other kinds are passed over, so `({}, 12001)` and `(12001)` get the same
    // answer. A 0 is a number too; without any number `answer` isn't called.
    const number = args.find((each) => typeof each === 'number');
    return [number === undefined ? withoutOne : answer(number)];
  };
}

/** The server does it, through the trigger that the same script sends. */
const leftToServer: HostFunction = () => [1];

const OWN_FUNCTIONS: Readonly<Record<string, HostFunction>> = {
  GF_Random(...args) {
    const [first = 0, last] = args.filter((each) => typeof each === 'number');
    // One number is a count: 5 gives 0 to 4, and 0 or nothing counts as 1, which gives 0. Of two
    // numbers both ends are included: 3 and 6 make a count of 4, thus 3 to 6.
    const [lowest, count] = last === undefined ? [0, first || 1] : [first, last - first + 1];
    return [lowest + Math.floor(Math.random() * count)];
  },
  GF_checkUserMoney: ofNumber((amount) => {
    const money = MC!.inventory.money ?? 0;
    // Money is a plain number or a 64-bit object, which has to become a number before the
    // comparison.
    return (typeof money === 'number' ? money : money.toNumber()) >= amount ? 1 : 0;
  }),
  GF_checkNumOfInvItem: ofNumber((code) => quantityInBag(MC!, typeOfSerial(code), numberOfSerial(code))),
  GF_getIDXOfInvItem: ofNumber((code) => {
    // Matching items at another location don't count. The first match in the bag gives its slot;
    // no match gives -1, as does a call without a number.
    const inBag = MC!.inventory.items.filter(({ location }) => location === ITEMLOC.INVENTORY);
    return (
      inBag.find((item) => item.itemType === typeOfSerial(code) && item.itemNo === numberOfSerial(code))?.slotNo ?? -1
    );
  }, -1),
  GF_getZone: () => [MC!.zoneNo || 0],
  QF_getSkillLevel: ofNumber((id) => {
    const known = MC!.skills.skills.find(
      ({ skillIdx }) => skillIdx && (skillIdx === id || baseSkillOf(skillIdx) === id),
    );
    // The level is the distance from the base skill plus 1: skill 203 on base 201 is at level 3.
    // One that isn't known is at 0.
    return known ? known.skillIdx - baseSkillOf(known.skillIdx) + 1 : 0;
  }),
  GF_takeUserMoney: leftToServer,
  GF_addUserMoney: leftToServer,
  GF_takeItemFromInv: leftToServer,
  GF_giveUsableItemIntoInv: leftToServer,
  GF_giveEquipItemIntoInv: leftToServer,
  GF_openSeparate() {
    countDeed();
    GCM.system('Item separation is not available yet.');
    return [0];
  },
};

export const HOST_FUNCTIONS = [
  ...behind<HostFunction>('GF_', GF),
  ...behind<HostFunction>('QF_', QF),
  ...Object.entries(OWN_FUNCTIONS),
];
