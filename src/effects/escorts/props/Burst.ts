/*
 * Plays short effects that need no care after their start. `burst` picks a style by name, hangs
 * the effect under a parent and enters it in `liveBursts`; `updateBursts` then moves each entry on
 * and drops those that are dead. A burst works out its whole look from `t`, the share of its life
 * that has passed, and disposes itself when that reaches 1. `clearBursts` ends all of them early.
 */
import * as THREE from 'three';
import { GOLDEN_ANGLE, toStep } from '../measures';
import type { ColumnMaterial } from './materials';
import { type Dots, merged, type Piece, Prop, times, turned } from './Prop';
import { EARTH, FIRE, GOLD, ICE, themeOf } from './THEMES';

interface Style {
  colour: number;
  /** Seconds. */
  life: number;
  /**
   * The wave grows from 0.2 to 1.2 times this.
   */
  radius: number;
  height: number;
  count: number;
  /** The dots swirl upwards, instead of being thrown. */
  spiral?: boolean;
  column?: boolean;
  glyphs?: boolean;
  shards?: boolean;
  /**
   * Thickness of a wave of radius 1; it widens along the ground as the wave is scaled up.
   */
  tube?: number;
  dotSize?: number;
  /** The dots are smoke of this colour, not light. */
  smoke?: number;
}

const style = (
  colour: number,
  life: number,
  radius: number,
  height: number,
  count: number,
  more = {} as Partial<Style>,
) => ({ colour, life, radius, height, count, ...more }) as Style;
const SWIRL = { spiral: true };
const PILLAR = { column: true };
const SWIRLING_PILLAR = { ...SWIRL, ...PILLAR };
const THIEF_SMOKE = { dotSize: 0.65, smoke: 0x342c43 };

/**
 * The colours are also keys into a theme's `remap`. In the hell theme `GOLD` turns into 0xff5a1f,
 * while a colour without an entry, such as 0x695276, stays as it is.
 */
export const styles: Readonly<Record<string, Style>> = {
  spawn: style(GOLD, 1.8, 1.3, 2, 32, SWIRLING_PILLAR),
  pickup: style(GOLD, 0.9, 0.7, 1.8, 24, SWIRL),
  drop: style(EARTH, 1.1, 1.7, 0.6, 28, { dotSize: 0.3, smoke: 0xb1957b }),
  crack: style(FIRE, 0.65, 0.8, 0.8, 22, { shards: true }),
  restore: style(GOLD, 1.4, 0.7, 1.6, 32, SWIRLING_PILLAR),
  thiefGrab: style(0x695276, 1.1, 1, 1.4, 24, THIEF_SMOKE),
  thiefDeath: style(GOLD, 1.4, 1.5, 2, 32, { ...PILLAR, dotSize: 0.65 }),
  thiefEscape: style(0x695276, 1.5, 1.5, 2, 28, THIEF_SMOKE),
  wardEarned: style(GOLD, 2, 1.4, 3.5, 36, { ...SWIRLING_PILLAR, glyphs: true }),
  switchOn: style(ICE, 1.2, 1, 2, 24, SWIRLING_PILLAR),
  lureCollect: style(GOLD, 0.8, 0.7, 1.3, 20, SWIRL),
  bridgeBuilt: style(GOLD, 2, 3, 2.5, 40, PILLAR),
  guardianDistracted: style(0x78d9c0, 1.5, 2, 2, 28, SWIRL),
  guardianDown: style(FIRE, 2.4, 3.5, 3, 48, PILLAR),
  delivered: style(GOLD, 3.5, 4, 5, 80, { ...PILLAR, glyphs: true, shards: true, tube: 0.06 }),
  eggReturn: style(GOLD, 1.8, 1.5, 2.5, 32, SWIRLING_PILLAR),
};

const CHIPS = 8;
const CHIP_COLOUR = 0xffb652;

/** A wave along the ground and a spray of dots, which ends by itself. */
export class Burst extends Prop {
  readonly style: Style;
  readonly wave: Piece;
  readonly spray: Dots;
  readonly #glyphs?: Piece;
  readonly #column?: ColumnMaterial;
  readonly #shards?: { flying: THREE.BufferAttribute; atRest: THREE.BufferAttribute };

