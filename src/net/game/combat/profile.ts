/*
 * Passes on battle profiles and legend packets as events, and asks for the profile on request. A
 * profile must pass two checks, version first and then action; failing either logs a warning and
 * yields undefined, so no event is raised.
 */
import { from } from '../../PacketEvents';
import * as packets from '../../packets/game/combat/profile';
import type { GameFamily } from '../GameClientCore';

/** How the server's battle rules see a character, and the levels past the cap. */
export const profile = {
  events: {
    pvp_profile: from(packets.pvpProfile, (profile) => {
      if (profile.version !== packets.PVP_PROFILE_VERSION) {
        console.warn('Ignoring PvP profile packet of unknown version', profile.version);
      } else if (profile.action !== packets.PVP_PROFILE) {
        console.warn('Unhandled PvP profile packet (0x834) action:', profile.action);
      } else return profile as Required<typeof profile>;
    }),
    legend_state: packets.legendState,
    legend_badge: packets.legendBadge,
  },

  requests: {
    pvpProfileRequest(): void {
      this.request(packets.pvpProfileRequest, {});
    },
  },
} satisfies GameFamily;
