/*
 * Shows players what is in their zone and moves players and creatures with each tick. Who joins is
 * first sent what is there already and is then announced to the others; who leaves is taken out of
 * their view. An order to walk or halt only sets a goal and tells the others, and the ticks that
 * follow carry the player there.
 */
import * as THREE from 'three';
import type { Clan, Clans } from '#host/servers/Clans';
import { FIRST_AMMO_SLOT, FIRST_CART_SLOT } from '#host/servers/itemRows';
import { serve } from '#host/servers/PacketServer';
import { isOnMap } from '#sampleworld/tables/zones/places';
import * as packets from '#src/net/packets/game/zone/objects';
import { IS_ALIVE, playerSpawn, VISIBILITY } from '#src/net/packets/game/zone/playerSpawn';
import { MOVE_MODE, NETOBJCMD } from '#src/net/packets/values/objectCodes';
import { decodeVisRefine } from '#src/net/packets/values/visRefine';
import { TICK_MS } from '../../const';
import { fightOn, stopFight } from '../../rules/combat/fighting';
import { clearOldDrops, pickUp } from '../../rules/combat/loot';
import { flagsOf, isStunned } from '../../rules/combat/statuses';
import { isHeld, rulesOf } from '../../rules/events/eventRules';
import { isDead } from '../../rules/presence';
import { driverOf } from '../../rules/riding';
import { walk } from '../../rules/walking';
import type { Player, ZoneFamily } from '../../types';
import { getUp } from '../character/conduct';

/** How a player comes into view. */
function sightOf(player: Player, clan: Clan | undefined): Parameters<typeof playerSpawn.build>[0] {
  const { objectIdx, position, goal, foe, character, account, isDriving, isSitting, isWalking, reckoned } = player;
  const { bag } = character;
  const { stallSign } = player;
  // Empty slots count as 0, so the list keeps its length and each place its meaning.
  const itemNos = (from: number, count: number) => bag.slots.slice(from, from + count).map((item) => item?.itemNo ?? 0);
  // A fight goes before sitting, and death, further down, before both.
  const command = foe ? NETOBJCMD.ATTACK : isSitting ? NETOBJCMD.SIT : NETOBJCMD.MOVE;
  return {
    objectIdx,
    position,
    posTo: goal ?? position,
    targetObj: foe?.objectIdx,
    command: isDead(player) ? NETOBJCMD.DIE : command,
    moveMode: isDriving ? MOVE_MODE.DRIVE : isWalking ? MOVE_MODE.WALK : MOVE_MODE.RUN,
    hp: character.hp,
    maxHp: reckoned.maxHp,
    mp: character.mp,
    maxMp: reckoned.maxMp,
    statusFlags: flagsOf(player),
    gender: character.gender,
    job: character.job,
    level: character.level,
    name: character.name,
    runSpeed: player.pace,
    parts: character.parts.map(({ itemNo, refine = 0 }) => ({ itemNo, ...decodeVisRefine(refine) })),
    ammoItemNos: itemNos(FIRST_AMMO_SLOT, 3),
    cartParts: itemNos(FIRST_CART_SLOT, 5),
    alive: isDead(player) ? 0 : IS_ALIVE,
    accessLevel: account.accessLevel,
    ...(stallSign && { ...stallSign, visibility: VISIBILITY.KEEPS_STALL }),
    ...(clan && {
      clanId: clan.id,
      clanBack: clan.back,
      clanLogo: clan.logo,
      clanGrade: clan.grade,
      clanName: clan.name,
    }),
  };
}

/** On the way to another map a request still means the old one. */
const canAct = (player: Player): boolean =>
  player.objectIdx !== 0 && !isDead(player) && !isStunned(player) && !driverOf(player);

/** What is around the players, and how they move among it. */
export const objects = (clans: Clans): ZoneFamily => ({
  join(player) {
    const { zones, zoneNo } = player;
    // Index 0 marks what has no place on a map at the moment, so it isn't shown.
    const isHere = (object: { zoneNo: number; objectIdx: number }) =>
      object.zoneNo === zoneNo && object.objectIdx !== 0;
    // Villagers are matched by the character's zone number, all else by the player's own `zoneNo`.
    // These are separate fields, so one can't simply stand in for the other.
    for (const villager of zones.villagers.values())
      if (villager.zoneNo === player.character.zoneNo) player.push(packets.npcSpawn, villager.sight);
    for (const creature of zones.creatures) if (isHere(creature)) player.push(packets.mobSpawn, creature.sight);
    for (const drop of zones.drops.values()) if (isHere(drop)) player.push(packets.drop, drop);
    for (const other of zones.in(zoneNo))
      if (other !== player && !rulesOf(other)?.isUnseen)
        player.push(playerSpawn, sightOf(other, clans.of(other.character)));
    // Being unseen works one way: such a player gets the full view above, but isn't announced
    // here, nor shown to those who join later.
    if (!rulesOf(player)?.isUnseen) player.tellOthers(playerSpawn, sightOf(player, clans.of(player.character)));
  },

  leave(player) {
    // The fight ends and the goal is dropped before the others lose sight of the player. The
    // object index must still be the one they know, or they would remove the wrong object.
    stopFight(player);
    player.goal = null;
    player.tellOthers(packets.objectGone, { objectIdx: player.objectIdx });
  },

  tick(zones) {
    for (const creature of zones.creatures) creature.live(TICK_MS / 1000);
    for (const player of zones.players) {
      if (player.objectIdx === 0 || isDead(player)) continue;
      // Holding a player takes away the goal but not the foe, so a fight still goes on below.
      if (isHeld(player)) player.goal = null;
      // With a foe, `fightOn` has the tick to itself and `walk` isn't called. Without one, the
      // goal is cleared once `walk` returns true.
      if (player.foe) fightOn(zones, player, TICK_MS / 1000);
      else if (walk(player, TICK_MS / 1000)) player.goal = null;
    }
    clearOldDrops(zones);
  },

  answers: [
    serve(packets.moveTo, (player, { targetObjectIdx, x, y, z }) => {
      // Stands before the checks, so the event rules hear even of an order that is then refused.
      rulesOf(player)?.onMoveOrder?.(player);
      if (player.stallSign || isHeld(player) || !canAct(player) || !isOnMap(player.character.zoneNo, { x, y })) return;
      stopFight(player);
      getUp(player);
      const { objectIdx, position } = player;
      player.goal = new THREE.Vector2(x, y);
      // Measured from the server's own idea of the position, not from anything the client reports.
      const serverDist = player.goal.distanceTo(position);
      player.tellOthers(packets.playerMove, { objectIdx, targetObjectIdx, serverDist, posTo: player.goal, posZ: z });
    }),

    serve(packets.haltReport, (player, { x, y }) => {
      // Unlike a walk order, a halt is also taken from who keeps a stall, and it doesn't make a
      // sitting player get up.
      if (isHeld(player) || !canAct(player) || !isOnMap(player.character.zoneNo, { x, y })) return;
      stopFight(player);
      // The reported place becomes the goal rather than the position, so the player walks the rest
      // instead of jumping there.
      player.goal = new THREE.Vector2(x, y);
      player.tellOthers(packets.objectStop, { objectIdx: player.objectIdx, posTo: player.goal });
    }),

    serve(packets.pickUp, (player, { objectIdx }) => {
      if (canAct(player)) pickUp(player, objectIdx);
    }),
  ],
});
