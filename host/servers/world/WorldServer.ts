/*
 * Sets up the world server, whose connections are Citizens. A newcomer trades transfer key and
 * digest for a ticket, and the ticket's account is what the other answers work on.
 */
import { connect, connectReply } from '../../../src/net/packets/connect';
import type { Accounts } from '../Accounts';
import { PacketServer, welcome } from '../PacketServer';
import { Citizen } from './Citizen';
import { characters } from './characters';
import { messenger } from './messenger';

/** Characters, clans, friends and everything said across zones. */
export function worldServer(accounts: Accounts, zonePort: () => number): PacketServer<Citizen> {
  const server: PacketServer<Citizen> = new PacketServer(
    [
      welcome(connect, (citizen: Citizen, { transferKey, digest }) => {
        const ticket = accounts.takeTicket(transferKey, digest);
        if (!ticket) return citizen.end();
        // One connection per account: older ones are ended. This runs before the account is
        // assigned below, so the newcomer cannot match itself.
        for (const other of server.peers) if (other.account === ticket.account) other.end();
        citizen.account = ticket.account;
        citizen.isKnown = true;
        citizen.push(connectReply, {});
      }),
      ...characters(accounts, zonePort),
      ...messenger(() => server.peers),
    ],
    (socket) => new Citizen(socket),
  );
  return server;
}
