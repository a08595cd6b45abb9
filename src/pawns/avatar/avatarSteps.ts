/** What an avatar does, in order. Whatever rides on its body or shines on it adds a module and a line here. */
import { Pawn } from '../Pawn';
import type { CharPawn } from './CharPawn';
import { fitHair } from './wardrobe/hairUnderCap';

type Step = (pawn: CharPawn, delta: number) => void;

/** Each frame, after the animators have posed the skeleton: first what bends the pose, then what follows it. */
export const FRAME_STEPS: readonly Step[] = [keepStride, lookAtWhatLanded, moveOverhead];

/** Once after any number of changes to what is worn, shown or hidden. */
const DRESSING_STEPS: readonly ((pawn: CharPawn) => void)[] = [fitHair];

/** Milliseconds of a frame that all avatars together spend on those: a crowd that arrives takes turns. */
const DRESSING_BUDGET_MS = 0.5;
const dressing = { frame: -1, spentMs: 0 };

function keepStride({ motions }: CharPawn): void {
  motions.keepStride();
}

function lookAtWhatLanded(pawn: CharPawn): void {
  if (!pawn.wardrobe.hasChanged) return;
  if (dressing.frame !== Pawn.frame) Object.assign(dressing, { frame: Pawn.frame, spentMs: 0 });
  // Neither the player nor a preview waits behind strangers.
  if (dressing.spentMs > DRESSING_BUDGET_MS && pawn.owner?.type === 'char') return;
  const start = performance.now();
  pawn.wardrobe.hasChanged = false;
  for (const step of DRESSING_STEPS) step(pawn);
  dressing.spentMs += performance.now() - start;
}

function moveOverhead({ overhead }: CharPawn, delta: number): void {
  overhead.update(delta);
}
