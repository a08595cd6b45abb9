import { bool, list, metres, point, str, tail, u8, u16, u32 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

// What the player asks for. A refusal repeats the action; indexes are places in the layout's lists.

export const eggJoin = request(0x830, 0x10, {});
export const eggPickup = request(0x830, 0x11, {});
export const eggSwitch = request(0x830, 0x12, { index: u8 });
export const eggLure = request(0x830, 0x13, { index: u8 });
export const eggPutDown = request(0x830, 0x14, {});
export const eggRequestState = request(0x830, 0x20, {});
export const eggRequestLayout = request(0x830, 0x21, {});

// What the server tells

export const eggState = push(0x830, 0x01, {
  active: bool,
  phase: u8,
  phaseEndsAt: u32,
  serverNow: u32,
  eventId: u32,
  total: u16,
  minPlayers: u16,
  maxPlayers: u16,
  registered: bool,
  role: u8,
  arenaMap: u16,
  checkpointsDone: u8,
  bridgeState: u8,
  bridgeProgress: u16.over(1000),
  switchMask: u8,
  switchesRequired: u8,
  guardState: u8,
  guardianIdx: u16,
  lureMask: u32,
  luresRequired: u8,
  eggState: u8,
  bars: u8,
  maxBars: u8,
  carrierIdx: u16,
  eggPos: point,
  lockLeftMs: u32,
  groundLeftMs: u32,
  groundTotalMs: u32,
  thiefLeftMs: u32,
  thiefTotalMs: u32,
  thiefIdx: u16,
  recoveryIndex: u8,
  carrySpeedPercent: u8,
  bestS: metres,
  carrierName: str,
  _lobby: tail(
    11,
    {
      open: bool,
      cooldownLeft: u32,
      runsActive: u8,
      runsMax: u8,
      winTokens: u16,
      cooldownMinutes: u16,
      leaderName: str,
    },
    { open: true, cooldownLeft: 0, runsActive: 0, runsMax: 0, winTokens: 0, cooldownMinutes: 0, leaderName: '' },
  ),
});

const centimetres = u16.over(100);

export const eggLayout = push(0x830, 0x02, {
  eventId: u32,
  arenaMap: u16,
  route: list(u8, point),
  /** The part of the route that crosses the seal. */
  bridgeSegment: u8,
  bridgeWidth: centimetres,
  bridgeHalfWidth: centimetres,
  landHalfWidth: centimetres,
  /** `s` is how far along the route. */
  checkpoints: list(u8, { s: metres, ward: point }),
  altar: point,
  nest: point,
  nestBarrierRadius: centimetres,
  nestReach: centimetres,
  switches: list(u8, point),
  switchReach: centimetres,
  lures: list(u8, point),
  lureReach: centimetres,
  guardianHome: point,
  pickupReach: centimetres,
  guardianAggroRadius: u16,
});
export const eggFx = push(0x830, 0x03, { kind: u8, objectIdx: u16, pos: point, value: u32 });
export const eggResult = push(0x830, 0x04, {
  success: bool,
  active: bool,
  points: u32,
  ruze: u32,
  flags: u8,
  carrySeconds: u16,
  mobKills: u16,
  recoveries: u16,
  wards: u8,
  delivered: bool,
  _tokens: tail(8, { tokens: u32, cooldownSeconds: u32 }, { tokens: 0, cooldownSeconds: 0 }),
});
export const eggDenied = push(0x830, 0x05, {
  reason: u8,
  minLevel: u16,
  maxLevel: u16,
  _who: tail(
    1,
    {
      who: str,
      _bounds: tail(8, { secondsLeft: u32, teamMin: u16, teamMax: u16 }, { secondsLeft: 0, teamMin: 0, teamMax: 0 }),
    },
    { who: '', secondsLeft: 0, teamMin: 0, teamMax: 0 },
  ),
});
export const eggSnap = push(0x830, 0x06, { objectIdx: u16, posTo: point });
export const eggStop = push(0x830, 0x07, { objectIdx: u16 });
export const eggRefused = push(0x830, 0x08, { request: u8, reason: u8 });
