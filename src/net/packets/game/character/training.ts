import { record, u8, u16, when } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

/** Stats by the number under which they are raised. */
export const STAT_KEYS = ['str', 'dex', 'int', 'con', 'cha', 'sen'] as const;

export const raiseStat = request(0x7a9, { statId: u8 });
/** Only the row of the slot's next level is accepted. */
export const raiseSkill = request(0x7b1, { slot: u16, skillIdx: u16 });

export const statRaised = push(0x7a9, { statId: u8, value: u16 });
export const skillRaised = push(0x7b1, { slot: u16, skillIdx: u16, skillPoints: u16 });

/** Answers to learning a skill. */
export const SKILL_LEARN = {
  ALREADY_KNOWN: 0,
  OK: 1,
  WRONG_CLASS: 2,
  SKILL_MISSING: 3,
  LEVEL_TOO_LOW: 4,
  SKILL_LEVEL_TOO_LOW: 5,
  NOT_LEARNABLE: 6,
  NO_POINTS: 7,
} as const;
export const skillLearned = push(0x7b0, { result: u8, slot: u16, skillIdx: u16, skillPoints: u16 });

/** A book of oblivion was read: kind 0 forgets stats, any other one the skills in a range of slots. */
export const resetDone = push(0x7f2, {
  kind: u8,
  _stats: when('kind', 0, {
    stats: record({ str: u16, dex: u16, int: u16, con: u16, cha: u16, sen: u16 }),
    statPoints: u16,
  }),
  _skills: when('kind', { slotFrom: u16, slotTo: u16, skillPoints: u16 }),
});
