import type { Pixels } from '../formats/textures/encodeTexture';
import { clamp, ease } from '../maths';
import { type Colour, colourOf, cover } from '../palette';
import { noise, roughness } from '../pictures/noise';
import { randomFrom } from '../randomFrom';
import { heightAt } from './dome';

const WIDTH = 2048;
const HEIGHT = 512;

/** The colours of an hour, as `#rrggbb`. */
export interface SkyLook {
  zenith: string;
  middle: string;
  horizon: string;
  /** Around the sun, and the sun's own. */
  glow: string;
  sun: string;
  /** Radians to the left of the east, and above the horizon. */
  sunAt: readonly [round: number, height: number];
  cloud: string;
  cloudShade: string;
  /** How much of the sky is clouded, from 0 to 1. */
  clouds: number;
  /** The mountains' shade and light; the far ones fade into the horizon. */
  rock: string;
  rockLight: string;
  woods: string;
  stars?: number;
  moonAt?: readonly [round: number, height: number];
}

type Field = (u: number, v: number) => number;

const { cos, sin, min, max, PI } = Math;

/** Works a slow function out on a coarse grid, and fills in between. */
function coarse(width: number, height: number, work: Field): Field {
  const values = Float32Array.from({ length: width * (height + 1) }, (_, i) => {
    return work((i % width) / width, Math.floor(i / width) / height);
  });
  return (u, v) => {
    const [x, y] = [u * width, v * height];
    const [i, j] = [Math.floor(x), min(height - 1, Math.floor(y))];
    const at = (di: number, dj: number) => values[(j + dj) * width + ((i + di) % width)];
    const [fx, fy] = [x - i, y - j];
    return (at(0, 0) * (1 - fx) + at(1, 0) * fx) * (1 - fy) + (at(0, 1) * (1 - fx) + at(1, 1) * fx) * fy;
  };
}

/** Where one looks from the middle of the dome. */
function wayTo(u: number, v: number): [x: number, y: number, z: number] {
  const [round, height] = [2 * PI * u, heightAt(v)];
  return [cos(round) * cos(height), sin(round) * cos(height), sin(height)];
}

/** Long banks of clouds, flatter towards the horizon. */
const clouds = coarse(512, 256, (u, v) => {
  const [x, y, z] = wayTo(u, v);
  const flat = 1 / (max(0, z) + 0.16);
  const drift = roughness(x * flat * 0.5 + 9, y * flat * 0.5, 3, 3);
  return roughness(x * flat * 1.1 + drift * 1.6, y * flat * 2 + drift * 1.6, 5, 5);
});

/**
 * How much higher than its hill a wood stands here. A texel is wider than a far tree, so the wood is groves and
 * crowns of uneven size: a row of tips would show the texels.
 */
const woods = Float32Array.from({ length: WIDTH }, (_, i) => {
  const round = (2 * PI * i) / WIDTH;
  const around = (bumps: number, layer: number) => noise(cos(round) * bumps + 7, sin(round) * bumps, layer);
  const dense = ease(0.42, 0.6, around(4, 1));
  return dense * (0.001 + 0.006 * around(40, 20) + 0.004 * around(130, 40));
});

/** Rows of the picture in which a crest passes into what lies behind it. */
const CREST_ROWS = 1.8;

/** The mountains around the lake, the farthest range first: how high each stands, in radians, and how pale it is. */
const RANGES = [
  { high: 0.17, rough: 2.3, seed: 3, fade: 0.5 },
  { high: 0.1, rough: 3.4, seed: 11, fade: 0.25 },
  { high: 0.045, rough: 5, seed: 23, fade: 0.04, woods },
].map((range) => {
  const crest = Float32Array.from({ length: WIDTH }, (_, i) => {
    const round = (2 * PI * i) / WIDTH;
    const rise = roughness(cos(round) * range.rough + range.seed, sin(round) * range.rough, range.seed, 6);
    return range.high * max(0.12, 2.4 * (rise - 0.28));
  });
  return { ...range, crest };
});

/** Slopes and gullies that run down from the crests. */
const slopes = coarse(1024, 256, (u, v) => {
  const [x, y, z] = wayTo(u, v);
  return roughness(x * 9 + z * 14, y * 9 - z * 14, z * 26, 5);
});

