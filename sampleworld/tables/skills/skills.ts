/*
 * Joins several small text tables into one list of skills. Orders, gestures and learned skills are
 * read into a single map by row number. A loop then gives each row its own powers, the look and
 * sounds of its first level, an icon and a string key, and layOut makes LIST_SKILL of the result.
 * It all runs once, on import, and the order counts: SKILL_NAMES has to be made before the loop,
 * which drops the descriptions. BASE_IDX ties the levels of a skill together.
 */
import { DummyIndex } from '#src/constants/avatar';
import { SKILL_ACTION_TYPE } from '#src/gamedata/skills/skillRules';
import { SKILL_TABLE } from '#src/loaders/columns';
import { SKILL_ICONS } from '../../icons/SKILL_ICONS';
import { GESTURE_MOTIONS, SKILL_MOTIONS } from '../motions';
import { SKILL_SOUNDS } from '../sounds';
import { layOut, type Rows, rows } from '../table';

/** Short words for what a skill does. */
const ACTIONS = {
  BASIC: SKILL_ACTION_TYPE.BASE_ACTION,
  CRAFT: SKILL_ACTION_TYPE.CREATE_WINDOW,
  AT_ONCE: SKILL_ACTION_TYPE.ACTION_IMMEDIATE,
  BULLET: SKILL_ACTION_TYPE.ACTION_FIRE_BULLET,
  AREA: SKILL_ACTION_TYPE.ACTION_AREA_TARGET,
  PARTY: SKILL_ACTION_TYPE.ACTION_SELF_BOUND_DURATION,
  CURSE: SKILL_ACTION_TYPE.ACTION_TARGET_BOUND_DURATION,
  LASTING: SKILL_ACTION_TYPE.ACTION_SELF_STATE_DURATION,
  BLESSING: SKILL_ACTION_TYPE.ACTION_TARGET_STATE_DURATION,
  SUMMON: SKILL_ACTION_TYPE.ACTION_SUMMON_PET,
  PASSIVE: SKILL_ACTION_TYPE.ACTION_PASSIVE,
  EMOTE: SKILL_ACTION_TYPE.EMOTION_ACTION,
  REVIVAL: SKILL_ACTION_TYPE.ACTION_RESURRECTION,
};

/** Orders that everybody can give from the first day, each with the command that it stands for. */
const BASIC = `
  no  NAME         TYPE   BASIC_COMMAND  SLOT_NUM
  11  Sit          BASIC  1              0
  12  Pick Up      BASIC  2              1
  13  Jump         BASIC  3              2
  14  Nearest Foe  BASIC  5              3
  15  Attack       BASIC  6              4
  16  Drive Cart   BASIC  7              5
  17  Befriend     BASIC  8              6
  18  Party        BASIC  9              7
  19  Trade        BASIC  10             8
  20  Open Stall   BASIC  11             9
  21  Offer Ride   BASIC  13             10
`;

/** Gestures, each with the motion that it plays. */
const EMOTES = `
  no  NAME         BASE_IDX  TYPE   PAGE  ANI_ACTION_TYPE  SLOT_NUM
  51  Sit Down     51        EMOTE  11    5                0
  52  Look Around  52        EMOTE  11    1                1
  53  Wave         53        EMOTE  11    WAVE             2
  54  Bow          54        EMOTE  11    BOW              3
  55  Cheer        55        EMOTE  11    CHEER            4
  56  Laugh        56        EMOTE  11    LAUGH            5
  57  Dance        57        EMOTE  11    DANCE            6
  58  Point        58        EMOTE  11    POINT            7
`;

