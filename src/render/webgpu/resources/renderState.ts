/** A material's blending, depth and faces, in WebGPU's words. */
import * as THREE from 'three';
import { isSolid } from '#src/platform/scene/drawRules';
import { DEPTH_FORMAT } from '../Gpu';

/**
 * OneFactor isn't listed: `custom` falls back to 'one'.
 */
const FACTORS: Readonly<Record<number, GPUBlendFactor | undefined>> = {
  [THREE.ZeroFactor]: 'zero',
  [THREE.SrcColorFactor]: 'src',
  [THREE.OneMinusSrcColorFactor]: 'one-minus-src',
  [THREE.SrcAlphaFactor]: 'src-alpha',
  [THREE.OneMinusSrcAlphaFactor]: 'one-minus-src-alpha',
  [THREE.DstAlphaFactor]: 'dst-alpha',
  [THREE.OneMinusDstAlphaFactor]: 'one-minus-dst-alpha',
  [THREE.DstColorFactor]: 'dst',
  [THREE.OneMinusDstColorFactor]: 'one-minus-dst',
  [THREE.SrcAlphaSaturateFactor]: 'src-alpha-saturated',
};

/**
 * AddEquation isn't listed: `custom` falls back to 'add'.
 */
const EQUATIONS: Readonly<Record<number, GPUBlendOperation | undefined>> = {
  [THREE.SubtractEquation]: 'subtract',
  [THREE.ReverseSubtractEquation]: 'reverse-subtract',
  [THREE.MinEquation]: 'min',
  [THREE.MaxEquation]: 'max',
};

const COMPARISONS: Readonly<Record<THREE.DepthModes, GPUCompareFunction>> = {
  [THREE.NeverDepth]: 'never',
  [THREE.AlwaysDepth]: 'always',
  [THREE.LessDepth]: 'less',
  [THREE.LessEqualDepth]: 'less-equal',
  [THREE.EqualDepth]: 'equal',
  [THREE.GreaterEqualDepth]: 'greater-equal',
  [THREE.GreaterDepth]: 'greater',
  [THREE.NotEqualDepth]: 'not-equal',
};

/**
 * The library names the side that is shown, WebGPU the one that is dropped, so the two are
 * opposites.
 */
export const CULL_MODES: Readonly<Record<THREE.Side, GPUCullMode>> = {
  [THREE.FrontSide]: 'back',
  [THREE.BackSide]: 'front',
  [THREE.DoubleSide]: 'none',
};

/**
 * With no operation given, WebGPU adds the two products.
 */
const add = (srcFactor: GPUBlendFactor, dstFactor: GPUBlendFactor) => ({ srcFactor, dstFactor });

/**
 * Undefined means that the source replaces what is in the target. A material that passes isSolid
 * gets this whatever its blending mode says.
 */
export function blendState(material: THREE.Material): GPUBlendState | undefined {
  if (isSolid(material)) return undefined;
  switch (material.blending) {
    case THREE.NoBlending:
      return undefined;
    case THREE.AdditiveBlending:
      return { color: add('src-alpha', 'one'), alpha: add('one', 'one') };
    case THREE.SubtractiveBlending:
      // A source of 0.25 leaves 0.75 of the target's colour. The target's alpha is kept.
      return { color: add('zero', 'one-minus-src'), alpha: add('zero', 'one') };
    case THREE.MultiplyBlending:
      // With a source alpha of 1 this is plain multiplication: 0.5 over 0.8 gives 0.4. The
      // target's alpha is kept.
      return { color: add('dst', 'one-minus-src-alpha'), alpha: add('zero', 'one') };
    case THREE.CustomBlending: {
      // The alpha settings may be null, and then those for colour serve for both.
      const { blendSrc, blendDst, blendEquation, blendSrcAlpha, blendDstAlpha, blendEquationAlpha } = material;
      return {
        color: custom(blendSrc, blendDst, blendEquation),
        alpha: custom(blendSrcAlpha ?? blendSrc, blendDstAlpha ?? blendDst, blendEquationAlpha ?? blendEquation),
      };
    }
    default:
      // Colour is weighted by its alpha here, while alpha itself isn't: 0.5 over 0.5 gives 0.5 +
      // 0.5 × 0.5 = 0.75.
      return { color: add('src-alpha', 'one-minus-src-alpha'), alpha: add('one', 'one-minus-src-alpha') };
  }
}

function custom(source: number, destination: number, equation: number): GPUBlendComponent {
  const operation = EQUATIONS[equation] ?? 'add';
  // WebGL ignores the factors of these two; WebGPU insists on ones.
  if (operation === 'min' || operation === 'max') return { ...add('one', 'one'), operation };
  return { ...add(FACTORS[source] ?? 'one', FACTORS[destination] ?? 'one'), operation };
}

/**
 * Without the depth test nothing is written either, as in WebGL, where switching the test off also
 * stops the writes. WebGPU takes a whole number as the constant bias, so units of 1.5 become 2;
 * the slope factor may stay a fraction.
 */
export function depthState(material: THREE.Material, hasFaces: boolean): GPUDepthStencilState {
  const isBiased = hasFaces && material.polygonOffset;
  return {
    format: DEPTH_FORMAT,
    depthWriteEnabled: material.depthTest && material.depthWrite,
    depthCompare: material.depthTest ? COMPARISONS[material.depthFunc] : 'always',
    depthBias: isBiased ? Math.round(material.polygonOffsetUnits) : 0,
    depthBiasSlopeScale: isBiased ? material.polygonOffsetFactor : 0,
  };
}

/** The switches and modes that a pipeline depends on, as one number: each draw asks whether they have changed. */
export function stateCode(material: THREE.Material): number {
  // Depth modes run from 0 to 7 and fit in three bits; five switches follow, one bit each. Normal
  // blending (1) with LessEqualDepth (3) makes 11; with depth test, depth write and colour write
  // on and the other two off, the result is 366. A new field needs enough bits for its largest
  // value, or it would spill into its neighbour.
  const { blending } = material;
  let code: number = blending;
  code = (code << 3) | material.depthFunc;
  code = (code << 1) | (material.transparent ? 1 : 0);
  code = (code << 1) | (material.depthTest ? 1 : 0);
  code = (code << 1) | (material.depthWrite ? 1 : 0);
  code = (code << 1) | (material.colorWrite ? 1 : 0);
  code = (code << 1) | (material.polygonOffset ? 1 : 0);
  if (blending !== THREE.CustomBlending) return code;
  // The library's factors start at 200 and its equations at 100. Taking off the first one leaves
  // small numbers: SrcAlphaFactor, 204, becomes 4 and fits in four bits.
  code = (code << 4) | (material.blendSrc - THREE.ZeroFactor);
  code = (code << 4) | (material.blendDst - THREE.ZeroFactor);
  return (code << 3) | (material.blendEquation - THREE.AddEquation);
}
