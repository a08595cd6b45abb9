import { EFFECT_FILE, EFFECT_LIST } from '#src/loaders/columns';
import { GEM_GLOWS } from '../effects/gemGlows';
import { layOut, rows } from './table';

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
    11    campfire             3DDATA/EFFECT/CAMPFIRE.EFT
    12    chimney smoke        3DDATA/EFFECT/CHIMNEY.EFT
    13    fireflies            3DDATA/EFFECT/FIREFLIES.EFT
    14    rune stone           3DDATA/EFFECT/_RUNASTON_01.EFT
    160   level up             3DDATA/EFFECT/LEVEL_UP.EFT
    296   click on the ground  3DDATA/EFFECT/CLICK.EFT
    302   fireflies on a body  3DDATA/EFFECT/FIREFLIES.EFT
    1407  gate                 3DDATA/EFFECT/GATE.EFT
  `),
});

/** How blows land: sparks and projectiles are rows of the table above, speeds are centimetres a second. */
export const LIST_EFFECT = layOut(
  EFFECT_LIST,
  rows(`
    no  NAME        HIT_NORMAL  HIT_CRITICAL  BULLET  VELOCITY
    1   blade       1           2             -       -
    2   arrow       1           2             3       3000
    3   light bolt  1           2             4       2200
  `),
);
