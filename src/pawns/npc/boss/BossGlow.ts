import * as THREE from 'three';
import { createSkinnedMesh } from '#src/platform/scene/createSkinnedMesh';
import { _bossGlowHullGeometry, _bossGlowPushDirs } from './glowHull';

/** From the body outwards; the push is a share of the model's radius. */
const BOSS_GLOW_LAYERS = [
  { push: 0.018, opacity: 0.5, colour: new THREE.Color(0xdcc2ff) },
  { push: 0.04, opacity: 0.24, colour: new THREE.Color(0xa064ff) },
  { push: 0.07, opacity: 0.11, colour: new THREE.Color(0x6a2cff) },
] as const;

/** Of a part's own radius: a horn doesn't drown in its halo. */
const BOSS_GLOW_PART_PUSH_MAX = 0.5;
const BOSS_GLOW_PULSE_AMP = 0.25;
/** Radians a second. */
const BOSS_GLOW_PULSE_SPEED = 1.8;
const BOSS_RAGE_GLOW_PULSE_SPEED = 9;
const BOSS_RAGE_GLOW_GOLD = new THREE.Color(0xffc23a);
const BOSS_RAGE_GLOW_HOT = new THREE.Color(0xff4a12);
const BOSS_RAGE_GLOW_GAIN_BASE = 1.4;
const BOSS_RAGE_GLOW_GAIN_AMP = 0.35;
/** How much quicker than the pulse the heat flickers, and how hot it gets. */
const FLICKER = { speed: 1.7, heat: 0.6 };

const rageColour = new THREE.Color();

interface Shell {
  mesh: THREE.SkinnedMesh;
  material: THREE.MeshBasicMaterial;
  layer: (typeof BOSS_GLOW_LAYERS)[number];
}

/** The halo around a boss: larger copies of its body, of which only the far side is drawn. */
export class BossGlow {
  readonly #shells: Shell[] = [];
  #phase = 0;

  /** Surrounds the skinned parts that hang on the root, in place of any earlier shells. */
  build(root: THREE.Object3D, skeleton: THREE.Skeleton): void {
    this.clear();
    const parts = root.children.filter((node): node is THREE.SkinnedMesh => {
      return node instanceof THREE.SkinnedMesh && node.visible;
    });
    // One thickness for all, so that an arm has as wide a rim as the trunk.
    const modelRadius = Math.max(0, ...parts.map(({ geometry }) => geometry.boundingSphere?.radius ?? 0));
    for (const { geometry, scale } of parts) {
      if (!geometry.hasAttribute('position') || !geometry.hasAttribute('normal')) continue;
      const directions = _bossGlowPushDirs(geometry);
      const widest = (geometry.boundingSphere?.radius ?? modelRadius) * BOSS_GLOW_PART_PUSH_MAX;
      for (const layer of BOSS_GLOW_LAYERS) {
        const hull = _bossGlowHullGeometry(geometry, directions, Math.min(modelRadius * layer.push, widest));
        const material = new THREE.MeshBasicMaterial({
          color: layer.colour,
          opacity: layer.opacity,
          transparent: true,
          blending: THREE.AdditiveBlending,
          side: THREE.BackSide,
          depthWrite: false,
        });
        const mesh = createSkinnedMesh(hull, material, skeleton);
        mesh.scale.copy(scale);
        mesh.raycast = () => {};
        root.add(mesh);
        this.#shells.push({ mesh, material, layer });
      }
    }
  }

  /** `delta` is the frame's time in seconds. */
  update(delta: number, isRaging: boolean): void {
    this.#phase += delta * (isRaging ? BOSS_RAGE_GLOW_PULSE_SPEED : BOSS_GLOW_PULSE_SPEED);
    const pulse = Math.sin(this.#phase);
    const gain = isRaging
      ? BOSS_RAGE_GLOW_GAIN_BASE + BOSS_RAGE_GLOW_GAIN_AMP * pulse
      : 1 - BOSS_GLOW_PULSE_AMP * (0.5 + 0.5 * pulse);
    const flicker = 0.5 + 0.5 * Math.sin(FLICKER.speed * this.#phase);
    rageColour.lerpColors(BOSS_RAGE_GLOW_GOLD, BOSS_RAGE_GLOW_HOT, flicker * FLICKER.heat);
    for (const { material, layer } of this.#shells) {
      material.opacity = Math.min(1, layer.opacity * gain);
      material.color.copy(isRaging ? rageColour : layer.colour);
    }
  }

  clear(): void {
    for (const { mesh, material } of this.#shells.splice(0)) {
      mesh.removeFromParent();
      mesh.geometry.dispose();
      material.dispose();
    }
  }
}
