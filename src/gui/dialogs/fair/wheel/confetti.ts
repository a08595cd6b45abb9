/*
 * Builds the confetti pieces for a win, each with its own random path, spin and timing handed to
 * `particle`.
 */
import { between, eitherWay, particle, px } from '../prizes/particle';

/**
 * Outlasts the slowest piece, which takes at most 100 + 2170 = 2270 ms, so none is removed in
 * flight.
 */
export const CONFETTI_MS = 2600;
const PIECES = 52;
const CONFETTI_COLORS = ['#ffd65a', '#ff7a45', '#e94983', '#8f66ff', '#35cbed', '#54d46f', '#fff2ba'];

/** Pieces that burst out in a ring, and then flutter down. */
export function confetti(): HTMLElement[] {
  return Array.from({ length: PIECES }, (_, i) => {
    const direction = (2 * Math.PI * i) / PIECES + between(-0.17, 0.17);
    const reach = between(58, 163);
    const x = Math.cos(direction) * reach;
    // Every seventh piece, from the first on, has shade 0 and is round.
    const shade = i % CONFETTI_COLORS.length;
    return particle(shade === 0 ? 'round' : '', {
      burst: `${px(x)} ${px(Math.sin(direction) * reach * 0.72 - 35)}`,
      landing: `${px(x * 1.22 + between(-23, 23))} ${px(between(145, 255))}`,
      spin: `${between(300, 950) * eitherWay()}deg`,
      color: CONFETTI_COLORS[shade],
      delay: `${between(0, 100)}ms`,
      duration: `${between(1650, 2170)}ms`,
    });
  });
}
