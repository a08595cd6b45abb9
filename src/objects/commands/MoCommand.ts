import type { Animator } from '../../animators/Animator';
import { EventEmitter } from '../../util/EventEmitter';
import type { ActorObject } from '../ActorObject';

/** What an actor is doing. It tells when it is entered and left (`enter`, `leave`), and most kinds of their `finish`. */
export abstract class MoCommand extends EventEmitter<{
  enter: [];
  leave: [];
  finish: [];
  /** A wall stands in its way. */
  blocked: [];
}> {
  /** How long a motion is waited for that never starts, and beyond the end of one that has. */
  static readonly MOTION_STALL_FALLBACK_MS = 5000;
  static readonly MOTION_STALL_GRACE_MS = 750;

  readonly object: ActorObject;
  isComplete = false;
  /** Another command waits behind it. */
  wantInterrupt = false;
  /** What its motions still report after this counts for nothing. */
  hasLeft = false;
  readonly isSkillCast: boolean = false;
  /** A cast's animation plays, and since when; not so while walking into range. */
  castActive = false;
  castStartedAt = 0;
  _castEffects?: { stop(): void }[];
  #stageTimer?: ReturnType<typeof setTimeout>;

  constructor(object: ActorObject) {
    super();
    this.object = object;
  }

  /** Takes the seconds that it may use, and returns those that it didn't. It must either spend time or complete. */
  abstract update(delta: number): number;

  enter(): void {}

  leave(): void {}

  _enter(): void {
    this.emit('enter');
    this.enter();
  }

  _leave(): void {
    this.hasLeft = true;
    clearTimeout(this.#stageTimer);
    this.leave();
    this.emit('leave');
  }

  /** It has reached its goal. */
  _finish(): void {
    this.isComplete = true;
    this.emit('finish');
  }

  /** Ends it without a word, and hands back the time. */
  _giveWay(delta: number): number {
    this.isComplete = true;
    return delta;
  }

  // These take the cells of a skill's row as they are.

  _playSkillEffect(effectCell: string, pointCell: string): void {
    const effectIdx = Number.parseInt(effectCell, 10);
    if (!(effectIdx >= 0)) return;
    const effect = this.object.pawn?.playSkillEffect(effectIdx, Number.parseInt(pointCell, 10));
    if (effect) (this._castEffects ??= []).push(effect);
  }

  _stopSkillEffects(): void {
    for (const effect of this._castEffects ?? []) effect.stop();
    this._castEffects = undefined;
  }

  _playSkillSound(soundCell: string): void {
    const soundIdx = Number.parseInt(soundCell, 10);
    if (soundIdx > 0) SoundManager.play(soundIdx, { position: this.object.position });
  }

  /**
   * One stage of a cast. `done` comes once, unless the command is left first: at once if the pawn lacks the motion, and
   * by a timer if the motion never starts or never ends.
   */
  _playSkillMotion(motionCell: string, speedCell: string, loops: number, done: () => void, skillImpact = false): void {
    const { pawn } = this.object;
    const motion = Number.parseInt(motionCell, 10);
    if (!pawn || Number.isNaN(motion) || !pawn._hasMotion(motion)) {
      if (skillImpact) pawn?.noteNoSkillImpact();
      done();
      return;
    }

    let isOver = false;
    const end = () => {
      if (isOver || this.hasLeft) return;
      isOver = true;
      clearTimeout(this.#stageTimer);
      done();
    };
    const started = (clip: Animator) => {
      if (isOver || this.hasLeft) return;
      const seconds = ((clip.length || 0) / (clip.timeScale || 1)) * Math.max(loops, 1);
      clearTimeout(this.#stageTimer);
      this.#stageTimer = setTimeout(end, seconds * 1000 + MoCommand.MOTION_STALL_GRACE_MS);
      clip.on('finish', end);
    };
    const speed = Number.parseInt(speedCell, 10) / 100;
    this.#stageTimer = setTimeout(end, MoCommand.MOTION_STALL_FALLBACK_MS);
    pawn.playMotion(motion, speed > 0 ? speed : 1, loops, started, skillImpact ? { skillImpact } : undefined);
  }
}
