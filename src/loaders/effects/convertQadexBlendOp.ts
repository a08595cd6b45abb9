/*
 * Turns the blend equation code of a data file into the constant a three.js material takes. An
 * unknown code costs a warning and gives plain addition, so callers get a usable equation for any
 * number.
 */
import * as THREE from 'three';

/** Blend equations as the data files number them. */
export const QQ_BLEND_OP = { ADD: 1, SUBTRACT: 2, REV_SUBTRACT: 3, MIN: 4, MAX: 5 } as const;

/** The scene library's blend equation for a code of the data files. */
export function convertQadexBlendOp(code: number): THREE.BlendingEquation {
  switch (code) {
    case QQ_BLEND_OP.ADD:
      return THREE.AddEquation;
    case QQ_BLEND_OP.SUBTRACT:
      return THREE.SubtractEquation;
    case QQ_BLEND_OP.REV_SUBTRACT:
      return THREE.ReverseSubtractEquation;
    // MIN and MAX ask the global renderer at each call, so it must exist by then; without support
    // both become addition, with no warning.
    case QQ_BLEND_OP.MIN:
      return renderer.supportsBlendMinMax() ? THREE.MinEquation : THREE.AddEquation;
    case QQ_BLEND_OP.MAX:
      return renderer.supportsBlendMinMax() ? THREE.MaxEquation : THREE.AddEquation;
    default:
      console.warn('Encountered unknown d3d blending op:', code);
      return THREE.AddEquation;
  }
}

declare global {
  var QQ_BLEND_OP: typeof import('./convertQadexBlendOp').QQ_BLEND_OP;
  var convertQadexBlendOp: typeof import('./convertQadexBlendOp').convertQadexBlendOp;
}
Object.assign(globalThis, { QQ_BLEND_OP, convertQadexBlendOp });
