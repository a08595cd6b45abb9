/*
 * Carries party adverts under 0x7ea: listing them, publishing one's own, applying, and answering
 * those who apply. Requests and pushes number their messages separately, so 0x00 both asks for the
 * list and delivers it. The `charId` of a `partyApplicant` goes back in `answerApplicant` to say
 * who is meant.
 */
import { bool, list, str, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

/** Characters of an advert's note. */
export const LONGEST_COMMENT = 48;
/** How long a recruiter may take to answer. */
export const PATIENCE_MS = 60_000;

export const listAdverts = request(0x7ea, 0x00, {});
export const publishAdvert = request(0x7ea, 0x01, { on: bool, comment: str });
export const applyToAdvert = request(0x7ea, 0x02, { id: u32 });
export const answerApplicant = request(0x7ea, 0x03, { charId: u32, accept: bool });

/**
 * The list's count is one byte, so a single packet holds at most 255 adverts.
 */
export const partyAdverts = push(0x7ea, 0x00, {
  listings: list(u8, {
    id: u32,
    partyLevel: u8,
    members: u8,
    capacity: u8,
    leaderLevel: u8,
    minLevel: u8,
    maxLevel: u8,
    map: u16,
    canJoin: bool,
    reason: u8,
    name: str,
    comment: str,
  }),
});
export const ownAdvert = push(0x7ea, 0x01, { published: bool, waiting: bool, comment: str });
export const partyApplicant = push(0x7ea, 0x02, { charId: u32, level: u16, job: u16, name: str });

export const APPLICATION = {
  SENT: 0,
  ACCEPTED: 1,
  DECLINED: 2,
  GONE: 3,
  FULL: 4,
  LEVEL: 5,
  IN_PARTY: 6,
  BUSY: 7,
  PENDING: 8,
} as const;
/**
 * `result` is one of the `APPLICATION` codes.
 */
export const applicationResult = push(0x7ea, 0x03, { result: u8 });
