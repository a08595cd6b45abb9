import { bool, flags, i32, n64, skipRest, u8, u16, u32, when } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';
import { TorvPacket } from '#src/net/TorvPacket';

export const pvpProfileRequest = request(0x834, 0x01, {});

export const PVP_PROFILE_VERSION = 1;
export const PVP_PROFILE = 1;

/** The server's battle rules between players, and what they make of this character. */
const profile = {
  enabled: bool,
  pvpClass: u8,
  inPvp: bool,
  // The class's own row
  classDealtPct: u16,
  classTakenPct: u16,
  classDefPenPct: u8,
  classMdefPenPct: u8,
  // The settings
  dmgPct: u16,
  skillDmgPct: u16,
  skillDefPct: u16,
  defMaxReducePct: u8,
  mdefMaxReducePct: u8,
  autoDefK: u32,
  skillAtkContribPct: u16,
  hitBasePct: u8,
  hitAdvPct: u16,
  hitMinPct: u8,
  hitMaxPct: u8,
  critMultPct: u16,
  critSoft1Pct: u8,
  critSoft1EffPct: u8,
  critSoft2Pct: u8,
  critSoft2EffPct: u8,
  buffDodgePct: u8,
  buffCritPct: u8,
  healPct: u16,
  burstThresholdPct: u8,
  burstExcessPct: u8,
  hasteSoftPct: u16,
  hasteExcessPct: u8,
  autoHasteSoftPct: u16,
  autoHasteExcessPct: u8,
  // The character
  level: u16,
  maxHp: u32,
  attack: u32,
  magicAttack: u32,
  magicWeapon: bool,
  defense: u32,
  magicDefense: u32,
  accuracy: u32,
  dodge: u32,
  dodgeBuff: u32,
  critical: u32,
  critBuff: u32,
  criticalDefense: u32,
  attackSpeedPct: i32.over(100),
  sen: u32,
  int: u32,
  extraDamagePct: u32,
  // The rules' outcome for it; "self" is against a copy of the character
  autoHasteScale: u16.over(10000),
  skillHasteScale: u16.over(10000),
  critChancePct: u16.over(100),
  critMultSelf: u16.over(1000),
  hitChanceSelf: u16.over(100),
  // The rest of the sheet
  maxMp: u32,
  blockRate: u32,
  blockedDmg: u32,
  healPower: u32,
  buffPower: u32,
  moveSpeed: u32,
  skillMode: u8,
  skillWeightPct: u16,
  skillStatBonusPct: u8,
  skillHasteRate: u16.over(10000),
  pacePct: u16,
};
const wholeProfile = push(0x834, {
  version: u8,
  action: u8,
  _known: when('version', PVP_PROFILE_VERSION, { _profile: when('action', PVP_PROFILE, profile) }),
  _rest: skipRest,
});
const PROFILE_BYTES = 153;

/** An older server's reply may end anywhere: what it leaves out reads as 0. */
export const pvpProfile: typeof wholeProfile = {
  ...wholeProfile,
  read(packet) {
    const padded = new TorvPacket(packet.cmd, packet.dataLength + PROFILE_BYTES);
    padded.data.set(packet.data.subarray(packet.readPos, packet.dataLength));
    skipRest.read(packet);
    return wholeProfile.read(padded);
  },
};

/** Progress past the level cap: experience in all, into the Legend level, and what that level needs. */
export const legendState = push(0x837, {
  version: u8,
  _news: flags({ levelledUp: 1 }),
  level: u16,
  total: n64,
  into: n64,
  need: n64,
});
/** Another player's Legend level: with their spawn (0), or as it rises (1). */
export const legendBadge = push(0x838, { action: u8, objectIdx: u16, level: u16 });
