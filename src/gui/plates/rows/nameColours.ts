import type { NpcStats } from '#src/gamedata/character/NpcStats';
import type { ZoneObject } from '#src/objects/ZoneObject';

const NEUTRAL = 'white';
const NPC_NAME_COLOR = '#ffd76a';

/** From how many levels above the player on a monster's name has which colour: from deadly down to harmless. */
const MONSTER_CON_COLOR_TABLE = [
  [10, '#dd9bff'],
  [6, '#ff7d7d'],
  [3, '#ffae57'],
  [-2, '#fff07a'],
  [-6, '#93ea8d'],
  [-11, '#9ccfff'],
] as const;
const HARMLESS = '#c9ced6';

/** From which Legend level on the badge has which colour. */
const LEGEND_BADGE_TIERS = [
  [200, '#ff8ae0'],
  [100, '#ff9b5c'],
  [50, '#ffd75e'],
  [20, '#8fe6ff'],
  [1, '#d9e4ee'],
] as const;

/** The access level from which on somebody speaks for the house. */
export const STAFF_ACCESS_LEVEL = 300;
const STAFF_NAME_COLOR = '#ffb46b';
const OWN_NAME_COLOR = '#b9f2ff';

function tierOf(tiers: readonly (readonly [least: number, colour: string])[], value: number): string | undefined {
  return tiers.find(([least]) => value >= least)?.[1];
}

export function monsterNameColour({ type, stats }: ZoneObject): string {
  if (type === 'npc') return NPC_NAME_COLOR;
  if (type !== 'mob' || !stats || MC?.level === undefined) return NEUTRAL;
  return _monsterConColor((stats as NpcStats).getLevel() - MC.level);
}

/** How dangerous a monster is, by the levels that it is above the player. */
function _monsterConColor(difference: number): string {
  return tierOf(MONSTER_CON_COLOR_TABLE, difference) ?? HARMLESS;
}

export function playerNameColour({ type, accessLevel = 0 }: ZoneObject): string {
  if (accessLevel >= STAFF_ACCESS_LEVEL) return STAFF_NAME_COLOR;
  return type === 'local' ? OWN_NAME_COLOR : NEUTRAL;
}

/** A star with the player's Legend level, if there is one to show. */
export function legendBadge({ legendLevel }: ZoneObject): { text: string; colour: string } | null {
  const level = Number(legendLevel) || 0;
  const colour = tierOf(LEGEND_BADGE_TIERS, level);
  return colour ? { text: ` ★${level}`, colour } : null;
}
