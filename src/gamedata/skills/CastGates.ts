import { cellNumbers } from '../../loaders/tables/cellNumbers';
import type { MyCharacter } from '../../objects/MyCharacter';
import { isWithin } from '../../util/isWithin';
import { type Cooldown, cooldownLeft, cooldownOf, type StartedCooldown } from './cooldowns';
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

/** Whose casts they are. */
interface GateOwner {
  useSkill(skill: UsedSkill, options: CastOptions): void;
  emit(event: 'cooldown', slot: number | undefined): unknown;
}

/** Milliseconds for which a cast of this row holds the next one back. */
const _serverCastGapFor = (row: readonly string[]): number =>
  isQuickCast(row) ? SERVER_CAST_GAP_MS : SERVER_BUFF_GAP_MS;

/** Whether a cast is under way; not so while walking into range. */
function _castStillRunning(caster: MyCharacter | null): boolean {
  const cast = caster?.activeCmd;
  if (!cast?.isSkillCast || !cast.castActive || !cast.castStartedAt) return false;
  return isWithin(CAST_BLOCK_CEILING_MS, cast.castStartedAt);
}

/**
 * When the next cast may go out: cooldowns, one cast at a time, and the server's gap between two. The server drops what
 * comes too early without a word, so such a press is kept here and fires as soon as the server will take it.
 */
export class CastGates {
  readonly _cooldowns = new Map<number | undefined, StartedCooldown>();
  /** 0 before the first cast. */
  _lastCastAt = 0;
  _castGapMs = SERVER_CAST_GAP_MS;
  _queuedSkill: { skill: UsedSkill; pressedAt: number } | null = null;

  readonly #owner: GateOwner;

  constructor(owner: GateOwner) {
    this.#owner = owner;
  }

  /** Seconds. */
  startCooldown(slot: number | undefined, duration: number): void {
    if (!(duration > 0)) return;
    this._cooldowns.set(slot, { start: Date.now(), duration });
    this.#owner.emit('cooldown', slot);
  }

  /** Null when the skill is ready. */
  getCooldown(slot: number | undefined): Cooldown | null {
    const started = this._cooldowns.get(slot);
    const left = started ? cooldownLeft(started) : null;
    if (!left) this._cooldowns.delete(slot);
    return left;
  }

  /** After every cast that was sent. */
  _startCooldown(skill: UsedSkill, data: readonly string[]): void {
    this._lastCastAt = Date.now();
    this._castGapMs = _serverCastGapFor(data);
    this.startCooldown(skill.slot, cooldownOf(cellNumbers(data)));
  }

  _castGapRemaining(): number {
    if (this._lastCastAt === 0 || !isWithin(this._castGapMs, this._lastCastAt)) return 0;
    return this._castGapMs - (Date.now() - this._lastCastAt);
  }

  /** Whether a press now would come too early. */
  isBusy(caster: MyCharacter | null): boolean {
    return _castStillRunning(caster) || this._castGapRemaining() > 0;
  }

  /** Keeps a press that came too early, the last one only; false when it has to be refused. */
  _bufferPress(skill: UsedSkill, { autoCast, pressedAt = Date.now() }: CastOptions = {}): boolean {
    if (autoCast || !isWithin(SKILL_QUEUE_WINDOW_MS, pressedAt)) return false;
    this._queuedSkill = { skill, pressedAt };
    return true;
  }

  /** Once a frame: lets the kept press go, or says that it came too early after all. */
  update(caster: MyCharacter | null): void {
    const queued = this._queuedSkill;
    if (!queued) return;
    if (!caster || caster.isDead) {
      this._queuedSkill = null;
    } else if (!isWithin(SKILL_QUEUE_WINDOW_MS, queued.pressedAt)) {
      this._queuedSkill = null;
      GCM.system(STILL_CASTING);
    } else if (!this.isBusy(caster)) {
      // Emptied first, so that the press can be kept once more.
      this._queuedSkill = null;
      this.#owner.useSkill(queued.skill, { pressedAt: queued.pressedAt });
    }
  }

  /** Before a zone change, lest the press fires in the new zone. */
  clearQueued(): void {
    this._queuedSkill = null;
  }
}
