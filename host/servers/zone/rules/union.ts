/** What a player has earned with the unions, with the word to their client. */

import { ABILTYPE } from '#src/gamedata/character/ABILTYPE';
import { abilityUpdate } from '#src/net/packets/game/character/character';
import type { Player } from '../types';

/** The union house to which everyone here belongs. */
export const UNION_ID = 1;

/** Points of the house, which its shop takes again. */
export function moveUnionPoints(player: Player, amount: number): void {
  const { vault } = player.account;
  vault.unionPoints += amount;
  tellAbility(player, ABILTYPE.CURRENCY_BEGIN + UNION_ID - 1, vault.unionPoints);
}

/** Union Tokens, which all houses share. */
export function giveTokens(player: Player, amount: number): void {
  const { vault } = player.account;
  vault.unionTokens += amount;
  tellAbility(player, ABILTYPE.UNION_TOKENS, vault.unionTokens);
}

function tellAbility(player: Player, offset: number, value: number): void {
  player.push(abilityUpdate, { offset, value: value & 0xffff, valueHigh: value >>> 16 });
}
