import type { Animator } from '../../animators/Animator';
import { CombatPace } from '../../gamedata/combat/CombatPace';
import { Backlog } from './Backlog';
import { Cadence, OPENING_PERIODS } from './Cadence';
import {
  AVATAR_SWING_EVENT_MAX,
  IMPACT_DELAY_MS,
  PENDING_HIT_FALLBACK_MS,
  RECENT_SWING_MS,
  SWING_EVENT_MAX,
} from './const';
import { hitLog, type Traced } from './hitLog';
import { Reactions } from './Reactions';
import { clipLeft, contactFraction, endFraction, hasMarkerAhead, isMarker } from './swingClip';
import { type Timekeeper, WALL_CLOCK } from './Timekeeper';

/** What carries a fight's opening blow: a contact that has just been, this swing, its later strike, or the next one. */
export type Placement = 'now' | 'this' | 'later' | 'next';

/** A swing that carries a held number aims its contact so much before that number's deadline. */
const HELD_CONTACT_MARGIN_MS = 20;
/** A longer pause between two swings is no part of the attack's loop. */
const MAX_SWING_GAP_MS = 250;

interface Attacker extends Traced {
  /** The first is the one that shows. */
  readonly activeMotions: readonly Animator[];
}

interface Swing {
  readonly animator: Animator;
  readonly startAt: number;
  /** How long after the end of the one before it began. */
  readonly startGapMs: number;
  /** Parts of its length. The contact is 0 for a clip without a marker. */
  readonly contactFrac: number;
  readonly endFrac: number;
  markerFired: boolean;
}

/**
 * Makes an attacker's blows show when its weapon connects, though the server deals them at moments of its own.
 *
 * A blow has a number, which takes the defender's health with it, and a reaction: spark, flinch, death. Reactions wait
 * for the contact, and so does the number of a fight's opening blow; nothing waits longer than 400 ms. Meanwhile each
 * swing is sized so that the next one connects on the server's next blow. Numbers and deaths are never dropped.
 */
export class HitTiming {
  readonly #attacker: Attacker;
  readonly #time: Timekeeper;
  readonly #cadence = new Cadence();
  readonly #weapon: Reactions;
  readonly #skill: Reactions;
  readonly #numbers: Backlog;
  /** When the earliest held opening number must show; 0 while none is held. */
  #numberDeadline = 0;
  #swing: Swing | null = null;
  #lastSwingEndAt = -Infinity;
  #skillImpact: Animator | null = null;

