/*
 * Passes lottery requests on to the zones' one lottery; a quick pick is a sale without numbers, so
 * the choice is left to sell.
 */
import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/fair/lotto';
import type { ZoneFamily } from '../../types';
import { lotteryOf } from './Lottery';

export const lotto: ZoneFamily = {
  answers: [
    serve(packets.lottoRequestState, (player) => lotteryOf(player.zones).tell(player)),
    serve(packets.lottoBuyTicket, (player, { numbers }) => lotteryOf(player.zones).sell(player, numbers)),
    serve(packets.lottoQuickPick, (player) => lotteryOf(player.zones).sell(player)),
  ],
};
