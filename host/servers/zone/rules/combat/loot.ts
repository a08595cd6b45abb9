/*
 * Rolls what a kill leaves, lays it on the ground and gives it to whoever may pick it up.
 * `zones.drops` is the shared state: `layDown` adds to it, and `remove` takes out and tells the
 * zone. Its order of insertion is the order of age, which the limit per land relies on. Old things
 * go only when `clearOldDrops` is called.
 */
import * as THREE from 'three';
import { makeItem } from '#host/servers/itemRows';
import { DROP_CONFIG, LOOT } from '#sampleworld/tables/npcs/loot';
import { isGround } from '#sampleworld/tables/zones/places';
import * as codes from '#src/constants/serverCodes';
import { dropGateChance } from '#src/gamedata/guide/dropOdds';
import { partyLoot } from '#src/net/packets/game/company/party';
import * as packets from '#src/net/packets/game/zone/objects';
import { type FoundItem, isMoney, makeMoney } from '#src/net/packets/values/foundItem';
import type { Drop, Fighter, Player, Zones } from '../../types';
import { giveMoney, tellSlots } from '../belongings';
import { mapOf } from '../copies';
import { partyOf } from '../Party';

/** How long things lie there, and how long they are the first hitter's alone, in milliseconds. */
const LIES_MS = 120_000;
const RESERVED_MS = 30_000;
/** How many may lie in a land. */
const MOST_DROPS = 300;
/** Metres. */
const REACH = 5;
const SCATTER = 1.5;
/**
 * At level 10 the base is 60, and the dice make it 30 to 90.
 */
const MONEY_PER_LEVEL = 6;

type Found = NonNullable<FoundItem>;

/** Lays something beside somebody. */
export function layDown(
  zones: Zones,
  { zoneNo, position: feet, characterId = 0 }: Pick<Fighter, 'zoneNo' | 'position'> & { characterId?: number },
  item: Found,
  ownerId = 0,
): Drop {
  const aside = () => (zones.random() * 2 - 1) * SCATTER;
  const position = new THREE.Vector2(feet.x + aside(), feet.y + aside());
  // A spot off the ground gives way to the feet. Their coordinates are copied, so the thing stays
  // put when its giver walks on.
  if (!isGround(mapOf(zoneNo), position)) position.copy(feet);
  // Loot counts as its owner's, a thing a player drops as that player's. The latter has no owner,
  // so nobody has to wait for it.
  const fromId = ownerId || characterId;
  // Before the new thing is added, so that it can't be the one to go and the limit holds.
  makeRoom(zones, zoneNo, fromId);
  // The owner's id is cut to its low 16 bits, 70000 to 4464, and `pickUp` cuts the members' ids in
  // the same way before comparing.
  const drop = {
    objectIdx: zones.nextObjectIdx(),
    ownerObjectIdx: ownerId & 0xffff,
    fromId,
    zoneNo,
    position,
    item,
    at: zones.now,
  };
  zones.drops.set(drop.objectIdx, drop);
  zones.tell(zoneNo, packets.drop, drop);
  return drop;
}

/** In a full land the oldest goes, and first of all one's own. */
function makeRoom(zones: Zones, zoneNo: number, fromId: number): void {
  const here = [...zones.drops.values()].filter((drop) => drop.zoneNo === zoneNo);
  if (here.length >= MOST_DROPS) remove(zones, here.find((drop) => drop.fromId === fromId) ?? here[0]);
}

/** Whose luck it is. */
interface Finder {
  level: number;
  charm: number;
  /** What a clan's skill multiplies the chance of each roll by. */
  fortune?: number;
}

