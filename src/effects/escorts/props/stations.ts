/** Where the egg begins, rests and arrives, and what bars its way. */

import * as THREE from 'three';
import { damp } from '#src/util/damp';
import { GOLDEN_ANGLE, toShare } from '../measures';
import type { ColumnMaterial } from './materials';
import { merged, type Piece, Prop, times, turned } from './Prop';
import { type Theme, themeOf } from './THEMES';

const NEST_PIECES = 54;
/**
 * With i counted from 0 to 53, the multiples of 5 become rocks: 0, 5 and so on to 50 make 11,
 * which leaves 43 sticks.
 */
const ROCK_EVERY = 5;
/** A wall lower than this share of its height is gone. */
const SUNK = 0.005;

/**
 * The constructor builds it whole, and it keeps no state of its own. A theme with spikes also gets
 * a second, wider circle of runes and a taller column, 1.6 instead of 0.9.
 */
export class Altar extends Prop {
  constructor(theme?: string) {
    super();
    const { glow, fire, cold, stone, spikes } = themeOf(theme);
    this.stone(0.95, 0.18, 0, stone);
    this.stone(0.7, 0.16, 0.18, stone);
    this.runes(0.8, spikes ? fire : glow);
    this.ring(0.55, glow).position.z = 0.35;
    if (spikes) {
      this.spikes(8, 0.86, 0.62, 0.12, stone);
      this.runes(1.25, cold, 20);
      this.ring(1.3, fire, 0.03);
    }
    this.column(0.5, spikes ? 1.6 : 0.9, glow);
  }
}

/** A checkpoint: a pillar whose gem wakes when the egg has come by. */
export class Ward extends Prop {
  state: 'dormant' | 'active' = 'dormant';
  readonly gem: Piece;
  readonly beacon: Piece;
  readonly #theme: Theme;
  /**
   * What `setState` both recolours and dims. The gem is not among them, because it changes colour
   * but keeps its opacity.
   */
  readonly #lights: Piece[];

  constructor(theme?: string) {
    super();
    this.#theme = themeOf(theme);
    const { glow, fire, cold, stone, spikes } = this.#theme;
    this.stone(0.5, 0.2, 0, stone);
    this.stone(0.26, 1.55, 0.2, stone);
    this.gem = this.crystal(0.27, 0.48, 2.02, cold);
    // With i from 0 the bands sit at 0.45, 0.69, 0.93, 1.17 and 1.41, a little wider than the
    // pillar's 0.26. Merged, they share one material, so one colour change reaches all five.
    const bands = times(5, (i) => new THREE.TorusGeometry(0.265, 0.012, 4, 64).translate(0, 0, 0.45 + 0.24 * i));
    this.#lights = [this.ring(0.6, cold), this.runes(0.8, cold), this.mesh(merged(bands), this.material(cold, true))];
    if (spikes) {
      this.spikes(6, 0.46, 0.75, 0.15, stone);
      this.spikes(4, 0.2, 0.5, 1.72, stone, 0.55);
    }
    this.beacon = this.column(0.34, 5, spikes ? fire : glow);
    this.setRecoveryPoint(false);
    // The field already says dormant, but only this call brings the lights down to 0.3. It needs
    // the gem and the lights, so it follows them.
    this.setState('dormant');
  }

