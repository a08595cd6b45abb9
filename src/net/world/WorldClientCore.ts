import type { Read } from '../PacketType';
import type { clanInfo } from '../packets/world/company/clan';
import type { friendList } from '../packets/world/company/messenger';
import { ServerClient } from '../ServerClient';

/** What the packet families of the world server's client share: the state. */
export class WorldClientCore extends ServerClient {
  static override packetHandlers: typeof ServerClient.packetHandlers = new Map();

  // The server pushes both right after a character was chosen, before the game listens, and can't be asked again.
  lastClanInfo: Read<typeof clanInfo> | null = null;
  lastFriendList: Read<typeof friendList>['friends'] | null = null;

  constructor() {
    super('ws', 'WorldClient');
  }
}
