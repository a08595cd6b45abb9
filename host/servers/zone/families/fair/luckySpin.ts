import type { Account } from '#host/servers/Account';
import { makeItem } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { pickByWeight } from '#host/servers/pickByWeight';
import { ITEMTYPE } from '#src/constants/items';
import { purse } from '#src/net/packets/game/bag';
import * as packets from '#src/net/packets/game/fair/luckySpin';
import { tellSlots } from '../../rules/tellSlots';
import type { Player, ZoneFamily } from '../../types';

const COOLDOWN_SECONDS = 120;
const SPIN_DIAMONDS = 5;
const OK = 0;
const REFUSED = { COOLDOWN: 1, NO_ROOM: 3, POOR: 5 } as const;

const { PRIZE_RUZE, PRIZE_POINTS } = packets;
const PRIZES = [
  { itemType: PRIZE_RUZE, itemNo: 0, quantity: 500, weight: 20, label: '500 ruze' },
  { itemType: ITEMTYPE.USE, itemNo: 1, quantity: 5, weight: 15, label: 'Five flasks' },
  { itemType: PRIZE_POINTS, itemNo: 0, quantity: 10, weight: 10, label: '10 Reward Points' },
  { itemType: PRIZE_RUZE, itemNo: 0, quantity: 0, weight: 25, label: 'Nothing' },
  { itemType: ITEMTYPE.NATURAL, itemNo: 11, quantity: 100, weight: 15, label: 'A quiver of arrows' },
  { itemType: PRIZE_RUZE, itemNo: 0, quantity: 5000, weight: 4, label: '5,000 ruze' },
  { itemType: ITEMTYPE.GEM, itemNo: 301, quantity: 1, weight: 6, label: 'A gem' },
  { itemType: PRIZE_POINTS, itemNo: 0, quantity: 100, weight: 2, label: '100 Reward Points' },
].map((prize, slot) => ({ slot, refine: 0, ...prize }));

/** When an account's next free spin is ready. */
const readyAt = new WeakMap<Account, number>();
const secondsLeft = ({ account }: Player): number =>
  Math.max(0, Math.ceil(((readyAt.get(account) ?? 0) - Date.now()) / 1000));

/** False when the bag is full. */
function give(player: Player, { itemType, itemNo, quantity }: (typeof PRIZES)[number]): boolean {
  const { bag } = player.character;
  if (itemType === PRIZE_POINTS) player.account.vault.rewardPoints += quantity;
  else if (itemType === PRIZE_RUZE) {
    bag.money += quantity;
    player.push(purse, { money: bag.purse });
  } else {
    const slot = bag.add(makeItem(itemType, itemNo, quantity)!);
    if (slot) tellSlots(player, slot);
    return slot > 0;
  }
  return true;
}

function spin(player: Player, paid: boolean) {
  const { account } = player;
  const { vault } = account;
  const rest = () => ({
    ...{ paid, diamonds: vault.diamonds, paidRemaining: packets.PAID_UNLIMITED, secondsLeft: secondsLeft(player) },
  });
  const refuse = (result: number) => player.push(packets.luckySpinResult, { result, ...rest() });
  if (paid && vault.diamonds < SPIN_DIAMONDS) return refuse(REFUSED.POOR);
  if (!paid && secondsLeft(player) > 0) return refuse(REFUSED.COOLDOWN);
  const prize = pickByWeight(PRIZES);
  if (!give(player, prize)) return refuse(REFUSED.NO_ROOM);
  if (paid) vault.diamonds -= SPIN_DIAMONDS;
  else readyAt.set(account, Date.now() + COOLDOWN_SECONDS * 1000);
  const rewardPoints = prize.itemType === PRIZE_POINTS ? vault.rewardPoints : 0;
  player.push(packets.luckySpinResult, { result: OK, ...prize, rewardPoints, ...rest() });
}

function tellWheel(player: Player): void {
  player.push(packets.luckySpinState, {
    ...{ secondsLeft: secondsLeft(player), cooldownSecs: COOLDOWN_SECONDS },
    ...{ diamondCost: SPIN_DIAMONDS, paidRemaining: packets.PAID_UNLIMITED, slots: PRIZES.length, prizes: PRIZES },
  });
}

/** The wheel by the lake. */
export const luckySpin: ZoneFamily = {
  join: tellWheel,

  answers: [
    serve(packets.luckySpinRequestState, tellWheel),
    serve(packets.luckySpin, (player: Player) => spin(player, false)),
    serve(packets.luckySpinPaid, (player: Player) => spin(player, true)),
  ],
};
