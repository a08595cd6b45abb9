import { Pawn } from '../Pawn';

/** Milliseconds of one frame after which no more strangers are built or fitted. */
const BUDGET_MS = 0.7;

let frame = -1;
let spentMs = 0;

/**
 * Does a piece of costly work for a pawn, unless this frame has had its share: then the pawn asks again in the next.
 * So a crowd appears one by one and no frame stumbles. Neither the player nor a preview ever waits.
 */
export function takeTurn<Kind extends Pawn>(pawn: Kind, work: (pawn: Kind) => void): void {
  if (frame !== Pawn.frame) spentMs = 0;
  frame = Pawn.frame;
  if (spentMs > BUDGET_MS && pawn.owner?.type === 'char') return;
  const start = performance.now();
  work(pawn);
  spentMs += performance.now() - start;
}
