import { SkeletonAnimator } from '../animators/SkeletonAnimator';
import type { AnimationData } from '../loaders/models/AnimationData';
import type { SkeletonData } from '../loaders/models/SkeletonData';
import { VIRTUAL_FUNC } from '../util/debug/VIRTUAL_FUNC';
import { HitTiming, type Placement } from './hits/HitTiming';
import { Pawn } from './Pawn';

/** Whatever a kind of pawn finds its motions by: a row, a slot or a path. */
export type MotionKey = number | string;
export type MotionCallback = (animator: SkeletonAnimator) => void;

export interface MotionOptions {
  /** It is a weapon's swing. */
  swing?: boolean;
  /** It is the stage in which a skill strikes. */
  skillImpact?: boolean;
}

/** An animator's `loop` for a stance. */
export const ENDLESS = 0;
export const ONCE = 1;

/** Weight a second. */
const FADE_SPEED = 6;

/**
 * A pawn that moves on a skeleton. Motions fade into each other; of stances the newest wins, while a motion that ends
 * always plays, because a command waits for it. When blows show is the matter of `hits`.
 */
export class SkelAnimPawn extends Pawn {
  /** What still shapes the pose, newest first: the first is what the pawn shows. */
  activeMotions: SkeletonAnimator[] = [];
  /** One animator for each key, on the present skeleton. */
  readonly motionCache = new Map<MotionKey, SkeletonAnimator>();
  readonly skelWaiters: (() => void)[] = [];
  readonly hits = new HitTiming(this);
  _motionRequestId = 0;
  /** A flinch plays, and stances wait for its end. */
  _flinchActive = false;
  /** Plays the last of them. */
  _deferredStance: (() => void) | null = null;
  #flinchCount = 0;
  #flinch: SkeletonAnimator | null = null;

  /** Calls back once the motion is loaded, and never for a key that this body lacks. */
  _getMotionData(_key: MotionKey, _callback: (data: AnimationData) => void): void {
    VIRTUAL_FUNC();
  }

  /** Whether this body has the motion, as far as is known right now. */
  _hasMotion(_key: MotionKey): boolean {
    return true;
  }

  /** The callback hears when the motion has begun: there its time scale may be changed, and its `finish` awaited. */
  playMotion(
    key: MotionKey,
    timeScale = 1,
    loop: number | false = ENDLESS,
    callback?: MotionCallback | null,
    options?: MotionOptions,
  ): void {
    const id = ++this._motionRequestId;
    if (this._flinchActive && loop === ENDLESS) {
      this._deferredStance = () => this._realPlayMotion(key, timeScale, loop, callback, id, options);
    } else {
      this._realPlayMotion(key, timeScale, loop, callback, id, options);
    }
  }

  _realPlayMotion(
    key: MotionKey,
    timeScale: number,
    loop: number | false,
    callback: MotionCallback | null | undefined,
    id: number,
    options?: MotionOptions,
  ): void {
    this._getMotion(key, (animator) => {
      if (loop === ENDLESS && id !== this._motionRequestId) return;
      animator.timeScale = timeScale;
      animator.loop = loop;
      this.#putOnTop(animator);
      this.#listenTo(animator, options);
      callback?.(animator);
    });
  }

