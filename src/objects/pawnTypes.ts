/** Objects know their pawns as types only, so that they can be played without drawing. */
import type { CharPawn } from '../pawns/avatar/CharPawn';
import type { NpcPawn } from '../pawns/npc/NpcPawn';

export type { Grades } from '../pawns/avatar/looks/RefineShine';

export type AvatarPawn = CharPawn;
export type CreaturePawn = NpcPawn;
export type ActorPawn = AvatarPawn | CreaturePawn;
