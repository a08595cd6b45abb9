import type { Accounts } from '#host/servers/Accounts';
import { serve } from '#host/servers/PacketServer';
import { createClan } from '#src/net/packets/game/company/clanHouse';
import type { Player, ZoneFamily } from '../../types';

const COST = 1_000_000;

/** The fee is paid here; the world server tells the founder. Nobody hears of a founding that can't be. */
export const clanFounding = ({ clans }: Accounts): ZoneFamily => ({
  answers: [
    serve(createClan, ({ character }: Player, { mark1, mark2, name, slogan }) => {
      const { bag } = character;
      if (bag.money >= COST && clans.found(character, { name, slogan, back: mark1, logo: mark2 })) bag.money -= COST;
    }),
  ],
});
