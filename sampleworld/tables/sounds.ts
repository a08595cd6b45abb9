import { SOUND_FILE } from '#src/loaders/columns';
import { GROUND_PICTURES } from '../landscaping/ground/groundTiles';
import { layOut, rows } from './table';

/** Sounds by the number that the client and the other tables call them by. */
export const FILE_SOUND = layOut(
  SOUND_FILE,
  rows(`
    no   PATH                                MAX_PLAYS
    1    3DDATA/SOUND/UI/REFUSED.WAV         1
    2    3DDATA/SOUND/UI/HOVER.WAV           1
    3    3DDATA/SOUND/UI/WINDOW_OPEN.WAV     1
    4    3DDATA/SOUND/UI/WINDOW_CLOSE.WAV    1
    5    3DDATA/SOUND/UI/TALK.WAV            1
    7    3DDATA/SOUND/UI/CLICK.WAV           2
    10   3DDATA/SOUND/UI/QUEST_START.WAV     1
    11   3DDATA/SOUND/UI/QUEST_END.WAV       1
    16   3DDATA/SOUND/UI/LEVEL_UP.WAV        2
    26   3DDATA/SOUND/FIGHT/MISS_BLADE.WAV   4
    27   3DDATA/SOUND/FIGHT/MISS_ARROW.WAV   4
    28   3DDATA/SOUND/FIGHT/MISS_SPELL.WAV   4
    29   3DDATA/SOUND/FIGHT/MISS_BEAST.WAV   4
    31   3DDATA/SOUND/FIGHT/SWING_HANDS.WAV  4
    32   3DDATA/SOUND/FIGHT/SWING_BLADE.WAV  4
    33   3DDATA/SOUND/FIGHT/SHOOT_BOW.WAV    4
    34   3DDATA/SOUND/FIGHT/SHOOT_GUN.WAV    4
    35   3DDATA/SOUND/FIGHT/CAST.WAV         4
    41   3DDATA/SOUND/FIGHT/HIT_SHELL.WAV    4
    42   3DDATA/SOUND/FIGHT/HIT_FUR.WAV      4
    43   3DDATA/SOUND/FIGHT/HIT_WOOD.WAV     4
    101  3DDATA/SOUND/VOICE/CHIRP.WAV        3
    102  3DDATA/SOUND/VOICE/CHIRP_HURT.WAV   3
    103  3DDATA/SOUND/VOICE/GRUNT.WAV        3
    104  3DDATA/SOUND/VOICE/GRUNT_HURT.WAV   3
    105  3DDATA/SOUND/VOICE/CROAK.WAV        3
    106  3DDATA/SOUND/VOICE/CROAK_HURT.WAV   3
    531  3DDATA/SOUND/ITEM/PICKUP.WAV        2
    532  3DDATA/SOUND/ITEM/WEAR.WAV          2
    547  3DDATA/SOUND/ITEM/USE.WAV           2
    548  3DDATA/SOUND/ITEM/DRINK.WAV         2
    581  3DDATA/SOUND/ITEM/CRYSTAL.WAV       2
    652  3DDATA/SOUND/STEP/GRASS.WAV         6
    653  3DDATA/SOUND/STEP/PLANKS.WAV        6
    654  3DDATA/SOUND/STEP/STONE.WAV         6
    655  3DDATA/SOUND/STEP/SAND.WAV          6
  `),
);

/** By the ground's texture: in the open, and indoors. */
export const LIST_STEPSOUND = GROUND_PICTURES.map((picture) => {
  if (picture.startsWith('GRASS')) return [652, 654];
  if (picture.startsWith('SAND')) return [655, 654];
  return picture === 'PLANKS' ? [653, 653] : [654, 654];
});

/** By the weapon's hit family: what is hit wears a shell or armour, fur, or is wood. */
export const LIST_HITSOUND = [
  [0, 0, 0],
  [41, 42, 43],
  [41, 42, 43],
];
