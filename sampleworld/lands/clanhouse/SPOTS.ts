/** Where the clan house has room for what the zone server puts there. Metres from the zone's root. */
export const SPOTS = {
  /** Half its breadth, and its southern and northern end. */
  court: { half: 21, south: -40, north: 12 },
  /** Beside the archway to the event hall. */
  keeper: [18, -7.5],
  chest: [19, -5],
  /** A ring of flat stones marks each. */
  crystals: [
    [-10, -22],
    [10, -22],
    [-10, -6],
    [10, -6],
  ],
  /** A ring of walls under the sky. Its gates by their direction from its middle, in radians; the archway is in the west. */
  hall: { at: [44, -12], radius: 20, gates: [Math.PI / 2, 0, -Math.PI / 2] },
} as const;
