import { connect, connectReply } from '../../../src/net/packets/connect';
import type { Accounts } from '../Accounts';
import { PacketServer, welcome } from '../PacketServer';
import { achievements } from './achievements';
import { clanHouse } from './clanHouse';
import { compensation } from './compensation';
import { crafting } from './crafting';
import { dragonEgg } from './dragonEgg';
import { duel } from './duel';
import { eggCourier } from './eggCourier';
import { entry } from './entry';
import { inventory } from './inventory';
import { invites } from './invites';
import { itemMall } from './itemMall';
import { kingOfTheDragon } from './kingOfTheDragon';
import { lastManStanding } from './lastManStanding';
import { lotto } from './lotto';
import { luckySpin } from './luckySpin';
import { mounts } from './mounts';
import { Player } from './Player';
import { party } from './party';
import { partyFinder } from './partyFinder';
import { pets } from './pets';
import { profile } from './profile';
import { rankings } from './rankings';
import { redLight } from './redLight';
import { season } from './season';
import { shops } from './shops';
import { slotMachine } from './slotMachine';
import { staffEdits } from './staffEdits';
import { stalls } from './stalls';
import { trackers } from './trackers';
import { trade } from './trade';
import { tugOfWar } from './tugOfWar';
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
  ...[achievements, compensation, rankings(accounts), invites, clanHouse, party, partyFinder, pets, mounts, profile],
  ...[season, redLight, tugOfWar, dragonEgg, eggCourier],
  ...[duel, lastManStanding, kingOfTheDragon, lotto, luckySpin, slotMachine],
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
