/*
 * Turns the blend factor code of a data file into the constant a three.js material takes, by way
 * of a lookup table. A code without an entry is reported on the console and answered with
 * OneFactor, so the caller needs no check of its own.
 */
import * as THREE from 'three';

/** Blend factors as the data files number them. */
export const QQ_BLEND = {
  ZERO: 1,
  ONE: 2,
  SRC_COLOR: 3,
  INV_SRC_COLOR: 4,
  SRC_ALPHA: 5,
  INV_SRC_ALPHA: 6,
  DEST_ALPHA: 7,
  INV_DEST_ALPHA: 8,
  DEST_COLOR: 9,
  INV_DEST_COLOR: 10,
  SRC_ALPHA_SAT: 11,
  BOTH_SRC_ALPHA: 12,
  BOTH_INV_SRC_ALPHA: 13,
  BLEND_FACTOR: 14,
  INV_BLEND_FACTOR: 15,
} as const;

declare global {
  var QQ_BLEND: typeof import('./convertQadexBlendType').QQ_BLEND;
  var convertQadexBlendType: typeof import('./convertQadexBlendType').convertQadexBlendType;
}
globalThis.QQ_BLEND = QQ_BLEND;

/**
 * Codes 12 to 15 have names in QQ_BLEND but no entry here, so they end like unknown ones: 14 finds
 * undefined, warns and gives OneFactor.
 */
const FACTORS: Readonly<Record<number, THREE.BlendingSrcFactor>> = {
  [QQ_BLEND.ZERO]: THREE.ZeroFactor,
  [QQ_BLEND.ONE]: THREE.OneFactor,
  [QQ_BLEND.SRC_COLOR]: THREE.SrcColorFactor,
  [QQ_BLEND.INV_SRC_COLOR]: THREE.OneMinusSrcColorFactor,
  [QQ_BLEND.SRC_ALPHA]: THREE.SrcAlphaFactor,
  [QQ_BLEND.INV_SRC_ALPHA]: THREE.OneMinusSrcAlphaFactor,
  [QQ_BLEND.DEST_ALPHA]: THREE.DstAlphaFactor,
  [QQ_BLEND.INV_DEST_ALPHA]: THREE.OneMinusDstAlphaFactor,
  [QQ_BLEND.DEST_COLOR]: THREE.DstColorFactor,
  [QQ_BLEND.INV_DEST_COLOR]: THREE.OneMinusDstColorFactor,
  [QQ_BLEND.SRC_ALPHA_SAT]: THREE.SrcAlphaSaturateFactor,
};

/** The scene library's blend factor for a code of the data files. */
export function convertQadexBlendType(code: number): THREE.BlendingSrcFactor {
  const factor = FACTORS[code];
  if (factor !== undefined) return factor;
  console.warn('Encountered unknown d3d blending type:', code);
  return THREE.OneFactor;
}
globalThis.convertQadexBlendType = convertQadexBlendType;
