import * as packets from '../../packets/game/company/invites';
import type { GameFamily } from '../GameClientCore';

/** The account's invite link, and the friends who came by it. */
export const invites = {
  labels: [[0x831, 'invite']],
  events: { invite_info: packets.inviteInfo, invite_paid: packets.invitePaid },

  requests: {
    inviteRequest(): void {
      this.request(packets.inviteRequest, {});
    },
  },
} satisfies GameFamily;
