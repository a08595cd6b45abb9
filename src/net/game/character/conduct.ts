/*
 * Translates stance and motion packets into events and sends the player's own posture, respawn,
 * quick bar and motion requests. One stance packet feeds two events: obj_speed gets just the
 * object index and speed, while obj_stance gets all the rest without the speed. The requests
 * return nothing and change no state here.
 */
import { from } from '../../PacketEvents';
import * as packets from '../../packets/game/character/conduct';
import type { GameFamily } from '../GameClientCore';

/** How the player sits, walks and drives, stands up again after death, and arranges the quick bar. */
export const conduct = {
  events: {
    obj_speed: from(packets.stance, ({ objectIdx, moveSpeed }) => ({ objectIdx, moveSpeed })),
    obj_stance: from(packets.stance, ({ moveSpeed, ...stance }) => stance),
    obj_motion: packets.motionPlayed,
  },

  requests: {
    toggleSit(): void {
      this.request(packets.toggleStance, { stance: packets.STANCE.SIT });
    },

    toggleRun(): void {
      this.request(packets.toggleStance, { stance: packets.STANCE.RUN });
    },

    sendWeight(percent: number): void {
      // Caps the top end only: a percent above MOST_WEIGHT is sent as MOST_WEIGHT, while a lower
      // one, even a negative, goes out unchanged.
      this.request(packets.weightReport, { percent: Math.min(percent, packets.MOST_WEIGHT) });
    },

    /** `REVIVE_SAVE_TOWN` or `REVIVE_CURRENT_FIELD`. */
    userDied(respawnType: number): void {
      this.request(packets.respawn, { respawnType });
    },

    setRevivePosition(): void {
      this.request(packets.setRevivePosition, {});
    },

    /** The type is one of `HOT_ICON_TYPE`. */
    setHotIcon(quickbarSlot: number, type: number, slot: number): void {
      this.request(packets.setHotIcon, { quickbarSlot, type, slot });
    },

    setMotion(motion: number, constant: number): void {
      this.request(packets.playMotion, { motion, constant });
    },

    chooseFate(npcObjectIdx: number): void {
      this.request(packets.chooseFate, { npcObjectIdx });
    },

    buffMe(): void {
      this.request(packets.buffMe, {});
    },
  },
} satisfies GameFamily;
