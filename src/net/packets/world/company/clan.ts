/*
 * Declares the clan packets, which share one command and are told apart by an action code.
 * Requests with no body or just a name go through one general declaration, and those with other
 * contents have their own. On the server's side each action has its own push, and member rows and
 * clan details are reused between several of them.
 */
import { as, bool, given, list, pad, record, rest, str, tail, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

const OFFLINE = 0xff;

/**
 * The online flag is worked out from the channel when reading: 255 gives false, any other channel
 * true. Writing sends only the channel, so changing the flag alone has no effect on the packet.
 */
const memberRow = as(
  record({ rank: u8, channel: u8, _zeros: pad(4), level: u16, job: u16, name: str }),
  (row) => ({ ...row, online: row.channel !== OFFLINE }),
  (row) => row,
);
export type ClanMember = ReturnType<typeof memberRow.read>;

// What the player asks for

export const CLAN_ACTION = {
  INVITE: 0x02,
  KICK: 0x03,
  PROMOTE: 0x04,
  DEMOTE: 0x05,
  SET_NEWS: 0x06,
  LEAVE: 0x07,
  MEMBERS: 0x08,
  GIVE_MASTER: 0x09,
  DISBAND: 0x0a,
  ACCEPT: 0x0c,
  REFUSE: 0x0d,
  SKILLS: 0x11,
  QUEST: 0x12,
  BUY_HOUSE: 0x13,
  HOUSE: 0x14,
} as const;

/** Most actions carry nothing, or one character's name. */
export const clanAction = request(0x7e0, { action: u8, _nick: tail(1, { nick: str }) });
export const clanLevelJob = request(0x7e0, 0x0f, { level: u16, job: u16 });
export const clanBuySkill = request(0x7e0, 0x10, { skillId: u8 });

// What the server tells

export const clanInvited = push(0x7e0, 0x0b, { inviterName: str });
/**
 * Codes are separate for each direction: 0x0d is a refusal when sent by the player and this notice
 * when sent by the server.
 */
export const clanInviteRefused = push(0x7e0, 0x0d, { name: str });
/**
 * Supplies an empty list under the same field name as the full member list, made anew for each
 * record so that no two share it.
 */
export const clanNoMembers = push(0x7e0, 0x0f, { _one: pad(4), members: given((): ClanMember[] => []) });
export const clanFull = push(0x7e0, 0x13, {});
/**
 * The padded stretches hold the later fields at their offsets, so their sizes matter even though
 * their contents aren't kept.
 */
export const clanCreated = push(0x7e0, 0x30, {
  _playerId: pad(2),
  _fixed: pad(2),
  back: u16,
  logo: u16,
  grade: u8,
  rank: u8,
  _skills: pad(146),
  rewardPoints: u32,
  name: str,
  _zeros: pad(8),
  slogan: str,
});

/**
 * The nested tails let the body end before the name or after the slogan, which is why both pushes
 * below can use the same fields.
 */
const infoFields = {
  clanId: u16,
  _zero: pad(2),
  back: u16,
  logo: u16,
  grade: u8,
  rank: u8,
  cp: u32,
  _words: pad(4),
  _money: pad(8),
  memberCount: u32,
  _zero2: pad(2),
  _skills: pad(120),
  rankingPoints: u32,
  rewardPoints: u32,
  _texts: tail(1, { name: str, slogan: str, _news: tail(1, { news: str }) }),
};
export const clanInfo = push(0x7e0, 0x33, infoFields);
export const clanInfoWithoutTexts = push(0x7e0, 0x71, infoFields);

export const clanNews = push(0x7e0, 0x34, { news: str });
/**
 * A packet that ends after the skills counts as enabled.
 */
export const clanSkills = push(0x7e0, 0x36, {
  skills: list(u8, { id: u8, level: u8 }),
  _switch: tail(1, { enabled: bool }, { enabled: true }),
});
export const clanQuest = push(0x7e0, 0x37, { progress: u32, goal: u32, completed: bool });
export const clanLeveledUp = push(0x7e0, 0x38, { grade: u8 });
export const clanHouse = push(0x7e0, 0x39, { owned: bool, denyReason: u8, justBought: bool });
export const clanDisorganized = push(0x7e0, 0x51, {});
export const clanMemberJoined = push(0x7e0, 0x61, { name: str, inviterName: str });
/**
 * There is no count: rows are read until the packet ends, so nothing can follow them.
 */
export const clanMembers = push(0x7e0, 0x72, { members: rest(memberRow) });
export const clanMemberStatus = push(0x7e0, 0x73, { member: memberRow });
export const clanMemberRank = push(0x7e0, 0x75, { member: memberRow });
export const clanMemberKicked = push(0x7e0, 0x81, { name: str, kickerName: str });
export const clanMemberLeft = push(0x7e0, 0x82, { name: str });
export const clanRankChanged = push(0x7e0, 0x83, { name: str, rank: u8 });
export const clanMemberLevelup = push(0x7e0, 0x84, { level: u16, job: u16, name: str });
