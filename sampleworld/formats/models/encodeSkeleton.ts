/*
 * Writes the bones and then the dummies of a skeleton, each list after its count, with the version
 * as the last digit of the opening mark.
 */
import type { Bone, SkeletonData } from '#src/loaders/models/SkeletonData';
import { ByteWriter } from '../ByteWriter';

/** Encodes a skeleton (QMD). In version 2 dummies have no rotation of their own. */
export function encodeSkeleton(
  { bones, dummies }: Pick<SkeletonData, 'bones' | 'dummies'>,
  version: 2 | 3 = 3,
): Uint8Array<ArrayBuffer> {
  const out = new ByteWriter().text(`QMD000${version}`).u32(bones.length);
  for (const bone of bones) {
    // A root's parent of -1 can't stand in an unsigned field and becomes 0. Dummies keep their
    // parent as it is.
    out.u32(Math.max(0, bone.parent)).str(bone.name).position(bone.position);
    writeRotation(out, bone);
  }
  out.u32(dummies.length);
  for (const dummy of dummies) {
    out.str(dummy.name).u32(dummy.parent).position(dummy.position);
    if (version === 3) writeRotation(out, dummy);
  }
  return out.toBytes();
}

function writeRotation(out: ByteWriter, { rotation: { w, x, y, z } }: Bone): void {
  out.f32(w, x, y, z);
}
