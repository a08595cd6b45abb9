/*
 * Builds small effect records for tests and stubs the globals that effect code looks up. The
 * record builders start from defaults and lay the caller's changes on top, so a test names just
 * the fields it cares about. The merge is shallow: a nested object among the changes replaces the
 * default one whole. Ranges made here have equal ends, which keeps drawn values predictable.
 */
import * as THREE from 'three';
import { vi } from 'vitest';
import { QQ_BLEND_OP } from '../../loaders/effects/convertQadexBlendOp';
import { QQ_BLEND } from '../../loaders/effects/convertQadexBlendType';
import type { EffectAnimation, EffectData, EffectParticle } from '../../loaders/effects/EffectData';
import { Emitter, type ParticleEvent } from '../../loaders/effects/ParticleSystemData';
import { RangeFloat, RangeVector3 } from '../../loaders/effects/ranges';

/** Puts plain stand-ins under the names that effects call. */
export function stubEffectServices(): void {
  vi.stubGlobal('camera', new THREE.PerspectiveCamera());
  vi.stubGlobal('AndroidShell', { isNativeApp: () => false });
  vi.stubGlobal('ShaderManager', { get: () => new THREE.ShaderMaterial() });
  // A new texture for each call, so disposing of one leaves the others alone.
  vi.stubGlobal('TextureManager', { load: () => new THREE.Texture() });
  vi.stubGlobal('Settings', { get: () => true });
}

const still = () => new RangeVector3(new THREE.Vector3(), new THREE.Vector3());
export const just = (value: number) => new RangeFloat(value, value);

/** An emitter that makes one particle a second, which lives for 100 units of its clock. */
export function emitterRecord(changes: Partial<Emitter>): Emitter {
  const record = { lifeTime: just(100), emitRate: just(1), particleCount: 1, emitRadius: still(), gravity: still() };
  return Object.assign(new Emitter(), record, { blendSrc: QQ_BLEND.ONE, blendDst: QQ_BLEND.ONE, blendOp: 1 }, changes);
}

/**
 * With `blended` set, the event is what a ramp aims at: after one of the same type at 0, a blended
 * one at 4 makes `applyEvent` use a rate of 1/4.
 */
export function event(type: number, time: number, value: Partial<ParticleEvent>, blended = false): ParticleEvent {
  return { type, time: just(time), blended, ...value };
}

/**
 * Entries share this animation, position and rotation, so a change in place would show in the
 * others; pass a new object instead.
 */
const PART = {
  name: '',
  uid: '',
  stbIndex: 0,
  animation: { enabled: false, path: 'NULL', loopCount: 0, index: 0 },
  position: new THREE.Vector3(),
  rotation: new THREE.Quaternion(),
  delay: 0,
  linkRoot: true,
};

export const particleEntry = (particlePath: string, changes: Partial<EffectParticle> = {}): EffectParticle => ({
  ...PART,
  particlePath,
  ...changes,
});

export const meshEntry = (meshPath: string, changes: Partial<EffectAnimation> = {}): EffectAnimation => ({
  ...PART,
  meshPath,
  animationPath: null,
  texturePath: 'A.DDS',
  alphaEnabled: true,
  twoSideEnabled: true,
  alphaTestEnabled: false,
  depthTestEnabled: true,
  depthWriteEnabled: false,
  blendSrc: QQ_BLEND.SRC_ALPHA,
  blendDst: QQ_BLEND.ONE,
  blendOp: QQ_BLEND_OP.ADD,
  loopCount: 1,
  ...changes,
});

export const effectRecord = (parts: Partial<EffectData>): EffectData => ({
  name: 'sample',
  soundEnabled: false,
  soundPath: '',
  soundLoopCount: 0,
  particles: [],
  animations: [],
  ...parts,
});
