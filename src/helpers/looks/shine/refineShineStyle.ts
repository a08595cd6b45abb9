/** What each refine grade looks like. */
import * as THREE from 'three';

export const FIRST_SHINING_GRADE = 3;
export const REFINE_GLOW_MAX_GRADE = 30;
const REFINE_GLOW_STRENGTH = 1.4;
const FIRST_BAND_GRADE = 16;
const SECOND_BAND_GRADE = 21;
const FIRST_LIGHTNING_GRADE = 26;

/** A grade between two stops blends them. */
const REFINE_SHINE_COLOR_STOPS = [
  { grade: 1, primary: 0x8ca8c9, secondary: 0xd8ecff },
  { grade: 2, primary: 0x8ca8c9, secondary: 0xd8ecff },
  { grade: 3, primary: 0x9fc9ee, secondary: 0xe6f6ff },
  { grade: 4, primary: 0x2f88ff, secondary: 0xb6e2ff },
  { grade: 5, primary: 0x3ed879, secondary: 0xc9ffda },
  { grade: 6, primary: 0xff68bd, secondary: 0xffd8ed },
  { grade: 7, primary: 0xff3f49, secondary: 0xffb8ad },
  { grade: 8, primary: 0xffa126, secondary: 0xffe47d },
  { grade: 9, primary: 0xffc21c, secondary: 0xfff0a0 },
  { grade: 10, primary: 0xffdc55, secondary: 0xffffff },
  { grade: 11, primary: 0xa2f6bd, secondary: 0xecfff1 },
  { grade: 12, primary: 0x4bdcff, secondary: 0xdcfaff },
  { grade: 13, primary: 0x3d8fff, secondary: 0xd2edff },
  { grade: 14, primary: 0xa66cff, secondary: 0xebdcff },
  { grade: 15, primary: 0x8bd8ff, secondary: 0xffffff },
  { grade: 16, primary: 0x72ccff, secondary: 0xf4fcff },
  { grade: 30, primary: 0x72ccff, secondary: 0xf4fcff },
] as const;

/** Of the grades from 1 on that have no bands. */
const STEADY_GLOWS = [0, 0, 0.034, 0.09, 0.1, 0.11, 0.12, 0.135, 0.155, 0.175, 0.185, 0.195, 0.21, 0.23, 0.255];

/** Each pair is the value at the first and at the last grade. */
const BANDED = {
  grades: [FIRST_BAND_GRADE, FIRST_LIGHTNING_GRADE - 1],
  baseGlow: [0.255, 0.31],
  intensity: [0.5, 0.78],
  speed: [0.1, 0.13],
  width: [0.095, 0.12],
};
const HIGHEST: typeof BANDED = {
  grades: [FIRST_LIGHTNING_GRADE, REFINE_GLOW_MAX_GRADE],
  baseGlow: [0.31, 0.36],
  intensity: [0.8, 0.94],
  speed: [0.132, 0.14],
  width: [0.12, 0.125],
};

export interface ShineStyle {
  primary: THREE.Color;
  secondary: THREE.Color;
  /** Of the steady glow. */
  baseGlow: number;
  /** Of the wandering bands: how many, how bright, how fast and how wide. */
  sweepCount: number;
  intensity: number;
  speed: number;
  width: number;
  /** What the programs can do beyond that; no grade asks for it. */
  rim: number;
  sparkle: number;
  sparkleDensity: number;
  prism: number;
  crown: number;
}

export interface LightningStyle {
  readonly color: number;
  /** Flashes a second, and their opacity at the peak. */
  readonly speed: number;
  readonly opacity: number;
  /** In radii of the item: the bolt's size, and its distance from the item's middle. */
  readonly boltScale: number;
  readonly offset: number;
  readonly bolts: number;
  /** Strength of a second flash that follows the first. */
  readonly aftershock: number;
}

/** By grade. */
export const REFINE_LIGHTNING_STYLES: Readonly<Record<number, LightningStyle | undefined>> = {
  26: { color: 0x249dff, speed: 0.5, opacity: 0.4, boltScale: 0.8, offset: 1.47, bolts: 1, aftershock: 0 },
  27: { color: 0x249dff, speed: 0.53, opacity: 0.435, boltScale: 0.825, offset: 1.4825, bolts: 1, aftershock: 0 },
  28: { color: 0x249dff, speed: 0.56, opacity: 0.47, boltScale: 0.85, offset: 1.495, bolts: 2, aftershock: 0 },
  29: { color: 0x249dff, speed: 0.59, opacity: 0.505, boltScale: 0.875, offset: 1.5075, bolts: 2, aftershock: 0.14 },
  30: { color: 0x249dff, speed: 0.62, opacity: 0.54, boltScale: 0.9, offset: 1.52, bolts: 2, aftershock: 0.22 },
};

const { clamp, inverseLerp, mapLinear } = THREE.MathUtils;
const knownGrade = (grade: number) => clamp(Math.trunc(grade), 1, REFINE_GLOW_MAX_GRADE);

export function refineShineColor(grade: number, key: 'primary' | 'secondary'): THREE.Color {
  const known = knownGrade(grade);
  const at = REFINE_SHINE_COLOR_STOPS.findIndex((stop, i) => i > 0 && stop.grade >= known);
  const [lower, upper] = REFINE_SHINE_COLOR_STOPS.slice(at - 1);
  return new THREE.Color(lower[key]).lerp(new THREE.Color(upper[key]), inverseLerp(lower.grade, upper.grade, known));
}

export function refineShineStyle(grade: number): ShineStyle {
  const known = knownGrade(grade);
  const style: ShineStyle = {
    primary: refineShineColor(known, 'primary'),
    secondary: refineShineColor(known, 'secondary'),
    baseGlow: STEADY_GLOWS[known - 1],
    sweepCount: 0,
    intensity: 0,
    speed: 0.09,
    width: 0.1,
    rim: 0,
    sparkle: 0,
    sparkleDensity: 2.35 + (1.45 * known) / REFINE_GLOW_MAX_GRADE,
    prism: 0,
    crown: 0,
  };
  if (known >= FIRST_BAND_GRADE) {
    const { grades, ...ranges } = known < FIRST_LIGHTNING_GRADE ? BANDED : HIGHEST;
    for (const key of ['baseGlow', 'intensity', 'speed', 'width'] as const) {
      style[key] = mapLinear(known, grades[0], grades[1], ranges[key][0], ranges[key][1]);
    }
    style.sweepCount = known < SECOND_BAND_GRADE ? 1 : 2;
  }
  style.baseGlow *= REFINE_GLOW_STRENGTH;
  return style;
}
