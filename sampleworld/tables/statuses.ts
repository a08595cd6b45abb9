import { STATUS, STATUS_TYPE } from '#src/loaders/columns';
import { layOut, rows } from './table';

/** What a spell, a potion or a wound leaves on somebody for a while. Skills name these rows. */
export const LIST_STATUS = layOut(
  STATUS,
  rows(
    `
    no  NAME              TYPE           IS_DEBUFF  ICON  EFFECT
    1   Second Wind       HP_RECOVERY    0          0     5
    2   Clear Mind        MP_RECOVERY    0          1     5
    7   Nettle Sting      POISONED       1          2     -
    8   Bog Fever         POISONED       1          2     -
    9   Adder Venom       POISONED       1          2     -
    10  Black Venom       POISONED       1          2     -
    11  Lake Rot          POISONED       1          2     -
    12  Hale              MAX_HP         0          3     6
    13  Deep Well         MAX_MP         0          4     6
    14  Fleet Foot        INC_MOV_SPEED  0          5     6
    15  Mired             DEC_MOV_SPEED  1          6     -
    16  Quick Hands       INC_ATK_SPEED  0          7     6
    17  Numb Hands        DEC_ATK_SPEED  1          8     -
    18  Keen Edge         INC_ATTACK     0          9     6
    19  Dull Edge         DEC_ATTACK     1          10    -
    20  Thick Hide        INC_DEFENSE    0          11    6
    21  Thin Hide         DEC_DEFENSE    1          12    -
    22  Warded            INC_MAGIC_DEF  0          13    6
    23  Unwarded          DEC_MAGIC_DEF  1          14    -
    24  Heron Eye         INC_ACCURACY   0          15    6
    25  Fog in the Eyes   DEC_ACCURACY   1          16    -
    26  Killing Calm      INC_CRITICAL   0          17    6
    27  Shaken            DEC_CRITICAL   1          18    -
    28  Eel Slip          INC_DODGE      0          19    6
    29  Heavy Limbs       DEC_DODGE      1          20    -
    30  Silenced          SILENCED       1          21    -
    31  Asleep            ASLEEP         1          22    -
    32  Fainting          FAINTING       1          23    -
    35  Bristling Shield  SHIELD_DAMAGE  0          24    -
    36  Barbed Blows      ADDED_DAMAGE   0          25    -
    40  Disguised         DISGUISE       0          26    -
    41  Unseen            TRANSPARENT    0          27    -
    `,
    STATUS_TYPE,
  ),
);
