import type { SkeletonAnimator } from '../../animators/SkeletonAnimator';
import { AVTANI } from '../../constants/avatar';
import { CombatPace } from '../../gamedata/combat/CombatPace';
import { ENDLESS, ONCE } from '../SkelAnimPawn';
import type { CharPawn } from './CharPawn';
import { motionFile, motionRow, WEAPON_MOTION_DEFAULT, weaponMotionTypeOf } from './motionTables';

/** Centimetres a second that the feet of each gait cover as its motion was made. */
export const GAIT_SPEEDS = { [AVTANI.WALK]: 200, [AVTANI.RUN]: 550 } as const;
/** So that the legs of somebody who is all but rooted don't freeze in mid-air. */
const SLOWEST_STRIDE = 0.3;

const ATTACKS = [AVTANI.ATTACK, AVTANI.ATTACK2, AVTANI.ATTACK3];

/** What an avatar does with its body, and the stance that it comes back to when its weapon or skeleton changes. */
export class AvatarMotions {
  /** The column of the motion-type table. */
  weaponMotionType = WEAPON_MOTION_DEFAULT;
  /** The stance that was last asked for, whether or not it has begun. */
  _lastLoopMotion: { motionIdx: number; timeScale: number } | null = null;
  readonly #pawn: CharPawn;
  /** The walk or run that began last. */
  #stride: SkeletonAnimator | null = null;

  constructor(pawn: CharPawn) {
    this.#pawn = pawn;
  }

  has(motionIdx: number): boolean {
    const types = GDM.getIfLoaded('char_motiontypes');
    const motions = GDM.getIfLoaded('char_motions');
    if (!types || !motions) return false;
    return motionFile(motions, motionRow(types, motionIdx, this.weaponMotionType), this.#pawn.gender) !== '';
  }

  setWeapon(weaponNo?: number | null): void {
    const type = weaponMotionTypeOf(weaponNo);
    if (type === undefined || type === this.weaponMotionType) return;
    this.weaponMotionType = type;
    this.refreshWeaponStance();
  }

  /** A swing or a flinch plays on, and the dead stay down. */
  refreshWeaponStance(): void {
    const [top] = this.#pawn.activeMotions;
    const isBusy = top?.isPlaying && !top.isPaused && top.loop !== ENDLESS;
    if (this._lastLoopMotion && !isBusy && !this.#pawn.owner?.isDead) this.resumeStance();
  }

  resumeStance(): void {
    const { motionIdx, timeScale } = this._lastLoopMotion ?? { motionIdx: AVTANI.STOP1, timeScale: 1 };
    const pawn = this.#pawn;
    if (pawn.owner?.isDead) pawn.playMotion(AVTANI.DIE, 1, ONCE, (fall) => fall.play(fall.length, 1));
    else if (pawn.riding.isSeated) pawn.riding.playDrivePose();
    else this.playStance(motionIdx, timeScale);
  }

  playStance(motionIdx: number, timeScale = 1): void {
    this.#pawn.playMotion(motionIdx, timeScale, ENDLESS, (animator) => {
      this.#stride = motionIdx in GAIT_SPEEDS ? animator : null;
    });
  }

  /** Calls back at its end, or at once if this body has no such motion. */
  playOnce(motionIdx: number, onFinish?: () => void, begun?: () => void): void {
    if (!this.has(motionIdx)) onFinish?.();
    else {
      this.#pawn.playMotion(motionIdx, 1, ONCE, (animator) => {
        if (onFinish) animator.on('finish', onFinish);
        begun?.();
      });
    }
  }

  /** Whoever is alive again by the time that the motion comes stays up. */
  fall(onFinish?: () => void): void {
    this.playOnce(AVTANI.DIE, onFinish, () => this.#pawn.owner?.isDead || this.resumeStance());
  }

  /** One of three blows, stretched or squeezed to the rhythm of the server's. */
  playAttack(onFinish?: () => void): void {
    const pawn = this.#pawn;
    const periodMs = CombatPace.swingPeriodMs(pawn.owner?.stats.getAttackSpeed());
    const drawn = ATTACKS[Math.floor(Math.random() * ATTACKS.length)];
    const begun = (swing: SkeletonAnimator) => {
      swing.timeScale = pawn.planSwingTimeScale(swing, periodMs);
      if (onFinish) swing.on('finish', onFinish);
    };
    pawn.playMotion(this.has(drawn) ? drawn : AVTANI.ATTACK, 1, ONCE, begun, { swing: true });
  }

  get gait(): keyof typeof GAIT_SPEEDS {
    return this.#pawn.owner?.walking ? AVTANI.WALK : AVTANI.RUN;
  }

  /** The pace at which the feet keep up with the ground. */
  get strideScale(): number {
    const { owner } = this.#pawn;
    return owner ? Math.max(SLOWEST_STRIDE, owner.moveSpeed / GAIT_SPEEDS[this.gait]) : 1;
  }

  get isStriding(): boolean {
    return this.#stride === this.#pawn.activeMotions[0];
  }

  /** A change of speed or gait in the middle of a walk shows at once. */
  keepStride(): void {
    const stance = this._lastLoopMotion;
    if (!this.#pawn.owner || !this.isStriding || !stance || !(stance.motionIdx in GAIT_SPEEDS)) return;
    if (stance.motionIdx !== this.gait) this.playStance(this.gait, this.strideScale);
    else this.#stride!.timeScale = stance.timeScale = this.strideScale;
  }
}
