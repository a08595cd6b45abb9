/*
 * Builds the table of statuses in three steps: `rows` parses the text and swaps the TYPE words for
 * their numbers in STATUS_TYPE, a loop gives each row its icon, and `layOut` spreads the cells
 * over the columns of STATUS. The loop has to come before `layOut`, which copies the cells as they
 * are at that moment. EFFECT points into the table of effect files, and `-` there means no effect.
 */
import { STATUS, STATUS_TYPE } from '#src/loaders/columns';
import { STATUS_ICONS } from '../../icons/STATUS_ICONS';
import { layOut, rows } from '../table';

/** What a spell, a potion or a wound leaves on somebody for a while. Skills name these rows. */
const statuses = rows(
  `
    no  NAME              TYPE           IS_DEBUFF  EFFECT
    1   Second Wind       HP_RECOVERY    0          53
    2   Clear Mind        MP_RECOVERY    0          50
    7   Nettle Sting      POISONED       1          55
    8   Bog Fever         POISONED       1          55
    9   Adder Venom       POISONED       1          55
    10  Black Venom       POISONED       1          55
    11  Lake Rot          POISONED       1          55
    12  Hale              MAX_HP         0          53
    13  Deep Well         MAX_MP         0          50
    14  Fleet Foot        INC_MOV_SPEED  0          52
    15  Mired             DEC_MOV_SPEED  1          54
    16  Quick Hands       INC_ATK_SPEED  0          52
    17  Numb Hands        DEC_ATK_SPEED  1          54
    18  Keen Edge         INC_ATTACK     0          51
    19  Dull Edge         DEC_ATTACK     1          54
    20  Thick Hide        INC_DEFENSE    0          50
    21  Thin Hide         DEC_DEFENSE    1          54
    22  Warded            INC_MAGIC_DEF  0          50
    23  Unwarded          DEC_MAGIC_DEF  1          54
    24  Heron Eye         INC_ACCURACY   0          51
    25  Fog in the Eyes   DEC_ACCURACY   1          54
    26  Killing Calm      INC_CRITICAL   0          51
    27  Shaken            DEC_CRITICAL   1          54
    28  Eel Slip          INC_DODGE      0          52
    29  Heavy Limbs       DEC_DODGE      1          54
    30  Silenced          SILENCED       1          54
    31  Asleep            ASLEEP         1          56
    32  Fainting          FAINTING       1          56
    35  Bristling Shield  SHIELD_DAMAGE  0          50
    36  Barbed Blows      ADDED_DAMAGE   0          51
    40  Disguised         DISGUISE       0          -
    41  Unseen            TRANSPARENT    0          -
    `,
  STATUS_TYPE,
);

// `Object.entries` takes its list before the loop starts, so rows can be replaced on the way. A
// row's cells are read-only, hence a new object for each.
for (const [number, status] of Object.entries(statuses)) {
  statuses[Number(number)] = { ...status, ICON: STATUS_ICONS.numberOf(String(status.NAME)) };
}

/**
 * A row's number is its place in the grid: the highest is 41, so there are 42 rows, and gaps such
 * as 3 to 6 stay as rows of empty cells.
 */
export const LIST_STATUS = layOut(STATUS, statuses);
