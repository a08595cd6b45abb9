import { flags, u8, u16 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';
import { COMMAND } from '#src/net/protocol';

/** The stances that a request switches. */
export const STANCE = { SIT: 0, RUN: 1, DRIVE: 2 } as const;

export const toggleStance = request(0x782, { stance: u8 });
/** Where the dead want to stand up again. */
export const RESPAWN = { SAVE_TOWN: 1, CURRENT_FIELD: 2 } as const;

/** More than that is as bad as that. */
export const MOST_WEIGHT = 255;
/** The carried weight, as a percentage of the maximum. */
export const weightReport = request(0x762, { percent: u8 });
export const respawn = request(0x755, { respawnType: u8 });
export const setRevivePosition = request(COMMAND.setRevivePosition, {});
export const setHotIcon = request(0x7aa, { quickbarSlot: u8, type: u8, slot: u16 });
export const playMotion = request(0x781, { motion: u16, constant: u16 });
export const chooseFate = request(0x7ee, { npcObjectIdx: u16 });
export const buffMe = request(COMMAND.buffMe, {});

/** Speed in centimetres per second. */
export const stance = push(0x782, {
  objectIdx: u16,
  moveSpeed: u16,
  _stance: flags({ sitting: 1, walking: 2, driving: 4 }),
});
export const hotIconEcho = push(0x7aa, { quickbarSlot: u8, type: u8, slot: u16 });
export const motionPlayed = push(0x781, { objectIdx: u16, motion: u16 });
