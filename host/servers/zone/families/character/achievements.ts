import type { Account } from '#host/servers/Account';
import { serve } from '#host/servers/PacketServer';
import { purse } from '#src/net/packets/game/bag';
import * as packets from '#src/net/packets/game/character/achievements';
import type { Player, ZoneFamily } from '../../types';

/** Rows a packet; the client puts them together again. */
const CHUNK = 2;
const PAID = 0;
const NOT_CLAIMABLE = 1;
const UNKNOWN = 2;

const bestLevel = ({ characters }: Account): number => Math.max(...characters.map(({ level }) => level));

const ROWS = [
  {
    ...{ id: 1, category: 'Village', name: 'A warm welcome', description: 'Come to the village by the lake.' },
    ...{ reward: 10, rewardRuze: 500, target: 1, progress: () => 1 },
  },
  {
    ...{ id: 2, category: 'Levels', name: 'Finding your feet', description: 'Reach level 5.' },
    ...{ reward: 25, rewardRuze: 0, target: 5, progress: bestLevel },
  },
  {
    ...{ id: 3, category: 'Levels', name: 'Known around the lake', description: 'Reach level 20.' },
    ...{ reward: 100, rewardRuze: 0, target: 20, progress: bestLevel },
  },
  {
    ...{ id: 4, category: 'Village', name: 'Well stocked', description: 'Own 10,000 ruze with one character.' },
    ...{ reward: 40, rewardRuze: 0, target: 10_000 },
    progress: ({ characters }: Account) => Math.max(...characters.map(({ bag }) => bag.money)),
  },
] as const;

const claimed = new WeakMap<Account, Set<number>>();
const claimsOf = (account: Account): Set<number> => claimed.get(account) ?? new Set();

function stateOf(account: Account, { id, target, progress }: (typeof ROWS)[number]): number {
  if (claimsOf(account).has(id)) return packets.ACHIEVEMENT_CLAIMED;
  return progress(account) >= target ? packets.ACHIEVEMENT_READY : packets.ACHIEVEMENT_LOCKED;
}

/** Pays every row that is ready; what was paid in all. */
function pay({ account, character }: Player, rows: readonly (typeof ROWS)[number][]) {
  const ready = rows.filter((row) => stateOf(account, row) === packets.ACHIEVEMENT_READY);
  claimed.set(account, new Set([...claimsOf(account), ...ready.map(({ id }) => id)]));
  const paid = ready.reduce((sum, { reward }) => sum + reward, 0);
  const paidRuze = ready.reduce((sum, { rewardRuze }) => sum + rewardRuze, 0);
  account.vault.rewardPoints += paid;
  character.bag.money += paidRuze;
  return { count: ready.length, paid, paidRuze, rewardPoints: account.vault.rewardPoints };
}

/** Milestones of the account. */
export const achievements: ZoneFamily = {
  greet: (player) => player.push(packets.rewardBalance, { rewardPoints: player.account.vault.rewardPoints }),

  answers: [
    serve(packets.achievementList, (player: Player) => {
      const { account } = player;
      const rows = ROWS.map((row) => ({
        ...row,
        state: stateOf(account, row),
        repeatable: false,
        progress: Math.min(row.progress(account), row.target),
        minLevel: 0,
      }));
      for (let first = 0; first < rows.length; first += CHUNK) {
        player.push(packets.achievementChunk, {
          chunk: first / CHUNK,
          last: first + CHUNK >= rows.length,
          rewardPoints: account.vault.rewardPoints,
          points: account.vault.diamonds,
          bestLevel: bestLevel(account),
          rows: rows.slice(first, first + CHUNK),
        });
      }
    }),

    serve(packets.achievementClaim, (player: Player, { achId }) => {
      const row = ROWS.find(({ id }) => id === achId);
      const { count, ...payment } = pay(player, row ? [row] : []);
      const result = count > 0 ? PAID : row ? NOT_CLAIMABLE : UNKNOWN;
      player.push(packets.achievementClaimed, { result, achId, ...payment });
      player.push(purse, { money: player.character.bag.purse });
    }),

    serve(packets.achievementClaimAll, (player: Player) => {
      player.push(packets.achievementsClaimed, pay(player, ROWS));
      player.push(purse, { money: player.character.bag.purse });
    }),
  ],
};
