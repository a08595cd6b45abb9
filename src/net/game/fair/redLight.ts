import * as packets from '../../packets/game/fair/redLight';
import type { GameFamily } from '../GameClientCore';

/** Red Light, Green Light: a race in which nobody may move under the red one. */
export const redLight = {
  labels: [[0x7c9, 'Red Light']],
  events: {
    rlgl_state: packets.redLightState,
    rlgl_light: packets.redLightFlip,
    rlgl_result: packets.redLightResult,
    rlgl_denied: packets.redLightDenied,
    rlgl_position: packets.redLightSnap,
    rlgl_stop: packets.redLightStop,
    rlgl_out: packets.redLightOut,
  },

  requests: {
    rlglJoin(): void {
      this.request(packets.rlglJoin, {});
    },

    rlglRequestState(): void {
      this.request(packets.rlglRequestState, {});
    },
  },
} satisfies GameFamily;
