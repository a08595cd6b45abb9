/** The way to an arena and home again, for fighters and spectators. */
import * as THREE from 'three';
import { type EventRules, putUnder, release } from '#host/servers/zone/rules/events/eventRules';
import type { Player } from '#host/servers/zone/types';
import type { Place } from '#sampleworld/tables/places';
import { ARENA_MAP } from '#src/net/packets/game/arena/kingOfTheDragon';
import { FIRST_COPY } from './const';

/**
 * Weak, so an entry doesn't keep a player alive who is otherwise gone.
 */
const homes = new WeakMap<Player, { zoneNo: number; position: THREE.Vector2 }>();

export function sendToArena(player: Player, arena: number, { x, y }: Place, rules: EventRules): void {
  // Noted before the player is sent off, and cloned because the live position goes on changing. A
  // second call from inside the arena would overwrite the home with the arena.
  homes.set(player, { zoneNo: player.character.zoneNo, position: player.position.clone() });
  player.zones.send(player, ARENA_MAP, new THREE.Vector2(x, y));
  player.copyNo = FIRST_COPY + arena;
  putUnder(player, rules);
}

export function sendHome(player: Player): void {
  const home = homes.get(player);
  // A second call finds no home and just releases the player.
  homes.delete(player);
  if (home) player.zones.send(player, home.zoneNo, home.position);
  release(player);
}

/** Nobody wakes up in the arena. */
export function wakeAtHome(player: Player): void {
  // Sets zone and position directly instead of sending the player, and keeps the entry.
  const home = homes.get(player);
  if (!home || player.character.zoneNo !== ARENA_MAP) return;
  player.character.zoneNo = home.zoneNo;
  player.position.copy(home.position);
}
