/**
 * Fills a gradient from a table and returns it, for nested calls.
 */
export type Stops = readonly (readonly [at: number, colour: string])[];

export function withStops(gradient: CanvasGradient, stops: Stops): CanvasGradient {
  for (const [at, colour] of stops) gradient.addColorStop(at, colour);
  return gradient;
}
