import { connect, connectReply } from '../../../src/net/packets/connect';
import type { Accounts } from '../Accounts';
import { PacketServer, welcome } from '../PacketServer';
import { crafting } from './crafting';
import { entry } from './entry';
import { inventory } from './inventory';
import { itemMall } from './itemMall';
import { Player } from './Player';
import { shops } from './shops';
import { staffEdits } from './staffEdits';
import { stalls } from './stalls';
import { trackers } from './trackers';
import { trade } from './trade';
import { type ZoneFamily, Zones } from './Zones';

/** A player is greeted in this order. */
const familiesOf = (accounts: Accounts): ZoneFamily[] => [
  entry,
  inventory,
  shops,
  trade,
  stalls,
  crafting,
  itemMall,
  trackers(accounts),
  staffEdits,
];

/** The server that plays the game: the zones and everything in them. */
export function zoneServer(accounts: Accounts): PacketServer<Player> {
  const families = familiesOf(accounts);
  const zones = new Zones(families);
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
      ...families.flatMap(({ answers }) => answers),
    ],
    (socket) => new Player(socket, zones),
    (player) => zones.quit(player),
  );
}
