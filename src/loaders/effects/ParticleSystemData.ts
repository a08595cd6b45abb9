import type * as THREE from 'three';
import { QQ_SCALE_IN } from '../../constants/units';
import type { BinaryReader } from '../../util/BinaryReader';
import type { SharedCache } from '../../util/sharedLoad';
import { withSoundNumbers } from '../reading/brokenNumbers';
import { refuseDamage } from '../reading/damage';
import { readPosition } from '../reading/readPosition';
import { readRecords } from '../reading/readRecords';
import type { StatusCallback } from '../types';
import { loadEffectFile } from './loadEffectFile';
import { RangeColor4, RangeFloat, RangeVector2, RangeVector3 } from './ranges';

/** How a sprite turns to the camera. */
export const ALIGN_TYPE = { BILLBOARD: 0, WORLD_MESH: 1, AXIS_ALIGNED: 2 } as const;

/** How particles follow their emitter's parent. */
export const COORD_TYPE = { WORLD: 0, LOCAL_WORLD: 1, LOCAL: 2 } as const;

export const DRAW_TYPE = { POINT_SPRITE: 0, BILLBOARD: 1 } as const;

/** What an event sets or fades as a particle ages. */
export const EVENT_TYPE = {
  NONE: 0,
  SIZE: 1,
  TIMER: 2,
  RED: 3,
  GREEN: 4,
  BLUE: 5,
  ALPHA: 6,
  COLOR: 7,
  VELOCITY_X: 8,
  VELOCITY_Y: 9,
  VELOCITY_Z: 10,
  VELOCITY: 11,
  TEXTURE: 12,
  ROTATION: 13,
} as const;

/** Lengths in metres, rotation in degrees; one of the value ranges is there, that of the event's type. */
export interface ParticleEvent {
  type: number;
  /** On the particle clock, which runs at 4.8 for each second. */
  time: RangeFloat;
  /** The value fades in from the last event of its kind, instead of being set. */
  blended: boolean;
  size?: RangeVector2;
  timer?: RangeFloat;
  red?: RangeFloat;
  green?: RangeFloat;
  blue?: RangeFloat;
  alpha?: RangeFloat;
  color?: RangeColor4;
  velocityX?: RangeFloat;
  velocityY?: RangeFloat;
  velocityZ?: RangeFloat;
  velocity?: RangeVector3;
  textureIndex?: RangeFloat;
  rotation?: RangeFloat;
}

/** What a particle is drawn from, and how it is drawn. */
export class Emitter {
  name = '';
  /** On the particle clock. */
  lifeTime = new RangeFloat();
  /** Particles a second. */
  emitRate = new RangeFloat();
  /** How often the emitter spends its particles; 0 is without end. */
  loopCount = 0;
  spawnDirection = new RangeVector3();
  emitRadius = new RangeVector3();
  gravity = new RangeVector3();
  texturePath = '';
  /** Most particles alive at once. */
  particleCount = 0;
  alignType = 0;
  coordType = 0;
  spriteCols = 0;
  spriteRows = 0;
  drawType = 0;
  blendDst = 0;
  blendSrc = 0;
  blendOp = 0;
  events: ParticleEvent[] = [];
}

/** A particle system as its file describes it; every emitter built from the file shares it and leaves it as it is. */
export class ParticleSystemData {
  static readonly _cache: SharedCache<ParticleSystemData> = new Map();

  emitters: Emitter[] = [];

  static load(path: string, callback: (data: ParticleSystemData) => void, errorCallback?: StatusCallback | null): void {
    loadEffectFile(ParticleSystemData._cache, path, ParticleSystemData._parse, callback, errorCallback);
  }

  static _parse(file: BinaryReader, path: string): ParticleSystemData {
    const data = new ParticleSystemData();
    data.emitters = withSoundNumbers(
      file,
      readRecords(file, file.readUint32(), () => readEmitter(file, path)),
    );
    if (data.emitters.length === 0) refuseDamage(file);
    return data;
  }

  /** The rest of an event behind its type; nothing for an unknown type. */
  static loadEvent(file: BinaryReader, type: number): ParticleEvent | undefined {
    const readValue = VALUES[type];
    return readValue && { type, time: readFloats(file), blended: file.readUint8() !== 0, ...readValue(file) };
  }
}

const VALUES: Readonly<Record<number, ((file: BinaryReader) => Partial<ParticleEvent>) | undefined>> = {
  [EVENT_TYPE.SIZE]: (file) => ({ size: new RangeVector2(readSize(file), readSize(file)) }),
  [EVENT_TYPE.TIMER]: (file) => ({ timer: readFloats(file) }),
  [EVENT_TYPE.RED]: (file) => ({ red: readFloats(file) }),
  [EVENT_TYPE.GREEN]: (file) => ({ green: readFloats(file) }),
  [EVENT_TYPE.BLUE]: (file) => ({ blue: readFloats(file) }),
  [EVENT_TYPE.ALPHA]: (file) => ({ alpha: readFloats(file) }),
  [EVENT_TYPE.COLOR]: (file) => ({ color: new RangeColor4(file.readColor4(), file.readColor4()) }),
  [EVENT_TYPE.VELOCITY_X]: (file) => ({ velocityX: readFloats(file, QQ_SCALE_IN) }),
  [EVENT_TYPE.VELOCITY_Y]: (file) => ({ velocityY: readFloats(file, QQ_SCALE_IN) }),
  [EVENT_TYPE.VELOCITY_Z]: (file) => ({ velocityZ: readFloats(file, QQ_SCALE_IN) }),
  [EVENT_TYPE.VELOCITY]: (file) => ({ velocity: readLengths(file) }),
  [EVENT_TYPE.TEXTURE]: (file) => ({ textureIndex: readFloats(file) }),
  [EVENT_TYPE.ROTATION]: (file) => ({ rotation: readFloats(file) }),
};

function readEmitter(file: BinaryReader, path: string): Emitter {
  const emitter = new Emitter();
  emitter.name = file.readUint32Str();
  emitter.lifeTime = readFloats(file);
  emitter.emitRate = readFloats(file);
  emitter.loopCount = file.readUint32();
  emitter.spawnDirection = readLengths(file);
  emitter.emitRadius = readLengths(file);
  emitter.gravity = readLengths(file);
  emitter.texturePath = file.readUint32Str();
  emitter.particleCount = file.readUint32();
  emitter.alignType = file.readUint32();
  emitter.coordType = file.readUint32();
  emitter.spriteCols = file.readUint32();
  emitter.spriteRows = file.readUint32();
  emitter.drawType = file.readUint32();
  emitter.blendDst = file.readUint32();
  emitter.blendSrc = file.readUint32();
  emitter.blendOp = file.readUint32();
  const events = readRecords(file, file.readUint32(), () => {
    const type = file.readUint32();
    const event = ParticleSystemData.loadEvent(file, type);
    if (!event) throw new RangeError(`Unexpected event type ${type} in ${path}`);
    return event;
  });
  emitter.events = withSoundNumbers(file, events);
  return emitter;
}

function readFloats(file: BinaryReader, scale = 1): RangeFloat {
  return new RangeFloat(file.readFloat() * scale, file.readFloat() * scale);
}

function readSize(file: BinaryReader): THREE.Vector2 {
  return file.readVector2().multiplyScalar(QQ_SCALE_IN);
}

function readLengths(file: BinaryReader): RangeVector3 {
  return new RangeVector3(readPosition(file), readPosition(file));
}

declare global {
  var ParticleSystemData: typeof import('./ParticleSystemData').ParticleSystemData;
}
globalThis.ParticleSystemData = ParticleSystemData;
