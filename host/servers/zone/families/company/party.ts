/*
 * Passes the party requests of clients on to the rules in Party, and keeps the invitations that
 * are still open. An invitation is stored with the invited player under its sender, and a reply
 * has to find it there before anybody joins. Changes to a party are left to its leader, except
 * that every member may leave. Arrivals, departures and a regular tick keep the members informed.
 */
import { oneEach } from '#host/servers/oneEach';
import { serve } from '#host/servers/PacketServer';
import * as codes from '#src/constants/serverCodes';
import * as packets from '#src/net/packets/game/company/party';
import { joinParty, partyOf, tellReply } from '../../rules/Party';
import type { Player, ZoneFamily } from '../../types';

const SECOND = 1000;

/** The invitations that a player may still answer: the kind of each, by who sent it. */
const invitationsOf = oneEach((_: Player) => new WeakMap<Player, number>());

/**
 * True for a leader and for whoever has no party yet.
 */
const mayInvite = (player: Player): boolean => (partyOf(player)?.leader ?? player) === player;

function invite(player: Player, request: number, objectIdx: number) {
  const other = player.zones.playerNear(player, objectIdx);
  if (!other) return tellReply(player, codes.PARTY_REPLY_NOT_FOUND);
  if (!mayInvite(player)) return;
  if (partyOf(other)) return tellReply(player, codes.PARTY_REPLY_BUSY, other);
  if (partyOf(player)?.isFull) return tellReply(player, codes.PARTY_REPLY_FULL_MEMBERS, other);
  // One entry for each sender, so a second invitation replaces the kind of the first.
  invitationsOf(other).set(player, request);
  other.push(packets.partyInvitation, { request, objectIdx: player.objectIdx });
}

/** Playing together. */
export const party: ZoneFamily = {
  join: (player) => partyOf(player)?.introduce(player),
  quit: (player) => partyOf(player)?.disconnect(player),
  tick(zones) {
    if (zones.now % SECOND === 0)
      for (const player of zones.players) if (player.objectIdx) partyOf(player)?.tellConditions(player);
  },

  answers: [
    serve(packets.partyRequest, (player, { request, argument }) => {
      const party = partyOf(player);
      if (request === codes.PARTY_REQ_MAKE || request === codes.PARTY_REQ_JOIN)
        return invite(player, request, argument);
      if (request === codes.PARTY_REQ_LEFT) return party?.members.includes(player) && party.remove(player);
      if (party?.leader !== player) return;

      // The leader stands first among the members and so can neither be the heir nor be banned.
      const others = party.members.slice(1);
      if (request === codes.PARTY_REQ_CHANGE_OWNER) {
        // The argument is an index here, which an absent member lacks; 0 must not match. For a ban
        // it is the character's id, so absent members can be removed as well.
        const heir = others.find(({ objectIdx }) => objectIdx !== 0 && objectIdx === argument);
        if (heir) party.handOver(heir);
      } else if (request === codes.PARTY_REQ_BAN) {
        const kicked = others.find(({ character }) => character.id === argument);
        if (!kicked) return;
        if (party.online.includes(kicked)) tellReply(kicked, codes.PARTY_REPLY_BAN, kicked);
        party.remove(kicked);
      }
    }),

    serve(packets.partyReply, (player, { reply, objectIdx }) => {
      const open = invitationsOf(player);
      // The index alone is not enough, since players in different zones may share one; the sender
      // must also have an open invitation.
      const sender = (each: Player) => objectIdx !== 0 && each.objectIdx === objectIdx && open.has(each);
      const from = [...player.zones.players].find(sender);
      // Who invited has left, or has another zone's index by now.
      if (!from) return reply !== codes.PARTY_REPLY_REJECT_JOIN && tellReply(player, codes.PARTY_REPLY_NOT_FOUND);
      const request = open.get(from);
      // Any answer uses the invitation up, even one that doesn't fit its kind.
      open.delete(from);
      if (reply === codes.PARTY_REPLY_REJECT_JOIN) return tellReply(from, reply, player);
      const accepted = request === codes.PARTY_REQ_MAKE ? codes.PARTY_REPLY_ACCEPT_MAKE : codes.PARTY_REPLY_ACCEPT_JOIN;
      if (reply !== accepted) return;
      // Checked again because the sender may have joined another's party since inviting.
      if (!mayInvite(from)) return tellReply(player, codes.PARTY_REPLY_NOT_FOUND);
      const refusal = joinParty(from, player);
      // A refusal to join is told to the sender, not to the one who accepted.
      if (refusal) tellReply(from, refusal, player);
    }),

    serve(packets.partyOption, (player, { rule }) => {
      const party = partyOf(player);
      if (party?.leader === player) party.setRule(rule);
    }),
  ],
};
