export const GOLD = 0xffbe49;
export const FIRE = 0xff6329;
export const BLUE = 0x617d9d;
export const ICE = 0x9bedef;
export const EARTH = 0xc58b55;

export interface Theme {
  /** Rings, runes, columns and dots of most things, and whatever is lit. */
  glow: number;
  fire: number;
  /** What sleeps. */
  cold: number;
  stone: number;
  /** A highlighted gem. */
  hot: number;
  /** The aura of an egg that can't be lifted yet. */
  lock: number;
  /** Factors of red, green and blue. */
  route: readonly [number, number, number];
  fruit: number;
  leaf: number;
  nest: number;
  rock?: number;
  /** Everything is taller and thornier. */
  spikes: boolean;
  /** Colours of bursts that give way to others. */
  remap: Readonly<Record<number, number>>;
}

// biome-ignore format: a row a line reads as a table
export const THEMES: Readonly<Record<string, Theme>> = {
  classic: {
    glow: GOLD, fire: FIRE, cold: BLUE, stone: 0x383841, hot: 0xffe5a0, lock: FIRE, route: [1, 0.63, 0.2],
    fruit: 0xffcb42, leaf: 0x98cc69, nest: 0x655047, spikes: false, remap: {},
  },
  hell: {
    glow: 0xff5a1f, fire: 0xff2a0a, cold: 0x8c1212, stone: 0x1d191b, hot: 0xffc49a, lock: 0x8c1212,
    route: [1, 0.3, 0.08], fruit: 0x6e0d0d, leaf: 0x161212, nest: 0xb3a58c, rock: 0x221c1c, spikes: true,
    remap: { [GOLD]: 0xff5a1f, [FIRE]: 0xff2a0a, [ICE]: 0xff6a2a, [EARTH]: 0x4a3f3c },
  },
};

export const themeOf = (name = 'classic'): Theme => (Object.hasOwn(THEMES, name) ? THEMES[name] : THEMES.classic);
