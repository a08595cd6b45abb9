import * as packets from '../../packets/game/company/invites';
import type { GameClientCore } from '../GameClientCore';

/** The account's invite link, and the friends who came by it. */
export const invites = (Base: typeof GameClientCore) =>
  class extends Base {
    static events = { invite_info: packets.inviteInfo, invite_paid: packets.invitePaid };

    inviteRequest(): void {
      this.request(packets.inviteRequest, {});
    }
  };
