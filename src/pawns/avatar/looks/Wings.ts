import { AVTBODYPART } from '#src/constants/avatar';
import { WingDust } from '#src/helpers/looks/wings/WingDust';
import { type Beat, WingFlap } from '#src/helpers/looks/wings/WingFlap';
import type { CharPawn } from '../CharPawn';
import type { WornPart } from '../wardrobe/WornPart';

/** The beat of what an avatar wears on its back, if that is a pair of wings. */
export class Wings {
  readonly flap = new WingFlap();
  readonly dust = new WingDust();
  readonly #pawn: CharPawn;
  #worn: WornPart | undefined;
  /** Seconds since the last beat. */
  #owed = 0;

  constructor(pawn: CharPawn) {
    this.#pawn = pawn;
  }

  /** In time with the legs; a figure in a window has none to go by. */
  get beat(): Readonly<Beat> {
    const pawn = this.#pawn;
    if (pawn.owner?.isDead) return WingFlap.FOLDED;
    return pawn.owner && pawn.isMoveMotionPlaying() ? WingFlap.moving(pawn._computeRunTimeScale()) : WingFlap.idle();
  }

  followWardrobe(): void {
    const worn = this.#pawn.modelParts[AVTBODYPART.Back];
    if (worn !== this.#worn) this.flap.clear();
    this.#worn = worn;
    for (const mesh of worn?.meshes ?? []) this.flap.add(mesh, mesh.geometry.path);
  }

  update(delta: number): void {
    const { flap } = this;
    const { _fxHidden, poseCulled, rootObj } = this.#pawn;
    if (!flap.isEmpty() && !_fxHidden) {
      this.#owed += delta;
      // Far away or out of sight, the wings are posed as seldom as the body.
      if (!poseCulled) {
        flap.update(this.#owed, this.beat);
        this.#owed = 0;
      }
    }
    if (flap.isEmpty() && !this.dust.cloud) return;
    this.dust.update(delta, _fxHidden ? null : flap.getTips(), flap.getEffort(), flap.getTipStroke(), rootObj);
  }

  destroy(): void {
    this.flap.clear();
    this.dust.clear();
  }
}
