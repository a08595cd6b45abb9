/*
 * Plays a skill as a chain of callbacks: the end of each motion starts the next stage, and the
 * last one finishes the command and may send the caster on to attack. Effects, sounds, motions and
 * speeds come from the cells of one skill row. Once the command is left, a motion that still
 * reports its end no longer moves the chain on.
 */
import { SKILL } from '../../loaders/columns';
import type { ActorObject } from '../ActorObject';
import type { GORef } from '../GORef';
import { MoCommand } from './MoCommand';

export type SkillRow = readonly string[];

/** The three stages of any cast: winding up, repeating, and the action that hits. Their glows last until it is left. */
export abstract class CastCmd extends MoCommand {
  readonly skillData: SkillRow;

  constructor(object: ActorObject, skillData: SkillRow) {
    super(object);
    this.skillData = skillData;
  }

  /** Whom the caster goes on to attack, as the server has it do. */
  abstract _followUp(): GORef | null;

  override enter(): void {
    const row = this.skillData;
    this.#show(SKILL.CASTING_EFFECT1, SKILL.CASTING_POINT1, SKILL.CASTING_SOUND1);
    this._playSkillMotion(row[SKILL.CASTING_MOTION], row[SKILL.CASTING_SPEED], 1, () => this._skillCastDone());
  }

  _skillCastDone(): void {
    const row = this.skillData;
    // An empty or unreadable cell gives NaN, which fails the test just as 0 does, and the cast
    // goes straight to its action. A count of 3 plays the motion in three loops.
    const count = Number.parseInt(row[SKILL.REPEAT_COUNT], 10);
    if (count >= 1) {
      this.#show(SKILL.CASTING_EFFECT2, SKILL.CASTING_POINT2, SKILL.CASTING_SOUND2);
      this._playSkillMotion(row[SKILL.REPEAT_MOTION], row[SKILL.CASTING_SPEED], count, () => this._skillRepeatDone());
    } else this._skillRepeatDone();
  }

  _skillRepeatDone(): void {
    const row = this.skillData;
    this.#show(SKILL.CASTING_EFFECT3, SKILL.CASTING_POINT3, SKILL.CASTING_SOUND3);
    this.#show(SKILL.CASTING_EFFECT4, SKILL.CASTING_POINT4, SKILL.CASTING_SOUND4);
    // The last argument marks this motion as the one that carries the hit; if the pawn lacks it,
    // the pawn is told that no impact will come.
    this._playSkillMotion(row[SKILL.MOTION], row[SKILL.SPEED], 1, () => this._skillDone(), true);
  }

  _skillDone(): void {
    const caster = this.object;
    this.castActive = false;
    this._finish();
    // A waiting order goes first: `_followUp` is then not even asked.
    const foe = caster.nextCmd ? null : this._followUp();
    if (!foe) return;
    caster._castingSkillIdx = -1;
    caster._attackObj(foe);
  }

  override leave(): void {
    // Needed here too, since a cast can be left before its last stage is done.
    this.castActive = false;
    this._stopSkillEffects();
  }

  /**
   * Uses up the whole frame: motions and their timers end a cast, not the time passed in here.
   */
  update(): number {
    return 0;
  }

  #show(effect: number, point: number, sound: number): void {
    this._playSkillEffect(this.skillData[effect], this.skillData[point]);
    this._playSkillSound(this.skillData[sound]);
  }
}
