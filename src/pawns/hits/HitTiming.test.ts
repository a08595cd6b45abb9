/*
 * Plays fights against HitTiming in simulated time and checks in which millisecond each number or
 * reaction shows. Fighter is both the attacker, whose first motion counts as the swing in flight,
 * and the clock, so until() moves clip and timers in one loop. play() and blow() feed HitTiming
 * with motions and packets, and whatever it releases lands in shown as text such as flinch@370.
 * Expected times rest on the marker's frame, the 70 ms impact delay divided by the time scale, and
 * the 400 ms limit on waiting.
 */
import { afterEach, expect, test } from 'vitest';
import { Animator } from '../../animators/Animator';
import { CombatPace } from '../../gamedata/combat/CombatPace';
import { AnimationData } from '../../loaders/models/AnimationData';
import { HitTiming } from './HitTiming';
import type { Timekeeper } from './Timekeeper';

const PERIOD = 1400;
const EPOCH = 1_000_000;
const [WOLF, BEAR] = [7, 8];
/**
 * A charIdx on the owner widens the weapon's markers from 31–33 to 31–36; a fighter without an
 * owner counts as an avatar.
 */
const MONSTER = { charIdx: 1 };

/** An attacker whose clock goes only when it is told to. Its clips last one second; their events are by millisecond. */
class Fighter implements Timekeeper {
  readonly activeMotions: Animator[] = [];
  /**
   * Fields are set in order, so HitTiming gets the fighter before `time` and `now` exist: its
   * constructor may keep the clock but not read it.
   */
  readonly hits = new HitTiming(this, this);
  /** What has shown, and when. */
  readonly shown: string[] = [];
  owner: object | null = null;
  time = 0;
  readonly #timers = new Set<{ at: number; act: () => void }>();

  now = () => EPOCH + this.time;
  show = (what: string) => () => void this.shown.push(`${what}@${this.time}`);

  after(delay: number, act: () => void) {
    const timer = { at: this.time + delay, act };
    this.#timers.add(timer);
    return () => void this.#timers.delete(timer);
  }

