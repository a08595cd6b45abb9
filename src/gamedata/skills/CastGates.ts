import { SKILL } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { isWithin } from '../../util/isWithin';
import { SkillList } from './SkillList';
import { isQuickCast } from './skillRows';
import { SERVER_CAST_GAP_MS, SERVER_SKILL_DELAY_MS } from './skillRules';
import type { CastOptions, UsedSkill } from './types';

/** A running cast blocks the next for this long at most: a safety valve for one that never ends. */
const CAST_BLOCK_CEILING_MS = 5000;
/** With some room for jitter. */
const SERVER_BUFF_GAP_MS = SERVER_SKILL_DELAY_MS + 50;
/** How long a press that came too early is remembered. */
const SKILL_QUEUE_WINDOW_MS = 600;

export const STILL_CASTING = 'You are still casting.';

/** Whether the player's cast is under way; not so while walking into range. */
function _castStillRunning(): boolean {
  const cast = MC?.activeCmd;
  if (!cast?.isSkillCast || !cast.castActive || !cast.castStartedAt) return false;
  return isWithin(CAST_BLOCK_CEILING_MS, cast.castStartedAt);
}

/**
 * When the next cast may go out: cooldowns, one cast at a time, and the server's gap between two. The server drops what
 * comes too early without a word, so such a press is kept here and fires as soon as the server will take it.
 *
 * Emits `cooldown` with the slot that starts to cool down.
 */
export abstract class CastGates extends SkillList {
  readonly _cooldowns = new Map<number | undefined, { start: number; duration: number }>();
  /** 0 before the first cast. */
  _lastCastAt = 0;
  _castGapMs = SERVER_CAST_GAP_MS;
  _queuedSkill: { skill: UsedSkill; pressedAt: number } | null = null;

  abstract useSkill(skill: UsedSkill, options?: CastOptions): void;

  /** Seconds. */
  startCooldown(slot: number | undefined, duration: number): void {
    if (!(duration > 0)) return;
    this._cooldowns.set(slot, { start: Date.now(), duration });
    this.emit('cooldown', slot);
  }

  /** What is left, in seconds; null when the skill is ready. */
  getCooldown(slot: number | undefined): { remaining: number; duration: number } | null {
    const cooldown = this._cooldowns.get(slot);
    if (!cooldown) return null;
    const { start, duration } = cooldown;
    if (!isWithin(duration * 1000, start)) {
      this._cooldowns.delete(slot);
      return null;
    }
    return { remaining: duration - (Date.now() - start) / 1000, duration };
  }

  /** After every cast that was sent. */
  _startCooldown(skill: UsedSkill, data: readonly string[]): void {
    this._lastCastAt = Date.now();
    this._castGapMs = this._serverCastGapFor(data);
    // Kept in fifths of a second.
    this.startCooldown(skill.slot, cellNumbers(data)[SKILL.COOLDOWN] / 5);
  }

  _serverCastGapFor(data: readonly string[]): number {
    return isQuickCast(data) ? SERVER_CAST_GAP_MS : SERVER_BUFF_GAP_MS;
  }

  _castGapRemaining(): number {
    if (this._lastCastAt === 0 || !isWithin(this._castGapMs, this._lastCastAt)) return 0;
    return this._castGapMs - (Date.now() - this._lastCastAt);
  }

  /** Whether a press now would come too early. */
  castBusy(): boolean {
    return _castStillRunning() || this._castGapRemaining() > 0;
  }

  /** Keeps a press that came too early, the last one only; false when it has to be refused. */
  _bufferPress(skill: UsedSkill, { autoCast, pressedAt = Date.now() }: CastOptions = {}): boolean {
    if (autoCast || !isWithin(SKILL_QUEUE_WINDOW_MS, pressedAt)) return false;
    this._queuedSkill = { skill, pressedAt };
    return true;
  }

  /** Once a frame: lets the kept press go, or says that it came too early after all. */
  updateQueuedSkill(): void {
    const queued = this._queuedSkill;
    if (!queued) return;
    if (!MC || MC.isDead) {
      this._queuedSkill = null;
    } else if (!isWithin(SKILL_QUEUE_WINDOW_MS, queued.pressedAt)) {
      this._queuedSkill = null;
      GCM.system(STILL_CASTING);
    } else if (!this.castBusy()) {
      // Emptied first, so that the press can be kept once more.
      this._queuedSkill = null;
      this.useSkill(queued.skill, { pressedAt: queued.pressedAt });
    }
  }

  /** Before a zone change, lest the press fires in the new zone. */
  clearQueuedSkill(): void {
    this._queuedSkill = null;
  }
}