  setState(state: Ward['state']): void {
    this.state = state;
    const isActive = state === 'active';
    for (const { material } of [this.gem, ...this.#lights]) {
      material.color.setHex(isActive ? this.#theme.glow : this.#theme.cold);
    }
    for (const { material } of this.#lights) material.opacity = isActive ? 0.9 : 0.3;
  }

  /** A lost egg would come back here. */
  setRecoveryPoint(isIt: boolean): void {
    this.beacon.visible = isIt;
  }

  protected override animate(): void {
    this.gem.rotation.z = 0.22 * this.time;
  }
}

export class Nest extends Prop {
  readonly #glow: ColumnMaterial;

  constructor(radius = 3, theme?: string) {
    super();
    const { glow, fire, nest, rock = nest, spikes } = themeOf(theme);
    const pieces = times(NEST_PIECES, (i) => {
      const angle = GOLDEN_ANGLE * i;
      // The sine keeps each piece between 0.63 and 0.93 of the radius: for a radius of 3, between
      // 1.89 and 2.79.
      const out = radius * (0.78 + 0.15 * Math.sin(8 * i));
      const piece =
        i % ROCK_EVERY
          ? new THREE.CylinderGeometry(0.055, 0.09, 0.72 * radius, 5)
          : new THREE.DodecahedronGeometry(0.3);
      turned(piece, 0.1 * Math.sin(i), 0.15, angle);
      return piece.translate(Math.cos(angle) * out, Math.sin(angle) * out, 0.15 + 0.12 * (i % 3));
    });
    // Without spikes, sticks and rocks go into one mesh of one colour. With them the rocks are
    // held back here and get their own mesh below, as they may have another colour.
    this.mesh(merged(pieces.filter((_, i) => !spikes || i % ROCK_EVERY)), this.material(nest));
    if (spikes) {
      this.mesh(merged(pieces.filter((_, i) => i % ROCK_EVERY === 0)), this.material(rock));
      this.spikes(9, 1.02 * radius, 1.1, 0, rock, 0.25);
    }
    this.runes(0.57 * radius, fire, 12);
    this.#glow = this.column(0.48 * radius, 1.1, fire).material;
    this.motes(25, 0.7 * radius, 0.9, glow);
    // Must stay last: it writes to the column's uniforms and to the particles, which the lines
    // above create.
    this.setWaiting(true);
  }

  /** It glows for an egg that is on its way. */
  setWaiting(isWaiting: boolean): void {
    this.#glow.uniforms.alpha.value = isWaiting ? 0.32 : 0.06;
    this.particles!.material.opacity = isWaiting ? 1 : 0.25;
  }
}

/** A round wall of fire that sinks and rises. */
export class Barrier extends Prop {
  /**
   * The height shown now, as a share from 0 to 1. The setters write only `target`, and `animate`
   * brings this after it, so the wall glides instead of jumping.
   */
  amount = 1;
  target = 1;
  readonly #wall: Piece<ColumnMaterial>;

  constructor(radius = 3, theme?: string) {
    super();
    const { glow, fire, spikes } = themeOf(theme);
    this.#wall = this.column(radius, spikes ? 3.4 : 2.8, fire);
    this.ring(radius, fire);
    if (!spikes) return;
    const growth = Math.max(1, radius / 2.2);
    this.ring(0.86 * radius, glow, 0.04);
    // Dividing the radius by the growth and scaling by it again leaves the circle at 0.93 of the
    // wall's radius and enlarges only the runes. For a radius of 3 the growth is 1.36, and 9 runes
    // are asked for.
    this.runes((0.93 * radius) / growth, glow, Math.max(1, Math.round(3 * radius))).scale.set(growth, growth, 1);
  }

  setOpen(isOpen: boolean): void {
    this.target = isOpen ? 0 : 1;
  }

  setAmount(amount: number): void {
    this.target = toShare(amount);
  }

  protected override animate(step: number): void {
    this.amount = damp(this.amount, this.target, 4, step);
    this.rootObj.visible = this.amount > SUNK;
    // Never quite 0, for a matrix with a zero scale cannot be inverted.
    this.#wall.scale.z = Math.max(0.001, this.amount);
    this.#wall.position.z = 1.4 * this.amount;
    this.#wall.material.uniforms.alpha.value = 0.6 * this.amount;
    // The wall is passed over because its shader takes its strength from `alpha`, set just above,
    // and does not read `opacity`.
    for (const material of this.materials) if (material !== this.#wall.material) material.opacity = this.amount;
  }
}
