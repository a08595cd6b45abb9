/*
 * Describes the messages of two lookups for staff: 0x7fa follows items and their movements, 0x7fc
 * the balances of accounts. In both, the requests count up from 0x01, while the pushes start at
 * 0x80 and keep 0x8f for a search without a result. One journal row layout serves the answers
 * about an item, about a character and about suspicious movements.
 */
import { big64, bool, i32, list, n64, restText, str, tail, u8, u16, u32, when } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

/** A list's length is one byte. */
export const MOST_ROWS = 255;

// Where single items went

export const trackItemSerial = request(0x7fa, 0x01, { uid: big64 });
export const trackCharacter = request(0x7fa, 0x02, { name: restText });
export const trackItemKind = request(0x7fa, 0x03, { itemType: u16, itemNo: u16 });
/** Of one character (scope 1), of one kind of item (scope 2), or of the whole server. */
export const trackSuspicious = request(0x7fa, 0x04, {
  _scope: tail(1, {
    scope: u8,
    _character: when('scope', 1, { charName: restText }),
    _item: when('scope', 2, { itemType: u16, itemNo: u16 }),
  }),
});

/** A movement of an item. What a side lost counts negative. */
const journalRow = {
  at: u32,
  event: u8,
  uid: big64,
  itemType: u16,
  itemNo: u16,
  refine: u8,
  gem: u16,
  socketed: bool,
  count: i32,
  fromChar: u32,
  fromName: str,
  fromAcct: str,
  toChar: u32,
  toName: str,
  toAcct: str,
  ref: u32,
  ruze: n64,
  map: u16,
  x: u32,
  y: u32,
};
/**
 * The count is a single byte, so a push holds 255 rows at most. Three pushes use this list, and a
 * change to the row changes them all.
 */
const rows = list(u8, journalRow);

export const itemTrackLevel = push(0x7fa, 0x80, { gmLevel: u16 });
/**
 * The item's own data comes first and its movements last. Type and number are told here and again
 * in each row.
 */
export const trackedItem = push(0x7fa, 0x81, {
  uid: big64,
  itemType: u16,
  itemNo: u16,
  origin: u8,
  originRef: u32,
  born: u32,
  bornChar: u32,
  bornName: str,
  bornAcct: str,
  holder: u32,
  holderName: str,
  holderAcct: str,
  location: u8,
  slot: u32,
  dead: u32,
  death: u8,
  rows,
});
export const trackedCharacter = push(0x7fa, 0x82, { charId: u32, charName: str, rows });
/**
 * Type and number are told once for all entries. An entry is shorter than a tracked item: it
 * leaves out who the item was born to, its slot and its journal.
 */
export const trackedKind = push(0x7fa, 0x83, {
  itemType: u16,
  itemNo: u16,
  entries: list(u8, {
    uid: big64,
    origin: u8,
    originRef: u32,
    born: u32,
    holder: u32,
    holderName: str,
    holderAcct: str,
    location: u8,
    dead: u32,
    death: u8,
  }),
});
export const suspiciousRows = push(0x7fa, 0x84, { rows });
export const itemNotFound = push(0x7fa, 0x8f, {});

// What the accounts own in Diamonds and Reward Points

export const trackPointsOfCharacter = request(0x7fc, 0x01, { name: restText });
export const trackPointsOfAccount = request(0x7fc, 0x02, { name: restText });
export const mostDiamonds = request(0x7fc, 0x03, {});
export const mostRewardPoints = request(0x7fc, 0x04, {});

/**
 * Signed, so a balance below zero can be told as well. Both are spread into other layouts, where
 * diamonds come before reward points.
 */
const balances = { diamonds: i32, rewardPoints: i32 };

export const pointsTrackLevel = push(0x7fc, 0x80, { gmLevel: u16 });
export const trackedAccount = push(0x7fc, 0x81, {
  accountId: u32,
  accountName: str,
  ...balances,
  accessLevel: u16,
  lastLogin: u32,
  online: bool,
  characters: list(u8, { name: str, level: u16, job: u16 }),
});
/**
 * The outer diamonds is a flag, while the one inside each entry is a balance; both balances are
 * told whatever the flag says.
 */
export const richestAccounts = push(0x7fc, 0x82, {
  diamonds: bool,
  entries: list(u8, { accountId: u32, accountName: str, ...balances, topChar: str }),
});
/**
 * A loss can stand as a negative delta, since delta and balanceAfter are signed; gained, spent and
 * total are not.
 */
export const pointsHistory = push(0x7fc, 0x83, {
  accountId: u32,
  gained: u32,
  spent: u32,
  total: u32,
  entries: list(u8, {
    at: u32,
    delta: i32,
    balanceAfter: i32,
    source: u8,
    ref: i32,
    charName: str,
    detail: str,
  }),
});
export const accountNotFound = push(0x7fc, 0x8f, {});