/** Skills that are learned. Each level is a row of its own, and names the row of the first. */
const LEARNED = `
  no    NAME              BASE_IDX  LEVEL  TYPE      PAGE  SLOT_NUM  REQUIRE_JOB  REQUIRE_LEVEL  SP_COST
  201   Undertow Cut      201       1      AT_ONCE   21    8         41           5              1
        "Cuts low and drags the foe off its feet."
  202   Undertow Cut      201       2      AT_ONCE   21    8         41           8              1
  203   Undertow Cut      201       3      AT_ONCE   21    8         41           12             2
  211   Turning Tide      211       1      AREA      21    22        41           10             2
        "Once around, and everybody wet."
  221   Hobble            221       1      CURSE     21    24        41           8              1
        "A blow to the shin, where it is remembered."
  301   Thick Hide        301       1      LASTING   21    12        41           5              1
        "For a while, blows land on something tougher than skin."
  302   Thick Hide        301       2      LASTING   21    12        41           9              1
  401   Long Breath       401       1      PASSIVE   21    10        -            3              1
        "Those who dive for mussels live longer."
  411   Barrel Stance     411       1      PASSIVE   21    26        41           7              1
        "Whatever comes meets the lid first."
  501   Light Bolt        501       1      BULLET    21    8         42           5              1
        "A splinter of morning, thrown."
  502   Light Bolt        501       2      BULLET    21    8         42           8              1
  601   Call to Shore     601       1      REVIVAL   23    11        42           12             2
        "Says a name until its owner answers."
  611   Hearth Fire       611       1      SUMMON    22    9         42           10             2
        "Lights a fire that warms friends and keeps to its own business."
  621   Wide Hearth       621       1      PASSIVE   22    23        42           11             1
        "There is room for one more log."
  701   Whittling         701       1      CRAFT     23    10        44           3              1
        "Makes things out of wood, and shavings out of the rest."
  702   Whittling         701       2      CRAFT     23    10        44           8              1
  703   Whittling         701       3      CRAFT     23    10        44           15             2
  711   Market Ear        711       1      PASSIVE   21    8         44           4              1
        "Hears the second price behind the first."
  721   Gem Cutting       721       1      CRAFT     23    12        44           6              1
        "Finds the clear gem that three pale ones have between them."
  921   Mending Light     921       1      AT_ONCE   21    12        42           5              1
        "Closes wounds and leaves a smell of mint."
  922   Mending Light     921       2      AT_ONCE   21    12        42           8              1
  986   Rousing Word      986       1      BLESSING  23    9         42           9              1
        "Whispered, and louder for it."
  4002  Still Water       4002      1      LASTING   22    11        -            15             1
        "Only for those who duel: magic sinks into it without a ring."
  5557  Rousing Chorus    5557      1      PARTY     23    23        42           14             2
        "The same word, for everybody within earshot."
`;

/** What they do. An effect is a status, a stat, then points and percent. */
const POWERS = `
  no    TARGET  RANGE  AOE_RANGE  MP_COST  COOLDOWN  DURATION  ATTACK_POWER  FORMULA  BUFF_STATUS1
  201   4       -      -          8        20        -         60            1        -
  202   4       -      -          10       20        -         85            1        -
  203   4       -      -          13       20        2         115           1        32/0/0/0
  211   4       -      400        20       30        -         50            1        -
  221   4       -      -          12       40        10        20            1        15/23/0/30
  301   0       -      -          15       50        120       -             -        20/19/12/0
  302   0       -      -          18       50        150       -             -        20/19/18/0
  401   0       -      -          -        -         -         -             -        0/38/40/0
  411   0       -      -          -        -         -         -             -        0/66/0/15
  501   4       1200   -          12       15        -         75            2        -
  502   4       1200   -          15       15        -         105           2        -
  601   9       800    -          40       63        -         -             -        0/38/0/30
  611   0       -      -          30       50        -         -             -        -
  621   0       -      -          -        -         -         -             -        0/62/5/0
  701   0       -      -          -        -         -         1             -        -
  702   0       -      -          -        -         -         1             -        -
  703   0       -      -          -        -         -         1             -        -
  711   0       -      -          -        -         -         -             -        0/59/0/5
  721   0       -      -          -        -         -         2             -        -
  921   7       1000   -          14       20        -         -             -        0/16/60/0
  922   7       1000   -          18       20        -         -             -        0/16/90/0
  986   7       1000   -          20       15        300       -             -        18/18/10/0
  4002  0       -      -          25       60        5         -             -        22/21/50/0
  5557  1       -      1000       60       50        300       -             -        -
`;

/** How a cast begins: with light gathered in the hand, or with the weapon drawn back. */
const SPELL = {
  CASTING_MOTION: SKILL_MOTIONS.GATHER,
  CASTING_EFFECT1: 48,
  CASTING_POINT1: DummyIndex.LeftHand,
  CASTING_EFFECT3: 41,
};
/**
 * For the weapon skills 201 and 211, which add a MOTION of their own. The light is at the right
 * hand, where SPELL has it at the left. Skill 221 winds up in the same way but doesn't spread
 * this, and so has no casting effect.
 */
const STROKE = { CASTING_MOTION: SKILL_MOTIONS.WIND_UP, CASTING_EFFECT1: 46, CASTING_POINT1: DummyIndex.RightHand };
/**
 * SPELL with its second motion settled, for 601, 611, 921, 986 and 5557; 501 spreads SPELL itself,
 * because it throws. These are columns of a look and have nothing to do with the word BLESSING in
 * ACTIONS, which is a TYPE: of the five skills, only 986 is of that type.
 */
const BLESSING = { ...SPELL, MOTION: SKILL_MOTIONS.BLESS };
/**
 * Gathers like SPELL, but has effect 41 in CASTING_EFFECT1, where SPELL has it in CASTING_EFFECT3,
 * and names no casting point. The skills of type LASTING use it.
 */
const BRACING = { CASTING_MOTION: SKILL_MOTIONS.GATHER, MOTION: SKILL_MOTIONS.BRACE, CASTING_EFFECT1: 41 };

