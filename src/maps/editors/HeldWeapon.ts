import * as THREE from 'three';
import type { GemPoint } from '../../helpers/looks/gems/GemAnchors';
import type { CharPawn } from '../../pawns/avatar/CharPawn';
import type { WornPart } from '../../pawns/avatar/wardrobe/WornPart';

/** A box no thicker than this has only its middle. */
const FLAT = 1e-6;

const known = new WeakMap<WornPart, HeldWeapon>();

/** What the player holds in one hand, as far as it has come. Its points are fractions of its bounds. */
export class HeldWeapon {
  readonly pawn: CharPawn;
  /** One of `AVTBODYPART`, and the same hand as the server names it. */
  readonly part: number;
  readonly slot: number;
  readonly model: number;
  /** The glow hangs on the first, and the bounds are in its space. */
  readonly meshes: readonly THREE.Mesh[];
  readonly bounds: THREE.Box3;

  static in(part: number): HeldWeapon | null {
    const pawn = MC?.pawn as CharPawn | null | undefined;
    const worn = pawn?.modelParts[part];
    if (!pawn || !worn?.id) return null;
    if (known.get(worn)?.meshes.length !== worn.meshes.length) {
      const { bounds } = worn;
      if (!bounds) return null;
      known.set(worn, new HeldWeapon(pawn, part, worn, bounds));
    }
    return known.get(worn)!;
  }

  private constructor(pawn: CharPawn, part: number, worn: WornPart, bounds: THREE.Box3) {
    this.pawn = pawn;
    this.part = part;
    this.slot = GemAnchors.slotFor(part);
    this.model = worn.id;
    this.meshes = [...worn.meshes];
    this.bounds = bounds;
  }

  /** What is tried out, else what is saved, else the default. */
  get point(): GemPoint {
    return this.pawn.weaponGemAnchorFrac(this.part);
  }

  get saved(): GemPoint | null {
    return GemAnchors.get(this.slot, this.model);
  }

  /** On this character alone. The glow follows when it is refreshed. */
  get preview(): GemPoint | undefined {
    return this.pawn._gemAnchorPreview?.[this.part];
  }

  set preview(point: GemPoint | undefined) {
    this.pawn._gemAnchorPreview = { [this.part]: point };
  }

  hitBy(ray: THREE.Raycaster): GemPoint | null {
    const [first] = this.meshes;
    // A pair's second blade hangs in the other hand, where a point would mean nothing.
    const clickable = this.meshes.filter(({ visible, parent }) => visible && parent === first.parent);
    for (const mesh of clickable) mesh.updateWorldMatrix(true, false);
    const [hit] = ray.intersectObjects(clickable, false);
    if (!hit) return null;
    const local = clickable[0].worldToLocal(hit.point);
    const { min, max } = this.bounds;
    const fraction = (axis: 'x' | 'y' | 'z') => {
      const span = max[axis] - min[axis];
      return span > FLAT ? THREE.MathUtils.clamp((local[axis] - min[axis]) / span, 0, 1) : 0.5;
    };
    return [fraction('x'), fraction('y'), fraction('z')];
  }
}
