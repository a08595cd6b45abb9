/*
 * Tells the account's milestones and pays them, one by id or all at once. Both claims go through
 * pay, which credits points to the account and money to the character's bag, and both tell the
 * purse afterwards. The greeting notes the visit first, so that the roster sent next can take it
 * into account.
 */
import { today } from '#host/servers/Deeds';
import { movePoints } from '#host/servers/movePoints';
import { serve } from '#host/servers/PacketServer';
import { SOURCE } from '#src/gamedata/staff/pointSources';
import * as packets from '#src/net/packets/game/character/achievements';
import { tellPurse } from '../../rules/belongings';
import { stateOf, tellRoster } from '../../rules/character/achievements';
import { MILESTONES, type Milestone } from '../../rules/character/MILESTONES';
import type { Player, ZoneFamily } from '../../types';

const { CLAIM } = packets;

/** Pays every row that is ready; what was paid in all. */
function pay({ account, character }: Player, rows: readonly Milestone[]) {
  // The state is worked out anew for every claim, so a repeated one finds nothing ready and pays
  // 0.
  const ready = rows.filter((row) => stateOf(account, row) === packets.ACHIEVEMENT_READY);
  // The day is stored, not a mere flag, which lets a daily row open again.
  for (const { id } of ready) account.deeds.claims.set(id, today());
  const paid = ready.reduce((sum, { reward }) => sum + reward, 0);
  const paidRuze = ready.reduce((sum, { rewardRuze }) => sum + rewardRuze, 0);
  movePoints(account.vault, paid, SOURCE.ACHIEVEMENT, character.name);
  character.bag.money += paidRuze;
  return { count: ready.length, paid, paidRuze, rewardPoints: account.vault.rewardPoints };
}

/** Milestones of the account. */
export const achievements: ZoneFamily = {
  greet(player) {
    player.account.deeds.noteVisit();
    // It states both balances, which nothing else does below the mall's level.
    tellRoster(player);
  },

  answers: [
    serve(packets.achievementList, (player) => tellRoster(player)),

    serve(packets.achievementClaim, (player, { achId }) => {
      const row = MILESTONES.find(({ id }) => id === achId);
      // An unknown id pays an empty list, so the answer still carries the balance.
      const { count, ...payment } = pay(player, row ? [row] : []);
      const result = count > 0 ? CLAIM.OK : row ? CLAIM.NOT_CLAIMABLE : CLAIM.UNKNOWN;
      player.push(packets.achievementClaimed, { result, achId, ...payment });
      tellPurse(player);
    }),

    serve(packets.achievementClaimAll, (player) => {
      player.push(packets.achievementsClaimed, pay(player, MILESTONES));
      tellPurse(player);
    }),
  ],
};
