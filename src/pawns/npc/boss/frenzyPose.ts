import * as THREE from 'three';

/** From the start to the eruption, and from the settling to the end. */
export const RAGE_FRENZY_PEAK_MS = 900;
export const RAGE_FRENZY_SETTLE_MS = 500;
const RAGE_FRENZY_SWELL = 0.16;
/** After the eruption. */
const RAGE_FRENZY_STOMP_START_MS = 380;
const RAGE_FRENZY_STOMP_RISE_MS = 240;
const RAGE_FRENZY_STOMP_SLAM_MS = 120;
const RAGE_FRENZY_STOMP_GAP_MS = 420;
const RAGE_FRENZY_STOMP_HEIGHT = 0.16;
const RAGE_FRENZY_TWIST = 0.42;
const RAGE_FRENZY_TWIST_HZ = 2.4;

const LEAP_MS = 160;
const FALL_MS = 260;
const THRASH = { afterMs: 200, growsMs: 250, tremble: 0.012 };
const SHIVER = { twist: 0.06, perMs: 0.065, tremble: [0.008, 0.03] } as const;

/** The shapes that the body passes through. */
const UPRIGHT = { width: 1, tallness: 1, hop: 0 };
const CROUCHED = { width: 1.05, tallness: 0.9, hop: 0 };
const STRETCHED = { width: 1.1, tallness: 1.32, hop: 0.1 };
const SWOLLEN = { width: 1 + RAGE_FRENZY_SWELL, tallness: 1 + RAGE_FRENZY_SWELL, hop: 0 };

/** `hop` and `tremble` are shares of the boss's height, `twist` is radians. `landing` numbers the stomp that has just come down. */
const pose = { ...UPRIGHT, twist: 0, tremble: 0, landing: 0 };

const { lerp, smoothstep } = THREE.MathUtils;
const _frenzySmooth = (value: number) => smoothstep(value, 0, 1);

/** How a boss stands so many milliseconds into its frenzy; the record is only lent. */
export function frenzyPose(time: number, duration: number): Readonly<typeof pose> {
  pose.landing = 0;
  if (time < RAGE_FRENZY_PEAK_MS) charge(time);
  else rave(time - RAGE_FRENZY_PEAK_MS, duration - RAGE_FRENZY_SETTLE_MS - RAGE_FRENZY_PEAK_MS);
  return pose;
}

function charge(time: number): void {
  const part = _frenzySmooth(time / RAGE_FRENZY_PEAK_MS);
  blend(UPRIGHT, CROUCHED, part);
  pose.tremble = lerp(SHIVER.tremble[0], SHIVER.tremble[1], part);
  pose.twist = SHIVER.twist * part * Math.sin(SHIVER.perMs * time);
}

/** Both times count from the eruption. */
function rave(time: number, settlesAt: number): void {
  if (time < LEAP_MS) blend(CROUCHED, STRETCHED, Math.sin(((time / LEAP_MS) * Math.PI) / 2));
  else blend(STRETCHED, SWOLLEN, _frenzySmooth((time - LEAP_MS) / FALL_MS));

  const fury = 1 - _frenzySmooth((time - settlesAt) / RAGE_FRENZY_SETTLE_MS);
  pose.width = lerp(1, pose.width, fury);
  pose.tallness = lerp(1, pose.tallness, fury);
  const swing = Math.sin((2 * Math.PI * RAGE_FRENZY_TWIST_HZ * time) / 1000);
  pose.twist = RAGE_FRENZY_TWIST * _frenzySmooth((time - THRASH.afterMs) / THRASH.growsMs) * fury * swing;
  pose.tremble = THRASH.tremble * fury;
  stomp(time - RAGE_FRENZY_STOMP_START_MS, settlesAt - RAGE_FRENZY_STOMP_START_MS);
}

/** Both times count from the first stomp. None begins that wouldn't come down before the boss settles. */
function stomp(time: number, settlesAt: number): void {
  const cycle = Math.floor(time / RAGE_FRENZY_STOMP_GAP_MS);
  const start = cycle * RAGE_FRENZY_STOMP_GAP_MS;
  if (cycle < 0 || start + RAGE_FRENZY_STOMP_RISE_MS + RAGE_FRENZY_STOMP_SLAM_MS > settlesAt) return;
  const rise = (time - start) / RAGE_FRENZY_STOMP_RISE_MS;
  const slam = (time - start - RAGE_FRENZY_STOMP_RISE_MS) / RAGE_FRENZY_STOMP_SLAM_MS;
  if (slam < 1) {
    pose.hop += RAGE_FRENZY_STOMP_HEIGHT * (rise < 1 ? Math.sin((rise * Math.PI) / 2) : 1 - slam * slam);
    return;
  }
  pose.width *= CROUCHED.width;
  pose.tallness *= CROUCHED.tallness;
  pose.landing = cycle + 1;
}

function blend(from: typeof UPRIGHT, to: typeof UPRIGHT, part: number): void {
  pose.width = lerp(from.width, to.width, part);
  pose.tallness = lerp(from.tallness, to.tallness, part);
  pose.hop = lerp(from.hop, to.hop, part);
}