  /** Plays a motion that no stance cuts short. `onNaturalFinish` hears of its end if nothing else was asked for. */
  _playHitFlinch(key: MotionKey, timeScale: number, onNaturalFinish?: (() => void) | null): void {
    if (!this._hasMotion(key)) {
      onNaturalFinish?.();
      return;
    }
    const count = ++this.#flinchCount;
    this._flinchActive = true;
    this._deferredStance = null;
    this.#flinch = null;
    this.playMotion(key, timeScale, ONCE, (animator) => {
      if (count === this.#flinchCount) this.#flinch = animator;
      animator.on('finish', () => {
        // A later flinch holds the stances back now.
        if (count !== this.#flinchCount) return;
        const next = this._deferredStance ?? onNaturalFinish;
        this.endFlinch();
        if (this.activeMotions[0] === animator) next?.();
      });
    });
  }

  /** Whoever replaces a skeleton takes the old one's first bone off the root. */
  _setSkeleton(data: SkeletonData): void {
    if (this._destroyed) return;
    this._stopAllMotions();
    this.skel?.dispose();
    this.skel = data.create(this.rootObj);
    this.hits.reset();
    for (const waiter of this.skelWaiters.splice(0)) waiter();
  }

  _waitSkeleton(callback: () => void): void {
    if (this._destroyed) return;
    if (this.skel) callback();
    else this.skelWaiters.push(callback);
  }

  _getMotion(key: MotionKey, callback: MotionCallback): void {
    this._getMotionData(key, (data) =>
      this._waitSkeleton(() => {
        let animator = this.motionCache.get(key);
        if (!animator) {
          animator = new SkeletonAnimator(this.skel!, data);
          animator.cullHost = this;
          this.motionCache.set(key, animator);
        }
        callback(animator);
      }),
    );
  }

  /** What is stopped owes no `finish`. */
  _stopAllMotions(): void {
    for (const animator of [...this.activeMotions, ...this.motionCache.values()]) animator.stop();
    this.activeMotions = [];
    this.motionCache.clear();
    this.endFlinch();
  }

  isSwinging(): boolean {
    return this.hits.isSwinging();
  }

  queueDamageNumber(show: () => void): void {
    this.hits.queueDamageNumber(show);
  }

  holdOpeningHit(show: () => void, placement: Placement): void {
    this.hits.holdOpeningHit(show, placement);
  }

  flushHeldNumbers(): void {
    this.hits.flushHeldNumbers();
  }

  /** A reaction that `kills` is run even if this pawn goes first. */
  queueAttackHit(react: () => void, isSkill = false, waitForMarker = false, kills = false): void {
    this.hits.queueAttackHit(react, isSkill, waitForMarker, kills);
  }

  beginSkillHitSequence(): void {
    this.hits.beginSkillHitSequence();
  }

  noteNoSkillImpact(): void {
    this.hits.noteNoSkillImpact();
  }

  noteMeleePacket(defenderIdx: number, periodMs: number, hasNumber: boolean): Placement | null {
    return this.hits.noteMeleePacket(defenderIdx, periodMs, hasNumber);
  }

  planSwingTimeScale(swing: SkeletonAnimator | null | undefined, periodMs: number): number {
    return this.hits.planSwingTimeScale(swing, periodMs);
  }

  override update(delta: number): void {
    this.#crossFade(FADE_SPEED * delta);
    super.update(delta);
  }

  override destroy(): void {
    if (this._destroyed) return;
    this._stopAllMotions();
    this.skelWaiters.length = 0;
    // The bones' matrices lie on the graphics card.
    this.skel?.dispose();
    super.destroy();
    // Last, for what it still runs may ask this pawn for a motion.
    this.hits.reset();
  }

  /** One that still runs keeps its time and its weight. */
  #putOnTop(animator: SkeletonAnimator): void {
    const motions = this.activeMotions;
    const at = motions.indexOf(animator);
    if (at >= 0) motions.splice(at, 1);
    if (!animator.isPlaying || animator.isPaused) animator.play(0, 0);
    if (motions.length === 0) animator.weight = 1;
    motions.unshift(animator);
  }

  /** The listeners stand until the next play: one that removed itself would make the caller's miss the `finish`. */
  #listenTo(animator: SkeletonAnimator, { swing = false, skillImpact = false }: MotionOptions = {}): void {
    animator.clearEventListeners();
    // With them went the one that would have ended the flinch.
    if (animator === this.#flinch) this.endFlinch();
    if (swing) this.hits.beginSwing(animator);
    if (skillImpact) this.hits.beginSkillImpact(animator);
    animator.on('event', (code) => {
      if (this.activeMotions[0] !== animator) return;
      this.hits.onMotionEvent(code, skillImpact, animator.timeScale);
      SoundEvents.motionEvent(this, code);
    });
  }

  protected endFlinch(): void {
    this._flinchActive = false;
    this._deferredStance = null;
    this.#flinch = null;
  }

  #crossFade(step: number): void {
    const motions = this.activeMotions;
    if (motions.length === 0) return;
    motions[0].weight = Math.min(1, motions[0].weight + step);
    for (let i = motions.length - 1; i > 0; i--) motions[i].weight -= step;
    // Sought anew each time: whoever hears of a `finish` may play something else.
    for (let at = this.#findFaded(); at > 0; at = this.#findFaded()) {
      const [animator] = this.activeMotions.splice(at, 1);
      const owesFinish = animator.loop !== ENDLESS && !animator.isPaused;
      animator.stop();
      if (owesFinish) animator.emit('finish');
    }
  }

  #findFaded(): number {
    const motions = this.activeMotions;
    let at = motions.length - 1;
    while (at > 0 && motions[at].weight > 0) at--;
    return at;
  }
}

declare global {
  var SkelAnimPawn: typeof import('./SkelAnimPawn').SkelAnimPawn;
}
globalThis.SkelAnimPawn = SkelAnimPawn;
