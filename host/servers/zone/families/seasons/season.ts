/*
 * Answers what clients ask about season events: the state, the Halloween quest, the exchange of
 * points for rewards, and the board. The quest's rules and the board come from Outbreak and the
 * points from the calendar, while the price list and the purchase are kept here. The exchange
 * doesn't ask whether the event is running.
 */
import { makeItem } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { ITEMTYPE } from '#src/constants/items';
import { OUTBREAK_NPC } from '#src/constants/npcTypes';
import { HALLOWEEN } from '#src/gamedata/seasons/SEASON_EVENTS';
import * as packets from '#src/net/packets/game/seasons/season';
import { EXCHANGE_OP, EXCHANGE_RESULT, QUEST_RESULT, type Reward } from '#src/net/packets/game/seasons/season';
import { giveItem } from '../../rules/belongings';
import { standsWith } from '../../rules/standsWith';
import type { Player, ZoneFamily } from '../../types';
import { contentsOf } from '../trade/mallCatalog';
import { calendarOf } from './Calendar';
import { answerQuest, boardFor, tellQuest } from './Outbreak';

const { SET, BACK, USE } = ITEMTYPE;

/** A purchase names only the number, so no two share one. */
const REWARDS: Reward[] = [
  { itemType: SET, itemNo: 1, cost: 10 },
  { itemType: SET, itemNo: 2, cost: 20 },
  { itemType: BACK, itemNo: 103, cost: 20 },
  { itemType: USE, itemNo: 1703, cost: 30 },
  { itemType: USE, itemNo: 1709, cost: 50 },
].map((reward) => {
  // A reward with contents counts as a box, and the list shows them.
  const setItems = [...contentsOf(reward)];
  return { ...reward, isBox: setItems.length > 0, setItems };
});

/**
 * The order of the checks decides which refusal is heard: an unknown number is named as such even
 * from afar.
 */
function buy(player: Player, reward?: Reward): number {
  const calendar = calendarOf(player.zones);
  const item = reward && makeItem(reward.itemType, reward.itemNo);
  if (!item) return EXCHANGE_RESULT.UNKNOWN;
  if (!standsWith(player, OUTBREAK_NPC)) return EXCHANGE_RESULT.TOO_FAR;
  // A balance equal to the cost is enough: 20 points buy what costs 20.
  if (reward.cost > calendar.pointsOf(player, HALLOWEEN)) return EXCHANGE_RESULT.POOR;
  if (!giveItem(player, item)) return EXCHANGE_RESULT.NO_ROOM;
  // Taken only once the item is in the bag, so a full bag costs no points.
  calendar.spend(player, HALLOWEEN, reward.cost);

  return EXCHANGE_RESULT.BOUGHT;
}

/** The events of the time of year. The console starts them; Vodu trades all year round. */
export const season: ZoneFamily = {
  join: (player) => tellQuest(player, QUEST_RESULT.STATE),

  answers: [
    serve(packets.seasonRequestState, (player) => {
      calendarOf(player.zones).tell(player, true);
      tellQuest(player, QUEST_RESULT.STATE);
    }),

    serve(packets.seasonQuest, (player, { eventId, op }) => {
      // The request is carried out first, so the state sent with its result already shows the new
      // count.
      if (eventId === HALLOWEEN) tellQuest(player, answerQuest(player, op));
    }),

    serve(packets.seasonExchange, (player, { eventId: id, op, itemNo = 0 }) => {
      if (id !== HALLOWEEN) return;
      // A request without a number looks for 0, which no reward has, and can still be answered
      // with the list.
      const reward = REWARDS.find((each) => each.itemNo === itemNo);
      const result = op === EXCHANGE_OP.BUY ? buy(player, reward) : EXCHANGE_RESULT.LIST;
      // Read after the purchase, so the cost is already gone from it.
      const balance = calendarOf(player.zones).pointsOf(player, id);
      player.push(packets.seasonRewards, { id, result, balance, itemType: reward?.itemType, itemNo, rewards: REWARDS });
    }),

    serve(packets.seasonBoard, (player, { eventId: id }) => {
      // For another event the spread adds nothing, and the answer is just the id and a false ok.
      player.push(packets.seasonRanks, { id, ok: id === HALLOWEEN, ...(id === HALLOWEEN && boardFor(player)) });
    }),
  ],
};
