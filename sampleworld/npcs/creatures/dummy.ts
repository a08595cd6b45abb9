import { beam, post } from '../../landscaping/village/carpentry';
import { wave } from '../../rigs/timing';
import { blob } from '../../shapes/blob';
import { tube } from '../../shapes/tube';
import { creature } from '../creature';

/** A round thing that faces the front, so far from the post. */
const disc = (paint: 'ember' | 'linen', width: number, y: number) =>
  blob([0, y, 1.15], [width, 0.04, width], { sides: 10, rows: 6, paint });

function build() {
  const belly = [
    { at: [0, 0, 0.62], width: 0.36, depth: 0.27 },
    { at: [0, 0, 0.8], width: 0.24, depth: 0.19 },
    { at: [0, 0, 1.25], width: 0.33, depth: 0.24 },
    { at: [0, 0, 1.52], width: 0.14, depth: 0.12 },
  ] as const;
  const pot = [
    { at: [0, 0, 1.76], width: 0.25 },
    { at: [0, 0, 1.8], width: 0.2 },
    { at: [0, 0, 1.98], width: 0.14 },
  ] as const;
  const shape = post([0, 0, 0], [0, 0, 1.6], 'oak', 0.07).add(
    beam([-0.72, 0, 1.38], [0.72, 0, 1.38], 'oak', 0.045),
    tube(belly, { sides: 8, paint: 'thatch' }).facet(),
    blob([0, 0, 1.68], [0.18, 0.18, 0.21], { paint: 'linen' }),
    tube(pot, { sides: 8, paint: 'iron' }).facet(),
    disc('ember', 0.23, -0.22),
    disc('linen', 0.16, -0.24),
    disc('ember', 0.08, -0.26),
  );
  for (const side of [-1, 1]) {
    shape.add(blob([side * 0.48, 0, 1.38], [0.22, 0.1, 0.1], { paint: 'thatch' }));
    shape.add(blob([side * 0.07, -0.165, 1.69], [0.025, 0.02, 0.025], { paint: 'ink' }));
  }
  return shape.light();
}

/** Training Dummy: straw on a post, with a target on its chest and a pot on its head. A blow sets it rocking. */
export const dummy = () =>
  creature([['body', null, [0, 0, 0], [0, 0, 1.9]]], (tie) => tie(build(), 'body'), {
    STOP: { seconds: 3, loops: true, play: (t, pull) => void pull('body', 0, 0.6 * wave(t)) },
    HIT: { seconds: 0.6, play: (t, pull) => void pull('body', -16 * (1 - t) * wave(2 * t), 0, 20 * (1 - t) * wave(t)) },
  });
