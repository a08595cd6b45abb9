/*
 * Adds experience and turns it into levels, one at a time, until the rest is too little for
 * another or the highest level is reached.
 */
import { expUpdate, levelUp } from '#src/net/packets/game/character/character';
import type { Player } from '../types';

const HIGHEST_LEVEL = 250;
const STAT_POINTS = 12;
const SKILL_POINTS = 1;

/** Experience counts from the level's beginning; what is too much goes into the next one. */
export function gainExp(player: Player, amount: number, fromObjectIdx = 0): void {
  const { character, objectIdx, zones } = player;
  character.exp += amount;
  // Sent before levels are taken off; levelUp then carries what remains.
  player.push(expUpdate, { xp: character.exp, stamina: character.stamina, fromObjectIdx });
  for (;;) {
    // Asked anew for each level. If two levels need 100 and 150, a gain of 300 from zero passes
    // both and leaves 50 for the next.
    const need = player.reckoned.stats.getNeedRawExp();
    if (character.exp < need || character.level >= HIGHEST_LEVEL) return;
    character.exp -= need;
    character.level++;
    character.statPoints += STAT_POINTS;
    character.skillPoints += SKILL_POINTS;
    character.hp = player.reckoned.maxHp;
    character.mp = player.reckoned.maxMp;
    const { level, exp: xp, statPoints, skillPoints } = character;
    zones.tell(player.zoneNo, levelUp, { objectIdx, level, xp, statPoints, skillPoints });
  }
}
