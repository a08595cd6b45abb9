import type { Box } from '../../placement';
import type { Insets, Size } from '../../screen';

/** Between the HUD and the safe edge of the screen. */
export const EDGE = 10;
/** Between two parts of the HUD. */
export const GAP = 8;

export interface Screen extends Size {
  insets: Insets;
}

export function boxAt(left: number, top: number, { width, height }: Size): Box {
  return { left, top, width, height, right: left + width, bottom: top + height };
}

/** Boxes that share a pixel only touch. */
export function overlap(a: Box, b: Box): boolean {
  const across = Math.min(a.right, b.right) - Math.max(a.left, b.left);
  const down = Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top);
  return across > 1 && down > 1;
}
