import type { GemPoint } from '#src/helpers/looks/gems/GemAnchors';

/** From the grip's end towards the tip. */
const WEAPON_GEM_HEIGHT_FRAC = 0.25;

/** By model: weapons that have a place for their gem. */
const WEAPON_GEM_ANCHOR_FRAC: Readonly<Record<number, GemPoint | undefined>> = {
  5143: [0.5, 0.5, 0.72],
  5144: [0.5, 0.5, 0.73],
  5145: [0.5, 0.5, 0.48],
  5146: [0.5, 0.5, 0.43],
  5147: [0.5, 0.78, 0.32],
  5148: [0.5, 0.5, 0.5],
  5149: [0.5, 0.5, 0.5],
  5150: [0.5, 0.5, 0.5],
  5151: [0.5, 0.5, 0.72],
  5152: [0.5, 0.5, 0.82],
  5153: [0.5, 0.72, 0.5],
  5154: [0.5, 0.72, 0.5],
};

/** Where a gem glows on a model for which the server knows no better. */
export function defaultGemPoint(model: number): GemPoint {
  return WEAPON_GEM_ANCHOR_FRAC[model] ?? [0.5, 0.5, WEAPON_GEM_HEIGHT_FRAC];
}