  /**
   * An unknown name gets the look of `spawn`. The closing `update(0)` sets everything to its
   * start, or the wave would first show at its built size of 1.
   */
  constructor(name: string, theme?: string) {
    super();
    this.style = Object.hasOwn(styles, name) ? styles[name] : styles.spawn;
    const { radius, height, count, tube, smoke, dotSize = 0.16 } = this.style;
    const colour = themeOf(theme).remap[this.style.colour] ?? this.style.colour;
    this.wave = this.ring(1, colour, tube);
    // Additive light can only brighten what is behind it, so dark smoke needs normal blending.
    const blending = smoke ? THREE.NormalBlending : THREE.AdditiveBlending;
    this.spray = this.dots(count, { color: smoke ?? colour, size: dotSize, blending });
    // The dots move every frame, but the library keeps the bounds that it first worked out, and
    // would hide the spray by them.
    this.spray.frustumCulled = false;
    if (this.style.glyphs) this.#glyphs = this.runes(0.7 * radius, colour, 20);
    if (this.style.column) this.#column = this.column(0.35 * radius, height, colour).material;
    if (this.style.shards) {
      const chips = merged(
        times(CHIPS, (i) => turned(new THREE.TetrahedronGeometry(0.055).scale(0.5, 1, 1.8), i, 2 * i, 3 * i)),
      );
      const flying = chips.attributes.position as THREE.BufferAttribute;
      this.mesh(chips, this.material(CHIP_COLOUR)).frustumCulled = false;
      // The untouched copy is what each frame starts from; shrinking the moved points again would
      // add up.
      this.#shards = { flying, atRest: flying.clone() };
    }
    this.update(0);
  }

  /**
   * Replaces the base update without calling it, so the column's clock is set here, at three times
   * the speed.
   */
  override update(delta?: number): void {
    if (this.dead) return;
    this.time += toStep(delta);
    const t = this.time / this.style.life;
    if (t >= 1) {
      this.dispose();
      return;
    }
    const fade = (1 - t) ** 1.5;
    const reach = this.style.radius * (0.2 + t);
    this.wave.scale.set(reach, reach, 1);
    this.wave.material.opacity = this.spray.material.opacity = fade;
    this.#throwDots(t);
    this.#throwShards(t);
    if (this.#glyphs) {
      this.#glyphs.material.opacity = fade;
      this.#glyphs.rotation.z = 0.3 * t;
    }
    if (this.#column) {
      this.#column.uniforms.alpha.value = 0.65 * fade;
      this.#column.uniforms.clock.value = 3 * this.time;
    }
  }

  /**
   * Multiplying by 17 modulo 31 scatters the distances: dots 0, 1 and 2 get 0, 17 and 3, hence
   * 0.25, 0.66 and 0.32 of the reach.
   */
  #throwDots(t: number): void {
    const { radius, height, count, spiral } = this.style;
    const { position } = this.spray.geometry.attributes;
    for (let i = 0; i < count; i++) {
      const angle = GOLDEN_ANGLE * i + (spiral ? 9 * t : 0);
      const out = radius * (spiral ? 0.5 : Math.sqrt(t)) * (0.25 + (0.75 * ((17 * i) % 31)) / 31);
      // Swirling dots start again at the bottom when they pass the top. Thrown ones follow an arc:
      // the lowest peak at a quarter of `height` halfway through and come down at the end, and
      // none sinks below 0.03.
      const up = spiral
        ? ((t + (0.6 * i) / count) % 1) * height
        : Math.max(0.03, height * (t * (1 + 0.2 * (i % 5)) - t * t));
      position.setXYZ(i, Math.cos(angle) * out, Math.sin(angle) * out, up);
    }
    position.needsUpdate = true;
  }

  /**
   * Each chip shrinks to a point while it flies out. At `t` 0.75 it is highest, which for
   * `delivered` with its height of 5 is about 3 metres up.
   */
  #throwShards(t: number): void {
    if (!this.#shards) return;
    const { flying, atRest } = this.#shards;
    const up = 0.2 + this.style.height * (1.5 * t - t * t);
    for (let i = 0; i < flying.count; i++) {
      // The merged chips have equal numbers of points in a row, so the index tells the chip: of 96
      // points, number 30 belongs to chip 2.
      const chip = Math.floor((i * CHIPS) / flying.count);
      const out = t * this.style.radius * (0.7 + 0.06 * chip);
      const x = atRest.getX(i) * (1 - t) + Math.cos(GOLDEN_ANGLE * chip) * out;
      const y = atRest.getY(i) * (1 - t) + Math.sin(GOLDEN_ANGLE * chip) * out;
      flying.setXYZ(i, x, y, atRest.getZ(i) * (1 - t) + up);
    }
    flying.needsUpdate = true;
  }
}

/** Everybody's, the oldest first. */
export const liveBursts: Burst[] = [];

/**
 * The place is in the parent's coordinates. The list takes care of the burst from here on, so the
 * caller may ignore the result.
 */
export function burst(parent: THREE.Object3D, name: string, x = 0, y = 0, z = 0, theme?: string): Burst {
  const started = new Burst(name, theme);
  started.rootObj.position.set(x, y, z);
  parent.add(started.rootObj);
  liveBursts.push(started);
  return started;
}

export function updateBursts(delta?: number): void {
  // Backwards, so that removing an entry shifts only those already updated. A burst that was
  // disposed elsewhere is dropped here too.
  for (let i = liveBursts.length - 1; i >= 0; i--) {
    liveBursts[i].update(delta);
    if (liveBursts[i].dead) liveBursts.splice(i, 1);
  }
}

export function clearBursts(): void {
  // `splice(0)` empties the shared list itself, which others hold by reference.
  for (const each of liveBursts.splice(0)) each.dispose();
}
