/*
 * Turns the told state of an egg into motion and shader values. The setters merely record a mode,
 * a crack stage, an urgency or a flash; `update`, called once a frame, fades the flashes, writes
 * the uniforms, moves the pivot and throws the sparks. The shell's geometry comes from the shared
 * `EggAssets` through `#embody`, so until then the model works without a mesh. `dispose` ends it
 * for good, and later updates do nothing.
 */
import * as THREE from 'three';
import { SceneShaderMaterial } from '../../platform/scene/SceneShaderMaterial';
import { GLOWING } from '../stage/materials';
import { createStageRoot, triples } from '../stage/pieces';
import { EggAssets } from './egg/EggAssets';
import { SHELL_SHADER } from './egg/SHELL_SHADER';
import { GOLDEN_ANGLE, toCrackStage, toShare, toStep } from './measures';

const MODES = ['ground', 'carried', 'thief', 'hidden'] as const;
export type EggMode = (typeof MODES)[number];

/** Metres and seconds. */
const USUAL_HEIGHT = 0.75;
const HOVER = 0.14;
/**
 * How long the shell takes to blend from its old crack stage to the new one.
 */
const SPREAD_SECONDS = 0.4;
/** The jolt of a shell that changes. */
const CRACK_JOLT = 0.55;
/**
 * A full hit is gone after 1 / 3.8 = 0.26 s, a restore after 0.91 s.
 */
const FADE_PER_SECOND = { hit: 3.8, restore: 1.1 };
const SPARKS = { count: 20, seconds: 0.6, color: 0xffd47b, size: 0.025 };

/** The dragon egg: it hovers, wobbles, cracks and shines as it is told. No ray meets it. */
export class DragonEggModel {
  /** Its owner places this; the egg's own motions move the pivot. */
  readonly rootObj = createStageRoot('DragonEgg');
  readonly pivot = new THREE.Object3D();
  readonly height: number;
  readonly sparks = createSparks();
  readonly uniforms: Record<string, THREE.IUniform>;
  mesh: THREE.Mesh | null = null;
  mode: EggMode = 'ground';
  stage = 0;
  time = 0;
  urgency = 0;
  hit = 0;
  restore = 0;
  /**
   * Starts beyond the sparks' 0.6 s, so a new egg throws none.
   */
  sparkAge = 1;
  dead = false;
  readonly #assets = EggAssets.shared;
  readonly #material: THREE.Material;

