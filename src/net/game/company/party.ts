import { ITEMTYPE } from '#src/constants/items';
import { from } from '../../PacketEvents';
import * as packets from '../../packets/game/company/party';
import type { GameFamily } from '../GameClientCore';

/** Playing together. The server alone decides who is in a party. */
export const party = {
  events: {
    party_req: packets.partyInvitation,
    party_reply: packets.partyAnswer,
    party_member: from(packets.partyRoster, ({ members, ...roster }) => ({
      ...roster,
      members: members.map((member) => Object.assign(new PartyData.Member(), member)),
    })),
    party_item: from(packets.partyLoot, ({ objectIdx, ...item }) => ({
      objectIdx,
      item: item.itemType === ITEMTYPE.MONEY ? { ...item, money: item.quantity } : item,
    })),
    party_level: packets.partyLevel,
    party_member_update: packets.partyCondition,
    party_rule: packets.partyRule,
  },

  requests: {
    /** A `PARTY_REQ_` code; the argument is an object index, but a character id for a kick and 0 for leaving. */
    partyRequest(request: number, argument: number): void {
      this.request(packets.partyRequest, { request, argument });
    },

    /** Accepting must match the invitation: `PARTY_REPLY_ACCEPT_MAKE` for a new party, `_JOIN` for an old one. */
    partyReply(reply: number, objectIdx: number): void {
      this.request(packets.partyReply, { reply, objectIdx });
    },

    partyOption(rule: number): void {
      this.request(packets.partyOption, { rule });
    },
  },
} satisfies GameFamily;
