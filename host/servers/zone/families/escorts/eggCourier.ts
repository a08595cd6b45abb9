import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/escorts/eggCourier';
import type { Player, ZoneFamily } from '../../types';

const NO_EGGS = 1;
const NO_DELIVERY = 1;

const refuse = (player: Player, { action }: { action: number }) =>
  player.push(packets.courierRefused, { request: action, reason: NO_DELIVERY });

/** The Dragon Egg Master has nothing to send. */
export const eggCourier: ZoneFamily = {
  answers: [
    serve(packets.courierSync, (player: Player) => {
      player.push(packets.courierState, { state: packets.NO_DELIVERY });
      player.push(packets.courierPeers, {});
    }),
    serve(packets.courierAsk, (player: Player) => player.push(packets.courierOffer, { deny: NO_EGGS })),
    serve(packets.courierPutDown, refuse),
    serve(packets.courierPickUp, refuse),
    serve(packets.courierAbandon, refuse),
    serve(packets.courierClaim, refuse),
  ],
};
