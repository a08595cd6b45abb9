/*
 * Writes a version mark, then the counted bones, then the counted dummies, each with its name,
 * parent and place. Positions are scaled to the files' unit.
 */
import { QQ_SCALE_OUT } from '#src/constants/units';
import type { Bone, SkeletonData } from '#src/loaders/models/SkeletonData';
import { ByteWriter } from './ByteWriter';

/** Encodes a skeleton (QMD). In version 2 dummies have no rotation of their own. */
export function encodeSkeleton(
  { bones, dummies }: Pick<SkeletonData, 'bones' | 'dummies'>,
  version: 2 | 3 = 3,
): Uint8Array<ArrayBuffer> {
  const out = new ByteWriter().text(`QMD000${version}`).u32(bones.length);
  for (const bone of bones) {
    // A root's parent of -1 becomes 0; as an unsigned number it would turn into 4294967295.
    out.u32(Math.max(0, bone.parent)).str(bone.name);
    writePosition(out, bone);
    writeRotation(out, bone);
  }
  out.u32(dummies.length);
  for (const dummy of dummies) {
    out.str(dummy.name).u32(dummy.parent);
    writePosition(out, dummy);
    if (version === 3) writeRotation(out, dummy);
  }
  return out.toBytes();
}

function writePosition(out: ByteWriter, { position: { x, y, z } }: Bone): void {
  out.f32(x * QQ_SCALE_OUT, y * QQ_SCALE_OUT, z * QQ_SCALE_OUT);
}

/**
 * The file takes w first, while three.js keeps it last.
 */
function writeRotation(out: ByteWriter, { rotation: { w, x, y, z } }: Bone): void {
  out.f32(w, x, y, z);
}
