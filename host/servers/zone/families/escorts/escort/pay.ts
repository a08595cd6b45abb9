/*
 * Settles one member's result when a run is over: works out the reward from deeds and wards,
 * starts the rest period, hands out the prize and pushes the result. The rest is kept by account,
 * so an account's characters share it, and it lives only in memory.
 */
import type { Account } from '#host/servers/Account';
import { givePrize } from '#host/servers/zone/rules/belongings';
import { giveTokens } from '#host/servers/zone/rules/union';
import type { Player } from '#host/servers/zone/types';
import { SOURCE } from '#src/gamedata/staff/pointSources';
import { ESCORT_BONUS as BONUS, eggResult } from '#src/net/packets/game/escorts/dragonEgg';
import { PAY, TERMS } from './terms';
import type { Member } from './types';

/** By the zones' clock. */
const restingUntil = new WeakMap<Account, number>();

/** Seconds until the player may run again. */
export const cooldownOf = ({ account, zones }: Player): number =>
  Math.max(0, Math.ceil(((restingUntil.get(account) ?? 0) - zones.now) / 1000));

/** Whoever helped gets points for each ward; tokens and coin only for a delivery. */
export function pay({ player, deeds }: Member, wards: number, success: boolean): void {
  const { account, zones } = player;
  const { mobKills, recoveries, bonuses, carryMs } = deeds;
  // Carrying the egg or earning a bonus bit makes a member active; mobKills and recoveries are
  // reported but not weighed here. An active member gets 12 points for 4 wards even when the run
  // fails.
  const active = carryMs > 0 || bonuses !== 0;
  const isPaid = active && success;
  const reward = {
    points: active ? wards * PAY.pointsPerWard : 0,
    tokens: isPaid ? TERMS.winTokens : 0,
    ruze: isPaid ? PAY.ruze : 0,
  };

  // Must come before the push, whose cooldownSeconds reads it back: 3 minutes give 180. A failed
  // or idle run starts no new rest.
  if (isPaid) restingUntil.set(account, zones.now + 60_000 * TERMS.cooldownMinutes);
  givePrize(player, reward, SOURCE.DRAGONEGG);
  giveTokens(player, reward.tokens);
  player.push(eggResult, {
    success,
    delivered: success,
    active,
    wards,
    mobKills,
    recoveries,
    ...reward,
    flags: bonuses | (isPaid ? BONUS.delivery : 0),
    carrySeconds: Math.round(carryMs / 1000),
    cooldownSeconds: cooldownOf(player),
  });
}
