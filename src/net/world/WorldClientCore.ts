import type { Family } from '../assembleClient';
import type { Read } from '../PacketType';
import { clanAction, type clanInfo } from '../packets/world/company/clan';
import type { friendList } from '../packets/world/company/messenger';
import { ServerClient } from '../ServerClient';

export type WorldFamily = Family<WorldClientCore>;

/** What the packet families of the world server's client share: the state. */
export class WorldClientCore extends ServerClient {
  // The server pushes both right after a character was chosen, before the game listens, and can't be asked again.
  lastClanInfo: Read<typeof clanInfo> | null = null;
  lastFriendList: Read<typeof friendList>['friends'] | null = null;

  constructor() {
    super('ws', 'WorldClient');
  }

  _sendClanAction(action: number, nick?: string): void {
    this.request(clanAction, { action, nick });
  }
}
