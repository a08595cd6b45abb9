/** Writes the record of one draw. What a program doesn't read keeps whatever an earlier pass left there. */
import * as THREE from 'three';
import { isSolid } from '#src/platform/scene/drawRules';
import { LitMaterial } from '#src/platform/scene/LitMaterial';
import type { DrawItem } from '../pass/DrawItem';
import { FLAG } from '../programs/prefixes';

/** Where the fields of `Dyn` begin, in floats. */
const AT = { NRM: 16, BIND: 28, BIND_INV: 44, P: 60 } as const;

/** Where a parameter vector begins. */
const p = (k: number) => AT.P + 4 * k;

// biome-ignore format: names read best in rows
const REFINE_NUMBERS = [
  'uTime', 'uPhase', 'uBaseGlow', 'uIntensity', 'uSpeed', 'uWidth', 'uRim', 'uSparkle',
  'uSparkleDensity', 'uSweepCount', 'uPrism', 'uCrown', 'uHasMap', 'uAlphaCutoff',
];
/**
 * The order is the layout: counted from `p[6].x`, `hit` is `p[7].x` and `pulse` is `p[7].z`.
 */
const EGG_NUMBERS = ['stage', 'oldStage', 'transition', 'clock', 'hit', 'restore', 'pulse'];

const WHITE = new THREE.Color(1, 1, 1);
const ZERO = new THREE.Vector2(0, 0);
const ONE = new THREE.Vector2(1, 1);

type Uniforms = THREE.ShaderMaterial['uniforms'];
type Triple = Pick<THREE.Color, 'r' | 'g' | 'b'> | THREE.Vector3Like;

/**
 * `at` is the record's first float. The matrices come first, then either a shader material's
 * uniforms or the fields of a stock material, and last what single stock programs add in vectors
 * that `packStock` leaves alone.
 */
export function packDyn({ object, material, program }: DrawItem, data: Float32Array, at: number): void {
  const { matrixWorld } = object;
  putMatrix(data, at, matrixWorld);
  // A program without `isLit` finds stale numbers in `nrm`, so one that reads it must be marked.
  if (program.isLit) putNormalMatrix(data, at + AT.NRM, matrixWorld);
  if (program.skinned) {
    putMatrix(data, at + AT.BIND, (object as THREE.SkinnedMesh).bindMatrix);
    putMatrix(data, at + AT.BIND_INV, (object as THREE.SkinnedMesh).bindMatrixInverse);
  }
  if (program.textures) packUniforms(program.name, (material as THREE.ShaderMaterial).uniforms, data, at);
  else packStock(material as THREE.MeshBasicMaterial, data, at);

  switch (program.name) {
    case 'lambert': {
      const { emissive, emissiveIntensity } = material as THREE.MeshLambertMaterial;
      data[at + p(1)] = emissive.r * emissiveIntensity;
      data[at + p(1) + 1] = emissive.g * emissiveIntensity;
      data[at + p(1) + 2] = emissive.b * emissiveIntensity;
      break;
    }
    case 'points':
      data[at + p(4)] = (material as THREE.PointsMaterial).size;
      data[at + p(4) + 1] = (material as THREE.PointsMaterial).sizeAttenuation ? 1 : 0;
      break;
    case 'sprite':
      data[at + p(4)] = (material as THREE.SpriteMaterial).rotation;
      data[at + p(4) + 1] = (material as THREE.SpriteMaterial).sizeAttenuation ? 1 : 0;
      putPair(data, at + p(4) + 2, (object as THREE.Sprite).center);
  }
}

function packStock(material: THREE.MeshBasicMaterial, data: Float32Array, at: number): void {
  const { map, side } = material;
  putTriple(data, at + p(0), material.color);
  data[at + p(0) + 3] = material.opacity;
  // The bits add up to a small whole number, which a float holds exactly: double-sided, solid and
  // giving way make 1 + 8 + 32 = 41. For `givesWay` the mere presence of the property counts, not
  // its value.
  data[at + p(2) + 3] =
    (side === THREE.DoubleSide ? FLAG.DOUBLE_SIDED : 0) |
    (side === THREE.BackSide ? FLAG.BACK_SIDE : 0) |
    (material.vertexColors ? FLAG.VERTEX_COLOURS : 0) |
    (isSolid(material) ? FLAG.SOLID : 0) |
    (material instanceof LitMaterial ? FLAG.PLAIN_UNTIL_LOADED : 0) |
    ('givesWay' in material ? FLAG.GIVES_WAY : 0);
  // Without a map, offset 0 and repeat 1 leave the coordinates as they are.
  putPair(data, at + p(3), map?.offset ?? ZERO);
  putPair(data, at + p(3) + 2, map?.repeat ?? ONE);
}

