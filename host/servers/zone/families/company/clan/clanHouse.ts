import type { ZoneFamily } from '#host/servers/zone/types';
import { CLAN_HOUSE } from '#src/gamedata/company/clan/clanRules';
import { clanHouseOwner } from '#src/net/packets/game/company/clanHouse';
import { takeRaid } from './houses';

/** The door leads everybody into the own clan's house, and those without a clan into an empty one. */
export const clanHouse: ZoneFamily = {
  answers: [],

  join(player) {
    const raided = takeRaid(player);
    if (player.character.zoneNo !== CLAN_HOUSE.MAP_ID) return;
    player.copyNo = (raided ?? player.zones.clans.of(player.character))?.id ?? 0;
    player.push(clanHouseOwner, { clanId: player.copyNo });
  },
};
