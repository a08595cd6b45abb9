/*
 * Builds the cap, clothes, arms and boots of an outfit from its three paints and its cut, with the
 * same makers that ordinary garments use. The clothes, arms and boots get their paints passed in,
 * while the cap is made first and repainted afterwards.
 */
import type { Paint } from '../palette';
import type { Shape } from '../shapes/Shape';
import type { Outfit } from '../tables/items/finery';
import { body } from './body';
import { feet } from './feet';
import type { Gender } from './figure';
import { hands } from './hands';
import { CAPS } from './headgear';

/** Which of the ordinary caps each hat is, and what its paints become. */
const HATS = {
  Hat: { cap: 1, dyes: { wheat: 'cloth', ember: 'trim' } },
  Hood: { cap: 2, dyes: { night: 'cloth', bronze: 'trim' } },
  Helm: { cap: 4, dyes: { steel: 'trim', gold: 'cloth', iron: 'leather', lake: 'cloth' } },
} as const;

/** The models of an outfit's pieces, by the part of the body. */
export const OUTFIT_MODELS: Record<'cap' | 'body' | 'arms' | 'foot', (gender: Gender, outfit: Outfit) => Shape> = {
  cap(gender, outfit) {
    const dyes: Partial<Record<Paint, 'cloth' | 'trim' | 'leather'>> = HATS[outfit.hat].dyes;
    const shape = CAPS[HATS[outfit.hat].cap](gender);
    // The old paint is looked up before it is replaced: on a Helm, steel becomes the trim's paint,
    // and one without a dye becomes the cloth's.
    for (const corner of shape.corners) corner.paint = outfit[dyes[corner.paint] ?? 'cloth'];
    return shape;
  },
  // The cut is spread last, so what it sets wins.
  body: (gender, { cloth, trim, leather, cut }) =>
    body(gender, { shirt: cloth, trousers: leather, belt: leather, buckle: trim, collar: trim, trim, ...cut }),
  arms: (gender, { cloth, trim, leather }) => hands(gender, { sleeve: cloth, hand: leather, cuff: trim }),
  foot: (gender, { trim, leather }) => feet(gender, { boot: leather, sole: 'ink', cuff: trim, height: 0.37 }),
};
