/** What a swing's clip looks like, as the pawn measures it. */
interface SwingClip {
  /** Where the clip ends, as a part of the swing; 1 unless it plays once. */
  endFrac?: number;
  /** How long the attacker took to start this swing after the one before. */
  startGapMs?: number;
}

const positive = (value: number | undefined, otherwise: number): number => (value && value > 0 ? value : otherwise);

/** A swing that has less than this left is not worth bending. */
const LEAST_RETIME_MS = 16;
/** A fight goes on while the last blow is at most this many periods old. */
const RECENT_PERIODS = 1.5;
const LEAST_SAMPLES = 3;

/**
 * How long a swing lasts, and how each is sized so that the weapon connects when the zone server's damage arrives. The
 * server paces its blows with the same figures, so weapons of all kinds swing at one rate for a given attack speed.
 *
 * Times are milliseconds of the wall clock; fractions are parts of a swing.
 */
export const CombatPace = {
  /** Normal; higher is faster. */
  BASE_ATTACK_SPEED: 100,
  BASE_SWING_MS: 1400,
  MONSTER_SWING_MS: 1000,
  MIN_SWING_MS: 250,
  SERVER_TICK_MS: 50,
  /** How far an ordinary swing may be shortened or stretched. */
  PHASE_MAX_CORRECTION: 0.25,
  /** Which gaps between two blows say something of the attacker's rhythm, in periods, and how many of them are kept. */
  CADENCE_MIN_FRAC: 0.6,
  CADENCE_MAX_FRAC: 1.6,
  CADENCE_WINDOW: 6,
  /** In which the rest of a cut swing is played out. */
  FOLLOW_THROUGH_CUT_MS: 40,
  /** The shortest that a swing may be that has to deliver an opening blow. */
  DELIVER_MIN_FRAC: 0.42,

  /** Off, every swing lasts one period. */
  phaseLockEnabled: true,
  /** Off, the number of an opening blow shows at once. */
  openingHitHoldEnabled: true,

  /** Rounded up to the server's ticks, for only on them it lets a blow fall. */
  swingPeriodMs(attackSpeed?: number, baseMs?: number): number {
    const { BASE_SWING_MS, BASE_ATTACK_SPEED, MIN_SWING_MS, SERVER_TICK_MS } = CombatPace;
    const raw = (positive(baseMs, BASE_SWING_MS) * BASE_ATTACK_SPEED) / positive(attackSpeed, BASE_ATTACK_SPEED);
    // A hair's breadth, lest rounding errors lift an exact multiple to the next tick.
    return Math.ceil((Math.max(MIN_SWING_MS, raw) - 0.001) / SERVER_TICK_MS) * SERVER_TICK_MS;
  },

  /** The time scale at which a clip of so many seconds lasts one period. */
  motionTimeScale(motionLength: number, attackSpeed?: number, baseMs?: number): number {
    return motionLength > 0 ? motionLength / (CombatPace.swingPeriodMs(attackSpeed, baseMs) / 1000) : 1;
  },

  /** How far contact and blow miss each other, whole periods aside; above 0 the weapon connects too late. */
  phaseError(rawMs: number, periodMs: number): number {
    if (!(periodMs > 0)) return 0;
    const error = rawMs % periodMs;
    if (error > periodMs / 2) return error - periodMs;
    return error <= -periodMs / 2 ? error + periodMs : error;
  },

  /** The attacker's measured period: the middle of its gaps, for one of them may be short by chance. */
  cadenceMs(gaps: readonly number[] | null | undefined, nominalMs: number): number {
    if (!gaps || gaps.length < LEAST_SAMPLES) return nominalMs;
    const sorted = [...gaps].sort((a, b) => a - b);
    const middle = sorted.length >> 1;
    return sorted.length % 2 ? sorted[middle] : (sorted[middle - 1] + sorted[middle]) / 2;
  },

  /** The shortest and the longest that an ordinary swing may be. */
  _swingBounds(periodMs: number): { lo: number; hi: number } {
    const { MIN_SWING_MS, PHASE_MAX_CORRECTION } = CombatPace;
    return {
      lo: Math.max(MIN_SWING_MS, periodMs * (1 - PHASE_MAX_CORRECTION)),
      hi: periodMs * (1 + PHASE_MAX_CORRECTION),
    };
  },

  /**
   * How long a swing that starts now should last. What is aimed is its end, so that the next swing, at its plain length,
   * connects on a blow; only a swing that carries a held opening number has a deadline (0: none) for its own contact.
   */
  planSwingMs(
    periodMs: number,
    startMs: number,
    lastPacketMs: number,
    contactFrac: number,
    holdDeadlineMs: number,
    opts?: SwingClip,
  ): number {
    if (!CombatPace.phaseLockEnabled || !(contactFrac > 0)) return periodMs;
    const endFrac = positive(opts?.endFrac, 1);
    const gap = positive(opts?.startGapMs, 0);
    const sinceLast = startMs - lastPacketMs;
    const recent = lastPacketMs > 0 && sinceLast <= RECENT_PERIODS * periodMs;
    const { lo, hi } = CombatPace._swingBounds(periodMs);

    if (holdDeadlineMs > 0) {
      let duration = (holdDeadlineMs - startMs) / contactFrac;
      if (recent) {
        const nextPacket = lastPacketMs + Math.max(1, Math.ceil(sinceLast / periodMs)) * periodMs;
        duration = Math.min(duration, (nextPacket - contactFrac * periodMs - gap - startMs) / endFrac);
      }
      const floor = Math.max(CombatPace.MIN_SWING_MS, periodMs * CombatPace.DELIVER_MIN_FRAC);
      return Math.min(hi, Math.max(floor, duration));
    }
    if (!recent) return periodMs;

    // The last blow at or before this swing's own contact; the next swing may meet the one after it, or the one after that.
    const before = Math.max(0, Math.floor((sinceLast + contactFrac * periodMs) / periodMs));
    let best = periodMs;
    let least = Number.POSITIVE_INFINITY;
    for (let later = 1; later <= 2; later++) {
      const nextStart = lastPacketMs + (before + later) * periodMs - contactFrac * periodMs;
      const duration = Math.min(hi, Math.max(lo, (nextStart - gap - startMs) / endFrac));
      const error = Math.abs(startMs + duration * endFrac + gap - nextStart);
      if (error < least) {
        least = error;
        best = duration;
      }
    }
    return best;
  },

  /** How much longer the running swing should last, now that an opening blow has come; nothing leaves it as it is. */
  retimeRemainingMs(
    periodMs: number,
    startMs: number,
    nowMs: number,
    contactFrac: number,
    endFrac?: number,
    startGapMs?: number,
  ): number | null {
    if (!CombatPace.phaseLockEnabled || !(contactFrac > 0)) return null;
    const end = positive(endFrac, 1);
    const { lo, hi } = CombatPace._swingBounds(periodMs);
    const finishAt = nowMs + periodMs - contactFrac * periodMs - positive(startGapMs, 0);
    const total = Math.min(hi * end, Math.max(lo * end, finishAt - startMs));
    const remaining = total - (nowMs - startMs);
    return remaining > LEAST_RETIME_MS ? remaining : null;
  },
};

declare global {
  var CombatPace: typeof import('./CombatPace').CombatPace;
}
globalThis.CombatPace = CombatPace;