function packUniforms(name: DrawItem['program']['name'], uniforms: Uniforms, data: Float32Array, at: number): void {
  switch (name) {
    case 'particle':
      // Scale first and offset second, the reverse of what `packStock` does in `p[3]`.
      putPair(data, at + p(6), uniforms.uvScale?.value ?? ONE);
      putPair(data, at + p(6) + 2, uniforms.uvOffset?.value ?? ZERO);
      putTriple(data, at + p(7), uniforms.vColor?.value ?? WHITE);
      data[at + p(7) + 3] = uniforms.vAlpha ? uniforms.vAlpha.value : 1;
      break;
    case 'refine':
      // Fourteen numbers fill `p[6]` to `p[8]` and the first half of `p[9]`, which puts `uHasMap`
      // in `p[9].x` and `uAlphaCutoff` in `p[9].y`. The colours can therefore begin at `p[10]`.
      putNumbers(data, at + p(6), uniforms, REFINE_NUMBERS);
      putTriple(data, at + p(10), uniforms.uPrimary.value);
      putTriple(data, at + p(11), uniforms.uSecondary.value);
      putTriple(data, at + p(12), uniforms.uBoundsCenter.value);
      // The shader divides by the radius but lifts it to at least 0.001, so 0 is allowed here.
      data[at + p(12) + 3] = uniforms.uBoundsRadius?.value ?? 0;
      break;
    case 'eggTint':
    case 'eggColumn':
      putTriple(data, at + p(6), uniforms.tint.value);
      data[at + p(6) + 3] = uniforms.alpha?.value ?? 1;
      data[at + p(7)] = uniforms.clock?.value ?? 0;
      break;
    case 'eggModel':
      putNumbers(data, at + p(6), uniforms, EGG_NUMBERS);
  }
}

function putMatrix(data: Float32Array, at: number, { elements }: THREE.Matrix4): void {
  for (let i = 0; i < 16; i++) data[at + i] = elements[i];
}

/** The inverse transpose but for its size, which no program minds: each column is across the two others. */
function putNormalMatrix(data: Float32Array, at: number, { elements: e }: THREE.Matrix4): void {
  // A stretch of (2, 1, 1) gives the diagonal (1, 2, 2), twice the inverse transpose (0.5, 1, 1).
  // Source and target columns both lie four floats apart, so `c` serves for both; the fourth float
  // is padding and isn't written.
  for (let column = 0; column < 3; column++) {
    const a = 4 * ((column + 1) % 3);
    const b = 4 * ((column + 2) % 3);
    const c = 4 * column;
    const x = e[a + 1] * e[b + 2] - e[a + 2] * e[b + 1];
    const y = e[a + 2] * e[b] - e[a] * e[b + 2];
    const z = e[a] * e[b + 1] - e[a + 1] * e[b];
    // A mirroring matrix turns the cross products round, and the normals would point inwards. The
    // sign sets each column right again.
    const sign = x * e[c] + y * e[c + 1] + z * e[c + 2] < 0 ? -1 : 1;
    data[at + c] = sign * x;
    data[at + c + 1] = sign * y;
    data[at + c + 2] = sign * z;
  }
}

function putPair(data: Float32Array, at: number, pair: THREE.Vector2Like): void {
  data[at] = pair.x;
  data[at + 1] = pair.y;
}

function putTriple(data: Float32Array, at: number, triple: Triple): void {
  // Colours and vectors name their parts differently, and `r` tells them apart.
  if ('r' in triple) {
    data[at] = triple.r;
    data[at + 1] = triple.g;
    data[at + 2] = triple.b;
  } else {
    putPair(data, at, triple);
    data[at + 2] = triple.z;
  }
}

function putNumbers(data: Float32Array, at: number, uniforms: Uniforms, names: readonly string[]): void {
  // A uniform that is absent or has no value is written as 0, so nothing of an earlier draw shows
  // through.
  for (let i = 0; i < names.length; i++) data[at + i] = uniforms[names[i]]?.value ?? 0;
}
