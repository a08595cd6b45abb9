import '../../relay/directTransport';
import { GameClient } from '#src/net/GameClient';
import { useEcho } from '#src/net/packets/game/bag';
import { clanHouseOwner } from '#src/net/packets/game/company/clanHouse';
import { partyRoster } from '#src/net/packets/game/company/party';
import { gateMoved, gemAnchorSaved, npcEditMode } from '#src/net/packets/game/staff/staffEdits';
import type { TorvPacket } from '#src/net/TorvPacket';

/** Commands whose handlers call on the services of a page. */
const FOR_A_PAGE = new Set(
  [useEcho, partyRoster, clanHouseOwner, gateMoved, gemAnchorSaved, npcEditMode].map(({ cmd }) => cmd),
);

/** The game's own zone client, run by the host. */
export class ScriptedClient extends GameClient {
  override _handlePacket(packet: TorvPacket): void {
    if (!FOR_A_PAGE.has(packet.cmd)) super._handlePacket(packet);
  }
}
