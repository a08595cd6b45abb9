import type { Paint } from '../palette';
import { Shape } from './Shape';
import type { Ring } from './tube';

/** Cloth that hangs around something. In front it is open, by a part of the way around at its first and last ring. */
export function drape(
  rings: readonly Ring[],
  { sides = 14, gap = [0, 0], paint }: { sides?: number; gap?: readonly [number, number]; paint?: Paint } = {},
): Shape {
  const outer = new Shape();
  for (const [k, { at, width, depth = width, back = depth }] of rings.entries()) {
    const open = gap[0] + ((gap[1] - gap[0]) * k) / (rings.length - 1);
    for (let i = 0; i <= sides; i++) {
      // From the right side of the opening over the back to the left one; people face -y.
      const angle = (open / 2 + (i / sides) * (1 - open)) * 2 * Math.PI;
      const ahead = Math.cos(angle);
      outer.corner(at[0] - width * Math.sin(angle), at[1] - (ahead > 0 ? depth : back) * ahead, at[2]);
    }
  }
  const row = sides + 1;
  for (let k = 0; k + 1 < rings.length; k++) {
    for (let i = 0; i < sides; i++) outer.quad(k * row + i, (k + 1) * row + i, (k + 1) * row + i + 1, k * row + i + 1);
  }
  if (paint) outer.paint(paint);
  const inner = outer.copy().flip();
  return outer.light().add(inner.light().tone(-0.3));
}