/** How they look, and what else they ask for; by the row of their first level. */
const DETAILS = {
  201: { ...STROKE, MOTION: SKILL_MOTIONS.LOW_CUT, HIT_EFFECT: 43, REQUIRE_WEAPON1: [211, 212, 221, 222, 223] },
  211: { ...STROKE, MOTION: SKILL_MOTIONS.SWEEP, CASTING_EFFECT3: 44, HIT_EFFECT: 43, REQUIRE_SKILL1: [201, 2] },
  221: { CASTING_MOTION: SKILL_MOTIONS.WIND_UP, MOTION: SKILL_MOTIONS.LOW_CUT, HIT_EFFECT: 45, SUCCESS_RATE: 80 },
  301: { ...BRACING, HIT_EFFECT: 6 },
  411: { REQUIRE_WEAPON1: [261, 262, 263] },
  501: { ...SPELL, MOTION: SKILL_MOTIONS.THROW, BULLET_EFFECT: 3, BULLET_POINT: DummyIndex.LeftHand, HIT_EFFECT: 42 },
  601: { ...BLESSING, HIT_EFFECT: 5, HIT_EFFECT2: 6 },
  611: { ...BLESSING, SUMMON_NPC: 802 },
  921: { ...BLESSING, HIT_EFFECT: 5 },
  986: { ...BLESSING, HIT_EFFECT: 6 },
  4002: { ...BRACING, HIT_EFFECT: 6 },
  5557: { ...BLESSING, HIT_EFFECT: 6, REQUIRE_SKILL1: [986, 1] },
};

/** What the heavy blow of a creature leaves behind. */
export const KNOCK_OUT = 2900;

/** What the hearth fire does for its friends with every tick. */
const TICKS = { 2971: { AOE_RANGE: 500, BUFF_STATUS1: [0, 38, 0, 5], BUFF_STATUS2: [0, 39, 0, 3] } };

/**
 * Looked up by a row's own number, since every level has its own strength: 201 costs 8 and has an
 * attack power of 60, 203 costs 13 and has 115. Likewise 302 raises the 12 points of 301 to 18.
 * Orders and gestures have no line here, which does no harm, as spreading undefined adds nothing.
 */
const powers = rows(POWERS);
/**
 * The same object under a wider type: the literal's own type knows just the keys written in it,
 * while the loop looks up whatever BASE_IDX a row has. One entry serves all levels, so 202 and 203
 * share the motions and the weapon list of 201, and a change to it reaches all three.
 */
const details: Rows = DETAILS;
/**
 * If two of these tables used the same number, the later one would silently replace the earlier
 * row, so their numbers must stay apart. EMOTES needs the gesture words besides ACTIONS, because
 * its ANI_ACTION_TYPE column says WAVE or BOW where others have a number. The loop further down
 * writes its finished rows back into this same object.
 */
const skills = {
  ...rows(BASIC, ACTIONS),
  ...rows(EMOTES, { ...ACTIONS, ...GESTURE_MOTIONS }),
  ...rows(LEARNED, ACTIONS),
};

/** A skill's later levels share the description of the first. */
export const SKILL_NAMES = Object.entries(skills).map(([number, { NAME, BASE_IDX }]) => ({
  key: `SKILL${number}`,
  text: String(NAME),
  comment: String(skills[Number(BASE_IDX)]?.DESCRIPTION ?? ''),
}));

// Object.entries has taken its list before the first row is replaced, so writing to skills doesn't
// disturb the walk. DESCRIPTION is set aside and left out of the new row. Were this to run before
// SKILL_NAMES is made, every comment there would come out empty. Orders have no BASE_IDX; theirs
// turns into NaN, which finds neither details nor sounds.
for (const [number, { DESCRIPTION: _, ...skill }] of Object.entries(skills)) {
  // Where two sources have the same column, the later one wins. Row 202, for example, brings its
  // level 2 and job group 41, takes a cost of 10 and an attack power of 85 from powers[202], and
  // gets its stroke and low cut from details[201]. The icon is asked for by name, which all levels
  // of a skill share. STRING_KEY must be formed just like the key in SKILL_NAMES, or the row no
  // longer leads to its text.
  skills[Number(number)] = {
    ...skill,
    ...powers[Number(number)],
    ...details[Number(skill.BASE_IDX)],
    ...SKILL_SOUNDS[Number(skill.BASE_IDX)],
    ICON: SKILL_ICONS.numberOf(String(skill.NAME)),
    STRING_KEY: `SKILL${number}`,
  };
}

/**
 * The rows added here haven't been through the loop, so they have no icon, sounds or string key,
 * and SKILL_NAMES has no entry for them. Being spread last, they would replace a skill of the same
 * number. The knock-out has the same duration of 2 and the same status 32 as the third level of
 * Undertow Cut, so whoever changes one may want to look at the other.
 */
export const LIST_SKILL = layOut(SKILL_TABLE, { ...skills, ...TICKS, [KNOCK_OUT]: { DURATION: 2, BUFF_STATUS1: 32 } });
