import { randomFrom } from '../../randomFrom';
import { Shape } from '../../shapes/Shape';
import { beam, post, shingles } from '../village/carpentry';

/** A roof on six posts over a pit; its floor would lie at z = 0. Half its sides. */
export function pitRoof(halfLength: number, halfDepth: number): Shape {
  const random = randomFrom(6);
  const shed = new Shape();
  for (const x of [-halfLength, 0, halfLength]) {
    for (const y of [-halfDepth, halfDepth]) shed.add(post([x, y, -0.6], [x, y, 2.7], 'oak', 0.13, random));
    shed.add(beam([x, -halfDepth, 2.65], [x, halfDepth, 2.65], 'saddle', 0.08));
  }
  for (const y of [-halfDepth, halfDepth])
    shed.add(beam([-halfLength - 0.5, y, 2.72], [halfLength + 0.5, y, 2.72], 'oak', 0.1));
  for (const side of [-1, 1]) {
    shed.add(
      shingles([halfLength + 0.8, halfLength + 0.8], [side * (halfDepth + 0.9), 2.75], [0, 4.95], 'thatch', random),
    );
  }
  return shed;
}
