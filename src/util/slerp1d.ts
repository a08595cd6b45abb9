const TURN = 2 * Math.PI;

/** The signed shortest angle, in radians, by which `current` must turn to reach `target`. */
export function slerp1d(target: number, current: number): number {
  const turn = withinOneTurn(target) - withinOneTurn(current);
  return Math.abs(turn) > Math.PI ? -Math.sign(turn) * (TURN - Math.abs(turn)) : turn;
}

function withinOneTurn(angle: number): number {
  return ((angle % TURN) + TURN) % TURN;
}

declare global {
  var slerp1d: typeof import('./slerp1d').slerp1d;
}
globalThis.slerp1d = slerp1d;
