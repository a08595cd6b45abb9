import { isStealthy } from '#src/helpers/control/allies';
import type { CharPawn } from '../CharPawn';

/** A disguised or transparent player is faded for themselves and their party. Nobody else sees anything of them. */
export function followStealth(pawn: CharPawn): void {
  const { owner } = pawn;
  if (!owner?.ingStatus) return;
  const isFaded = isStealthy(owner);
  if (!isFaded && !pawn._stealthFaded) return;
  pawn._setStealthFaded(isFaded);
  // Asked in every frame, as the party may change meanwhile.
  pawn.rootObj.visible = !GC.isStealthHidden(owner);
}
