import type * as THREE from 'three';
import type { BinaryReader } from '../../util/BinaryReader';
import { hasSoundNumbers } from '../reading/brokenNumbers';
import { refuseDamage } from '../reading/damage';
import { loadRecord } from '../reading/loadRecord';
import { readPosition } from '../reading/readPosition';
import { countPresent, readRecords } from '../reading/readRecords';
import type { FailureCallback, LoadOptions } from '../types';

/** Properties that a part or an effect point may have. */
export const PROPERTY_TYPE = {
  POSITION: 1,
  ROTATION: 2,
  SCALE: 3,
  AXIS_ROTATION: 4,
  BONE_INDEX: 5,
  DUMMY_INDEX: 6,
  PARENT: 7,
  ANIMATION: 8,
  COLLISION: 29,
  CONSTANT_ANIMATION: 30,
  VISIBLE_RANGE_SET: 31,
  USE_LIGHTMAP: 32,
} as const;

/** Bits of a part's `collisionMode`. */
export const COLLISION_MODE = {
  NONE: 0,
  BOUNDING_SPHERE: 1,
  AXIS_ALIGNED_BOUNDING_BOX: 2,
  POLYGON: 4,
  NOT_MOVEABLE: 8,
  NOT_PICKABLE: 16,
  HEIGHT_ONLY: 32,
  NO_CAMERA_COLLISION: 64,
} as const;

export interface ModelMaterial {
  texturePath: string;
  forSkinning: boolean;
  alphaEnabled: boolean;
  twoSided: boolean;
  alphaTestEnabled: boolean;
  /** 0 to 255. */
  alphaRef: number;
  depthTestEnabled: boolean;
  depthWriteEnabled: boolean;
  blendType: number;
  useSpecular: boolean;
  alpha: number;
  /** 0 unless the surface gives light itself. */
  glowType: number;
  glowColour: THREE.Color;
}

interface Placement {
  /** Metres. */
  position?: THREE.Vector3;
  rotation?: THREE.Quaternion;
  scale?: THREE.Vector3;
  /** The part that it hangs under, counted from 1. */
  parent?: number;
}

/** A mesh of a model. What the file doesn't give stays absent: users test for it. */
export interface ModelPart extends Placement {
  meshIdx: number;
  materialIdx: number;
  axisRotation?: THREE.Quaternion;
  boneIndex?: number;
  dummyIndex?: number;
  collisionMode?: number;
  /** A motion that the part plays for ever. */
  animPath?: string;
  visibleRangeSet?: number;
  useLightmap?: boolean;
}

export interface ModelEffect extends Placement {
  effectIdx: number;
  /** 0 an ordinary one, 1 one tied to day and night, 2 a container of lights. */
  type: number;
}

export interface Model {
  parts: ModelPart[];
  effects: ModelEffect[];
}

type PropertyReader<T> = (record: T, file: BinaryReader, size: number) => void;
type PropertyReaders<T> = Readonly<Record<number, PropertyReader<T> | undefined>>;

const PLACEMENT: PropertyReaders<Placement> = {
  [PROPERTY_TYPE.POSITION]: (record, file) => {
    record.position = readPosition(file);
  },
  [PROPERTY_TYPE.ROTATION]: (record, file) => {
    record.rotation = file.readQuatwxyz();
  },
  [PROPERTY_TYPE.SCALE]: (record, file) => {
    record.scale = file.readVector3();
  },
  [PROPERTY_TYPE.PARENT]: (record, file) => {
    record.parent = file.readUint16();
  },
};

