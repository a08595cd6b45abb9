/*
 * Turns a list of emitters into bytes: a count, then for each emitter its fixed fields and its
 * counted events. Ranges go through numbersOf, which flattens them to plain numbers and scales
 * lengths from metres to the files' unit on the way. An event stores its type, its time and one
 * range, whose width follows from the kind of value.
 */
import { QQ_SCALE_OUT } from '#src/constants/units';
import type { Emitter, ParticleEvent, ParticleSystemData } from '#src/loaders/effects/ParticleSystemData';
import type { RangeColor4, RangeFloat, RangeVector2, RangeVector3 } from '#src/loaders/effects/ranges';
import { ByteWriter } from '../ByteWriter';

/** Encodes a particle system (PTL). */
export function encodeParticles({ emitters }: Pick<ParticleSystemData, 'emitters'>): Uint8Array<ArrayBuffer> {
  const out = new ByteWriter().u32(emitters.length);
  for (const emitter of emitters) writeEmitter(out, emitter);
  return out.toBytes();
}

function writeEmitter(out: ByteWriter, emitter: Emitter): void {
  const { lifeTime, emitRate, spawnDirection, emitRadius, gravity } = emitter;
  out.u32Str(emitter.name);
  out.f32(lifeTime.min, lifeTime.max, emitRate.min, emitRate.max).u32(emitter.loopCount);
  for (const range of [spawnDirection, emitRadius, gravity]) out.f32(...numbersOf(range, QQ_SCALE_OUT));
  out.u32Str(emitter.texturePath);
  out.u32(emitter.particleCount, emitter.alignType, emitter.coordType, emitter.spriteCols, emitter.spriteRows);
  out.u32(emitter.drawType, emitter.blendDst, emitter.blendSrc, emitter.blendOp, emitter.events.length);
  for (const event of emitter.events) writeEvent(out, event);
}

function writeEvent(out: ByteWriter, event: ParticleEvent): void {
  const { type, time, blended, size, velocityX, velocityY, velocityZ, velocity } = event;
  out.u32(type).f32(time.min, time.max).u8(Number(blended));
  // The first range that is set decides: sizes and velocities are lengths and get scaled, while
  // the others are written as they stand.
  const length = size ?? velocityX ?? velocityY ?? velocityZ ?? velocity;
  const plain = event.timer ?? event.red ?? event.green ?? event.blue ?? event.alpha ?? event.color;
  // An event needs at least one of these ranges; with none, numbersOf throws.
  if (length) out.f32(...numbersOf(length, QQ_SCALE_OUT));
  else out.f32(...numbersOf((plain ?? event.textureIndex ?? event.rotation)!, 1));
}

/** The least value's numbers, then the greatest value's. */
function numbersOf({ min, max }: RangeFloat | RangeVector2 | RangeVector3 | RangeColor4, scale: number): number[] {
  // A range from (0.5, 1) to (2, 3) at scale 1 gives 0.5, 1, 2, 3. Colours ignore the scale.
  return [min, max].flatMap((value) => {
    if (typeof value === 'number') return value * scale;
    if ('r' in value) return [value.r, value.g, value.b, value.a];
    return value.toArray().map((length) => length * scale);
  });
}
