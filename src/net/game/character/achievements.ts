/*
 * Turns achievement packets into client events and sends the requests that fetch the list or claim
 * rewards. The list can span several packets, so its handler gathers rows in a collector kept on
 * the client and passes on one record when that yields a result.
 */
import { from } from '../../PacketEvents';
import type { Read } from '../../PacketType';
import * as packets from '../../packets/game/character/achievements';
import type { GameClientCore, GameFamily } from '../GameClientCore';

export type AchievementRow = Read<typeof packets.achievementChunk>['rows'][number];

/** Milestones of the account. Texts, targets and payouts are the server's, and so is the balance. */
export const achievements = {
  events: {
    achievement_list: from(packets.achievementChunk, (part, client: GameClientCore) => {
      const { action, rewardPoints, points, bestLevel, rows } = part;
      const achievements = client._achievementRows.add(part, rows);
      // A falsy result from the collector is returned as it is, without a record. Otherwise the
      // fields beside the rows come from the part just read.
      return achievements && { action, rewardPoints, points, bestLevel, achievements };
    }),
    achievement_claimed: packets.achievementClaimed,
    achievement_claimed_all: packets.achievementsClaimed,
    achievement_unlocked: packets.achievementUnlocked,
    reward_balance: packets.rewardBalance,
  },

  requests: {
    achievementList(): void {
      this.request(packets.achievementList, {});
    },

    achievementClaim(achId: number): void {
      this.request(packets.achievementClaim, { achId });
    },

    achievementClaimAll(): void {
      this.request(packets.achievementClaimAll, {});
    },
  },
} satisfies GameFamily;
