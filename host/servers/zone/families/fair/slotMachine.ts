import type { Character } from '#host/servers/Character';
import { makeItem } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { pickByWeight } from '#host/servers/pickByWeight';
import { ITEMTYPE } from '#src/constants/items';
import * as packets from '#src/net/packets/game/fair/slotMachine';
import { tellSlots } from '../../rules/tellSlots';
import type { Player, ZoneFamily } from '../../types';

const PRICES = { rpCost: 10, diamondCost: 2 };
/** Pieces for each symbol shown, and for three of a kind. */
const REWARDS = { normalReward: 1, jackpotReward: 20 };
const REELS = 3;
const OK = 0;
const REFUSED = { POOR: [1, 2], NO_ROOM: 3, BAD_PAYMENT: 7 } as const;

const STRIP = [
  { itemType: ITEMTYPE.USE, itemNo: 1, weight: 40, label: 'Flask' },
  { itemType: ITEMTYPE.NATURAL, itemNo: 1, weight: 25, label: 'Driftwood' },
  { itemType: ITEMTYPE.NATURAL, itemNo: 11, weight: 20, label: 'Arrow' },
  { itemType: ITEMTYPE.USE, itemNo: 4, weight: 10, label: 'Hammer' },
  { itemType: ITEMTYPE.GEM, itemNo: 301, weight: 5, label: 'Gem' },
].map((symbol, index) => ({ index, ...symbol }));
const weightTotal = STRIP.reduce((sum, { weight }) => sum + weight, 0);
const SYMBOLS = STRIP.map((symbol) => ({ ...symbol, weightTotal }));

type Answer = Parameters<(typeof packets.slotMachineResult)['build']>[0];
/** A character's last spin under its nonce: sent again, it gets the same answer and costs nothing. */
const lastSpins = new WeakMap<Character, { nonce: number; answer: Answer }>();

/** What three symbols win together. */
function rewardsFor(symbols: typeof STRIP): { itemType: number; itemNo: number; quantity: number }[] {
  return [...new Set(symbols)].map((symbol) => {
    const shown = symbols.filter((other) => other === symbol).length;
    const quantity = shown === REELS ? REWARDS.jackpotReward : shown * REWARDS.normalReward;
    return { itemType: symbol.itemType, itemNo: symbol.itemNo, quantity };
  });
}

function spin(player: Player, payment: number): Answer {
  const { vault } = player.account;
  const { bag } = player.character;
  const balances = () => ({ rewardPoints: vault.rewardPoints, diamonds: vault.diamonds });
  const purse = (['rewardPoints', 'diamonds'] as const)[payment];
  const price = [PRICES.rpCost, PRICES.diamondCost][payment];
  if (!purse) return { result: REFUSED.BAD_PAYMENT, ...balances() };
  if (vault[purse] < price) return { result: REFUSED.POOR[payment], ...balances() };

  const symbols = Array.from({ length: REELS }, () => pickByWeight(STRIP));
  const reward = rewardsFor(symbols);
  const before = [...bag.slots];
  const slots = reward.map(({ itemType, itemNo, quantity }) => bag.add(makeItem(itemType, itemNo, quantity)!));
  if (slots.includes(0)) {
    bag.slots.splice(0, before.length, ...before);
    return { result: REFUSED.NO_ROOM, ...balances() };
  }
  vault[purse] -= price;
  tellSlots(player, ...slots);
  const reels = symbols.map(({ index }) => index);
  return {
    ...{ result: OK, reels, jackpot: reward.length === 1, payment, paymentAmount: price },
    ...{ ...balances(), reward },
  };
}

/** Three reels with things from the village. */
export const slotMachine: ZoneFamily = {
  answers: [
    serve(packets.slotMachineRequestState, (player: Player) => {
      const { rewardPoints, diamonds } = player.account.vault;
      const machine = { ...PRICES, ...REWARDS, reelCount: REELS, symbols: SYMBOLS };
      player.push(packets.slotMachineState, { ...machine, rewardPoints, diamonds });
    }),

    serve(packets.slotMachineSpin, (player: Player, { payment, nonce }) => {
      const last = lastSpins.get(player.character);
      const answer = last?.nonce === nonce && nonce !== 0 ? last.answer : spin(player, payment);
      lastSpins.set(player.character, { nonce, answer });
      player.push(packets.slotMachineResult, answer);
    }),
  ],
};