  constructor(attacker: Attacker, time = WALL_CLOCK) {
    this.#attacker = attacker;
    this.#time = time;
    this.#weapon = new Reactions(time, (count) => this.#trace('REACTION shown (spark/flinch/death)', `n=${count}`));
    this.#skill = new Reactions(time, (count) => this.#trace('SKILL REACTION shown', `n=${count}`));
    this.#numbers = new Backlog(time, (count) => {
      this.#numberDeadline = 0;
      this.#trace('NUMBER shown', `n=${count}`);
    });
  }

  /** Also while the swing stands on its last frame. */
  isSwinging(): boolean {
    return this.#swingInFlight() !== null;
  }

  // What the attacker's motions tell

  beginSwing(animator: Animator): void {
    const now = this.#time.now();
    const gap = now - this.#lastSwingEndAt;
    const contactFrac = contactFraction(animator, this.#lastMarker());
    const hasMarker = contactFrac > 0;
    const startGapMs = gap > 0 && gap <= MAX_SWING_GAP_MS ? gap : 0;
    const endFrac = endFraction(animator);
    this.#swing = { animator, startAt: now, startGapMs, contactFrac, endFrac, markerFired: !hasMarker };
    animator.on('finish', () => {
      this.#lastSwingEndAt = this.#time.now();
    });
    const { waiting } = this.#weapon;
    this.#trace(
      'SWING START',
      `hasMarker=${hasMarker} pendingNumbers=${this.#numbers.length} pendingHits=${waiting.length}`,
    );
    if (hasMarker) return;
    // Its start is all the contact that there will be.
    this.#numbers.flush();
    waiting.arm(0);
  }

  /** At the stage's end its reactions show, marker or not. */
  beginSkillImpact(animator: Animator): void {
    this.#skillImpact = animator;
    this.#skill.forgetContact();
    animator.on('finish', () => {
      if (this.#skillImpact !== animator) return;
      this.#skillImpact = null;
      this.#skill.waiting.flush();
    });
  }

  /** Takes each frame event of the motion that shows. */
  onMotionEvent(code: number, isSkillImpact: boolean, timeScale: number): void {
    if (!isMarker(code, isSkillImpact ? SWING_EVENT_MAX : this.#lastMarker())) return;
    const impactDelay = IMPACT_DELAY_MS / (timeScale > 0 ? timeScale : 1);
    if (isSkillImpact) {
      this.#skill.noteMarker(impactDelay);
      return;
    }
    if (this.#swing) this.#swing.markerFired = true;
    const counts = `pendingHits=${this.#weapon.waiting.length} pendingNumbers=${this.#numbers.length}`;
    this.#trace(`CONTACT FRAME (ev${code})`, counts);
    // The numbers' timer first: health drops before anybody dies of it.
    this.#releaseNumbersIn(impactDelay);
    this.#weapon.noteMarker(impactDelay);
  }

  /** The time scale for a swing that has just begun; `periodMs` is what the attack speed gives. */
  planSwingTimeScale(animator: Animator | null | undefined, periodMs: number): number {
    if (!animator || !(animator.length > 0) || !(periodMs > 0)) return 1;
    if (!CombatPace.phaseLockEnabled) return animator.length / (periodMs / 1000);
    const swing = this.#swing;
    const deadline = this.#numberDeadline && this.#numberDeadline - HELD_CONTACT_MARGIN_MS;
    const duration = CombatPace.planSwingMs(
      this.#cadence.period(periodMs),
      swing?.startAt ?? this.#time.now(),
      this.#cadence.lastBlowAt,
      swing?.contactFrac ?? 0,
      deadline,
      swing ?? undefined,
    );
    const burden = deadline ? '  (carries a held opening blow)' : '';
    this.#trace('SWING PLAN', `${Math.round(duration)}ms  (gap ${swing?.startGapMs ?? 0}ms)${burden}`);
    return animator.length / (duration / 1000);
  }

  // What the server tells

  /** Takes each blow of the weapon, and answers where an opening one is placed; null for all others. */
  noteMeleePacket(defenderIdx: number, periodMs: number, hasNumber: boolean): Placement | null {
    const period = this.#cadence.period(periodMs);
    this.#tracePhase(period);
    const isNewTarget = this.#cadence.isNewTarget(defenderIdx);
    if (!this.#cadence.noteBlow(this.#time.now(), defenderIdx, periodMs)) return null;

    const placement = this.#placeOpeningHit(isNewTarget);
    this.#trace('OPENING blow', isNewTarget ? `${placement} (new target)` : placement);
    if (placement === 'this' || placement === 'later') this.#retimeInFlight(period);
    else if (placement === 'next' && hasNumber && CombatPace.openingHitHoldEnabled) this.#cutFollowThrough();
    return placement;
  }

  holdOpeningHit(show: () => void, placement: Placement): void {
    if (placement === 'now') {
      this.#numbers.flush();
      show();
      return;
    }
    this.#trace('number HELD (opening)', `for the ${placement} swing`);
    this.#numbers.add(show, true);
    this.#numberDeadline ||= this.#time.now() + PENDING_HIT_FALLBACK_MS;
    const isConnecting = placement === 'this' && this.#swing?.markerFired;
    this.#releaseNumbersIn(isConnecting ? -this.#weapon.sinceContact() : Infinity);
  }

  /** Shows a number at once while a swing is in flight, and else at the next contact. */
  queueDamageNumber(show: () => void): void {
    if (this.isSwinging()) {
      this.#numbers.flush();
      this.#trace('NUMBER shown', 'immediate, swing in flight');
      show();
      return;
    }
    this.#trace('number HELD', 'no swing in flight yet');
    this.#numbers.add(show, true);
    if (this.#numbers.isArmed) return;
    this.#numbers.arm(PENDING_HIT_FALLBACK_MS, () => this.#trace('number released by FALLBACK', 'no marker arrived'));
  }

  flushHeldNumbers(): void {
    this.#numbers.flush();
  }

  queueAttackHit(react: () => void, isSkill = false, waitForMarker = false, kills = false): void {
    if (isSkill) this.#skill.queue(react, false, kills);
    else this.#weapon.queue(react, waitForMarker, kills);
  }

  /** A new cast begins: what the old one left shows first. */
  beginSkillHitSequence(): void {
    this.#skill.waiting.flush();
    this.#skill.forgetContact();
    this.#skillImpact = null;
  }

  /** The attacker has no motion for the stage, so no marker will come. */
  noteNoSkillImpact(): void {
    this.#skill.waiting.flush();
  }

  /** The skeleton is gone, and with it the contact that was waited for. */
  reset(): void {
    this.#swing = this.#skillImpact = null;
    this.#lastSwingEndAt = -Infinity;
    this.#numbers.flush();
    this.#weapon.waiting.abandon();
    this.#skill.waiting.abandon();
  }

  #placeOpeningHit(isNewTarget: boolean): Placement {
    const swing = this.#swingInFlight();
    if (!swing) return 'next';
    if (swing.contactFrac === 0) return 'now';
    const since = this.#weapon.sinceContact();
    if (!swing.markerFired || since < 0) return 'this';
    // That contact belonged to the old target.
    if (since < RECENT_SWING_MS && !isNewTarget) return 'now';
    return hasMarkerAhead(swing.animator, this.#lastMarker()) ? 'later' : 'next';
  }

  /** Bends the swing so that the one after it connects on the server's next blow. */
  #retimeInFlight(period: number): void {
    const swing = this.#runningSwing();
    if (!swing) return;
    const { animator, startAt, contactFrac, endFrac, startGapMs } = swing;
    const remaining = CombatPace.retimeRemainingMs(period, startAt, this.#time.now(), contactFrac, endFrac, startGapMs);
    if (remaining === null) return;
    animator.timeScale = clipLeft(animator) / (remaining / 1000);
    this.#trace('SWING RETIME', `finishes in ${Math.round(remaining)}ms`);
  }

  /** Hurries the rest of the swing, so that the next one, which carries the blow, can begin. */
  #cutFollowThrough(): void {
    const animator = this.#runningSwing()?.animator;
    if (!animator || !CombatPace.phaseLockEnabled) return;
    const hurried = clipLeft(animator) / (CombatPace.FOLLOW_THROUGH_CUT_MS / 1000);
    if (hurried <= animator.timeScale) return;
    animator.timeScale = hurried;
    this.#trace('FOLLOW-THROUGH cut', `${CombatPace.FOLLOW_THROUGH_CUT_MS}ms`);
  }

  #releaseNumbersIn(delay: number): void {
    this.#numbers.arm(this.#numberDeadline ? Math.min(delay, this.#numberDeadline - this.#time.now()) : delay);
  }

  #swingInFlight(): Swing | null {
    return this.#swing && this.#swing.animator === this.#attacker.activeMotions[0] ? this.#swing : null;
  }

  /** One that still has some way to go. */
  #runningSwing(): Swing | null {
    const swing = this.#swingInFlight();
    if (!swing) return null;
    const { animator } = swing;
    return !animator.isPaused && animator.timeScale > 0 && clipLeft(animator) > 0 ? swing : null;
  }

  /** Monsters and villagers have a row in the character table. */
  #lastMarker(): number {
    const { charIdx }: { charIdx?: number } = this.#attacker.owner ?? {};
    return charIdx === undefined ? AVATAR_SWING_EVENT_MAX : SWING_EVENT_MAX;
  }

  #tracePhase(period: number): void {
    const since = this.#weapon.sinceContact();
    if (since + this.#weapon.impactDelay > OPENING_PERIODS * period) return;
    this.#trace('PHASE error', `${Math.round(CombatPace.phaseError(-since, period))}ms  (period ${period}ms)`);
  }

  #trace(event: string, detail: string): void {
    hitLog(this.#attacker, event, detail);
  }
}
