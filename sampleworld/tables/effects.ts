/*
 * Lays out two linked tables: effect files by number, and the ways in which a blow lands. The
 * first joins generated rows for the glows of gems with rows written by hand. The second holds no
 * paths but refers to the first by number, so renumbering a file means changing the hit and bullet
 * columns as well. An arrow, for one, flies as file 3 at 3000, which is 30 metres a second, and
 * ends in spark 1, or 2 on a critical hit. A blade has no projectile and so no speed.
 */
import { EFFECT_FILE, EFFECT_LIST } from '#src/loaders/columns';
import { GEM_GLOWS } from '../effects/gemGlows';
import { layOut, rows } from './table';

/**
 * Each glow brings its own row number, and all of them share one name, so only the number and the
 * path tell them apart. These rows are spread into the table before the written ones: where a
 * number occurs in both, the written row replaces the glow without any error. A new row below
 * therefore needs a number that no glow uses.
 */
const GEM_FILES = Object.fromEntries(
  GEM_GLOWS.map(({ row, file }) => [row, { NAME: 'glow of a gem', PATH: `3DDATA/EFFECT/${file}.EFT` }]),
);

/** Effect files by the number that the client and the other tables call them by. */
export const FILE_EFFECT = layOut(EFFECT_FILE, {
  ...GEM_FILES,
  ...rows(`
    no    NAME                 PATH
    1     blade spark          3DDATA/EFFECT/HIT_BLADE.EFT
    2     great spark          3DDATA/EFFECT/HIT_GREAT.EFT
    3     arrow                3DDATA/EFFECT/ARROW.EFT
    4     light bolt           3DDATA/EFFECT/BOLT.EFT
    5     mending light        3DDATA/EFFECT/MEND.EFT
    6     rising ring          3DDATA/EFFECT/RING.EFT
    7     lead shot            3DDATA/EFFECT/SHOT.EFT
    11    campfire             3DDATA/EFFECT/CAMPFIRE.EFT
    12    chimney smoke        3DDATA/EFFECT/CHIMNEY.EFT
    13    fireflies            3DDATA/EFFECT/FIREFLIES.EFT
    14    rune stone           3DDATA/EFFECT/_RUNASTON_01.EFT
    21    steam of an engine   3DDATA/EFFECT/STEAM.EFT
    41    caster's circle      3DDATA/EFFECT/CIRCLE.EFT
    42    morning splinters    3DDATA/EFFECT/SPLINTERS.EFT
    43    splash               3DDATA/EFFECT/SPLASH.EFT
    44    turning tide         3DDATA/EFFECT/TIDE.EFT
    45    clinging mud         3DDATA/EFFECT/MUD.EFT
    46    wet blade            3DDATA/EFFECT/SPRAY.EFT
    47    light spark          3DDATA/EFFECT/HIT_LIGHT.EFT
    48    gathered light       3DDATA/EFFECT/GATHER.EFT
    50    aura of a ward       3DDATA/EFFECT/AURA_WARD.EFT
    51    aura of an edge      3DDATA/EFFECT/AURA_EDGE.EFT
    52    aura of haste        3DDATA/EFFECT/AURA_HASTE.EFT
    53    aura of health       3DDATA/EFFECT/AURA_HEALTH.EFT
    54    aura of a curse      3DDATA/EFFECT/AURA_CURSE.EFT
    55    aura of poison       3DDATA/EFFECT/AURA_POISON.EFT
    56    aura of a daze       3DDATA/EFFECT/AURA_DAZE.EFT
    160   level up             3DDATA/EFFECT/LEVEL_UP.EFT
    296   click on the ground  3DDATA/EFFECT/CLICK.EFT
    302   fireflies on a body  3DDATA/EFFECT/FIREFLIES.EFT
    1407  gate                 3DDATA/EFFECT/GATE.EFT
    1503  work has succeeded   3DDATA/EFFECT/WORK_SUCCEEDED.EFT
    1504  work has failed      3DDATA/EFFECT/WORK_FAILED.EFT
  `),
});

/** How blows land: sparks and projectiles are rows of the table above, speeds are centimetres a second. */
export const LIST_EFFECT = layOut(
  EFFECT_LIST,
  rows(`
    no  NAME        HIT_NORMAL  HIT_CRITICAL  BULLET  VELOCITY
    1   blade       1           2             -       -
    2   arrow       1           2             3       3000
    3   light bolt  47          2             4       2200
    4   lead shot   1           2             7       4500
  `),
);