  constructor({ height = 0 }: { height?: number } = {}) {
    // Zero, a negative height and NaN fall back to the usual one.
    this.height = height > 0 ? height : USUAL_HEIGHT;
    // Scales the mesh below the pivot, but not the pivot's own offsets, which stay in metres. The
    // sparks hang on the root and so neither scale nor shake.
    this.pivot.scale.setScalar(this.height);
    this.rootObj.add(this.pivot, this.sparks);
    const values = { ...this.#assets.textures, stage: 0, oldStage: 0, transition: 1, hit: 0, restore: 0, pulse: 0 };
    this.uniforms = Object.fromEntries(Object.entries(values).map(([name, value]) => [name, { value }]));
    this.#material = new SceneShaderMaterial({ ...SHELL_SHADER, uniforms: this.uniforms });
    // Last, because `#embody` needs the material, should the geometry be handed over at once.
    this.#assets.join(this.#embody);
  }

  /** From 0, whole, to 3, about to break. */
  setCracks(wanted: number): void {
    const stage = toCrackStage(wanted);
    // Lets a caller repeat the stage each frame without restarting the blend.
    if (stage === this.stage) return;
    // Has to be read before the next line overwrites `this.stage`.
    this.uniforms.oldStage.value = this.stage;
    this.uniforms.stage.value = this.stage = stage;
    this.uniforms.transition.value = 0;
    // A stronger hit that is still fading is not cut down to the jolt.
    this.hit = Math.max(this.hit, CRACK_JOLT);
  }

  flashHit(): void {
    this.hit = 1;
    this.sparkAge = 0;
  }

  flashRestore(): void {
    this.restore = 1;
    this.sparkAge = 0;
  }

  setMode(mode: EggMode): void {
    // The type does not bind callers through the global, so an unknown mode is ignored and the old
    // one stays.
    if (!MODES.includes(mode)) return;
    this.mode = mode;
    this.rootObj.visible = mode !== 'hidden';
  }

  /** From 0 to 1: the glow beats faster. */
  setUrgency(urgency: number): void {
    this.urgency = toShare(urgency);
  }

  update(delta?: number): void {
    if (this.dead) return;
    const step = toStep(delta);
    this.time += step;
    this.hit = Math.max(0, this.hit - FADE_PER_SECOND.hit * step);
    this.restore = Math.max(0, this.restore - FADE_PER_SECOND.restore * step);
    const { uniforms, time, hit } = this;
    const isLying = this.mode === 'ground';
    uniforms.hit.value = hit;
    uniforms.restore.value = this.restore;
    // Swings between 0 and 2 on the ground, and 0 and 0.6 otherwise. Urgency takes the beat from
    // 2.5 to 11.5 radians a second, or from 0.4 to 1.8 beats.
    uniforms.pulse.value = (isLying ? 1 : 0.3) * (1 + Math.sin(time * (2.5 + 9 * this.urgency)));
    uniforms.transition.value = Math.min(1, uniforms.transition.value + step / SPREAD_SECONDS);

    const hover = isLying ? HOVER + 0.035 * Math.sin(2 * time) : 0;
    // A thief's egg rocks steadily; elsewhere the wobble is scaled by `hit` and dies away with it.
    const wobble = this.mode === 'thief' ? 0.04 * Math.sin(8 * time) : 0.055 * hit * Math.sin(53 * time);
    this.pivot.position.set(Math.sin(75 * time) * hit * 0.025, Math.cos(61 * time) * hit * 0.015, hover);
    this.pivot.rotation.set(wobble, 0, isLying ? 0.18 * time : 0);

    this.sparkAge += step;
    this.sparks.visible = this.sparkAge < SPARKS.seconds;
    if (this.sparks.visible) this.#throwSparks();
  }

  dispose(): void {
    if (this.dead) return;
    this.dead = true;
    this.rootObj.removeFromParent().clear();
    // Only what this egg made itself. The shell's geometry belongs to the shared assets, which are
    // merely left.
    for (const owned of [this.#material, this.sparks.material, this.sparks.geometry]) owned.dispose();
    this.#assets.leave(this.#embody);
  }

  /**
   * An arrow function in a field keeps `this` and is one and the same function for `join` and
   * `leave`.
   */
  readonly #embody = (geometry: THREE.BufferGeometry): void => {
    this.mesh = Object.assign(new THREE.Mesh(geometry, this.#material), { raycast() {} });
    this.pivot.add(this.mesh);
  };

  /**
   * Places follow from the age alone, so nothing adds up between frames. Spark 0 of a 0.75 m egg
   * is 0.15 m out after 0.3 s, and 0.375 + 0.21 - 0.18 = 0.405 m up.
   */
  #throwSparks(): void {
    const age = this.sparkAge;
    const { position } = this.sparks.geometry.attributes;
    for (let i = 0; i < SPARKS.count; i++) {
      const out = age * (0.5 + 0.15 * (i % 4));
      const up = 0.5 * this.height + age * (0.7 + 0.12 * (i % 5)) - 2 * age * age;
      position.setXYZ(i, Math.cos(GOLDEN_ANGLE * i) * out, Math.sin(GOLDEN_ANGLE * i) * out, up);
    }
    position.needsUpdate = true;
    this.sparks.material.opacity = 1 - age / SPARKS.seconds;
  }
}

function createSparks() {
  const { count, color, size } = SPARKS;
  const geometry = new THREE.BufferGeometry().setAttribute('position', triples(count));
  const sparks = new THREE.Points(geometry, new THREE.PointsMaterial({ color, size, ...GLOWING }));
  // Culling is off because the places are rewritten while the bounds are not.
  return Object.assign(sparks, { visible: false, frustumCulled: false, raycast() {} });
}

declare global {
  var DragonEggModel: typeof import('./DragonEggModel').DragonEggModel;
}
globalThis.DragonEggModel = DragonEggModel;
