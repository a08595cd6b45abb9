/** What the escorts run off to while the carrier waits. */
import * as THREE from 'three';
import { burst } from './Burst';
import { type Piece, Prop } from './Prop';
import { GOLD, type Theme, themeOf } from './THEMES';

const GEM_HEIGHT = 0.93;
const BEAM_HEIGHT = 0.75;
const FRUIT_HEIGHT = 0.55;
const LEAF_HEIGHT = 0.76;
const ALONG_Y = new THREE.Vector3(0, 1, 0);

/** One of the seal's two; while it is held, a beam runs to the seal. */
export class Switch extends Prop {
  active = false;
  highlighted = false;
  beam: Piece | null = null;
  readonly gem: Piece;
  readonly #theme: Theme;

  constructor(theme?: string) {
    super();
    this.#theme = themeOf(theme);
    const { cold, stone, spikes } = this.#theme;
    this.stone(0.46, 0.52, 0, stone);
    this.gem = this.crystal(0.3, 0.4, GEM_HEIGHT, cold);
    this.ring(0.57, cold);
    this.runes(0.7, cold, 10);
    if (spikes) this.spikes(5, 0.42, 0.7, 0.3, stone, 0.3);
  }

  /** Where on the ground the beam ends, from here. */
  setTarget(dx: number, dy: number): void {
    // Made at the first call; later calls only move it. The tube is 1 long, so its scale is its
    // length in metres.
    this.beam ??= this.mesh(
      new THREE.CylinderGeometry(0.035, 0.035, 1, 6, 1, true),
      this.material(this.#theme.spikes ? this.#theme.fire : GOLD, true, 0.55),
    );
    // Runs from `BEAM_HEIGHT` above the switch down to the ground at the target. For 3 and 4
    // metres it is about 5.06 long, with its middle at 1.5, 2 and 0.375.
    const way = new THREE.Vector3(dx, dy, -BEAM_HEIGHT);
    this.beam.position.set(dx / 2, dy / 2, BEAM_HEIGHT / 2);
    this.beam.scale.y = way.length();
    // `normalize` changes `way` itself, so the length has to be read before this.
    this.beam.quaternion.setFromUnitVectors(ALONG_Y, way.normalize());
    // `setActive` may have been called before there was a beam, so the state is applied here as
    // well.
    this.beam.visible = this.active;
  }

  setActive(active: boolean): void {
    this.active = active;
    // The gem's colour depends on both flags, so it is chosen again in one place.
    this.setHighlight(this.highlighted);
    if (this.beam) this.beam.visible = active;
  }

  setHighlight(highlighted: boolean): void {
    const { hot, glow, cold } = this.#theme;
    this.highlighted = highlighted;
    // The highlight wins over the active state, which shows again once the highlight ends.
    this.gem.material.color.setHex(highlighted ? hot : this.active ? glow : cold);
  }

  protected override animate(): void {
    this.gem.rotation.z = 0.4 * this.time;
    this.gem.position.z = GEM_HEIGHT + 0.035 * Math.sin(2 * this.time);
  }
}

/** A fruit that tempts the guardian away. */
export class Lure extends Prop {
  collected = false;
  /**
   * The name and not the looked-up theme, because `burst` takes a name.
   */
  readonly #theme?: string;
  readonly #fruit: Piece;
  readonly #leaf: Piece;
  readonly #shell: Piece | null;

  constructor(theme?: string) {
    super();
    this.#theme = theme;
    const { fruit, leaf, glow, spikes } = themeOf(theme);
    const ball = (radius: number) => new THREE.SphereGeometry(radius, 12, 8);
    this.#fruit = this.mesh(ball(0.19), this.material(fruit), 0, 0, FRUIT_HEIGHT);
    const blade = new THREE.OctahedronGeometry(0.12).scale(1, 0.4, 0.4);
    this.#leaf = this.mesh(blade, this.material(leaf), 0.07, 0, LEAF_HEIGHT);
    // Larger than the fruit and see-through, so the dark fruit glows from around itself. Themes
    // without spikes have none.
    this.#shell = spikes ? this.mesh(ball(0.25), this.material(glow, true, 0.4), 0, 0, FRUIT_HEIGHT) : null;
    this.ring(0.32, glow, 0.012);
    this.motes(10, 0.25, 0.8, glow);
  }

  /**
   * May be called every frame: the burst comes only when the value turns from false to true. It
   * hangs under the parent, because this prop is hidden in the same call and would hide the burst
   * too. A lure that hangs nowhere gives no burst.
   */
  setCollected(collected: boolean): void {
    const { parent, position } = this.rootObj;
    if (collected && !this.collected && parent) {
      burst(parent, 'lureCollect', position.x, position.y, position.z, this.#theme);
    }
    this.collected = collected;
    this.rootObj.visible = !collected;
  }

  protected override animate(): void {
    // One offset for fruit, leaf and shell, so that they stay together. It is added to the fixed
    // heights, so nothing drifts.
    const bob = 0.06 * Math.sin(2 * this.time);
    this.#fruit.position.z = FRUIT_HEIGHT + bob;
    this.#leaf.position.z = LEAF_HEIGHT + bob;
    if (!this.#shell) return;
    this.#shell.position.z = FRUIT_HEIGHT + bob;
    this.#shell.material.opacity = 0.3 + 0.15 * Math.sin(3.1 * this.time);
  }
}