const PART: PropertyReaders<ModelPart> = {
  ...PLACEMENT,
  [PROPERTY_TYPE.AXIS_ROTATION]: (part, file) => {
    part.axisRotation = file.readQuatwxyz();
  },
  [PROPERTY_TYPE.BONE_INDEX]: (part, file) => {
    part.boneIndex = file.readUint16();
  },
  [PROPERTY_TYPE.DUMMY_INDEX]: (part, file) => {
    part.dummyIndex = file.readUint16();
  },
  [PROPERTY_TYPE.COLLISION]: (part, file) => {
    part.collisionMode = file.readUint16();
  },
  [PROPERTY_TYPE.CONSTANT_ANIMATION]: (part, file, size) => {
    part.animPath = file.readStrLen(size);
  },
  [PROPERTY_TYPE.VISIBLE_RANGE_SET]: (part, file) => {
    part.visibleRangeSet = file.readUint16();
  },
  [PROPERTY_TYPE.USE_LIGHTMAP]: (part, file) => {
    part.useLightmap = readFlag(file);
  },
};

const BOUNDING_BOX_SIZE = 24;

/** A family of models, with the meshes, materials and effects that they share. Users leave the record as it is. */
export class ModelList {
  static readonly PROPERTY_TYPE = PROPERTY_TYPE;

  /** Paths. */
  meshes: string[] = [];
  materials: ModelMaterial[] = [];
  /** Paths; some are bare names that stand for no file. */
  effects: string[] = [];
  /** By the file's own numbers; a number without a model is null. */
  models: (Model | null)[] = [];

  static load(
    path: string,
    callback: (list: ModelList) => void,
    errorCallback?: FailureCallback | null,
    options?: LoadOptions,
  ): void {
    loadRecord(path, ModelList._parse, callback, errorCallback, options);
  }

  static _parse(file: BinaryReader): ModelList {
    const list = new ModelList();
    list.meshes = readRecords(file, file.readUint16(), () => file.readStr());
    list.materials = readRecords(file, file.readUint16(), readMaterial);
    list.effects = readRecords(file, file.readUint16(), () => file.readStr());
    list.models = readRecords(file, file.readUint16(), readModel);
    if (list.models.length === 0) refuseDamage(file);
    return list;
  }
}

function readMaterial(file: BinaryReader): ModelMaterial {
  return {
    texturePath: file.readStr(),
    forSkinning: readFlag(file),
    alphaEnabled: readFlag(file),
    twoSided: readFlag(file),
    alphaTestEnabled: readFlag(file),
    alphaRef: file.readUint16(),
    depthTestEnabled: readFlag(file),
    depthWriteEnabled: readFlag(file),
    blendType: file.readUint16(),
    useSpecular: readFlag(file),
    alpha: file.readFloat(),
    glowType: file.readUint16(),
    glowColour: file.readColour(),
  };
}

function readModel(file: BinaryReader): Model | null {
  // Bounding cylinder.
  file.skip(12);
  const partCount = file.readUint16();
  if (partCount === 0) return null;
  const model: Model = {
    parts: readRecords(file, partCount, () => {
      const part: ModelPart = { meshIdx: file.readUint16(), materialIdx: file.readUint16() };
      readProperties(file, part, PART, 'part');
      return part;
    }),
    effects: readRecords(file, file.readUint16(), () => {
      const effect: ModelEffect = { effectIdx: file.readUint16(), type: file.readUint16() };
      readProperties(file, effect, PLACEMENT, 'effect');
      return effect;
    }),
  };
  // Nobody needs the bounding box, so a model that has lost it is still sound.
  file.skip(countPresent(file, BOUNDING_BOX_SIZE, 1));
  return model;
}

function readProperties<T extends object>(
  file: BinaryReader,
  record: T,
  readers: PropertyReaders<T>,
  kind: string,
): void {
  for (let type = file.readUint8(); type !== 0; type = file.readUint8()) {
    const size = file.readUint8();
    const read = readers[type];
    if (read) {
      read(record, file, size);
    } else {
      console.log(`Skipping unknown QSC model ${kind} property type ${type}`);
      file.skip(size);
    }
  }
  // Parts name each other by their places, so only the broken property is left out.
  for (const name in record) if (!hasSoundNumbers(file, record[name])) delete record[name];
}

function readFlag(file: BinaryReader): boolean {
  return file.readUint16() !== 0;
}

declare global {
  var ModelList: typeof import('./ModelList').ModelList;
}
globalThis.ModelList = ModelList;
