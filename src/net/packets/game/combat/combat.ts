import { bool, point, tail, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';
import { COMMAND } from '#src/net/protocol';
import { statusFlags } from '../../values/sighting';

export const attack = request(0x798, { objectIdx: u16 });
export const castOnSelf = request(COMMAND.skillOnSelf, { slot: u16 });
export const castOnTarget = request(COMMAND.skillOnTarget, { slot: u16, objectIdx: u16 });

/** A fight begins; its later swings are only known by their damage. The attacker isn't told. */
export const attackStart = push(0x798, {
  attackerObjectIdx: u16,
  defenderObjectIdx: u16,
  /** The defender's place. */
  posTo: point,
  /** At which the attacker gives chase, in centimetres per second. */
  moveSpeed: u16,
});
export const selfCast = push(0x7b2, { sourceObjectIdx: u16, skillIdx: u16 });
export const targetCast = push(0x7b3, { sourceObjectIdx: u16, destObjectIdx: u16, skillIdx: u16, posTo: point });

/** The flags are the bits of `HIT_FLAG_CRITICAL` and `HIT_FLAG_DEAD`. */
export const blow = push(0x799, { attackerObjectIdx: u16, defenderObjectIdx: u16, amount: u32, flags: u8 });
export const skillBlow = push(0x7b6, { sourceObjectIdx: u16, destObjectIdx: u16, amount: u32, flags: u8 });

export const skillEffect = push(COMMAND.skillEffect, {
  sourceObjectIdx: u16,
  destObjectIdx: u16,
  skillIdx: u16,
  /** Which of the skill's three status groups took hold. */
  successBits: u8,
  primaryStat: u16,
  secondaryStat: u16,
});
/** All statuses that are left on an object: how it is told that one has ended. */
export const statusRefresh = push(0x7b7, { objectIdx: u16, statusFlags });

/** How the server reckons damage to monsters. */
export const pvmPolicy = push(0x823, {
  enabled: bool,
  _values: tail(22, {
    skillAtkContribPct: u16,
    playerDmgPct: u16,
    skillDefPct: u16,
    magicDmgPct: u16,
    legacySoftenerPct: u16,
    damageConstantPct: u16,
    hitBasePct: u16,
    hitAdvPct: u16,
    hitLevelPenaltyBp: u16,
    hitMinPct: u16,
    hitMaxPct: u16,
  }),
});
