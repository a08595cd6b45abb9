/** What client and game servers agree on, where the choice is this project's own. */

/** Third word of every frame that the client sends. */
export const FIXED_WORD = 0x7654;

export const SCRAMBLE_BYTE = 0x5d;

/** A frame to a server as it travels, and back again. Its length and its last two bytes stay plain, as do all replies. */
export const scramble = (frame: Uint8Array): Uint8Array =>
  frame.map((byte, i) => (i < 2 || i >= frame.length - 2 ? byte : byte ^ SCRAMBLE_BYTE));

/** Frame header: u16 total length, u16 command, u16 fixed word. */
export const HEADER_SIZE = 6;

/** Stands in front of what newer servers put at the very end of a packet. */
export const NEWER_SERVER = 0xb17a;

/** Packets that carry a password digest or a transfer key: a log names them and their length, never their data. */
export const SECRET_COMMANDS: ReadonlySet<number> = new Set([0x708, 0x70a, 0x70b, 0x711, 0x7f4]);

/** The zone server's commands that nobody else prescribes: one table, so that no two families take the same number. */
export const COMMAND = {
  levelUp: 0x840,
  chatShout: 0x841,
  chatParty: 0x842,
  chatTrade: 0x843,
  skillEffect: 0x844,
  eventStatus: 0x845,
  questItemReward: 0x846,
  questCompletionData: 0x847,
  partyRequest: 0x848,
  partyItem: 0x849,
  partyReply: 0x84a,
  tradeMoney: 0x84b,
  storageOpen: 0x84c,
  storageWithdraw: 0x84d,
  setRevivePosition: 0x84e,
  buffMe: 0x84f,
  createClan: 0x850,
  unionShop: 0x851,
  earthquake: 0x852,
  queryMount: 0x853,
  skillOnSelf: 0x854,
  skillOnTarget: 0x855,
} as const;
