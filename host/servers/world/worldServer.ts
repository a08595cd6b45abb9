/*
 * Puts the world server together from the login, the choice of a character, and the families for
 * messages and clans. A connection first proves itself with a ticket, then chooses a character, at
 * which point arrive presents it to the families. From then on their answers are open to it, and
 * when it closes they are told that it leaves.
 */
import { connect, connectReply } from '#src/net/packets/connect';
import type { Accounts } from '../Accounts';
import { type Answer, PacketServer, welcome } from '../PacketServer';
import { notice } from '../zone/rules/notices';
import type { ZoneServer } from '../zone/ZoneServer';
import { Citizen } from './Citizen';
import { Citizens } from './Citizens';
import { characters } from './characters';
import { clan } from './company/clan';
import { messenger } from './company/messenger';

/** Characters, clans, friends and everything said across zones. */
export function worldServer(accounts: Accounts, worldName: string, zone: ZoneServer): PacketServer<Citizen> {
  // Passed as a function because server is assigned only further down; the peers are read when
  // they are needed.
  const citizens = new Citizens(() => server.peers);
  /** In the zone's chat, which has the servers' notices. */
  const tell = ({ character }: Citizen, words: string) => {
    // Somebody who isn't in the game with this character gets no notice.
    const player = zone.zones.playerOf(character!);
    if (player) notice(player, words);
  };
  const families = [messenger(citizens, accounts.clans, worldName, tell), clan(citizens, accounts)];
  const arrive = (citizen: Citizen) => {
    for (const family of families) family.arrive(citizen);
  };

  const server: PacketServer<Citizen> = new PacketServer(
    [
      welcome(connect, (citizen, { transferKey, digest }) => {
        const ticket = accounts.takeTicket(transferKey, digest);
        // Each connection is let in once: a second connect ends it, just as a missing ticket does.
        if (!ticket || citizen.isKnown) return citizen.end();
        zone.zones.dismissAccount(ticket.account);
        // The zone's last words say why, and must be under way before
        for (const other of server.peers) if (other.account === ticket.account) setImmediate(() => other.end());
        citizen.account = ticket.account;
        citizen.isKnown = true;
        citizen.push(connectReply, {});
      }),
      ...characters(accounts, () => zone.port, arrive),
      ...families.flatMap(({ answers }) => answers.map(onceChosen)),
    ],
    (socket) => new Citizen(socket),
    (citizen) => {
      // The families met only those who chose a character, so only those take leave.
      if (citizen.character) for (const family of families) family.leave(citizen);
    },
  );
  return server;
}

/** Only a character talks, not an account that still chooses one. */
function onceChosen({ kind, run }: Answer<Citizen>): Answer<Citizen> {
  return {
    kind,
    run(citizen, request) {
      if (citizen.character) run(citizen, request);
    },
  };
}
