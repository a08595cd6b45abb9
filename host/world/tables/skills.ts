import { SKILL_TABLE } from '../../../src/loaders/columns';
import { named, records } from './table';

/** What a skill does, in its type column. */
const ACTION = { BASIC: 1, AT_ONCE: 3, WITH_WEAPON: 4, BULLET: 6, LASTING_ON_SELF: 12, PASSIVE: 15, EMOTE: 16 };

/** Orders that everybody can give from the first day, each with the command that it stands for. */
const BASIC = named(['NAME', 'TYPE', 'BASIC_COMMAND', 'ICON', 'SLOT_NUM'], {
  11: ['Sit', ACTION.BASIC, 1, 0, 0],
  12: ['Pick Up', ACTION.BASIC, 2, 1, 1],
  13: ['Jump', ACTION.BASIC, 3, 2, 2],
  14: ['Nearest Foe', ACTION.BASIC, 5, 3, 3],
  15: ['Attack', ACTION.BASIC, 6, 4, 4],
  16: ['Drive Cart', ACTION.BASIC, 7, 5, 5],
  17: ['Befriend', ACTION.BASIC, 8, 6, 6],
  18: ['Party', ACTION.BASIC, 9, 7, 7],
  19: ['Trade', ACTION.BASIC, 10, 8, 8],
  20: ['Open Stall', ACTION.BASIC, 11, 9, 9],
});

/** Skills that are learned. Each level is a row of its own, and names the row of the first. */
const LEARNED = named(
  [
    ...([
      'NAME',
      'BASE_IDX',
      'LEVEL',
      'TYPE',
      'PAGE',
      'REQUIRE_JOB',
      'REQUIRE_LEVEL',
      'SP_COST',
      'TARGET',
      'RANGE',
    ] as const),
    ...(['MP_COST', 'COOLDOWN', 'DURATION', 'ATTACK_POWER', 'FORMULA', 'ICON', 'SLOT_NUM'] as const),
    ...(['BUFF_STATUS1', 'BUFF_STAT1', 'BUFF_VALUE1', 'BUFF_PERCENT1'] as const),
  ],
  {
    201: ['Undertow Cut', 201, 1, ACTION.WITH_WEAPON, 21, 41, 5, 1, 4, '', 8, 20, 0, 60, 1, 20, 0, 0, 0, 0, 0],
    202: ['Undertow Cut', 201, 2, ACTION.WITH_WEAPON, 21, 41, 8, 1, 4, '', 10, 20, 0, 85, 1, 20, 0, 0, 0, 0, 0],
    203: ['Undertow Cut', 201, 3, ACTION.WITH_WEAPON, 21, 41, 12, 2, 4, '', 13, 20, 0, 115, 1, 20, 0, 0, 0, 0, 0],
    301: ['Thick Hide', 301, 1, ACTION.LASTING_ON_SELF, 21, 41, 5, 1, 0, '', 15, 50, 120, 0, 0, 21, 1, 20, 19, 12, 0],
    302: ['Thick Hide', 301, 2, ACTION.LASTING_ON_SELF, 21, 41, 9, 1, 0, '', 18, 50, 150, 0, 0, 21, 1, 20, 19, 18, 0],
    401: ['Long Breath', 401, 1, ACTION.PASSIVE, 21, 0, 3, 1, 0, '', 0, 0, 0, 0, 0, 22, 2, 0, 38, 40, 0],
    501: ['Light Bolt', 501, 1, ACTION.BULLET, 21, 42, 5, 1, 4, 1200, 12, 15, 0, 75, 2, 23, 0, 0, 0, 0, 0],
    502: ['Light Bolt', 501, 2, ACTION.BULLET, 21, 42, 8, 1, 4, 1200, 15, 15, 0, 105, 2, 23, 0, 0, 0, 0, 0],
    921: ['Mending Light', 921, 1, ACTION.AT_ONCE, 21, 42, 5, 1, 7, 1000, 14, 20, 0, 0, 0, 24, 1, 0, 16, 60, 0],
    922: ['Mending Light', 921, 2, ACTION.AT_ONCE, 21, 42, 8, 1, 7, 1000, 18, 20, 0, 0, 0, 24, 1, 0, 16, 90, 0],
  },
);

/** Gestures, each with the motion that it plays. */
const EMOTES = named(['NAME', 'BASE_IDX', 'TYPE', 'PAGE', 'ICON', 'ANI_ACTION_TYPE', 'SLOT_NUM'], {
  51: ['Sit Down', 51, ACTION.EMOTE, 11, 40, 5, 0],
  52: ['Look Around', 52, ACTION.EMOTE, 11, 41, 1, 1],
});

/** What a skill's tooltip tells, by the row of its first level. */
const DESCRIPTIONS: Readonly<Record<number, string>> = {
  201: 'Cuts low and drags the foe off its feet.',
  301: 'For a while, blows land on something tougher than skin.',
  401: 'Those who dive for mussels live longer.',
  501: 'A splinter of morning, thrown.',
  921: 'Closes wounds and leaves a smell of mint.',
};

const SKILLS = { ...BASIC, ...LEARNED, ...EMOTES };

export const LIST_SKILL = records(
  SKILL_TABLE,
  Object.fromEntries(Object.entries(SKILLS).map(([row, skill]) => [row, { ...skill, STRING_KEY: `SKILL${row}` }])),
);

export const SKILL_NAMES = LIST_SKILL.map((row) => ({
  key: String(row[SKILL_TABLE.STRING_KEY]),
  text: String(row[SKILL_TABLE.NAME]),
  comment: DESCRIPTIONS[Number(row[SKILL_TABLE.BASE_IDX])],
})).filter(({ key }) => key);
