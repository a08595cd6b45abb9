/*
 * Builds the mesh that lays a shine over an item. The sphere around the item's geometry places the
 * bands, and the style's numbers are set as uniforms once. Only the clock is passed on as the
 * caller's own object, so advancing its value moves every overlay built with it. The overlay is
 * returned without being added to the scene.
 */
import * as THREE from 'three';
import { DRAW_ORDER } from '#src/constants/drawOrder';
import { createSkinnedMesh } from '#src/platform/scene/createSkinnedMesh';
import { SceneShaderMaterial } from '#src/platform/scene/SceneShaderMaterial';
import type { ShineStyle } from './refineShineStyle';
import { fragmentShader, vertexShader } from './shineProgram';

export type Overlay = THREE.Mesh<THREE.BufferGeometry, THREE.ShaderMaterial>;
export type Shining = THREE.Mesh<THREE.BufferGeometry, THREE.Material & { map?: THREE.Texture | null }>;

/** For a textured item that cuts nothing out itself. */
const USUAL_CUTOFF = 0.04;
const LEAST_RADIUS = 0.001;

export function _noRefineShineRaycast(): void {}

/**
 * Measures a geometry only once, in its own local space. The answer is the geometry's own sphere,
 * not a copy, so callers must copy the centre before changing it.
 */
export function sphereOf({ geometry }: Shining): THREE.Sphere {
  if (!geometry.boundingSphere) geometry.computeBoundingSphere();
  return geometry.boundingSphere!;
}

/** A second mesh over an item's own geometry, which only ever brightens it. Its owner frees its material. */
export function createOverlay(item: Shining, style: ShineStyle, phase: number, clock: THREE.IUniform<number>): Overlay {
  const { map = null, alphaTest, side } = item.material;
  const { center, radius } = sphereOf(item);
  // An item's own alphaTest wins as the cutoff. At 0, a textured item gets 0.04 and an untextured
  // one 0, which discards nothing.
  const material = new SceneShaderMaterial({
    vertexShader,
    fragmentShader,
    uniforms: {
      uTime: clock,
      uPhase: { value: phase },
      uBaseGlow: { value: style.baseGlow },
      uIntensity: { value: style.intensity },
      uSpeed: { value: style.speed },
      uWidth: { value: style.width },
      uRim: { value: style.rim },
      uSparkle: { value: style.sparkle },
      uSparkleDensity: { value: style.sparkleDensity },
      uSweepCount: { value: style.sweepCount },
      uPrism: { value: style.prism },
      uCrown: { value: style.crown },
      uHasMap: { value: map ? 1 : 0 },
      uAlphaCutoff: { value: alphaTest || (map ? USUAL_CUTOFF : 0) },
      uSurfaceMap: { value: map },
      uPrimary: { value: style.primary },
      uSecondary: { value: style.secondary },
      uBoundsCenter: { value: center.clone() },
      uBoundsRadius: { value: Math.max(radius, LEAST_RADIUS) },
    },
    // A screen: panels that lie over each other brighten less and less, instead of adding up to white.
    blending: THREE.CustomBlending,
    blendSrc: THREE.OneFactor,
    blendDst: THREE.OneMinusSrcColorFactor,
    transparent: true,
    depthWrite: false,
    polygonOffset: true,
    polygonOffsetFactor: -1,
    polygonOffsetUnits: -1,
    side,
  });
  const overlay =
    item instanceof THREE.SkinnedMesh
      ? createSkinnedMesh(item.geometry, material, item.skeleton)
      : new THREE.Mesh(item.geometry, material);
  // Over a see-through item the overlay keeps the default order.
  if (!item.material.transparent) {
    overlay.renderOrder = item instanceof THREE.SkinnedMesh ? DRAW_ORDER.SKINNED_SHINE : DRAW_ORDER.RIGID_SHINE;
  }
  // The local matrix stays the identity, so under the item the overlay takes exactly the item's
  // place. Nothing else would flag the first world matrix as due if the parent stands still.
  overlay.matrixAutoUpdate = false;
  overlay.matrixWorldNeedsUpdate = true;
  overlay.raycast = _noRefineShineRaycast;
  return overlay as Overlay;
}
