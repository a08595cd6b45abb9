/*
 * Turns a model list held in memory into one run of bytes: mesh paths, materials, effect paths,
 * then models, each section led by a u16 count. The helpers append to one shared writer, so the
 * order of the calls is the layout of the file. Materials have a fixed sequence of fields, while
 * the parts and effects of a model carry tagged optional properties. Parts and effects point to
 * meshes, materials and effects by index, so the order of those arrays must be kept.
 */
import * as THREE from 'three';
import {
  type ModelEffect,
  type ModelList,
  type ModelMaterial,
  type ModelPart,
  PROPERTY_TYPE,
} from '#src/loaders/models/ModelList';
import { ByteWriter } from '../ByteWriter';

/** Solid and opaque, seen from in front. */
export const PLAIN_MATERIAL: ModelMaterial = {
  texturePath: '',
  forSkinning: false,
  alphaEnabled: false,
  twoSided: false,
  alphaTestEnabled: false,
  alphaRef: 128,
  depthTestEnabled: true,
  depthWriteEnabled: true,
  blendType: 0,
  useSpecular: false,
  alpha: 1,
  glowType: 0,
  glowColour: new THREE.Color(0, 0, 0),
};

/** Encodes a model list (QSC). */
export function encodeModelList(list: Pick<ModelList, keyof ModelList>): Uint8Array<ArrayBuffer> {
  const out = new ByteWriter();
  out.u16(list.meshes.length);
  for (const path of list.meshes) out.str(path);
  out.u16(list.materials.length);
  for (const material of list.materials) writeMaterial(out, material);
  out.u16(list.effects.length);
  for (const path of list.effects) out.str(path);
  out.u16(list.models.length);
  for (const model of list.models) {
    // Nobody reads the bounds.
    out.zeros(12).u16(model?.parts.length ?? 0);
    // A null model still takes its place, as twelve zero bytes and a part count of 0, so the
    // models after it keep their indices.
    if (!model) continue;
    for (const part of model.parts) {
      out.u16(part.meshIdx, part.materialIdx);
      writeProperties(out, part);
    }
    out.u16(model.effects.length);
    for (const effect of model.effects) {
      out.u16(effect.effectIdx, effect.type);
      writeProperties(out, effect);
    }
    out.zeros(24);
  }
  return out.toBytes();
}

function writeMaterial(out: ByteWriter, material: ModelMaterial): void {
  const flag = (set: boolean) => (set ? 1 : 0);
  const { r, g, b } = material.glowColour;
  out
    .str(material.texturePath)
    .u16(flag(material.forSkinning), flag(material.alphaEnabled), flag(material.twoSided))
    .u16(flag(material.alphaTestEnabled), material.alphaRef)
    .u16(flag(material.depthTestEnabled), flag(material.depthWriteEnabled))
    .u16(material.blendType, flag(material.useSpecular))
    .f32(material.alpha)
    .u16(material.glowType)
    .f32(r, g, b);
}

/**
 * Each property is a type byte, a size byte and the value, and a property that is undefined leaves
 * no trace. A part and an effect share this code because each field is optional here.
 */
function writeProperties(out: ByteWriter, record: Partial<ModelPart & ModelEffect>): void {
  const { position, scale } = record;
  const rotation = (type: number, value: THREE.Quaternion | undefined) => {
    // The size 16 is four floats, with w first.
    if (value) out.u8(type).u8(16).f32(value.w, value.x, value.y, value.z);
  };
  const number = (type: number, value: number | boolean | undefined) => {
    // The test is for undefined and not for falsiness, so an index of 0 or a setting of false is
    // still written, as 0.
    if (value !== undefined) out.u8(type).u8(2).u16(Number(value));
  };
  if (position) out.u8(PROPERTY_TYPE.POSITION).u8(12).position(position);
  rotation(PROPERTY_TYPE.ROTATION, record.rotation);
  if (scale) out.u8(PROPERTY_TYPE.SCALE).u8(12).f32(scale.x, scale.y, scale.z);
  rotation(PROPERTY_TYPE.AXIS_ROTATION, record.axisRotation);
  number(PROPERTY_TYPE.BONE_INDEX, record.boneIndex);
  number(PROPERTY_TYPE.DUMMY_INDEX, record.dummyIndex);
  number(PROPERTY_TYPE.PARENT, record.parent);
  number(PROPERTY_TYPE.COLLISION, record.collisionMode);
  if (record.animPath !== undefined) out.u8(PROPERTY_TYPE.CONSTANT_ANIMATION).u8Str(record.animPath);
  number(PROPERTY_TYPE.VISIBLE_RANGE_SET, record.visibleRangeSet);
  number(PROPERTY_TYPE.USE_LIGHTMAP, record.useLightmap);
  // A type of 0 closes the list, which has no count in front; without it the next record would be
  // taken for more properties.
  out.u8(0);
}
