/*
 * Runs a three-reel slot machine paid in reward points or diamonds. A spin draws three symbols by
 * weight, turns them into materials, puts these in the bag and then takes the price. Each
 * character's last successful answer is kept, so a repeated request is answered without a second
 * spin.
 */
import type { Character } from '#host/servers/Character';
import { makeItem } from '#host/servers/itemRows';
import { movePoints } from '#host/servers/movePoints';
import { serve } from '#host/servers/PacketServer';
import { ITEMTYPE } from '#src/constants/items';
import { SOURCE } from '#src/gamedata/staff/pointSources';
import * as packets from '#src/net/packets/game/fair/slotMachine';
import { tellSlots } from '../../rules/belongings';
import type { Player, ZoneFamily } from '../../types';
import { pickByWeight } from './pickByWeight';

const { SLOT_RESULT } = packets;

const PRICES = { rpCost: 10, diamondCost: 2 };
/** By `SLOT_PAY`. */
const PAYMENTS = [
  { purse: 'rewardPoints', price: PRICES.rpCost, poor: SLOT_RESULT.POOR_RP },
  { purse: 'diamonds', price: PRICES.diamondCost, poor: SLOT_RESULT.POOR_DIAMOND },
] as const;
/** Pieces for each symbol shown, and for three of a kind. */
const REWARDS = { normalReward: 2, jackpotReward: 10 };
const REELS = 3;

const STRIP = [
  { itemType: ITEMTYPE.NATURAL, itemNo: 527, weight: 35, label: 'Lisent Na' },
  { itemType: ITEMTYPE.NATURAL, itemNo: 518, weight: 28, label: 'Red Powder' },
  { itemType: ITEMTYPE.NATURAL, itemNo: 529, weight: 18, label: 'Lisent Au' },
  { itemType: ITEMTYPE.NATURAL, itemNo: 392, weight: 12, label: 'Scarab' },
  { itemType: ITEMTYPE.NATURAL, itemNo: 1002, weight: 7, label: 'Venurune' },
].map((symbol, index) => ({ index, ...symbol }));
/**
 * Sent with each symbol so that a client can work out its chance: the weights add up to 100, so
 * Venurune with 7 shows on 7 percent of stops.
 */
const weightTotal = STRIP.reduce((sum, { weight }) => sum + weight, 0);
const SYMBOLS = STRIP.map((symbol) => ({ ...symbol, weightTotal }));

type Answer = Parameters<(typeof packets.slotMachineResult)['build']>[0];
/** A character's last spin under its nonce: sent again, it gets the same answer and costs nothing. */
const lastSpins = new WeakMap<Character, { nonce: number; answer: Answer }>();

/** What three symbols win together. */
function rewardsFor(symbols: typeof STRIP): { itemType: number; itemNo: number; quantity: number }[] {
  // Comparing by identity works because pickByWeight returns the rows of STRIP themselves. Two
  // Scarabs and a Red Powder give 4 and 2 pieces; three Scarabs give 10, not 6.
  return [...new Set(symbols)].map((symbol) => {
    const shown = symbols.filter((other) => other === symbol).length;
    const quantity = shown === REELS ? REWARDS.jackpotReward : shown * REWARDS.normalReward;
    return { itemType: symbol.itemType, itemNo: symbol.itemNo, quantity };
  });
}

function spin(player: Player, payment: number): Answer {
  const { vault } = player.account;
  const { bag } = player.character;
  // The payment comes from the client and may be no valid index.
  if (!PAYMENTS[payment]) return { result: SLOT_RESULT.BAD_PAYMENT };
  const { purse, price, poor } = PAYMENTS[payment];
  if (vault[purse] < price) return { result: poor };

  const symbols = Array.from({ length: REELS }, () => pickByWeight(STRIP));
  const reward = rewardsFor(symbols);
  // All rewards go in with one call, before payment, so a bag without room ends the spin at no
  // cost.
  const slots = bag.addAll(reward.map(({ itemType, itemNo, quantity }) => makeItem(itemType, itemNo, quantity)!));
  if (!slots) return { result: SLOT_RESULT.NO_ROOM };
  // Diamonds are deducted directly, while reward points go through movePoints, which is also given
  // the source and the character's name.
  if (purse === 'diamonds') vault.diamonds -= price;
  else movePoints(vault, -price, SOURCE.SLOTMACHINE, player.character.name);
  tellSlots(player, ...slots);
  const reels = symbols.map(({ index }) => index);
  // One reward entry means that all three symbols were the same.
  return { result: SLOT_RESULT.OK, reels, jackpot: reward.length === 1, payment, paymentAmount: price, reward };
}

/** Three reels of rare materials. */
export const slotMachine: ZoneFamily = {
  answers: [
    serve(packets.slotMachineRequestState, (player) => {
      const { rewardPoints, diamonds } = player.account.vault;
      const machine = { ...PRICES, ...REWARDS, reelCount: REELS, symbols: SYMBOLS };
      player.push(packets.slotMachineState, { ...machine, rewardPoints, diamonds });
    }),

    serve(packets.slotMachineSpin, (player, { payment, nonce }) => {
      const last = lastSpins.get(player.character);
      // A nonce of 0 is never treated as a repeat, so such requests spin each time.
      const answer = last?.nonce === nonce && nonce !== 0 ? last.answer : spin(player, payment);
      // Refusals are not kept: after one for lack of room or money, the same nonce may try again.
      if (answer.result === SLOT_RESULT.OK) lastSpins.set(player.character, { nonce, answer });
      // Read after the spin and sent beside the stored answer, so a repeat also shows the present
      // balances.
      const { rewardPoints, diamonds } = player.account.vault;
      player.push(packets.slotMachineResult, { ...answer, rewardPoints, diamonds });
    }),
  ],
};
