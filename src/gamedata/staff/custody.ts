/** Servers store these codes as bare numbers: none is ever given another meaning. */
import { codesOf, labelsOf } from './codeTable';

/** What can happen to an item: from 10 it comes into the world, from 30 it moves, from 50 it changes, from 70 it goes. */
const HAPPENINGS = {
  UNEXPLAINED: [0, 'Unexplained'],
  PREDATES_TRACKING: [1, 'Predates tracking'],
  MONSTER_DROP: [10, 'Monster drop'],
  PICKED_UP: [11, 'Picked up'],
  BOUGHT_FROM_NPC: [12, 'Bought from NPC'],
  QUEST_REWARD: [13, 'Quest reward'],
  CRAFTED: [14, 'Crafted'],
  OPENED_FROM_CHEST: [15, 'Opened from chest'],
  ITEM_MALL_CLAIM: [16, 'Item mall claim'],
  BETA_COMPENSATION: [17, 'Beta compensation'],
  UNION_SHOP: [18, 'Union shop'],
  GM_SPAWNED: [19, 'GM spawned'],
  STARTER_GEAR: [20, 'Starter gear'],
  SALVAGED_MATERIALS: [21, 'Salvaged materials'],
  TRADED_IN: [30, 'Traded in'],
  TRADED_AWAY: [31, 'Traded away'],
  BOUGHT_FROM_STALL: [32, 'Bought from stall'],
  SOLD_AT_STALL: [33, 'Sold at stall'],
  STORED: [34, 'Stored'],
  WITHDRAWN: [35, 'Withdrawn'],
  CLAN_CHEST_IN: [36, 'Clan chest in'],
  CLAN_CHEST_OUT: [37, 'Clan chest out'],
  DROPPED: [38, 'Dropped'],
  MOVED_SLOT: [39, 'Moved slot'],
  REFINED: [50, 'Refined'],
  REFINE_FAILED: [51, 'Refine failed'],
  GEM_SOCKETED: [52, 'Gem socketed'],
  GEM_REMOVED: [53, 'Gem removed'],
  DRILLED: [54, 'Drilled'],
  IDENTIFIED: [55, 'Identified'],
  REPAIRED: [56, 'Repaired'],
  SOLD_TO_NPC: [70, 'Sold to NPC'],
  CONSUMED: [71, 'Consumed'],
  USED_IN_CRAFT: [72, 'Used in craft'],
  DISASSEMBLED: [73, 'Disassembled'],
  TAKEN_BY_QUEST: [74, 'Taken by quest'],
  WORN_OUT: [75, 'Worn out'],
  EXPIRED: [76, 'Expired'],
  GM_REMOVED: [77, 'GM removed'],
  LOST_BAG_FULL: [78, 'Lost, bag full'],
  FIRED: [79, 'Fired'],
  SOLD_TO_GEM_BUYER: [80, 'Sold to Gem Buyer'],
} as const;

export const CUSTODY = codesOf(HAPPENINGS);
export const EVENTS = labelsOf(HAPPENINGS);

const PLACES = {
  GONE: [0, 'Gone'],
  INVENTORY: [1, 'Inventory'],
  STORAGE: [2, 'Storage'],
  CLAN_CHEST: [3, 'Clan chest'],
  GROUND: [4, 'On the ground'],
  MALL_BOX: [5, 'Item mall box'],
  STALL: [6, 'In a stall'],
  PET_BAG: [7, "In a pet's bag"],
} as const;

export const LOCATION = codesOf(PLACES);
export const LOCATIONS = labelsOf(PLACES);

/** A finding, and what staff did: no fault, but worth seeing at once. */
export const FLAGGED: Readonly<Record<number, 'bad' | 'warn' | undefined>> = {
  [CUSTODY.UNEXPLAINED]: 'bad',
  [CUSTODY.GM_SPAWNED]: 'warn',
  [CUSTODY.GM_REMOVED]: 'warn',
};
