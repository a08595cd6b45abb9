import { bool, list, point, str, u8, u16, u32, when } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

// What the player asks for

/** Tells the server too that a fighter is still there. */
export const kotdRequestState = request(0x836, 0x01, {});
/** Category 0 is the Free for All, any other a second job's bracket. */
export const kotdRegister = request(0x836, 0x10, { category: u16 });
export const kotdCancel = request(0x836, 0x11, {});
export const kotdQueueAsk = request(0x836, 0x12, {});
export const kotdAccept = request(0x836, 0x13, {});
export const kotdDecline = request(0x836, 0x14, {});
export const kotdLeave = request(0x836, 0x15, {});
export const kotdWatchAsk = request(0x836, 0x16, {});
export const kotdWatch = request(0x836, 0x17, { arena: u8 });
export const kotdWatchFollow = request(0x836, 0x18, { index: u8 });
export const kotdWatchStop = request(0x836, 0x19, {});

// What the server's bytes mean

/** Each match has a copy of it. */
export const ARENA_MAP = 100;
/** In place of a fighter's index. */
export const NOBODY = 0xff;

export const DENIED = { CLOSED: 1, LEVEL: 2, JOB: 3, BUSY: 4, DEAD: 5, NO_MATCH: 6, FULL: 7 } as const;
export const WATCH_END = { STOPPED: 1, MATCH_OVER: 2 } as const;
export const STATE = { NONE: 0, QUEUED: 1, READY: 2, MATCH: 3, WATCH: 4 } as const;
export const PHASE = { PREPARING: 1, ACTIVE: 2, SUDDEN_DEATH: 3, FINISHED: 4, CLEANUP: 5 } as const;
export const THRONE = { NEUTRAL: 0, CAPTURING: 1, CONTROLLED: 2, CONTESTED: 3 } as const;
export const STATUS = { ACTIVE: 0, LEFT: 1, FORFEIT: 2 } as const;
export const READY_OUTCOME = { NONE: 0, MATCH: 1, REQUEUED: 2, REMOVED: 3 } as const;
export const FX = {
  BATTLE_START: 1,
  COUNTDOWN: 2,
  CLAIMED: 3,
  THRONE_LOST: 4,
  SUDDEN_DEATH: 5,
  KILL: 6,
  RESPAWN: 7,
  WINNER: 8,
  LEFT: 9,
  FORFEIT: 10,
  OFFLINE: 11,
  BACK: 12,
} as const;
/** In the value of a kill, between the victim's index and the killer's streak. */
export const KILL_FLAG = { KINGSLAYER: 0x100, FIRSTBLOOD: 0x200 } as const;
/** Why a match ended. */
export const END = { SCORE: 0, TIME: 1, SUDDEN_DEATH: 2, LAST_LEFT: 3, CANCELLED: 4 } as const;

// What the server tells

/** Fighters are named by their place in the roster; `youIndex` is 255 for a spectator. */
const match = {
  phase: u8,
  countdown: bool,
  phaseLeftMs: u32,
  matchElapsedMs: u32,
  suddenDeathRound: u8,
  suddenDeathRounds: u8,
  winScore: u16,
  throneState: u8,
  kingIndex: u8,
  capturerIndex: u8,
  captureMs: u32,
  captureNeedMs: u32,
  throne: point,
  throneRadius: u16.over(100),
  leashRadius: u16.over(100),
  category: u16,
  youIndex: u8,
  roster: list(u8, {
    objectIdx: u16,
    name: str,
    score: u16,
    status: u8,
    alive: bool,
    respawnLeftMs: u32,
    protectLeftMs: u32,
    tied: bool,
    linkLost: bool,
    tower: u8,
    towerPos: point,
  }),
};

export const dragonMatch = push(0x836, 0x01, { inMatch: bool, _match: when('inMatch', match) });
export const dragonQueue = push(0x836, 0x02, {
  open: bool,
  yourState: u8,
  position: u16,
  waiting: u16,
  matchSize: u8,
  arenasBusy: u8,
  arenasTotal: u8,
  minLevel: u16,
  maxLevel: u16,
  category: u16,
});
export const dragonReady = push(0x836, 0x03, {
  open: bool,
  leftMs: u32,
  matchSize: u8,
  acceptedCount: u8,
  youAccepted: bool,
  outcome: u8,
});
export const dragonFx = push(0x836, 0x04, { kind: u8, objectIdx: u16, name: str, value: u32 });
export const dragonResult = push(0x836, 0x05, {
  reason: u8,
  winnerIdx: u16,
  winnerName: str,
  winnerScore: u16,
  durationMs: u32,
  youPlace: u8,
  table: list(u8, { name: str, score: u16, status: u8, place: u8, deaths: u8, kills: u8 }),
});
export const dragonDenied = push(0x836, 0x06, { reason: u8, minLevel: u16, maxLevel: u16 });
export const dragonSnap = push(0x836, 0x07, { objectIdx: u16, posTo: point });
export const dragonStop = push(0x836, 0x08, { objectIdx: u16 });
export const dragonWatch = push(0x836, 0x09, { inMatch: bool, ...match, follow: u8, watchers: u8 });
export const dragonWatchList = push(0x836, 0x0a, {
  open: bool,
  watchMax: u8,
  matches: list(u8, {
    arena: u8,
    phase: u8,
    countdown: bool,
    phaseLeftMs: u32,
    winScore: u16,
    category: u16,
    watching: u8,
    fighters: list(u8, { name: str, score: u16, status: u8 }),
  }),
});
export const dragonWatchEnd = push(0x836, 0x0b, { reason: u8 });
/** Somebody registered; `more` others came along. */
export const dragonCall = push(0x836, 0x0c, {
  name: str,
  category: u16,
  waiting: u8,
  matchSize: u8,
  more: u8,
  minLevel: u16,
  maxLevel: u16,
});
