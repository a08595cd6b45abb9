import * as THREE from 'three';
import { convertQadexBlendOp } from './convertQadexBlendOp';
import { convertQadexBlendType } from './convertQadexBlendType';

/** Codes of `QQ_BLEND` and `QQ_BLEND_OP`. */
export type BlendCodes = Record<'blendSrc' | 'blendDst' | 'blendOp', number>;

/** Lets a material mix with the picture as a data file wants it. */
export function applyBlending(material: THREE.Material, { blendSrc, blendDst, blendOp }: BlendCodes): void {
  material.blending = THREE.CustomBlending;
  material.blendSrc = convertQadexBlendType(blendSrc);
  // Only a source can be saturated, and no file asks it of a destination.
  material.blendDst = convertQadexBlendType(blendDst) as THREE.BlendingDstFactor;
  material.blendEquation = convertQadexBlendOp(blendOp);
  // The picture keeps its opacity, or the page behind the canvas would show through smoke.
  material.blendSrcAlpha = THREE.ZeroFactor;
  material.blendDstAlpha = THREE.OneFactor;
  material.blendEquationAlpha = THREE.AddEquation;
}
