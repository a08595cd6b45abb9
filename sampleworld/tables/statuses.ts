/*
 * Turns a written list of statuses into a grid for the client's status table. Parsing replaces
 * each TYPE word with its code, then every row gets an icon found by its name, and the finished
 * rows are laid out by number. The icons must be in place before the layout, because the grid does
 * not follow later changes to the rows. A `-` under EFFECT becomes an empty cell, not a zero.
 */
import { STATUS, STATUS_TYPE } from '#src/loaders/columns';
import { STATUS_ICONS } from '../icons/STATUS_ICONS';
import { layOut, rows } from './table';

/** What a spell, a potion or a wound leaves on somebody for a while. Skills name these rows. */
const statuses = rows(
  `
    no  NAME              TYPE           IS_DEBUFF  EFFECT
    1   Second Wind       HP_RECOVERY    0          5
    2   Clear Mind        MP_RECOVERY    0          5
    7   Nettle Sting      POISONED       1          -
    8   Bog Fever         POISONED       1          -
    9   Adder Venom       POISONED       1          -
    10  Black Venom       POISONED       1          -
    11  Lake Rot          POISONED       1          -
    12  Hale              MAX_HP         0          6
    13  Deep Well         MAX_MP         0          6
    14  Fleet Foot        INC_MOV_SPEED  0          6
    15  Mired             DEC_MOV_SPEED  1          -
    16  Quick Hands       INC_ATK_SPEED  0          6
    17  Numb Hands        DEC_ATK_SPEED  1          -
    18  Keen Edge         INC_ATTACK     0          6
    19  Dull Edge         DEC_ATTACK     1          -
    20  Thick Hide        INC_DEFENSE    0          6
    21  Thin Hide         DEC_DEFENSE    1          -
    22  Warded            INC_MAGIC_DEF  0          6
    23  Unwarded          DEC_MAGIC_DEF  1          -
    24  Heron Eye         INC_ACCURACY   0          6
    25  Fog in the Eyes   DEC_ACCURACY   1          -
    26  Killing Calm      INC_CRITICAL   0          6
    27  Shaken            DEC_CRITICAL   1          -
    28  Eel Slip          INC_DODGE      0          6
    29  Heavy Limbs       DEC_DODGE      1          -
    30  Silenced          SILENCED       1          -
    31  Asleep            ASLEEP         1          -
    32  Fainting          FAINTING       1          -
    35  Bristling Shield  SHIELD_DAMAGE  0          -
    36  Barbed Blows      ADDED_DAMAGE   0          -
    40  Disguised         DISGUISE       0          -
    41  Unseen            TRANSPARENT    0          -
    `,
  STATUS_TYPE,
);

// The keys come back as strings, so `Number` turns them into row numbers again. Overwriting
// existing rows does not disturb the loop, which walks a list made beforehand.
for (const [number, status] of Object.entries(statuses)) {
  // The name is the key to the icon, so a status that is renamed here must be renamed among the
  // icons as well. `String` is for the type checker: a cell may also be a number or a list.
  statuses[Number(number)] = { ...status, ICON: STATUS_ICONS.numberOf(String(status.NAME)) };
}

/**
 * Throws if a heading above is not a column of STATUS, ICON included.
 */
export const LIST_STATUS = layOut(STATUS, statuses);
