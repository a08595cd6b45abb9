/*
 * Adds experience to a player and carries it through as many levels as it pays for. A kill enters
 * through shareExp, which splits the amount, applies each sharer's clan bonus and hands every
 * share to gainExp.
 */
import { PARTY_RULE_EXP_PER_PLAYER } from '#src/constants/serverCodes';
import { ClanSkillData } from '#src/gamedata/company/clan/ClanSkillData';
import { expUpdate, levelUp } from '#src/net/packets/game/character/character';
import type { Player } from '../../types';
import { companionsOf, partyOf } from '../Party';
import { announceUnlocks } from './achievements';

const HIGHEST_LEVEL = 250;
const STAT_POINTS = 12;
const SKILL_POINTS = 1;

/** Experience counts from the level's beginning; what is too much goes into the next one. */
export function gainExp(player: Player, amount: number, fromObjectIdx = 0): void {
  const { character, objectIdx, zones } = player;
  character.exp += amount;
  player.push(expUpdate, { xp: character.exp, stamina: character.stamina, fromObjectIdx });
  for (;;) {
    // Asked anew in each round, as the need changes with the level. If two levels need 100 and
    // 120, then 250 experience gives both and leaves 30. At the highest level the experience just
    // piles up.
    const need = player.reckoned.stats.getNeedRawExp();
    if (character.exp < need || character.level >= HIGHEST_LEVEL) break;
    character.exp -= need;
    character.level++;
    player.account.deeds.noteLevel(character.id);
    character.statPoints += STAT_POINTS;
    character.skillPoints += SKILL_POINTS;
    character.hp = player.reckoned.maxHp;
    character.mp = player.reckoned.maxMp;
    const { level, exp: xp, statPoints, skillPoints } = character;
    zones.tell(player.zoneNo, levelUp, { objectIdx, level, xp, statPoints, skillPoints });
  }
  announceUnlocks(player);
}

/** A kill's experience: a party grows by it, and its members nearby share it, unless each keeps their own. */
export function shareExp(victor: Player, amount: number, fromObjectIdx: number): void {
  // The victor is among the companions, so the division below has at least one sharer. Rounding up
  // gives three players 34 each of 100, while the party itself gains the undivided 100.
  const party = partyOf(victor);
  const sharers = party && !(party.rule & PARTY_RULE_EXP_PER_PLAYER) ? companionsOf(victor) : [victor];
  const share = Math.ceil(amount / sharers.length);
  for (const player of sharers) {
    const factor = player.zones.clans.factorFor(player.character, ClanSkillData.BONUS_XPRATE);
    gainExp(player, Math.round(share * factor), fromObjectIdx);
  }
  party?.gainXP(amount);
}
