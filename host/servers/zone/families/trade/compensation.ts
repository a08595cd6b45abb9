/*
 * Pays a one-time gift of a hat, money and points to an account that names an unclaimed beta
 * login. The status request reads and reports the state, while the claim request runs a chain of
 * refusals and pays at its end. Both rely on two shared records: the claim written on a tester's
 * entry, and the wrong attempts kept here for each account.
 */
import type { Account } from '#host/servers/Account';
import type { Accounts } from '#host/servers/Accounts';
import { makeItem } from '#host/servers/itemRows';
import { movePoints } from '#host/servers/movePoints';
import { serve } from '#host/servers/PacketServer';
import { ITEMTYPE } from '#src/constants/items';
import { SOURCE } from '#src/gamedata/staff/pointSources';
import * as packets from '#src/net/packets/game/trade/compensation';
import { giveItem, giveMoney } from '../../rules/belongings';
import type { Player, ZoneFamily } from '../../types';

const { CLAIM_RESULT, CLAIM_STATE, REWARD_TYPE } = packets;

const MOST_ATTEMPTS = 5;
const LOCK_MS = 30 * 60_000;
const [MONEY, POINTS] = [50_000, 100];
/** The sample world has no Primal set: a hat stands for each of its variants. */
const HATS = [4, 3, 5, 2];

/**
 * Built from the constants that the claim pays out, so that what is shown and what is given agree.
 * Variant 1, for instance, shows hat 3.
 */
const rewardsOf = (variant: number): packets.CompensationReward[] => [
  { itemType: ITEMTYPE.HELMET, itemNo: HATS[variant], quantity: 1 },
  { itemType: REWARD_TYPE.MONEY, itemNo: 0, quantity: MONEY },
  { itemType: REWARD_TYPE.POINTS, itemNo: 0, quantity: POINTS },
];

/**
 * Held weakly and in memory: an entry goes when its account object does, and a restart forgets all
 * locks.
 */
const attempts = new WeakMap<Account, { wrong: number; lockedUntil: number }>();

/**
 * Rounds up, so that a single millisecond left still reads as 1. Callers may therefore take 0 to
 * mean unlocked.
 */
const lockSecondsOf = ({ account, zones }: Player): number =>
  Math.max(0, Math.ceil(((attempts.get(account)?.lockedUntil ?? 0) - zones.now) / 1000));

function noteWrongAttempt({ account, zones }: Player): void {
  // Misses count 1, 2, 3, 4 and wrap to 0 on the fifth, which sets the lock. The count thus starts
  // afresh once the lock has run out.
  const wrong = ((attempts.get(account)?.wrong ?? 0) + 1) % MOST_ATTEMPTS;
  attempts.set(account, { wrong, lockedUntil: wrong === 0 ? zones.now + LOCK_MS : 0 });
}

/** Each account of the beta pays out once, and each account of today claims once. */
export function compensation({ testers }: Accounts): ZoneFamily {
  const claimedBy = ({ account }: Player) => testers.find(({ claim }) => claim?.by === account);

  function claim(player: Player, name: string, digest: string, variant: number): number {
    if (claimedBy(player)) return CLAIM_RESULT.ACCT_CLAIMED;
    // Tested before the login is looked up, so even a right login is refused while the lock lasts.
    if (lockSecondsOf(player)) return CLAIM_RESULT.LOCKED_OUT;
    if (variant >= HATS.length) return CLAIM_RESULT.BAD_REQUEST;
    const tester = testers.find((each) => each.name === name.toLowerCase() && each.digest === digest);
    if (!tester) {
      noteWrongAttempt(player);
      return lockSecondsOf(player) ? CLAIM_RESULT.LOCKED_OUT : CLAIM_RESULT.BAD_LOGIN;
    }
    if (tester.claim) return CLAIM_RESULT.BETA_CLAIMED;
    const hat = makeItem(ITEMTYPE.HELMET, HATS[variant]);
    if (!hat) return CLAIM_RESULT.NOT_READY;
    // The hat comes before the mark and the other payments: with a full bag nothing has been spent
    // yet, and the player can claim again later.
    if (!giveItem(player, hat)) return CLAIM_RESULT.NO_ROOM;
    tester.claim = { by: player.account, variant };

    movePoints(player.account.vault, POINTS, SOURCE.COMPENSATION, player.character.name);
    giveMoney(player, MONEY);
    return CLAIM_RESULT.OK;
  }

  return {
    answers: [
      serve(packets.compensationStatus, (player) => {
        const tester = claimedBy(player);
        const lockSeconds = lockSecondsOf(player);
        const open = lockSeconds ? CLAIM_STATE.LOCKED : CLAIM_STATE.CAN_CLAIM;
        player.push(packets.compensationState, {
          state: tester ? CLAIM_STATE.ALREADY : open,
          lockSeconds,
          claimedName: tester?.name ?? '',
          rewards: rewardsOf(tester?.claim?.variant ?? 0),
        });
      }),

      serve(packets.compensationClaim, (player, { name, digest, variant }) => {
        const result = claim(player, name, digest, variant);
        const { rewardPoints } = player.account.vault;
        // After a refusal this is false, and spreading false adds no fields to the packet.
        const paid = result === CLAIM_RESULT.OK && { rewards: rewardsOf(variant), rewardPoints };
        player.push(packets.compensationResult, { result, lockSeconds: lockSecondsOf(player), ...paid });
      }),
    ],
  };
}
