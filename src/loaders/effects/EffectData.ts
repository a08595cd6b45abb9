import * as THREE from 'three';
import type { BinaryReader } from '../../util/BinaryReader';
import type { SharedCache } from '../../util/sharedLoad';
import { withSoundNumbers } from '../reading/brokenNumbers';
import { refuseDamage } from '../reading/damage';
import { readPosition } from '../reading/readPosition';
import { readRecords } from '../reading/readRecords';
import type { StatusCallback } from '../types';
import { loadEffectFile } from './loadEffectFile';

/** The motion that carries a whole entry along. */
interface ObjectMotion {
  enabled: boolean;
  path: string;
  loopCount: number;
  index: number;
}

interface Entry {
  name: string;
  uid: string;
  stbIndex: number;
  animation: ObjectMotion;
  /** Metres. */
  position: THREE.Vector3;
  rotation: THREE.Quaternion;
  /** Milliseconds from the effect's start. */
  delay: number;
  /** Hangs on the root that the effect's owner carries, not on the one that it places by itself. */
  linkRoot: boolean;
}

/** A particle system within an effect. */
export interface EffectParticle extends Entry {
  particlePath: string;
}

/** A mesh within an effect, with the material that it is drawn with. */
export interface EffectAnimation extends Entry {
  meshPath: string;
  /** The motion of the mesh's own vertices; none for a stiff mesh. */
  animationPath: string | null;
  texturePath: string;
  alphaEnabled: boolean;
  twoSideEnabled: boolean;
  alphaTestEnabled: boolean;
  depthTestEnabled: boolean;
  depthWriteEnabled: boolean;
  blendSrc: number;
  blendDst: number;
  blendOp: number;
  loopCount: number;
}

/** A visual effect as its file describes it. Every effect built from the file shares the record and leaves it as it is. */
export class EffectData {
  static readonly _cache: SharedCache<EffectData> = new Map();

  name = '';
  soundEnabled = false;
  soundPath = '';
  soundLoopCount = 0;
  particles: EffectParticle[] = [];
  animations: EffectAnimation[] = [];

  static load(path: string, callback: (data: EffectData) => void, errorCallback?: StatusCallback | null): void {
    loadEffectFile(EffectData._cache, path, EffectData._parse, callback, errorCallback);
  }

  static _parse(file: BinaryReader): EffectData {
    const data = new EffectData();
    data.name = file.readUint32Str();
    data.soundEnabled = (file.readUint32() & 0xff) !== 0;
    data.soundPath = file.readUint32Str();
    data.soundLoopCount = file.readUint32();
    data.particles = withSoundNumbers(file, readRecords(file, file.readUint32(), readParticle));
    data.animations = withSoundNumbers(file, readRecords(file, file.readUint32(), readAnimation));
    if (data.particles.length + data.animations.length === 0) refuseDamage(file);
    return data;
  }
}

function readParticle(file: BinaryReader): EffectParticle {
  return {
    name: file.readUint32Str(),
    uid: file.readUint32Str(),
    stbIndex: file.readUint32(),
    particlePath: file.readUint32Str(),
    animation: readObjectMotion(file),
    position: readPosition(file),
    rotation: readRotation(file),
    delay: file.readUint32(),
    linkRoot: readFlag(file),
  };
}

function readAnimation(file: BinaryReader): EffectAnimation {
  return {
    name: file.readUint32Str(),
    uid: file.readUint32Str(),
    stbIndex: file.readUint32(),
    meshPath: file.readUint32Str(),
    animationPath: motionPath(file.readUint32Str()),
    texturePath: file.readUint32Str(),
    alphaEnabled: readFlag(file),
    twoSideEnabled: readFlag(file),
    alphaTestEnabled: readFlag(file),
    depthTestEnabled: readFlag(file),
    depthWriteEnabled: readFlag(file),
    blendSrc: file.readUint32(),
    blendDst: file.readUint32(),
    blendOp: file.readUint32(),
    animation: readObjectMotion(file),
    position: readPosition(file),
    rotation: readRotation(file),
    delay: file.readUint32(),
    loopCount: file.readUint32(),
    linkRoot: readFlag(file),
  };
}

function readObjectMotion(file: BinaryReader): ObjectMotion {
  const enabled = readFlag(file);
  const path = file.readUint32Str();
  return {
    enabled: enabled && motionPath(path) !== null,
    path,
    loopCount: file.readUint32(),
    index: file.readUint32(),
  };
}

function motionPath(path: string): string | null {
  return path === '' || path === 'NULL' ? null : path;
}

function readFlag(file: BinaryReader): boolean {
  return file.readUint32() !== 0;
}

function readRotation(file: BinaryReader): THREE.Quaternion {
  const rotation = quaternionRotationYawPitchRoll(file.readFloat(), file.readFloat(), file.readFloat());
  file.readFloat();
  return rotation;
}

/** Turns by roll about Z first, then by pitch about X, then by yaw about Y; radians. */
export function quaternionRotationYawPitchRoll(yaw: number, pitch: number, roll: number): THREE.Quaternion {
  return new THREE.Quaternion().setFromEuler(new THREE.Euler(pitch, yaw, roll, 'YXZ'));
}

declare global {
  var EffectData: typeof import('./EffectData').EffectData;
}
globalThis.EffectData = EffectData;
