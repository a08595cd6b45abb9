/*
 * Turns the text tables of skills into one laid-out table and a list of names and descriptions.
 * What a skill is and what it does are written apart and joined by skill number. The steps at the
 * end depend on their order: names are taken while the descriptions are still in the records, then
 * the records are replaced by merged ones, and only then is the table laid out.
 */
import { SKILL_TABLE } from '../../../src/loaders/columns';
import { layOut, rows } from './table';

/** What a skill does, in its type column. */
const ACTIONS = { BASIC: 1, AT_ONCE: 3, WITH_WEAPON: 4, BULLET: 6, LASTING: 12, PASSIVE: 15, EMOTE: 16 };

/** Orders that everybody can give from the first day, each with the command that it stands for. */
const BASIC = `
  no  NAME         TYPE   BASIC_COMMAND  ICON  SLOT_NUM
  11  Sit          BASIC  1              0     0
  12  Pick Up      BASIC  2              1     1
  13  Jump         BASIC  3              2     2
  14  Nearest Foe  BASIC  5              3     3
  15  Attack       BASIC  6              4     4
  16  Drive Cart   BASIC  7              5     5
  17  Befriend     BASIC  8              6     6
  18  Party        BASIC  9              7     7
  19  Trade        BASIC  10             8     8
  20  Open Stall   BASIC  11             9     9
`;

/** Gestures, each with the motion that it plays. */
const EMOTES = `
  no  NAME         BASE_IDX  TYPE   PAGE  ICON  ANI_ACTION_TYPE  SLOT_NUM
  51  Sit Down     51        EMOTE  11    40    5                0
  52  Look Around  52        EMOTE  11    41    1                1
`;

/** Skills that are learned. Each level is a row of its own, and names the row of the first. */
const LEARNED = `
  no   NAME           BASE_IDX  LEVEL  TYPE         PAGE  SLOT_NUM  ICON  REQUIRE_JOB  REQUIRE_LEVEL  SP_COST
  201  Undertow Cut   201       1      WITH_WEAPON  21    0         20    41           5              1
       "Cuts low and drags the foe off its feet."
  202  Undertow Cut   201       2      WITH_WEAPON  21    0         20    41           8              1
  203  Undertow Cut   201       3      WITH_WEAPON  21    0         20    41           12             2
  301  Thick Hide     301       1      LASTING      21    1         21    41           5              1
       "For a while, blows land on something tougher than skin."
  302  Thick Hide     301       2      LASTING      21    1         21    41           9              1
  401  Long Breath    401       1      PASSIVE      21    2         22    -            3              1
       "Those who dive for mussels live longer."
  501  Light Bolt     501       1      BULLET       21    0         23    42           5              1
       "A splinter of morning, thrown."
  502  Light Bolt     501       2      BULLET       21    0         23    42           8              1
  921  Mending Light  921       1      AT_ONCE      21    1         24    42           5              1
       "Closes wounds and leaves a smell of mint."
  922  Mending Light  921       2      AT_ONCE      21    1         24    42           8              1
`;

/** What they do. An effect is a status, a stat, then points and percent. */
const POWERS = `
  no   TARGET  RANGE  MP_COST  COOLDOWN  DURATION  ATTACK_POWER  FORMULA  BUFF_STATUS1  BULLET_EFFECT  HIT_EFFECT
  201  4       -      8        20        -         60            1        -             -              2
  202  4       -      10       20        -         85            1        -             -              2
  203  4       -      13       20        -         115           1        -             -              2
  301  0       -      15       50        120       -             -        20/19/12/0    -              6
  302  0       -      18       50        150       -             -        20/19/18/0    -              6
  401  0       -      -        -         -         -             -        0/38/40/0     -              -
  501  4       1200   12       15        -         75            2        -             3              1
  502  4       1200   15       15        -         105           2        -             3              1
  921  7       1000   14       20        -         -             -        0/16/60/0     -              5
  922  7       1000   18       20        -         -             -        0/16/90/0     -              5
`;

/**
 * Read without the action words, since this table has no TYPE column. Apart from the number, its
 * heading repeats no column of the other tables, so the merge below overwrites nothing.
 */
const powers = rows(POWERS);
/**
 * The three tables share one space of numbers, and in a spread the later one would win. They keep
 * apart: orders have 11 to 20, gestures 51 and 52, learned skills 201 and up.
 */
const skills = { ...rows(BASIC, ACTIONS), ...rows(EMOTES, ACTIONS), ...rows(LEARNED, ACTIONS) };

/** A skill's later levels share the description of the first. */
export const SKILL_NAMES = Object.entries(skills).map(([number, { NAME, BASE_IDX }]) => ({
  key: `SKILL${number}`,
  text: String(NAME),
  comment: String(skills[Number(BASE_IDX)]?.DESCRIPTION ?? ''),
}));

// Takes the description out of each record, which is why the names above must be made first.
// Replacing entries during the loop is fine, because Object.entries has already made its own list.
for (const [number, { DESCRIPTION: _, ...skill }] of Object.entries(skills)) {
  // Orders and gestures have no powers, and spreading undefined adds nothing to them. Skill 202
  // gains an MP_COST of 10 and the key SKILL202, the same key that its entry in the names has.
  skills[Number(number)] = { ...skill, ...powers[Number(number)], STRING_KEY: `SKILL${number}` };
}

/**
 * Must come after the loop, or the rows would lack their powers and string keys.
 */
export const LIST_SKILL = layOut(SKILL_TABLE, skills);
