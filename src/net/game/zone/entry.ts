import { from } from '../../PacketEvents';
import type { Read } from '../../PacketType';
import { exitGame, exitNotice, joinZone, joinZoneReply, teleport, warpGate } from '../../packets/game/zone/entry';
import type { GameClientCore, GameFamily } from '../GameClientCore';

/** Entering a zone, moving on to another, and leaving the game. */
export const entry = {
  events: {
    exit: from(exitNotice, (_, client: GameClientCore) => ({
      requested: client._exitRequested,
      switchServer: client._switchServerRequested,
      offlineShop: client._offlineShopRequested,
    })),
    teleport,
  },

  requests: {
    joinZone(posZ: number, callback: (reply: Read<typeof joinZoneReply>) => void): void {
      this.request(joinZone, { posZ });
      this.socket.onceReply(joinZoneReply, callback);
    },

    /** The server saves the character, answers with the exit notice and closes the connection. */
    exit(switchServer = false): void {
      this._exitRequested = true;
      this._switchServerRequested = switchServer;
      this.request(exitGame, {});
    },

    warpGate(warpId: number): void {
      this.request(warpGate, { warpId });
    },
  },
} satisfies GameFamily;
