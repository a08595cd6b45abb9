import { serve } from '#host/servers/PacketServer';
import type { ZoneFamily } from '#host/servers/zone/types';
import { CLAN_RULES } from '#src/gamedata/company/clan/clanRules';
import { createClan } from '#src/net/packets/game/company/clanHouse';

/** The fee is paid here; the world server tells the founder. Nobody hears of a founding that can't be. */
export const clanFounding: ZoneFamily = {
  answers: [
    serve(createClan, ({ character, zones }, { mark1, mark2, name, slogan }) => {
      const { bag } = character;
      if (bag.money < CLAN_RULES.CREATE_COST) return;
      if (zones.clans.found(character, { name, slogan, back: mark1, logo: mark2 })) bag.pay(CLAN_RULES.CREATE_COST);
    }),
  ],
};