/** Paints the sky over the lake at an hour of the day, with the mountains around it. */
export function paintSky(look: SkyLook): Pixels {
  const { stars = 0, moonAt } = look;
  const zenith = colourOf(look.zenith);
  const middle = colourOf(look.middle);
  const horizon = colourOf(look.horizon);
  const glow = colourOf(look.glow);
  const sun = colourOf(look.sun);
  const cloud = colourOf(look.cloud);
  const cloudShade = colourOf(look.cloudShade);
  const rock = colourOf(look.rock);
  const rockLight = colourOf(look.rockLight);
  const wood = colourOf(look.woods);
  const star: Colour = [255, 250, 235];
  const moonlight: Colour = [255, 246, 220];

  const random = randomFrom(41);
  const [sunRound, sunHeight] = look.sunAt;
  const sunWay = [cos(sunRound) * cos(sunHeight), sin(sunRound) * cos(sunHeight), sin(sunHeight)];
  const data = new Uint8ClampedArray(WIDTH * HEIGHT * 4).fill(255);
  const air = [0, 0, 0];
  const ground = [0, 0, 0];
  for (let row = 0; row < HEIGHT; row++) {
    const v = (row + 0.5) / HEIGHT;
    const height = heightAt(v);
    const step = height - heightAt(v + 1 / HEIGHT);
    const [flat, up] = [cos(height), sin(height)];
    // Light lies along the horizon under a low sun.
    const low = ease(0.5, 0, height);
    for (let column = 0; column < WIDTH; column++) {
      const u = (column + 0.5) / WIDTH;
      const round = 2 * PI * u;
      const toSun = cos(round) * flat * sunWay[0] + sin(round) * flat * sunWay[1] + up * sunWay[2];
      const sunny = max(0, toSun);
      const shine = clamp(0.75 * sunny ** 14 + 0.55 * sunny ** 3 * low);
      for (let i = 0; i < 3; i++) air[i] = horizon[i];
      cover(air, middle, ease(0, 0.42, height));
      cover(air, zenith, ease(0.42, 1.2, height));
      cover(air, glow, shine);

      if (height > RANGES[0].crest[column]) {
        const here = clouds(u, v);
        const bank = ease(0.62 - 0.22 * look.clouds, 0.8 - 0.1 * look.clouds, here) * ease(0.01, 0.14, height);
        if (height > 0.08 && bank < 0.2 && random() < stars * 0.0016) cover(air, star, 0.35 + 0.65 * random() ** 2);
        if (moonAt) cover(air, moonlight, moon(round, height, moonAt));
        cover(air, sun, ease(0.9993, 0.9997, toSun));
        if (bank > 0) {
          const rim = clamp((here - clouds(u, max(0, v - 0.02))) * 7);
          cover(air, cloudShade, 0.8 * bank);
          cover(air, cloud, 0.8 * bank * clamp(0.15 + 0.8 * sunny ** 2 + 0.5 * rim));
        }
      }
      for (const { crest, fade, woods } of RANGES) {
        // They go on below the horizon, or a pale line would lie over the far water.
        const share = clamp((crest[column] + (woods?.[column] ?? 0) - height) / (CREST_ROWS * step) + 0.5);
        if (share === 0) continue;
        const slope = slopes(u, v);
        for (let i = 0; i < 3; i++) ground[i] = rock[i];
        if (woods) cover(ground, wood, clamp(1.35 - slope));
        else cover(ground, rockLight, clamp((slope - 0.42) * 3.2) * (0.35 + 0.65 * ease(-0.2, 1, toSun)));
        // Haze lies over the water, and fills with light towards the sun.
        const haze = clamp(fade + 0.6 * ease(0.05, 0, height) + (woods ? 0.17 : 0.35) * shine);
        cover(ground, horizon, haze);
        cover(ground, glow, haze * 0.6 * shine);
        cover(air, ground, share);
      }
      const grain = (random() - 0.5) * 5;
      const at = 4 * (row * WIDTH + column);
      for (let i = 0; i < 3; i++) data[at + i] = air[i] + grain;
    }
  }
  return { width: WIDTH, height: HEIGHT, data };
}

/** How much of a young moon lies here. */
function moon(round: number, height: number, [moonRound, moonHeight]: readonly [number, number]): number {
  const [x, y] = [(round - moonRound) * cos(moonHeight), height - moonHeight];
  const inside = ease(0.03, 0.027, Math.hypot(x, y));
  return inside * ease(0.026, 0.029, Math.hypot(x + 0.013, y - 0.008));
}
