/*
 * Applies a used item to the player. The first kind that matches decides: a book that teaches a
 * skill, a book that resets skills or stats, or else something that restores health or mana.
 * Health and mana change on the character itself, and the zone is then told both values in one
 * packet.
 */
import { ABILTYPE } from '../../../src/gamedata/ABILTYPE';
import { RESET_BOOK_WHAT, USE_TYPE_RESET_BOOK } from '../../../src/gamedata/items/useTypes';
import { USE_DATA } from '../../../src/loaders/columns';
import type { Item } from '../../../src/net/packedItem';
import { hpUpdate } from '../../../src/net/packets/game/character';
import { numberOf } from '../itemRows';
import { isDead } from './Fighter';
import type { Player } from './Player';
import { learn, unlearn } from './training';

/** What drinking, eating or reading it does; false when it did nothing and stays in the bag. */
export function consume(player: Player, item: Item): boolean {
  const { character, reckoned, objectIdx, zones, zoneNo } = player;
  if (isDead(player)) return false;
  // Zero means the item teaches nothing and falls through to the other kinds.
  const skillIdx = numberOf(item, USE_DATA.SKILL_NUMBER);
  if (skillIdx) return learn(player, skillIdx);
  if (numberOf(item, USE_DATA.TYPE) === USE_TYPE_RESET_BOOK) {
    unlearn(player, RESET_BOOK_WHAT[item.itemNo] === 'stats' ? 'stats' : 'skills');
    return true;
  }
  const amount = numberOf(item, USE_DATA.AFFECTED_AMOUNT);
  const stat = numberOf(item, USE_DATA.AFFECTED_STAT);
  // Capped: with 90 of 100 health, an amount of 30 gives 100.
  if (stat === ABILTYPE.HP) character.hp = Math.min(reckoned.maxHp, character.hp + amount);
  if (stat === ABILTYPE.MP) character.mp = Math.min(reckoned.maxMp, character.mp + amount);
  zones.tell(zoneNo, hpUpdate, { objectIdx, hp: character.hp, mp: character.mp, maxMp: reckoned.maxMp });
  return true;
}
