import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/fair/lotto';
import type { Player, ZoneFamily } from '../../types';
import { lotteryOf } from './Lottery';

export const lotto: ZoneFamily = {
  answers: [
    serve(packets.lottoRequestState, (player: Player) => lotteryOf(player.zones).tell(player)),
    serve(packets.lottoBuyTicket, (player: Player, { numbers }) => lotteryOf(player.zones).sell(player, numbers)),
    serve(packets.lottoQuickPick, (player: Player) => lotteryOf(player.zones).sell(player)),
  ],
};