/** The dice of one kill; the client's bestiary tells players their odds. */
export function rollLoot(random: () => number, npcNo: number, level: number, finder: Finder): Found[] {
  const chance = (percent: number) => random() * 100 < percent;
  // A fraction, unlike the percentages given to `chance`. From 1 upwards, every roll gets through.
  const gate = dropGateChance(DROP_CONFIG, level, finder.level, finder.charm) * (finder.fortune ?? 1);
  const roll = (): FoundItem | undefined => {
    if (random() >= gate) return;
    if (chance(DROP_CONFIG.ruzePct)) return makeMoney(Math.ceil(level * MONEY_PER_LEVEL * (0.5 + random())));
    // Each entry rolls for itself, then one of those that passed is drawn evenly. With entries of
    // 50 and 20 percent, the first is found in 40 + 5 = 45 percent of such rolls. If none passed,
    // the draw is undefined and the roll brings nothing.
    const shortlist = (LOOT[npcNo] ?? []).filter(([, , percent]) => chance(percent));
    const drawn = shortlist[Math.floor(random() * shortlist.length)];
    return drawn && makeItem(drawn[0], drawn[1]);
  };
  return Array.from({ length: DROP_CONFIG.rolls }, roll).flatMap((found) => found ?? []);
}

/** What a creature had on it is the first hitter's for a while. */
export function leaveLoot(zones: Zones, body: Fighter & { npcNo: number }, finder: Finder, ownerId = 0): void {
  for (const item of rollLoot(zones.random, body.npcNo, body.figures.level, finder))
    layDown(zones, body, item, ownerId);
}

function remove(zones: Zones, { objectIdx, zoneNo }: Drop): void {
  zones.drops.delete(objectIdx);
  zones.tell(zoneNo, packets.objectGone, { objectIdx });
}

/**
 * Taking entries out of a Map while walking through it is allowed; the rest are still visited.
 */
export function clearOldDrops(zones: Zones): void {
  for (const drop of zones.drops.values()) if (zones.now - drop.at > LIES_MS) remove(zones, drop);
}

export function pickUp(player: Player, objectIdx: number) {
  const { zones, character } = player;
  const drop = zones.drops.get(objectIdx);
  const answer = (result: number) => player.push(packets.pickUpReply, { objectIdx, result });
  // A thing already taken is undefined here and gets the same answer as one too far away, so the
  // second of two quick hands goes empty.
  if (drop?.zoneNo !== player.zoneNo || drop.position.distanceTo(character.position) > REACH) {
    return answer(codes.REPLY_GET_FIELDITEM_REPLY_NONE);
  }
  const isReserved = drop.ownerObjectIdx !== 0 && zones.now - drop.at < RESERVED_MS;
  const party = partyOf(player);
  // A party shares the right of any of its members; without a party only the player's own id
  // counts.
  const mayHave = (party?.members ?? [player]).some((each) => drop.ownerObjectIdx === (each.character.id & 0xffff));
  if (isReserved && !mayHave) return answer(codes.REPLY_GET_FIELDITEM_REPLY_NO_RIGHT);

  // Such a thing acts by itself and never reaches a bag, but distance and reservation have been
  // checked by now.
  if (drop.onTaken) {
    drop.onTaken(player);
    return remove(zones, drop);
  }

  // Whose bag is full misses the turn.
  const looter = [party?.looterFor(player) ?? player, player].find((each) => pocket(each, drop));
  // `pocket` has already handed the thing over to the looter it found. If it found none, the thing
  // stays on the ground.
  if (!looter) return answer(codes.REPLY_GET_FIELDITEM_REPLY_TOO_MANY);
  const { item } = drop;
  const news = { objectIdx: looter.objectIdx, ...item, ...(isMoney(item) && { quantity: item.money }) };
  // The looter has heard of it from `pocket`, so only the others are told.
  for (const member of party?.online ?? []) if (member !== looter) member.push(partyLoot, news);
  remove(zones, drop);
}

/** Answers whether there was room. */
function pocket(player: Player, { objectIdx, item }: Drop): boolean {
  const { bag } = player.character;
  const result = codes.REPLY_GET_FIELDITEM_REPLY_OK;
  if (isMoney(item)) {
    player.push(packets.pickUpReply, { objectIdx, result, slotNo: 0, item });
    giveMoney(player, item.money);
    return true;
  }
  // Slot 0 means that the bag had no room.
  const slotNo = bag.add(item);
  if (slotNo === 0) return false;
  // The item is told as the slot now holds it, and the picked quantity apart: 3 added to a stack
  // of 5 would be told as 8 and 3.
  player.push(packets.pickUpReply, { objectIdx, result, slotNo, item: bag.at(slotNo), pickedQuantity: item.quantity });
  tellSlots(player, slotNo);
  return true;
}
