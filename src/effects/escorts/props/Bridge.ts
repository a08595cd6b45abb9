/*
 * Builds a bridge from one row of slabs and shows it broken, rising or standing. The constructor
 * places the slabs first, then copies them at those places into a merged deck, so that a standing
 * bridge needs few draws. `setState` is the way to change it: it stores the state and calls
 * `layout`, which shows either the slabs or the deck. Frames only make the strips pulse; the slabs
 * move when new progress is set.
 */
import * as THREE from 'three';
import { toShare } from '../measures';
import { type Coloured, merged, Prop, times } from './Prop';
import { GOLD } from './THEMES';

const MOST_SLABS = 36;
const SLAB_LENGTH = 0.62;
/** Slabs that a broken bridge keeps at each end. */
const STUB = 2;
const STONE = 0x666777;
/** Collision by its polygons, as a floor only. */
const WALKABLE = 36;

const box = (x: number, y: number, z: number) => new THREE.BoxGeometry(x, y, z);

/** Slabs along +X that rise into place from both ends. No route has one at present, where a seal bars the way; see it in the showroom. */
export class Bridge extends Prop {
  state: 'broken' | 'building' | 'built' = 'broken';
  progress = 0;
  readonly slabs: { group: THREE.Object3D; rails: THREE.Object3D }[];
  /** All slabs in two draws, once it stands. */
  readonly deck = new THREE.Object3D();
  readonly #glow: Coloured;

  /**
   * The slab count is rounded up and the slabs are then fitted to the length: 10 metres give 17
   * slabs of about 0.59. Beyond 36 slabs they grow longer instead, so 30 metres give 36 of about
   * 0.83.
   */
  constructor(wantedLength = 10, wantedWidth = 2.4) {
    super();
    const [length, width] = [Math.max(1, wantedLength), Math.max(0.5, wantedWidth)];
    const count = Math.min(MOST_SLABS, Math.ceil(length / SLAB_LENGTH));
    const step = length / count;
    const stone = this.material(STONE);
    this.#glow = this.material(GOLD, true, 0.65);
    const slab = box(0.94 * step, width, 0.18).translate(0, 0, -0.09);
    // Its underside is 0.003 above the slab's top, which keeps the two faces from flickering.
    const strip = box(0.44 * step, 0.055, 0.012).translate(0, 0, 0.009);
    const railing = merged(
      [width / 2 - 0.08, 0.08 - width / 2].flatMap((y) => [
        box(step, 0.09, 0.09).translate(0, y, 0.64),
        box(0.09, 0.09, 0.64).translate(0, y, 0.32),
      ]),
    );
    this.slabs = times(count, (i) => {
      const rails = this.mesh(railing, stone);
      const group = new THREE.Object3D().add(this.mesh(slab, stone), this.mesh(strip, this.#glow), rails);
      group.position.x = (i + 0.5) * step;
      this.rootObj.add(group);
      return { group, rails };
    });
    // Each part is cloned because `translate` changes a geometry in place, and the slabs still use
    // the originals.
    const inRow = (...parts: THREE.BufferGeometry[]) =>
      merged(this.slabs.flatMap(({ group }) => parts.map((part) => part.clone().translate(group.position.x, 0, 0))));
    this.deck.add(this.mesh(inRow(slab, railing), stone), this.mesh(inRow(strip), this.#glow));
    // Made without `mesh`, so it keeps its raycast, and its geometry has to be registered by hand
    // for `dispose`. Its top is level with the slabs, at 0.
    const surface = new THREE.Mesh(this.geometry(box(length, width, 0.12).translate(length / 2, 0, -0.06)), stone);
    this.rootObj.add(this.deck, Object.assign(surface, { visible: false, collisionMode: WALKABLE }));
    this.layout();
  }

  setState(state: Bridge['state'], progress = 0): void {
    this.state = state;
    this.progress = state === 'built' ? 1 : toShare(progress);
    this.layout();
  }

  layout(): void {
    const { slabs, state } = this;
    const half = slabs.length / 2;
    this.deck.visible = state === 'built';
    for (const [i, { group, rails }] of slabs.entries()) {
      // Counted from the nearer end, so both halves rise alike. With 17 slabs at progress 0.5,
      // `risen` is 4.25 less this number: slabs 0 to 3 are in place, the next is a quarter up at
      // -1.125, and the rest are hidden.
      const fromEnd = Math.min(i, slabs.length - 1 - i);
      const side = i < half ? -1 : 1;
      const risen = state === 'broken' ? Number(fromEnd < STUB) : toShare(this.progress * half - fromEnd);
      group.visible = state !== 'built' && risen > 0;
      rails.visible = state !== 'broken' && risen > 0.95;
      if (state === 'broken') {
        group.position.z = -0.12 * fromEnd;
        group.rotation.set(i % 2 ? 0.12 : -0.1, side * 0.18 * fromEnd, 0);
      } else {
        group.position.z = -1.5 * (1 - risen);
        group.rotation.set(0, side * 0.5 * (1 - risen), 0);
      }
    }
  }

  protected override animate(): void {
    // The strips of the slabs and of the deck share this material, so the pulse carries over when
    // one replaces the other.
    this.#glow.opacity = (this.state === 'building' ? 0.8 : 0.45) + 0.12 * Math.sin(3 * this.time);
  }
}
