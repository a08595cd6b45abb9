/** What follows the egg, its carrier and the guardian about. */

import * as THREE from 'three';
import { GLOWING } from '../../stage/materials';
import { triples } from '../../stage/pieces';
import { toCrackStage, toShare, toStep } from '../measures';
import type { ColumnMaterial } from './materials';
import { Prop } from './Prop';
import { FIRE, type Theme, themeOf } from './THEMES';

/**
 * `span` is in radians. The dashes are about 0.098 apart, which leaves a gap of 0.02 between them.
 */
const COUNTDOWN = { dashes: 64, radius: 0.98, height: 0.055, span: 0.078 };
const TEAL = 0x6dcfc0;

/** Under an egg that nobody holds, with a circle that shows how long it may lie there. */
export class GroundAura extends Prop {
  /**
   * Equals no number, so the first `setCountdown`, in the constructor, can't be skipped as
   * unchanged.
   */
  fraction = Number.NaN;
  locked = false;
  /**
   * Two ends for each dash.
   */
  readonly dashes = triples(2 * COUNTDOWN.dashes);
  readonly #theme: Theme;
  readonly #beam: ColumnMaterial;

  constructor(theme?: string) {
    super();
    this.#theme = themeOf(theme);
    const { glow } = this.#theme;
    this.ring(0.64, glow);
    this.runes(0.8, glow);
    this.#beam = this.column(0.5, 1.7, glow).material;
    this.motes(22, 0.75, 1.2, glow);
    const circle = new THREE.BufferGeometry().setAttribute('position', this.dashes);
    this.add(new THREE.LineSegments(circle, this.own(new THREE.LineBasicMaterial({ color: glow, ...GLOWING }))));
    this.setCountdown(1);
  }

  /** What is left shows clockwise from the north. */
  setCountdown(fraction: number): void {
    // Compares the clamped value, so the points are not written again while nothing changes, even
    // for input beyond 0 to 1.
    if (toShare(fraction) === this.fraction) return;
    this.fraction = toShare(fraction);
    const { dashes, radius, height, span } = COUNTDOWN;
    for (let i = 0; i < dashes; i++) {
      const from = (2 * Math.PI * i) / dashes;
      // A dash that has run out gets both ends at one point and so draws nothing. At 0.5, dashes 0
      // to 31 remain.
      const to = i / dashes < this.fraction ? from + span : from;
      // Sine for x and cosine for y start at +Y and turn towards +X.
      this.dashes.setXYZ(2 * i, radius * Math.sin(from), radius * Math.cos(from), height);
      this.dashes.setXYZ(2 * i + 1, radius * Math.sin(to), radius * Math.cos(to), height);
    }
    this.dashes.needsUpdate = true;
  }

  setLocked(locked: boolean): void {
    this.locked = locked;
    this.recolour(locked ? this.#theme.lock : this.#theme.glow);
  }

  /**
   * The pulse swings between 0.5 and 1, so the beam's alpha runs from 0.125 to 0.25, or faster and
   * fainter from 0.06 to 0.12 while locked.
   */
  protected override animate(): void {
    const pulse = 0.75 + 0.25 * Math.sin(this.time * (this.locked ? 7 : 2));
    this.#beam.uniforms.alpha.value = (this.locked ? 0.12 : 0.25) * pulse;
  }
}

export class GuardianMark extends Prop {
  constructor() {
    super();
    this.ring(1.2, FIRE);
    this.runes(1.45, FIRE, 18);
  }

  /**
   * Changes ring and runes together; the mark starts out as not distracted.
   */
  setDistracted(distracted: boolean): void {
    this.recolour(distracted ? TEAL : FIRE);
  }
}

/** At the carrier's feet; the more cracked the egg, the wilder. */
export class CarrierHalo extends Prop {
  stage = 0;
  readonly #theme: Theme;

  constructor(theme?: string) {
    super();
    this.#theme = themeOf(theme);
    this.ring(0.45, this.#theme.glow, 0.012);
    this.motes(14, 0.45, 0.8, this.#theme.glow);
  }

  /**
   * The stage is cut to a whole number from 0 to 3, so 2.9 counts as 2. From 2 on the motes take
   * the fire colour, while the ring keeps its own.
   */
  setCracks(stage: number): void {
    this.stage = toCrackStage(stage);
    this.particles!.material.color.setHex(this.stage > 1 ? this.#theme.fire : this.#theme.glow);
  }

  /**
   * Speeds up the step and not the time as a whole, so the motes don't jump when the stage
   * changes. Stage 3 runs 2.05 times as fast and rises to 1.14 instead of 0.6. The height is set
   * first, because the base update places the motes by it.
   */
  override update(delta?: number): void {
    this.particles!.height = 0.6 + 0.18 * this.stage;
    super.update(toStep(delta) * (1 + 0.35 * this.stage));
  }
}
