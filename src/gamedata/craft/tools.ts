/** Drills, picks and hammers: what each is, and what it can work on. */

import { ITEM_LIFESPAN_MAX, ITEMTYPE, isEquipment } from '../../constants/items';
import type { Item, ItemKind } from '../../net/packets/values/packedItem';
import { USE_TYPE_PERFECT_DRILL, USE_TYPE_SEPARATION_DRILL, USE_TYPE_SOCKET_DRILL } from '../bag/useTypes';
import { CraftData } from './CraftData';
import { canSocketGem } from './canSocketGem';
import { ItemModData } from './ItemModData';

/** What is done to a socket. */
export type SocketWork = 'gem' | 'drill' | 'degem' | 'degemPerfect';

const WORK_OF_USE_TYPE: Readonly<Record<number, SocketWork>> = {
  [USE_TYPE_SOCKET_DRILL]: 'drill',
  [USE_TYPE_SEPARATION_DRILL]: 'degem',
  [USE_TYPE_PERFECT_DRILL]: 'degemPerfect',
};

/** Nothing for what is neither a gem nor a tool for sockets. */
export function socketWorkOf({ itemType, itemNo }: ItemKind): SocketWork | undefined {
  if (itemType === ITEMTYPE.GEM) return 'gem';
  return itemType === ITEMTYPE.USE ? WORK_OF_USE_TYPE[CraftData.getItemFamily(itemType, itemNo)] : undefined;
}

export function takesSocketWork({ itemType, socketed, gem }: Item, work: SocketWork): boolean {
  if (work === 'gem') return canSocketGem(itemType) && socketed && !gem;
  if (work === 'drill') return canSocketGem(itemType) && !socketed;
  return Boolean(gem);
}

/** It mends nothing: it gives a piece another rolled stat. */
const REROLL_HAMMER_ITEM_NO = 292;
/** Hammers up to this quality take a point of durability. */
const REPAIR_TOOL_LOSSLESS_QUALITY = 50;

export type HammerWork = 'reroll' | 'repair' | 'roughRepair';

export function hammerWorkOf({ itemNo }: ItemKind): HammerWork {
  if (itemNo === REROLL_HAMMER_ITEM_NO) return 'reroll';
  return ItemModData.getItemQuality(ITEMTYPE.USE, itemNo) > REPAIR_TOOL_LOSSLESS_QUALITY ? 'repair' : 'roughRepair';
}

/** A gem lies where the rolled stat would, and a piece that isn't appraised has none yet. */
export function takesHammerWork({ itemType, appraised, gem, lifespan }: Item, work: HammerWork): boolean {
  return isEquipment(itemType) && (work === 'reroll' ? appraised && !gem : lifespan < ITEM_LIFESPAN_MAX);
}
