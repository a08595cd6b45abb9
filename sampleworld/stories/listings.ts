/** The few functions that talks need, as listings for `assembleScript`. */

/** Leaves the result of a function of the host in slot 1. */
const call = (name: string, argument: string | number) =>
  `GETGLOBAL ${name}; ${typeof argument === 'number' ? 'PUSHINT' : 'PUSHSTRING'} ${argument}; CALL 1 1;`;

/** Goes on to what follows only if the call gives this value (`JMPNE`), or doesn't (`JMPEQ`). */
const guard = (calling: string, jump: 'JMPNE' | 'JMPEQ', value: number) => `${calling} PUSHINT ${value}; ${jump} no;`;

export const holds = (questID: number): string => guard(call('QF_findQuest', questID), 'JMPEQ', -1);
export const lacks = (questID: number): string => guard(call('QF_findQuest', questID), 'JMPNE', -1);
export const passes = (trigger: string): string => guard(call('QF_checkQuestCondition', trigger), 'JMPNE', 1);
export const fails = (trigger: string): string => guard(call('QF_checkQuestCondition', trigger), 'JMPEQ', 1);

/** A condition that gives 1 if all its guards let it through. */
export const allOf = (...guards: string[]): string =>
  `${guards.join('')} PUSHINT 1; RETURN 1; no:; PUSHINT 0; RETURN 1`;

/** Has the window of a service open when the talk ends: `GF_openStore`, `GF_repair`, `GF_openUpgrade`, `GF_openBank`. */
export const service = (name: string): string => call(name, 0);

export const fire = (trigger: string): string => call('QF_doQuestTrigger', trigger);
