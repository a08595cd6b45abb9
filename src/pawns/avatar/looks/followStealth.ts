import { FLAG_ING } from '#src/gamedata/combat/statusFlags';
import type { CharPawn } from '../CharPawn';

/** A disguised or transparent player is faded for themselves and their party. Nobody else sees anything of them. */
export function followStealth(pawn: CharPawn): void {
  const { owner } = pawn;
  if (!owner?.ingStatus) return;
  const isStealthy = owner.ingStatus.hasFlag(FLAG_ING.DISGUISE) || owner.ingStatus.hasFlag(FLAG_ING.TRANSPARENT);
  if (!isStealthy && !pawn._stealthFaded) return;
  pawn._setStealthFaded(isStealthy);
  // Asked in every frame, as the party may change meanwhile.
  pawn.rootObj.visible = !GC.isStealthHidden(owner);
}
