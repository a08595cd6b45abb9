/*
 * Turns an effect into bytes: a head with name and sound, then the counted particle entries, then
 * the counted animation entries. Nothing in the output marks a field, so the order of the calls is
 * the layout. Both kinds of entry share writePlace for their motion, position and rotation.
 */
import { Euler } from 'three';
import type { EffectAnimation, EffectData, EffectParticle } from '#src/loaders/effects/EffectData';
import { ByteWriter } from '../ByteWriter';

/** Encodes an effect (EFT). */
export function encodeEffect(effect: Pick<EffectData, keyof EffectData>): Uint8Array<ArrayBuffer> {
  const out = new ByteWriter().u32Str(effect.name).u32(Number(effect.soundEnabled));
  out.u32Str(effect.soundPath).u32(effect.soundLoopCount);
  out.u32(effect.particles.length);
  for (const entry of effect.particles) {
    out.u32Str(entry.name).u32Str(entry.uid).u32(entry.stbIndex).u32Str(entry.particlePath);
    writePlace(out, entry);
    out.u32(entry.delay, Number(entry.linkRoot));
  }
  out.u32(effect.animations.length);
  for (const entry of effect.animations) {
    out.u32Str(entry.name).u32Str(entry.uid).u32(entry.stbIndex);
    // A missing animation still takes up its field, with the text NULL.
    out
      .u32Str(entry.meshPath)
      .u32Str(entry.animationPath ?? 'NULL')
      .u32Str(entry.texturePath);
    out.u32(Number(entry.alphaEnabled), Number(entry.twoSideEnabled), Number(entry.alphaTestEnabled));
    out.u32(Number(entry.depthTestEnabled), Number(entry.depthWriteEnabled));
    // Source before destination; writeEmitter puts them the other way round.
    out.u32(entry.blendSrc, entry.blendDst, entry.blendOp);
    writePlace(out, entry);
    out.u32(entry.delay, entry.loopCount, Number(entry.linkRoot));
  }
  return out.toBytes();
}

function writePlace(out: ByteWriter, { animation, position, rotation }: EffectParticle | EffectAnimation): void {
  out.u32(Number(animation.enabled)).u32Str(animation.path).u32(animation.loopCount, animation.index);
  out.position(position);
  // The angles depend on the order YXZ and are in radians: a quarter turn about y gives yaw 1.571,
  // pitch 0 and roll 0.
  const { x: pitch, y: yaw, z: roll } = new Euler().setFromQuaternion(rotation, 'YXZ');
  out.f32(yaw, pitch, roll, 0);
}
