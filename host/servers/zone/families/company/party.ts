import { serve } from '#host/servers/PacketServer';
import * as codes from '#src/constants/serverCodes';
import * as packets from '#src/net/packets/game/company/party';
import type { Player, ZoneFamily } from '../../types';

/** Of a new party; it never rises here. */
const LEVEL = 1;
export const MOST_MEMBERS = 4;
const SECOND = 1000;

interface Party {
  /** The leader first. */
  members: Player[];
  rule: number;
}

const parties = new WeakMap<Player, Party>();
/** Whose invitation a player may still answer, and how. */
const invitations = new WeakMap<Player, { from: Player; request: number }>();

export const partyOf = (player: Player): Party | undefined => parties.get(player);

const isLeader = (player: Player): boolean => partyOf(player)?.members[0] === player;

const answer = (player: Player, reply: number, about: Partial<Player> = {}) =>
  player.push(packets.partyAnswer, { reply, objectIdx: about.objectIdx, objectTag: about.character?.id });

const rowOf = ({ character, objectIdx, reckoned }: Player) => ({
  serverTag: character.id,
  serverIdx: objectIdx,
  ...{ maxHP: reckoned.maxHp, hp: Math.max(0, character.hp), maxMP: reckoned.maxMp, mp: character.mp, status: 0 },
  name: character.name,
});

/** Tells a member of some others. */
function tell(player: Player, { rule }: Party, others: Player[]): void {
  const members = others.filter((other) => other !== player).map(rowOf);
  if (members.length > 0) player.push(packets.partyRoster, { rule, members });
}

/** Brings a player into another one's party, or both into a new one; gives back the code of a refusal. */
export function joinParty(leader: Player, player: Player): number | undefined {
  const party = partyOf(leader) ?? { members: [leader], rule: 0 };
  if (partyOf(player)) return codes.PARTY_REPLY_BUSY;
  if (party.members.length >= MOST_MEMBERS) return codes.PARTY_REPLY_FULL_MEMBERS;
  answer(leader, codes.PARTY_REPLY_ACCEPT_MAKE, player);
  if (partyOf(leader)) player.push(packets.partyLevel, { level: LEVEL });
  for (const member of party.members) tell(member, party, [player]);
  tell(player, party, party.members);
  party.members.push(player);
  for (const member of party.members) parties.set(member, party);
}

/** The others hear who left and who leads now; a party of one is none. */
function leaveParty(player: Player): void {
  const party = partyOf(player);
  if (!party) return;
  parties.delete(player);
  party.members = party.members.filter((member) => member !== player);
  const [leader, second] = party.members;
  if (!second) {
    answer(leader, codes.PARTY_REPLY_DESTROY);
    parties.delete(leader);
    return;
  }
  const news = { rule: party.rule, leaverTag: player.character.id, newLeaderTag: leader.character.id };
  for (const member of party.members) member.push(packets.partyRoster, news);
}

function invite(player: Player, request: number, objectIdx: number) {
  const other = player.zones.playerNear(player, objectIdx);
  if (!other) return answer(player, codes.PARTY_REPLY_NOT_FOUND);
  if (partyOf(player) && !isLeader(player)) return;
  if (partyOf(other)) return answer(player, codes.PARTY_REPLY_BUSY, other);
  invitations.set(other, { from: player, request });
  other.push(packets.partyInvitation, { request, objectIdx: player.objectIdx });
}

/** Playing together. */
export const party: ZoneFamily = {
  /** Under a new index, and in sight of others. */
  join(player) {
    const party = partyOf(player);
    for (const member of party?.members ?? []) if (member !== player) tell(member, party!, [player]);
    if (party) tell(player, party, party.members);
  },
  quit: leaveParty,
  /** How the others fare, wherever they are. */
  tick(zones) {
    if (zones.now % SECOND !== 0) return;
    for (const player of zones.players) {
      const others = partyOf(player)?.members.filter((member) => member !== player);
      if (others) player.push(packets.partyCondition, { members: others.map(rowOf) });
    }
  },

  answers: [
    serve(packets.partyRequest, (player: Player, { request, argument }) => {
      const members = partyOf(player)?.members ?? [];
      switch (request) {
        case codes.PARTY_REQ_MAKE:
        case codes.PARTY_REQ_JOIN:
          return invite(player, request, argument);

        case codes.PARTY_REQ_LEFT:
          return leaveParty(player);

        case codes.PARTY_REQ_CHANGE_OWNER: {
          const place = members.findIndex(({ objectIdx }) => objectIdx === argument);
          if (!isLeader(player) || place <= 0) return;
          members.unshift(...members.splice(place, 1));
          for (const member of members) answer(member, codes.PARTY_REPLY_CHANGE_OWNER, members[0]);
          return;
        }
        case codes.PARTY_REQ_BAN: {
          const kicked = members.find(({ character }) => character.id === argument);
          if (!isLeader(player) || !kicked || kicked === player) return;
          answer(kicked, codes.PARTY_REPLY_BAN, kicked);
          return leaveParty(kicked);
        }
      }
    }),

    serve(packets.partyReply, (player: Player, { reply, objectIdx }) => {
      const invitation = invitations.get(player);
      if (invitation?.from.objectIdx !== objectIdx || objectIdx === 0) return;
      invitations.delete(player);
      const { from, request } = invitation;
      if (reply === codes.PARTY_REPLY_REJECT_JOIN) return answer(from, reply, player);
      const accepted = request === codes.PARTY_REQ_MAKE ? codes.PARTY_REPLY_ACCEPT_MAKE : codes.PARTY_REPLY_ACCEPT_JOIN;
      if (reply !== accepted || (partyOf(from) && !isLeader(from))) return;
      const refusal = joinParty(from, player);
      if (refusal) answer(from, refusal, player);
    }),

    serve(packets.partyOption, (player: Player, { rule }) => {
      const party = partyOf(player);
      if (!party || !isLeader(player)) return;
      party.rule = rule;
      for (const member of party.members) member.push(packets.partyRule, { rule });
    }),
  ],
};
