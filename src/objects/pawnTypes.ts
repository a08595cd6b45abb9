/** Objects know their pawns as types only, so that they can be played without drawing. */
import type { CharPawn } from '../pawns/avatar/CharPawn';
import type { NpcPawn } from '../pawns/npc/NpcPawn';
import type { Pawn } from '../pawns/Pawn';

export type { Grades } from '../pawns/avatar/looks/RefineShine';

/** Looks that an avatar's pawn may offer. One that it doesn't is simply not shown. */
interface AvatarLooks {
  setCartModel?(parts: readonly number[], family: number): void;
  clearCartModel?(): void;
  setDrivingPose?(driving: boolean): void;
  /** On whose pawn it is seated. */
  readonly backSeatDriver?: Pawn | null;
  setBackSeat?(driver: CharPawn | null): void;
  setMountModel?(npcId: number): void;
  clearMountModel?(): void;
  setMountedPose?(mounted: boolean): void;
}

export type AvatarPawn = CharPawn & AvatarLooks;
export type CreaturePawn = NpcPawn;
export type ActorPawn = AvatarPawn | CreaturePawn;
