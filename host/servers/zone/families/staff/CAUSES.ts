/*
 * Says, for requests that move items, which custody code explains a gain, a loss or a change in
 * the bag. The key is the packet object itself, so a lookup needs the same imported object and not
 * its name. Requests that move things alike share one Cause, and the direction of the move picks
 * the code. Some causes also name a place or work out a reference number from the player and the
 * request.
 */
import { CUSTODY, LOCATION } from '#src/gamedata/staff/custody';
import * as bag from '#src/net/packets/game/bag';
import * as clan from '#src/net/packets/game/company/clanHouse';
import * as craft from '#src/net/packets/game/craft';
import * as fair from '#src/net/packets/game/fair/luckySpin';
import { slotMachineSpin } from '#src/net/packets/game/fair/slotMachine';
import * as pets from '#src/net/packets/game/pets/pets';
import { questRequest } from '#src/net/packets/game/quests';
import * as season from '#src/net/packets/game/seasons/season';
import { compensationClaim } from '#src/net/packets/game/trade/compensation';
import * as mall from '#src/net/packets/game/trade/itemMall';
import * as shops from '#src/net/packets/game/trade/shops';
import * as stalls from '#src/net/packets/game/trade/stalls';
import { tradeAction } from '#src/net/packets/game/trade/trade';
import { pickUp } from '#src/net/packets/game/zone/objects';
import type { Player } from '../../types';

/** Why things come into a bag and leave it. What is left out counts as unexplained. */
export interface Cause {
  /**
   * Each field may be missing: opening the mall's parcel has only a gain, and repairing with a
   * tool only a loss.
   */
  gain?: number;
  loss?: number;
  /** Of a piece that stays, but is no longer what it was. */
  change?: number;
  /** Where lost things go on existing, and gained ones may have been. */
  place?: number;
  /** The number by which the staff's window names the merchant, the clan or the chest. */
  ref?(player: Player, request: object): number;
}

/**
 * Gain and loss are seen from the bag: a deposit is a loss to it and a withdrawal a gain, so one
 * entry serves both requests.
 */
const STORAGE: Cause = { gain: CUSTODY.WITHDRAWN, loss: CUSTODY.STORED, place: LOCATION.STORAGE };
const CHEST: Cause = {
  gain: CUSTODY.CLAN_CHEST_OUT,
  loss: CUSTODY.CLAN_CHEST_IN,
  place: LOCATION.CLAN_CHEST,
  // The clan is looked up when this is called, and a character without one gives 0.
  ref: ({ zones, character }) => zones.clans.of(character)?.id ?? 0,
};
/**
 * Serves both picking up and dropping: what enters the bag came from the ground, and what leaves
 * it lies there.
 */
const GROUND: Cause = { gain: CUSTODY.PICKED_UP, loss: CUSTODY.DROPPED, place: LOCATION.GROUND };
/**
 * The codes are the same as for the storage, so the place alone tells the two apart.
 */
const PET: Cause = { gain: CUSTODY.WITHDRAWN, loss: CUSTODY.STORED, place: LOCATION.PET_BAG };
/**
 * Buying from a stall and selling to one share this entry: the first shows as a gain to the bag,
 * the second as a loss.
 */
const STALL: Cause = { gain: CUSTODY.BOUGHT_FROM_STALL, loss: CUSTODY.SOLD_AT_STALL };
const SHOP: Cause = {
  gain: CUSTODY.BOUGHT_FROM_NPC,
  loss: CUSTODY.SOLD_TO_NPC,
  // The request carries the merchant's index in the zones, which is turned into its npcNo. A
  // missing index counts as 0, and a merchant who isn't found gives 0. Buying a pet's costume is
  // explained through this as well.
  ref: ({ zones }, { npcIdx = 0 }: { npcIdx?: number }) => zones.villagers.get(npcIdx)?.npcNo ?? 0,
};
/**
 * Also stands for the season's quest and its exchange, so rewards bought with season points count
 * as quest rewards.
 */
const QUEST: Cause = { gain: CUSTODY.QUEST_REWARD, loss: CUSTODY.TAKEN_BY_QUEST };
/** Of the codes, which are the tracker's own, none is nearer. */
const PRIZE: Cause = { gain: CUSTODY.QUEST_REWARD };
/**
 * One request can touch three things: the gem that comes out is gained, what is used up is lost,
 * and the piece that held the gem stays but is changed. The gem and the piece get the same code.
 */
const DEGEM: Cause = { gain: CUSTODY.GEM_REMOVED, loss: CUSTODY.CONSUMED, change: CUSTODY.GEM_REMOVED };

/** By the request that moved them. */
export const CAUSES = new Map<object, Cause>([
  [pickUp, GROUND],
  [bag.dropItem, GROUND],
  [bag.useItem, { gain: CUSTODY.OPENED_FROM_CHEST, loss: CUSTODY.CONSUMED }],
  [shops.npcTrade, SHOP],
  [shops.repairWithTool, { loss: CUSTODY.CONSUMED }],
  [shops.storageDeposit, STORAGE],
  [shops.storageWithdraw, STORAGE],
  [clan.clanStorageDeposit, CHEST],
  [clan.clanStorageWithdraw, CHEST],
  [tradeAction, { gain: CUSTODY.TRADED_IN, loss: CUSTODY.TRADED_AWAY }],
  [stalls.buyFromShop, STALL],
  [stalls.sellToShop, STALL],
  [mall.mallTake, { gain: CUSTODY.ITEM_MALL_CLAIM }],
  [mall.mallSellGem, { loss: CUSTODY.SOLD_TO_GEM_BUYER }],
  [mall.unionBuy, { gain: CUSTODY.UNION_SHOP }],
  [compensationClaim, { gain: CUSTODY.BETA_COMPENSATION }],
  [craft.craft, { gain: CUSTODY.CRAFTED, loss: CUSTODY.USED_IN_CRAFT }],
  [craft.openChest, { gain: CUSTODY.OPENED_FROM_CHEST, loss: CUSTODY.CONSUMED }],
  [craft.disassemble, { gain: CUSTODY.SALVAGED_MATERIALS, loss: CUSTODY.DISASSEMBLED }],
  [craft.refine, { loss: CUSTODY.CONSUMED, change: CUSTODY.REFINED }],
  [craft.drill, { loss: CUSTODY.CONSUMED, change: CUSTODY.DRILLED }],
  [craft.insertGem, { loss: CUSTODY.GEM_SOCKETED, change: CUSTODY.GEM_SOCKETED }],
  [craft.degem, DEGEM],
  [craft.degemPerfect, DEGEM],
  [questRequest, QUEST],
  [season.seasonQuest, QUEST],
  [season.seasonExchange, QUEST],
  [fair.luckySpin, PRIZE],
  [fair.luckySpinPaid, PRIZE],
  [slotMachineSpin, PRIZE],
  [pets.petWear, PET],
  [pets.petUnwear, PET],
  [pets.petPouchTake, PET],
  [pets.petBagTakeAll, PET],
  [pets.petShopBuyCostume, SHOP],
]);