  /**
   * Each step moves the clip before the timers. A timer due at a fraction of a millisecond runs at
   * the next whole one.
   */
  until(time: number): void {
    while (this.time < time) {
      this.time++;
      // The tiny surplus keeps rounding in the sum of many steps from leaving the clip just short
      // of a frame, which would make its event a millisecond late.
      this.activeMotions[0]?.update(0.001 + 1e-12);
      // A Set is walked in order of insertion, so of two timers due together the one set first
      // acts first.
      for (const timer of this.#timers) if (timer.at <= this.time && this.#timers.delete(timer)) timer.act();
    }
  }

  play(events: Record<number, number>, { isSkill = false, timeScale = 1 } = {}): Animator {
    // A frame lasts 10 ms, so only events at multiples of 10 below 1000 are found: 300 becomes
    // frame 30.
    const eventFrames = Array.from({ length: 100 }, (_, frame) => events[10 * frame] ?? 0);
    const clip = new Animator([], Object.assign(new AnimationData(), { fps: 100, frameCount: 100, eventFrames }));
    // It must be the first motion, or until() would not move it and HitTiming would not see it in
    // flight. With `loop` 1 it ends on its last frame, at 990 ms.
    this.activeMotions[0] = Object.assign(clip, { loop: 1, timeScale, isPlaying: true });
    if (isSkill) this.hits.beginSkillImpact(clip);
    else this.hits.beginSwing(clip);
    clip.on('event', (code) => this.hits.onMotionEvent(code, isSkill, clip.timeScale));
    return clip;
  }

  /** Swings on and on, as the attack command does: each a frame after the end of the last. */
  attack(): void {
    const swing = this.play({ 400: 31 });
    // Planning needs the swing that beginSwing() has recorded, so it follows play(). The contact
    // lies at 400 + 70 = 470 ms of the clip.
    swing.timeScale = this.hits.planSwingTimeScale(swing, PERIOD);
    swing.on('finish', () => this.after(16, () => this.attack()));
  }

  /** As the dispatcher hands a blow over. */
  blow(defender = WOLF) {
    const placement = this.hits.noteMeleePacket(defender, PERIOD, true);
    if (placement) this.hits.holdOpeningHit(this.show('number'), placement);
    else this.hits.queueDamageNumber(this.show('number'));
    // A blow meant for a coming contact must not let its flinch show on the strength of the one
    // just past.
    this.hits.queueAttackHit(this.show('flinch'), false, placement === 'next' || placement === 'later');
    return placement;
  }
}

afterEach(() => {
  // The flag is shared by all tests here, and one of them clears it.
  CombatPace.phaseLockEnabled = true;
});

// A marker at 300 gives a contact at 370. At 450 that is 80 ms ago, within the 200 that pass as
// fresh, so the flinch shows at once; at 600 it is 230 ago, so the flinch waits the full 400. At
// double speed the contact comes at 150 + 35 = 185.
test.each([
  ['before the marker', 200, 1, 370],
  ['between marker and contact', 350, 1, 370],
  ['just after the contact', 450, 1, 450],
  ['long after it', 600, 1, 1000],
  ['in a swing twice as fast', 100, 2, 185],
])('a reaction that comes %s shows when the weapon can be believed', (_, arrival, timeScale, showsAt) => {
  const fighter = new Fighter();
  fighter.play({ 300: 31 }, { timeScale });
  fighter.until(arrival);
  fighter.hits.queueAttackHit(fighter.show('flinch'));
  fighter.until(2000);
  expect(fighter.shown).toEqual([`flinch@${showsAt}`]);
});

// Without a usable contact the number shows at once or at its 400 ms deadline. The monster's swing
// would connect at 100 + 70 = 170, but the blow retimes it in flight, which moves the contact to
// 201.
test.each([
  ['no swing', null, null, 'next', 400],
  ['a clip without a marker', {}, null, 'now', 0],
  ['a marker that an avatar keeps for skills', { 100: 34 }, null, 'now', 0],
  ['the same marker of a monster', { 100: 34 }, MONSTER, 'this', 201],
  ['a marker too far ahead', { 900: 31 }, null, 'this', 400],
])('the number of an opening blow that meets %s', (_, events, owner, placement, showsAt) => {
  const fighter = Object.assign(new Fighter(), { owner });
  if (events) fighter.play(events);
  expect(fighter.blow()).toBe(placement);
  fighter.until(2000);
  const [what, time] = fighter.shown[0].split('@');
  expect([what, Number(time), fighter.shown.length]).toEqual(['number', showsAt, 2]);
});

test.each([
  ['is about to connect', { 300: 31 }, 320, WOLF, 'this'],
  ['has just connected', { 300: 31 }, 470, WOLF, 'now'],
  ['has just connected, with another', { 300: 31 }, 470, BEAR, 'next'],
  ['strikes once more', { 300: 31, 700: 32 }, 470, BEAR, 'later'],
  ['is over', { 300: 31 }, 700, WOLF, 'next'],
])('a fight opens while the swing %s', (_, events, arrival, defender, placement) => {
  const fighter = new Fighter();
  fighter.blow(WOLF);
  // After so long a pause the next blow opens a fight again, even against the same defender.
  fighter.until(5000);
  const swing = fighter.play(events);
  fighter.until(5000 + arrival);
  expect(fighter.blow(defender)).toBe(placement);
  // What can't carry the blow makes room for the next swing.
  fighter.until(fighter.time + CombatPace.FOLLOW_THROUGH_CUT_MS + 1);
  expect(swing.isPaused).toBe(placement === 'next');
});

// blow() announces a period of 1400 throughout, so at 1300 and 1500 the swings can only find the
// pace from the blows' arrival.
test.each([1400, 1300, 1500])('swings fall in with a server that strikes every %i ms', (serverPeriod) => {
  const fighter = new Fighter();
  const contacts: number[] = [];
  const { hits } = fighter;
  const hear = hits.onMotionEvent.bind(hits);
  // The clips' listeners look this method up at each event, so a replacement on the instance hears
  // them all.
  hits.onMotionEvent = (code, isSkill, timeScale) => {
    contacts.push(fighter.time + 70 / timeScale);
    hear(code, isSkill, timeScale);
  };
  fighter.blow();
  fighter.until(30);
  fighter.attack();
  for (let blow = 1; blow <= 10; blow++) {
    fighter.until(blow * serverPeriod);
    expect(fighter.blow()).toBeNull();
    expect(fighter.shown).toContain(`number@${fighter.time}`);
  }
  // The first swing hurries, to deliver the opening blow in time.
  expect(contacts[0]).toBeLessThanOrEqual(380);
  // The contact may fall between two milliseconds, while timers act on whole ones, hence the
  // rounding up.
  expect(fighter.shown.slice(0, 2)).toEqual(['number', 'flinch'].map((what) => `${what}@${Math.ceil(contacts[0])}`));
  // The server's blows lie at multiples of its period from 0, so a contact's phase can be taken
  // from its bare time. The first five swings are left out, as they may still be catching up.
  for (const contact of contacts.slice(5)) {
    expect(Math.abs(CombatPace.phaseError(contact, serverPeriod))).toBeLessThan(25);
  }
});

test('without prediction a swing lasts its period, whatever comes', () => {
  CombatPace.phaseLockEnabled = false;
  const fighter = new Fighter();
  fighter.blow();
  fighter.attack();
  fighter.until(1000);
  // The contact was at 470 × 1.4 = 658, so this blow would have to wait for the next swing; with
  // the lock off, the follow-through is still not hurried.
  fighter.blow(BEAR);
  expect(fighter.activeMotions[0].timeScale).toBeCloseTo(1000 / PERIOD);
});

// The blow is queued at 0 and the act follows at 100. A skill marker 100 ms into its clip gives
// 200 + 70 = 270, a clip of 990 ms at scale 9.9 ends at 200, and a weapon's marker leaves the blow
// to the 400 ms limit.
test.each<[string, (fighter: Fighter) => unknown, number]>([
  ['its marker', (fighter) => fighter.play({ 100: 35 }, { isSkill: true }), 270],
  ['the end of a stage without one', (fighter) => fighter.play({}, { isSkill: true, timeScale: 9.9 }), 200],
  ['no marker of a weapon', (fighter) => fighter.play({ 100: 31 }), 400],
  ['no stage that the caster lacks', ({ hits }) => hits.noteNoSkillImpact(), 100],
  ['no later cast', ({ hits }) => hits.beginSkillHitSequence(), 100],
])('the blow of a skill waits for %s', (_, act, showsAt) => {
  const fighter = new Fighter();
  fighter.hits.queueAttackHit(fighter.show('burn'), true);
  fighter.until(100);
  act(fighter);
  fighter.until(2000);
  expect(fighter.shown).toEqual([`burn@${showsAt}`]);
});

// The last argument of queueAttackHit() marks a death, and reset() shows those at once while it
// drops the flinch and the burn. The number comes first because reset() flushes numbers before
// reactions.
test('an attacker that goes takes its flinches along, but no number and no death', () => {
  const fighter = new Fighter();
  fighter.blow();
  fighter.hits.queueAttackHit(fighter.show('death'), false, false, true);
  fighter.hits.queueAttackHit(fighter.show('burn'), true);
  fighter.hits.queueAttackHit(fighter.show('ashes'), true, false, true);
  fighter.until(10);
  fighter.hits.reset();
  fighter.until(2000);
  expect(fighter.shown).toEqual(['number@10', 'death@10', 'ashes@10']);
});
