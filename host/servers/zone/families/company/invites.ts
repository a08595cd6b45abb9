/*
 * Pays an account for invited friends who reach the needed level, and lists its invitations on
 * request. The tick looks through the invitations of players in the game and stamps each one as it
 * is paid. That stamp prevents a second payment and also feeds the cap on recent payments.
 */
import type { Account } from '#host/servers/Account';
import type { Accounts } from '#host/servers/Accounts';
import { movePoints } from '#host/servers/movePoints';
import { serve } from '#host/servers/PacketServer';
import { SOURCE } from '#src/gamedata/staff/pointSources';
import * as packets from '#src/net/packets/game/company/invites';
import { tellPoints } from '../../rules/belongings';
import { notice } from '../../rules/notices';
import type { Player, ZoneFamily } from '../../types';

const { FRIEND_STATUS, INVITE_STATE } = packets;

/**
 * Sent whole to the client with the list, so a new field here also ends up in the packet.
 */
export const TERMS = { reward: 50, level: 20, cap: 5, capDays: 30 } as const;
const DAY_MS = 86_400_000;
const PASS_MS = 5000;
const MOST_ROWS = 10;

/**
 * The highest level among the account's characters; the 0 keeps an empty account from giving
 * -Infinity.
 */
const levelOf = ({ characters }: Account): number => Math.max(0, ...characters.map(({ level }) => level));

/**
 * A payment stops counting once 30 days have gone by, which makes room for another.
 */
const paidLately = ({ invited }: Account): number =>
  invited.filter(({ paidAt }) => paidAt && Date.now() - paidAt < TERMS.capDays * DAY_MS).length;

function tellInvites(player: Player, accounts: Accounts): void {
  const { account } = player;
  // Built from the account's place in the list: the seventh gets LAKE0007. The code holds only
  // while that order stays.
  const code = `LAKE${String(accounts.all.indexOf(account) + 1).padStart(4, '0')}`;
  const paidWindow = paidLately(account);
  const rows = account.invited.map(({ friend, paidAt }) => {
    const level = levelOf(friend);
    const waiting = level >= TERMS.level && paidWindow >= TERMS.cap ? FRIEND_STATUS.CAPPED : FRIEND_STATUS.PENDING;
    return { name: friend.characters[0]?.name ?? '', level, status: paidAt ? FRIEND_STATUS.PAID : waiting };
  });
  // Totals are counted over all rows; only the rows sent are cut to ten.
  const paid = rows.filter(({ status }) => status === FRIEND_STATUS.PAID).length;
  player.push(packets.inviteInfo, {
    state: INVITE_STATE.OK,
    link: `https://village.example/join/${code}`,
    code,
    ...TERMS,
    invited: rows.length,
    paid,
    paidWindow,
    earned: paid * TERMS.reward,
    rows: rows.slice(0, MOST_ROWS),
  });
}

function payFor(player: Player): void {
  const { account } = player;
  for (const invitation of account.invited) {
    // The cap is counted anew for each friend. With four paid lately and two more ready, the first
    // is paid and the second waits for a later pass.
    if (invitation.paidAt || levelOf(invitation.friend) < TERMS.level || paidLately(account) >= TERMS.cap) continue;
    invitation.paidAt = Date.now();
    movePoints(account.vault, TERMS.reward, SOURCE.INVITE, player.character.name, invitation.friend.name);
    const message = `A friend whom you invited has reached level ${TERMS.level}: ${TERMS.reward} Reward Points are yours.`;
    notice(player, message);
    tellPoints(player);
    player.push(packets.invitePaid, {});
  }
}

/** Invite links. A website would note who came by whose; here the console's `invite` does. */
export const invites = (accounts: Accounts): ZoneFamily => ({
  tick({ now, players }) {
    // Works only if the clock's steps land on multiples of 5000.
    if (now % PASS_MS === 0) for (const player of players) if (player.objectIdx) payFor(player);
  },
  answers: [serve(packets.inviteRequest, (player) => tellInvites(player, accounts))],
});
