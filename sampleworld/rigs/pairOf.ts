import type { Place } from '../shapes/Place';

/** A bone: what it hangs on, where it starts and where it ends. */
export type BoneSpan = readonly [name: string, parent: string | null, from: Place, to: Place];

/** The letter that a side's bones begin with, and which way along x it lies. */
export const SIDES = [
  ['l', 1],
  ['r', -1],
] as const;

/** The bones of both sides, told for the left one. */
export function pairOf(bones: readonly BoneSpan[]): BoneSpan[] {
  const names = new Set(bones.map(([name]) => name));
  return SIDES.flatMap(([letter, sign]) => {
    const onSide = ([x, y, z]: Place): Place => [sign * x, y, z];
    return bones.map(([name, parent, from, to]): BoneSpan => {
      const own = parent !== null && names.has(parent) ? `${letter}_${parent}` : parent;
      return [`${letter}_${name}`, own, onSide(from), onSide(to)];
    });
  });
}
