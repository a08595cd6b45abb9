import { from } from '../../PacketEvents';
import * as packets from '../../packets/game/company/clanHouse';
import type { GameFamily } from '../GameClientCore';

/** The clan's own house with its chest and the waves of its Event Hall, the war between clans, and founding one. */
export const clanHouse = {
  events: {
    clan_storage_list: packets.clanStorageList,
    clan_storage_denied: packets.clanStorageDenied,
    _clan_house_owner: from(packets.clanHouseOwner, ({ clanId }) => ClanPhoto.setOwner(clanId)),
    clan_event_status: packets.clanEventState,
    clan_event_denied: packets.clanEventDenied,
    clan_event_ended: packets.clanEventEnded,
    clan_war_state: packets.clanWarState,
    clan_war_denied: packets.clanWarDenied,
    clan_war_combat_stop: packets.clanWarCombatStop,
  },

  requests: {
    clanStorageOpen(): void {
      this.request(packets.clanStorageOpen, {});
    },

    clanStorageDeposit(bagSlot: number): void {
      this.request(packets.clanStorageDeposit, { bagSlot });
    },

    clanStorageWithdraw(slotNo: number): void {
      this.request(packets.clanStorageWithdraw, { slotNo });
    },

    clanEventStatus(): void {
      this.request(packets.clanEventStatus, {});
    },

    clanEventStart(startWave: number): void {
      this.request(packets.clanEventStart, { startWave });
    },

    clanEventStop(): void {
      this.request(packets.clanEventStop, {});
    },

    clanWarRequestState(): void {
      this.request(packets.clanWarRequestState, {});
    },

    clanWarRaid(clanId: number): void {
      this.request(packets.clanWarRaid, { clanId });
    },

    /** The world server answers, once the fee is paid; a founder who can't pay hears nothing. */
    createClan(mark1: number, mark2: number, name: string, slogan: string): void {
      this.request(packets.createClan, { mark1, mark2, name, slogan });
    },
  },
} satisfies GameFamily;
