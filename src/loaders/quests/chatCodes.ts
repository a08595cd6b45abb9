/** What the blocks and instructions of a precompiled conversation are. */
export const CXEBLOCKTYPE = { END: 0, INSTRUCTIONS: 1, STRINGS: 2, LUADATA: 3 } as const;

export const CXEINSTYPE = {
  NOP: 0,
  CLOSE: 1,
  JUMP: 2,
  /** Jumps when the last condition's result equals the value. */
  JUMPIF: 3,
  SETMESSAGE: 4,
  SETOPTION: 5,
  CLEAROPTIONS: 6,
  /** Waits for the player's answer, which becomes the condition's result. */
  OPTCONDITION: 7,
  LUACONDITION: 8,
  QSDCONDITION: 9,
  LUAACTION: 10,
  QSDACTION: 11,
} as const;

/** What a running conversation asks of its driver. */
export const CXECURREQ = {
  ERROR: 0,
  CLOSE: 1,
  OPTCONDITION: 2,
  LUACONDITION: 3,
  LUAACTION: 4,
  QSDCONDITION: 5,
  QSDACTION: 6,
} as const;

declare global {
  var CXEBLOCKTYPE: typeof import('./chatCodes').CXEBLOCKTYPE;
  var CXEINSTYPE: typeof import('./chatCodes').CXEINSTYPE;
  var CXECURREQ: typeof import('./chatCodes').CXECURREQ;
}
Object.assign(globalThis, { CXEBLOCKTYPE, CXEINSTYPE, CXECURREQ });
