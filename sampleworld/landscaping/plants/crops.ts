/*
 * Builds field crops for Greenery: corn goes into the meadow layer, which throws no shadow and is
 * lit like the ground, while a cabbage is a crown of leaves with its heart at the foot.
 */
import type { Paint } from '../../palette';
import { randomFrom } from '../../randomFrom';
import { blob } from '../../shapes/blob';
import { Shape } from '../../shapes/Shape';
import type { Plant } from './Greenery';

/** A row of ripe corn along x, drawn as one ragged ribbon. */
export function cornRow(length: number, seed: number, paint: Paint = 'thatch'): Plant {
  const random = randomFrom(seed);
  const meadow = new Shape();
  const steps = Math.round(length / 0.42);
  for (let i = 0; i <= steps; i++) {
    const x = (i / steps) * length;
    const y = (random() - 0.5) * 0.2;
    meadow.corner(x, y, -0.1, paint, 0.2);
    meadow.corner(
      x + (random() - 0.5) * 0.3,
      y + (random() - 0.5) * 0.34,
      (i % 2 ? 1.12 : 0.72) + 0.24 * random(),
      paint,
      0.72 + 0.3 * random(),
    );
    // Step i adds foot 2i and tip 2i + 1, so the shape must hold nothing else: 4.2 metres make 10
    // steps, 11 pairs and 10 quads.
    if (i > 0) meadow.quad(2 * i - 2, 2 * i, 2 * i + 1, 2 * i - 1);
  }
  return { meadow };
}

export function cabbage(seed: number): Plant {
  const random = randomFrom(seed);
  const leaves = blob([0, 0, 0.16], [0.3, 0.3, 0.24], { sides: 6, rows: 3, paint: 'willow' });
  for (const corner of leaves.corners) corner.tone = 0.4 + 0.5 * random();
  return { leaves: leaves.facet(), heart: 0 };
}
