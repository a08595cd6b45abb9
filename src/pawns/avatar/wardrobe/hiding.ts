/** What covers what: whether a slot is seen follows from the avatar's state alone, in whatever order things came. */
import { AVTBODYPART } from '#src/constants/avatar';
import type { CharPawn } from '../CharPawn';
import { WEAPON_PART_INDICES } from './partTypes';

const { Face, Hair, Cap, Body, Arms, Foot, FaceItem } = AVTBODYPART;

export const FULLSET_HIDES_PARTS: readonly number[] = [Cap, Arms, Foot, FaceItem];
/** Suits that enclose the head. */
export const FORCE_HIDE_HAIR_BODIES: ReadonlySet<number> = new Set([4001, 4002, 4003, 4004]);
/** Caps that hide the hair instead of cutting it. */
export const FORCE_HIDE_HAIR_CAPS: ReadonlySet<number> = new Set();
/** Caps that hide the face: everybody's, or men's and women's. */
export const FORCE_HIDE_FACE_CAPS: Readonly<Record<number, boolean | readonly [boolean, boolean]>> = {};

export function capHidesFace(cap: number, gender: number): boolean {
  const hides = cap !== 0 && (FORCE_HIDE_FACE_CAPS[cap] ?? false);
  return typeof hides === 'boolean' ? hides : hides[gender === 1 ? 1 : 0];
}

export function isPartShown(pawn: CharPawn, slot: number): boolean {
  if (pawn._vending) return false;
  if (WEAPON_PART_INDICES.includes(slot)) return !pawn._weaponHidden && !pawn._handsFull;
  if (slot === Foot && pawn._feetHidden) return false;
  if (pawn._fullSetWorn && (slot === Face || slot === Hair || FULLSET_HIDES_PARTS.includes(slot))) return false;

  // A cap hides nothing before it is seen itself.
  const { [Cap]: cap, [Body]: body } = pawn.modelParts;
  const capNo = cap?.meshes.length ? cap.id : 0;
  if (slot === Face) return !capHidesFace(capNo, pawn.gender);
  if (slot === Hair) return !FORCE_HIDE_HAIR_BODIES.has(body?.id ?? 0) && !FORCE_HIDE_HAIR_CAPS.has(capNo);
  return true;
}
