/*
 * Spins a prize wheel, free once a day per account or for diamonds at any time. A spin checks the
 * price or the wait, draws a wedge by weight, hands over the prize and only then charges, so a
 * refused spin costs nothing. The state is sent on joining and on request.
 */
import { makeItem } from '#host/servers/itemRows';
import { movePoints } from '#host/servers/movePoints';
import { serve } from '#host/servers/PacketServer';
import { ITEMTYPE } from '#src/constants/items';
import { SOURCE } from '#src/gamedata/staff/pointSources';
import * as packets from '#src/net/packets/game/fair/luckySpin';
import { giveItem, giveMoney } from '../../rules/belongings';
import type { Player, ZoneFamily } from '../../types';
import { pickByWeight } from './pickByWeight';

const { PRIZE_RUZE, PRIZE_POINTS, WHEEL_RESULT } = packets;

/**
 * Starts anew with each free spin; paid spins neither wait for it nor move it.
 */
const COOLDOWN_SECONDS = 24 * 60 * 60;
const SPIN_DIAMONDS = 5;
/** Large and small wedges take turns, which leaves every card its room. */
const PRIZES = [
  { itemType: PRIZE_RUZE, itemNo: 0, quantity: 500, weight: 20, label: '' },
  { itemType: ITEMTYPE.NATURAL, itemNo: 529, quantity: 3, weight: 8, label: '3 Lisent Au' },
  { itemType: PRIZE_POINTS, itemNo: 0, quantity: 10, weight: 16, label: '' },
  { itemType: PRIZE_RUZE, itemNo: 0, quantity: 5000, weight: 6, label: '' },
  { itemType: ITEMTYPE.USE, itemNo: 1, quantity: 5, weight: 18, label: '5 Flasks' },
  { itemType: ITEMTYPE.NATURAL, itemNo: 392, quantity: 1, weight: 8, label: 'Scarab' },
  { itemType: PRIZE_RUZE, itemNo: 0, quantity: 0, weight: 18, label: '' },
  { itemType: PRIZE_POINTS, itemNo: 0, quantity: 100, weight: 6, label: '' },
].map((prize, slot) => ({ slot, refine: 0, ...prize }));

/**
 * Whole seconds, rounded up, so 0 appears only once the spin is really due. An account without a
 * stored time may spin at once.
 */
const secondsLeft = ({ account }: Player): number =>
  Math.max(0, Math.ceil(((account.freeSpinAt ?? 0) - Date.now()) / 1000));

/** False when the bag is full. */
function give(player: Player, { itemType, itemNo, quantity }: (typeof PRIZES)[number]): boolean {
  if (itemType === PRIZE_POINTS) movePoints(player.account.vault, quantity, SOURCE.LUCKYSPIN, player.character.name);
  else if (itemType === PRIZE_RUZE) giveMoney(player, quantity);
  else return giveItem(player, makeItem(itemType, itemNo, quantity));
  return true;
}

function spin(player: Player, paid: boolean) {
  const { account } = player;
  const { vault } = account;
  // A function, not a value, so that balance and waiting time are read when the answer is sent,
  // after any charge.
  const rest = () => ({
    paid,
    diamonds: vault.diamonds,
    paidRemaining: packets.PAID_UNLIMITED,
    secondsLeft: secondsLeft(player),
  });
  const refuse = (result: number) => player.push(packets.luckySpinResult, { result, ...rest() });
  if (paid && vault.diamonds < SPIN_DIAMONDS) return refuse(WHEEL_RESULT.POOR);
  if (!paid && secondsLeft(player) > 0) return refuse(WHEEL_RESULT.COOLDOWN);
  // The weights add up to 100, so each reads as a percentage: 5000 ruze comes up in 6 spins of 100
  // on average.
  const prize = pickByWeight(PRIZES);
  // Must precede the charge: with a full bag the player keeps both diamonds and free spin.
  if (!give(player, prize)) return refuse(WHEEL_RESULT.NO_ROOM);
  if (paid) vault.diamonds -= SPIN_DIAMONDS;
  else account.freeSpinAt = Date.now() + COOLDOWN_SECONDS * 1000;
  // The new balance, not the amount won, and 0 when the prize was something else.
  const rewardPoints = prize.itemType === PRIZE_POINTS ? vault.rewardPoints : 0;
  player.push(packets.luckySpinResult, { result: WHEEL_RESULT.OK, ...prize, rewardPoints, ...rest() });
}

function tellWheel(player: Player): void {
  player.push(packets.luckySpinState, {
    secondsLeft: secondsLeft(player),
    cooldownSecs: COOLDOWN_SECONDS,
    diamondCost: SPIN_DIAMONDS,
    paidRemaining: packets.PAID_UNLIMITED,
    slots: PRIZES.length,
    prizes: PRIZES,
  });
}

/** The wheel by the lake. */
export const luckySpin: ZoneFamily = {
  join: tellWheel,

  answers: [
    serve(packets.luckySpinRequestState, tellWheel),
    serve(packets.luckySpin, (player) => spin(player, false)),
    serve(packets.luckySpinPaid, (player) => spin(player, true)),
  ],
};
