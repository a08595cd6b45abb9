import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/company/invites';
import type { Player, ZoneFamily } from '../../types';

const IN_ORDER = 1;

/** Everyone has a link, but nobody came by one yet. */
export const invites: ZoneFamily = {
  answers: [
    serve(packets.inviteRequest, (player: Player) => {
      const code = player.character.id.toString(36).toUpperCase();
      player.push(packets.inviteInfo, {
        state: IN_ORDER,
        link: `https://village.example/join/${code}`,
        code,
        ...{ reward: 50, level: 20, cap: 5, capDays: 30 },
      });
    }),
  ],
};
