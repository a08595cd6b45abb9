/*
 * Holds the wording and colours of the tug-of-war, looked up by the numbers that the server sends,
 * and the short form of its scores. `TugOfWar` hands these tables on to its users and supplies a
 * fallback for team and denial numbers that have no entry here.
 */
import { TUG_DENIED as DENIED, TUG_TEAM as TEAM } from '../../net/packets/game/fair/tugOfWar';

export interface TeamInfo {
  name: string;
  color: string;
  dim: string;
}

/**
 * The `NONE` entry must stay: `teamInfo` falls back to it for an unknown team.
 */
export const TEAMS: Readonly<Record<number, TeamInfo>> = {
  [TEAM.NONE]: { name: '', color: 'rgba(255,255,255,0.7)', dim: 'transparent' },
  [TEAM.RED]: { name: 'Red', color: '#ff6b6b', dim: 'rgba(255, 107, 107, 0.25)' },
  [TEAM.BLUE]: { name: 'Blue', color: '#5ba8ff', dim: 'rgba(91, 168, 255, 0.25)' },
};

const modifier = (name: string, glyph: string, color: string, blurb: string) => ({ name, glyph, color, blurb });

/** By their ids; 0 is none. */
export const MODIFIERS = [
  null,
  modifier('Enraged Boss', '⚔', '#ff7a5c', 'The boss attacks faster. Watch your health.'),
  modifier('Weak Point', '◉', '#ffd24a', 'A weak point is exposed -- the marked side pushes harder.'),
  modifier('Push Shield', '⛨', '#7fb6ff', 'One side is shielded. Pushes against it are cut.'),
  modifier('Critical Window', '★', '#ffe66a', 'Every push counts DOUBLE. Go now.'),
  modifier('Role Swap', '⇄', '#c58cff', 'Sides are swapped. You have been moved across.'),
  modifier('Rest Period', '⏸', '#9aa4c0', 'The boss is immune. Reposition and heal up.'),
  modifier('Monster Invasion', '☠', '#ff9a5c', 'Minions are in the lane. Kill them for burst push.'),
  modifier('Balance Break', '✚', '#7fe3a0', 'Healing, buffs and minion kills pay DOUBLE.'),
] as const;

export const TIERS: readonly string[] = ['HELD', 'SMALL PUSH', 'MEDIUM PUSH', 'STRONG PUSH'];

export const DENIALS: Readonly<Record<number, string>> = {
  [DENIED.NOT_OPEN]: 'Registration is not open right now.',
  [DENIED.LEVEL]: 'Your level is outside the range for this match.',
  [DENIED.FULL]: 'Both teams are full. Try the next match.',
  [DENIED.DEAD]: 'You cannot enter the arena while dead.',
  [DENIED.ALREADY_IN]: 'You are already registered.',
  [DENIED.MOUNTED]: 'Dismount before entering the arena.',
  [DENIED.STARTED]: 'The match has already started. Wait for the next one.',
  [DENIED.SITTING_OUT]: 'You won an earlier round. Sit this one out so others get a chance.',
  [DENIED.IN_MATCH]: 'You are in a Vado za rad Izudur match -- finish it first.',
};

/**
 * Largest first, because `formatScore` takes the first unit that the value reaches.
 */
const UNITS = [
  [1_000_000, 'M'],
  [1000, 'K'],
] as const;

/** Halves go up, which `toFixed` alone doesn't promise: 1450 is 1.5K. */
export function formatScore(value = 0): string {
  // Below 1000 no unit is found, and the empty list leaves both names undefined.
  const [size, letter] = UNITS.find(([least]) => value >= least) ?? [];
  if (!size) return String(Math.round(value));
  // Below ten units one decimal is kept: 1450 / 100 = 14.5 rounds to 15 and gives 1.5K, while
  // 12,345 gives 12K. Rounding to whole tenths first leaves `toFixed` only the trailing zero to
  // add, as in 10.0K.
  return `${value < 10 * size ? (Math.round(value / (size / 10)) / 10).toFixed(1) : Math.round(value / size)}${letter}`;
}
