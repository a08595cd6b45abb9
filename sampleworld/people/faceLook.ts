import type { Paint } from '../palette';
import { randomFrom } from '../randomFrom';
import type { FaceLook } from './face';
import type { Gender } from './figure';

/** The faces that a new character chooses from, by the numbers that stand for them in the game. */
export const FACE_NUMBERS: readonly number[] = [
  ...Array.from({ length: 20 }, (_, row) => 1 + 7 * row),
  ...Array.from({ length: 9 }, (_, row) => 162 + 7 * row),
];

const IRISES: readonly Paint[] = ['irisBlue', 'irisBrown', 'irisGreen', 'irisGold', 'irisViolet'];
const BROWS: readonly Paint[] = ['chestnut', 'raven', 'copper', 'chestnut', 'wheat', 'raven', 'silver'];
const BEARDS: readonly FaceLook['beard'][] = [
  undefined,
  'goatee',
  undefined,
  'full',
  undefined,
  'moustache',
  undefined,
];

/** The face of a row: the first is an open, friendly one, and each of the others its own. */
export function faceLook(gender: Gender, row: number): FaceLook {
  if (row === 0) {
    const brows = gender === 'male' ? 'chestnut' : 'raven';
    return { iris: 'irisBlue', brows, open: 1, slant: 0.35, thick: 1, stern: 0.2, smile: 0.8, nose: 0.9 };
  }
  const random = randomFrom(row * 31 + (gender === 'male' ? 0 : 1000));
  const between = (low: number, high: number) => low + random() * (high - low);
  return {
    iris: IRISES[row % IRISES.length],
    brows: BROWS[row % BROWS.length],
    open: between(0.8, 1.15),
    slant: between(-0.3, 0.9),
    thick: between(0.7, 1.5),
    stern: between(0, 0.9),
    smile: between(-0.3, 1),
    nose: between(0.75, 1.15),
    beard: gender === 'male' ? BEARDS[row % BEARDS.length] : undefined,
    freckles: row % 4 === 2,
  };
}
