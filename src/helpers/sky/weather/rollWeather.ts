/** What falls from the sky. */
export const WEATHER = { NONE: 0, RAIN: 1, SNOW: 2 } as const;
export type WeatherKind = (typeof WEATHER)[keyof typeof WEATHER];

export const WEATHER_NAMES = ['clear', 'rain', 'snow'] as const;

/** The odds of clear sky, rain and snow, by season. */
const SEASON_WEIGHTS = [
  [0.6, 0.4, 0],
  [0.8, 0.2, 0],
  [0.7, 0.28, 0.02],
  [0.5, 0.05, 0.45],
] as const;

/** The servers have no weather: everybody in a zone reckons the same one for a stretch of its clock. */
export function rollWeather(zone: number, epoch: number, season: number): { kind: WeatherKind; intensity: number } {
  const seed = Math.imul(zone + 1, 73856093) ^ Math.imul(epoch, 19349663) ^ Math.imul(season + 1, 83492791);
  const roll = hashRand(seed);
  const [clear, rain] = SEASON_WEIGHTS[season];
  if (roll < clear) return { kind: WEATHER.NONE, intensity: 0 };
  const kind = roll < clear + rain ? WEATHER.RAIN : WEATHER.SNOW;
  return { kind, intensity: 0.5 + 0.5 * hashRand(seed ^ 0x5bd1e995) };
}

/** One step of the mulberry32 generator: from 0 up to, not including, 1. */
function hashRand(seed: number): number {
  let t = (seed + 0x6d2b79f5) | 0;
  t = Math.imul(t ^ (t >>> 15), t | 1);
  t ^= t + Math.imul(t ^ (t >>> 7), t | 61);
  return ((t ^ (t >>> 14)) >>> 0) / 2 ** 32;
}
