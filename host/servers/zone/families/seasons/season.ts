import type { Account } from '#host/servers/Account';
import { makeItem } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { ITEMTYPE } from '#src/constants/items';
import * as packets from '#src/net/packets/game/seasons/season';
import { tellSlots } from '../../rules/tellSlots';
import type { Player, ZoneFamily } from '../../types';

const HALLOWEEN = 2;
const EVENT = { id: HALLOWEEN, running: true, map: 1, perKill: 2 };
const QUEST = { need: 10, reward: 30 };

const QUEST_OP = { ASK: 0, ACCEPT: 1, CLAIM: 2 } as const;
const QUEST_RESULT = { STATE: 0, ACCEPTED: 1, CLAIMED: 3, ALREADY: 12, NOT_DONE: 13, NOT_ACTIVE: 14 } as const;
const BUY = 1;
const EXCHANGE_RESULT = { LIST: 0, BOUGHT: 1, POOR: 10, NO_ROOM: 12, UNKNOWN: 13 } as const;

const REWARDS = [
  { itemType: ITEMTYPE.USE, itemNo: 1, cost: 5 },
  { itemType: ITEMTYPE.HELMET, itemNo: 2, cost: 20 },
  { itemType: ITEMTYPE.ARMOR, itemNo: 3, cost: 100 },
];

/** What an account has made of the season. */
interface Standing {
  name: string;
  points: number;
  active: boolean;
  kills: number;
}

const standings = new Map<Account, Standing>();

function standingOf({ account, character: { name } }: Player): Standing {
  const standing = standings.get(account) ?? { name, points: 25, active: false, kills: 0 };
  standings.set(account, standing);
  return standing;
}

function tellQuest(player: Player, result: number): void {
  const { active, kills } = standingOf(player);
  player.push(packets.seasonQuestState, { id: HALLOWEEN, result, active, kills, ...QUEST, running: EVENT.running });
}

function answerQuest(standing: Standing, op: number): number {
  const { active, kills } = standing;
  if (op === QUEST_OP.ACCEPT) {
    if (active) return QUEST_RESULT.ALREADY;
    Object.assign(standing, { active: true, kills: 0 });
    return QUEST_RESULT.ACCEPTED;
  }
  if (op !== QUEST_OP.CLAIM) return QUEST_RESULT.STATE;
  if (!active) return QUEST_RESULT.NOT_ACTIVE;
  if (kills < QUEST.need) return QUEST_RESULT.NOT_DONE;
  Object.assign(standing, { active: false, points: standing.points + QUEST.reward });
  return QUEST_RESULT.CLAIMED;
}

function buy(player: Player, wanted: number): number {
  const standing = standingOf(player);
  const reward = REWARDS.find(({ itemNo }) => itemNo === wanted);
  const item = reward && makeItem(reward.itemType, reward.itemNo);
  if (!item) return EXCHANGE_RESULT.UNKNOWN;
  if (reward.cost > standing.points) return EXCHANGE_RESULT.POOR;
  const slot = player.character.bag.add(item);
  if (!slot) return EXCHANGE_RESULT.NO_ROOM;
  standing.points -= reward.cost;
  tellSlots(player, slot);
  return EXCHANGE_RESULT.BOUGHT;
}

const MOST_ROWS = 20;

/** Halloween, all year round. */
export const season: ZoneFamily = {
  join: (player) => tellQuest(player, QUEST_RESULT.STATE),

  answers: [
    serve(packets.seasonRequestState, (player: Player) => {
      player.push(packets.seasonState, { personal: true, events: [{ ...EVENT, points: standingOf(player).points }] });
      tellQuest(player, QUEST_RESULT.STATE);
    }),

    serve(packets.seasonQuest, (player: Player, { eventId, op }) => {
      if (eventId === HALLOWEEN) tellQuest(player, answerQuest(standingOf(player), op));
    }),

    serve(packets.seasonExchange, (player: Player, { eventId, op, itemNo = 0 }) => {
      if (eventId !== HALLOWEEN) return;
      const result = op === BUY ? buy(player, itemNo) : EXCHANGE_RESULT.LIST;
      const { itemType = 0 } = (op === BUY && REWARDS.find((reward) => reward.itemNo === itemNo)) || {};
      const balance = standingOf(player).points;
      player.push(packets.seasonRewards, { id: HALLOWEEN, result, balance, itemType, itemNo, rewards: REWARDS });
    }),

    serve(packets.seasonBoard, (player: Player, { eventId }) => {
      const own = standingOf(player);
      const ranked = [...standings.values()].sort((a, b) => b.points - a.points);
      player.push(packets.seasonRanks, {
        ...{ id: eventId, ok: eventId === HALLOWEEN, total: ranked.length },
        ...{ myRank: ranked.indexOf(own) + 1, myPoints: own.points },
        rows: ranked.slice(0, MOST_ROWS).map(({ name, points }, i) => ({ rank: i + 1, points, name })),
      });
    }),
  ],
};
