import type { Clan } from '#host/servers/Clans';
import { copyOf } from '#host/servers/zone/rules/copies';
import type { Player } from '#host/servers/zone/types';
import { PLACES, type Place } from '#sampleworld/tables/zones/places';
import { CLAN_HOUSE, RANK } from '#src/gamedata/company/clan/clanRules';

/** The house's `SPOTS` are told from here. */
const ROOT = 5200;

export const placeOf = ([x, y]: readonly number[]): Place => ({ x: ROOT + x, y: ROOT + y });

export const houseOf = ({ id }: Clan): number => copyOf(CLAN_HOUSE.MAP_ID, id);

/** The player's clan, if the player stands in its house. */
export function atHome(player: Player): Clan | undefined {
  const clan = player.zones.clans.of(player.character);
  return clan && player.zoneNo === houseOf(clan) ? clan : undefined;
}

export const isOfficer = ({ zones, character }: Player): boolean => zones.clans.rankOf(character) >= RANK.DEPUTY;

const raids = new WeakMap<Player, Clan>();

export function sendToHouse(player: Player, clan: Clan, place?: Place): void {
  player.zones.send(player, CLAN_HOUSE.MAP_ID, place);
  raids.set(player, clan);
}

/** Whose house the player was sent to; it counts for one arrival. */
export function takeRaid(player: Player): Clan | undefined {
  const clan = raids.get(player);
  raids.delete(player);
  return clan;
}

export function showOut(player: Player): void {
  const { to } = PLACES[CLAN_HOUSE.MAP_ID].gates[0];
  player.zones.send(player, to.zoneNo, to);
}
