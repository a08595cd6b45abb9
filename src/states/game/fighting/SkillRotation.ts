import type { LearnedSkill } from '#src/gamedata/skills/types';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { isWithin } from '#src/util/isWithin';
import { type AutoAttack, autoStandsBy, skillCastInFlight } from './AutoAttack';

// In milliseconds.
const AUTO_SKILL_POLL_MS = 500;
/** The way to the server and back, and a slow swing that the cast waits behind. */
const AUTO_SKILL_CAST_APPEAR_MS = 2500;
const AUTO_SKILL_REFUSED_BACKOFF_MS = 1500;
const AUTO_SKILL_MIN_GAP_MS = 600;
/** A blow whose target is gone is never reported. */
const AUTO_SKILL_HIT_WAIT_MS = 4000;

type Phase = 'idle' | 'awaiting-cast' | 'casting' | 'recovering';

/**
 * The casting half of Auto: the skills of the cluster's arc in turn, with a swing between two. A cast that is sent too
 * early is lost with its cooldown, so it watches each one appear, play and land, one step at a poll.
 */
export class SkillRotation {
  readonly #auto: AutoAttack;
  readonly #arc: () => readonly LearnedSkill[];
  #phase: Phase = 'idle';
  #polledAt = 0;
  #firedAt = 0;
  #heldAt = 0;
  #holdMs = 0;
  #awaitsHit = false;
  #lastSlot = -1;

  constructor(auto: AutoAttack, arc: () => readonly LearnedSkill[]) {
    this.#auto = auto;
    this.#arc = arc;
  }

  reset(): void {
    this.#phase = 'idle';
    this.#polledAt = this.#holdMs = 0;
    this.#awaitsHit = false;
    this.#lastSlot = -1;
  }

  update(now: number): void {
    if (!this.#auto.isOn || !Settings.get('autoSkill')) {
      this.#phase = 'idle';
      return;
    }
    if (isWithin(AUTO_SKILL_POLL_MS, this.#polledAt)) return;
    this.#polledAt = now;
    if (!MC || autoStandsBy(MC)) return;

    const isCasting = skillCastInFlight();
    const isHeld = isWithin(this.#holdMs, this.#heldAt);
    switch (this.#phase) {
      case 'idle':
        if (!isCasting && !isHeld && this.#auto.heldPrey() && !MC.skills.castBusy()) this.#castNext(MC, now);
        break;
      case 'awaiting-cast':
        if (isCasting) this.#phase = 'casting';
        // Refused without a word: the server still held a cast open, and would refuse the next one too.
        else if (!isWithin(AUTO_SKILL_CAST_APPEAR_MS, this.#firedAt)) this.#hold('idle', AUTO_SKILL_REFUSED_BACKOFF_MS);
        break;
      case 'casting':
        if (!isCasting) this.#hold('recovering', Math.max(swingMs(MC), AUTO_SKILL_MIN_GAP_MS));
        break;
      case 'recovering':
        if (!isHeld && !this.#isBlowInTheAir(MC)) this.#phase = 'idle';
    }
  }

  #hold(phase: Phase, ms: number): void {
    this.#phase = phase;
    this.#heldAt = this.#polledAt;
    this.#holdMs = ms;
  }

  #isBlowInTheAir({ _lastSkillHitAt }: MyCharacter): boolean {
    return this.#awaitsHit && _lastSkillHitAt <= this.#firedAt && isWithin(AUTO_SKILL_HIT_WAIT_MS, this.#firedAt);
  }

  /** From the one after the last: taken from the left, a skill that cools quickly would starve the others. */
  #castNext({ skills }: MyCharacter, now: number): void {
    const arc = this.#arc();
    const start = arc.findIndex(({ slot }) => slot === this.#lastSlot) + 1;
    const skill = [...arc.slice(start), ...arc.slice(0, start)].find((each) => skills.canAutoCast(each));
    if (!skill) return;
    this.#phase = 'awaiting-cast';
    this.#firedAt = now;
    this.#awaitsHit = skills.isAttackSkill(skill);
    this.#lastSlot = skill.slot;
    skills.useSkill(skill, { autoCast: true });
  }
}

function swingMs({ stats }: MyCharacter): number {
  return CombatPace.swingPeriodMs(stats.getAttackSpeed());
}
