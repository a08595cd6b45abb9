/*
 * Works out what using an item does to a player, and whether it was used up. Refusals come first:
 * the dead, an item without a row, an unmet requirement. Then the first match decides, in the
 * order skill, reset book, mount, engine fuel, and what is left may restore HP or MP. For skills,
 * mounts and fuel the answer is that of learn, tame or changeFuel.
 */
import { itemCells } from '#src/gamedata/bag/items/itemCells';
import { unmetRequirement } from '#src/gamedata/bag/useRefusal';
import { RESET_BOOK_WHAT, USE_TYPE_ENGINE_FUEL, USE_TYPE_RESET_BOOK } from '#src/gamedata/bag/useTypes';
import { ABILTYPE } from '#src/gamedata/character/ABILTYPE';
import { MountData } from '#src/gamedata/pets/MountData';
import { USE_DATA } from '#src/loaders/columns';
import { hpUpdate } from '#src/net/packets/game/character/character';
import type { Item } from '#src/net/packets/values/packedItem';
import type { Player } from '../types';
import { learn, unlearn } from './character/learning';
import { isDead } from './presence';
import { changeFuel, tame } from './riding';

/** What drinking, eating or reading it does; false when it did nothing and stays in the bag. */
export function consume(player: Player, item: Item): boolean {
  const { character, reckoned, objectIdx, zones, zoneNo } = player;
  const cells = itemCells(item.itemType, item.itemNo);
  if (isDead(player) || !cells || unmetRequirement(character, cells)) return false;
  const skillIdx = cells[USE_DATA.SKILL_NUMBER];
  if (skillIdx) return learn(player, skillIdx);
  if (cells[USE_DATA.TYPE] === USE_TYPE_RESET_BOOK) {
    // A reset book that isn't listed under stats takes back skills.
    unlearn(player, RESET_BOOK_WHAT[item.itemNo] === 'stats' ? 'stats' : 'skills');
    return true;
  }
  const amount = cells[USE_DATA.AFFECTED_AMOUNT];
  if (MountData.isMountItem(item.itemNo)) return tame(player, MountData.npcForItem(item.itemNo));
  // Fuel is measured in tenths of a percent.
  if (cells[USE_DATA.TYPE] === USE_TYPE_ENGINE_FUEL) return changeFuel(player, Math.round(amount / 10));
  const stat = cells[USE_DATA.AFFECTED_STAT];
  // Capped at the maximum: 950 of 1000 and a drink of 100 give 1000. At full health the item still
  // counts as used.
  if (stat === ABILTYPE.HP) character.hp = Math.min(reckoned.maxHp, character.hp + amount);
  if (stat === ABILTYPE.MP) character.mp = Math.min(reckoned.maxMp, character.mp + amount);
  zones.tell(zoneNo, hpUpdate, { objectIdx, hp: character.hp, mp: character.mp, maxMp: reckoned.maxMp });
  return true;
}
