import { connect, connectReply } from '../../../src/net/packets/connect';
import type { Accounts } from '../Accounts';
import { PacketServer, welcome } from '../PacketServer';
import { entry } from './entry';
import { Player } from './Player';
import { type ZoneFamily, Zones } from './Zones';

/** A player is greeted in this order. */
const FAMILIES: ZoneFamily[] = [entry];

/** The server that plays the game: the zones and everything in them. */
export function zoneServer(accounts: Accounts): PacketServer<Player> {
  const zones = new Zones(FAMILIES);
  return new PacketServer(
    [
      welcome(connect, (player: Player, { transferKey, digest }) => {
        const ticket = accounts.takeTicket(transferKey, digest);
        if (!ticket?.character) return player.end();
        for (const other of zones.players) if (other.account === ticket.account) zones.dismiss(other);
        player.account = ticket.account;
        player.character = ticket.character;
        player.isKnown = true;
        player.push(connectReply, {});
        zones.greet(player);
      }),
      ...FAMILIES.flatMap(({ answers }) => answers),
    ],
    (socket) => new Player(socket, zones),
    (player) => zones.quit(player),
  );
}
