/** What an avatar does, in order. Whatever rides on its body or shines on it adds a module and a line here. */
import { AVTBODYPART } from '../../constants/avatar';
import { PetPerch } from '../npc/pets/PetPerch';
import { shownGender } from './AvatarRig';
import type { CharPawn } from './CharPawn';
import { EggCarryPose } from './EggCarryPose';
import { followStealth } from './looks/followStealth';
import { takeTurn } from './takeTurn';
import { fitHair, measureCap, wearsUnmeasuredCap } from './wardrobe/hairUnderCap';

/** Each frame, after the animators have posed the skeleton and the root has turned. */
export const FRAME_STEPS: readonly ((pawn: CharPawn, delta: number) => void)[] = [
  appear,
  keepStride,
  ({ riding }, delta) => riding.update(delta),
  EggCarryPose.updatePawn,
  (pawn, delta) => PetPerch.place(pawn, delta),
  followStealth,
  lookAtWhatLanded,
  pauseCosmetics,
  ({ wings }, delta) => wings.update(delta),
  ({ gems }, delta) => gems.update(delta),
  ({ shine }, delta) => shine.update(delta),
  moveOverhead,
];

/** Once after any number of changes to what is worn, shown or hidden. */
const DRESSING_STEPS: readonly ((pawn: CharPawn) => void)[] = [
  fitHair,
  ({ riding }) => riding.followWardrobe(),
  // Before the shine, which goes by the bounds that beating wings have.
  ({ wings }) => wings.followWardrobe(),
  ({ gems }) => gems.followWardrobe(),
  ({ shine }) => shine.refresh(),
];

/** Gives an owner its body and its plate: at once, or in its turn if a crowd has come with it. */
export function appear(pawn: CharPawn): void {
  if (!pawn.owner) return;
  if (!pawn.nameTag) takeTurn(pawn, paintPlate);
  if (pawn.gender < 0) takeTurn(pawn, buildBody);
}

function paintPlate(pawn: CharPawn): void {
  pawn.createNamePlate();
}

function buildBody(pawn: CharPawn): void {
  const owner = pawn.owner!;
  pawn.setGender(shownGender(owner.gender));
  pawn._waitSkeleton(() => {
    // Backwards: the cap decides which model of the hair is fetched.
    for (let slot = AVTBODYPART.Max - 1; slot >= 0; slot--)
      pawn.setModelPart(slot, owner.visParts?.[slot]?.itemNo ?? 0);
  });
}

function keepStride({ motions }: CharPawn): void {
  motions.keepStride();
}

function lookAtWhatLanded(pawn: CharPawn): void {
  if (!pawn.wardrobe.hasChanged) return;
  if (wearsUnmeasuredCap(pawn)) takeTurn(pawn, measureCap);
  takeTurn(pawn, finishDressing);
}

function finishDressing(pawn: CharPawn): void {
  pawn.wardrobe.hasChanged = false;
  for (const step of DRESSING_STEPS) step(pawn);
}

function pauseCosmetics(pawn: CharPawn): void {
  pawn._fxHidden = CombatFx.active();
}

function moveOverhead({ overhead }: CharPawn, delta: number): void {
  overhead.update(delta);
}
