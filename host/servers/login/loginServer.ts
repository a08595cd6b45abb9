/*
 * Answers the login conversation: greeting, login, list of channels, choice of server. A visitor's
 * account is set by a good login, and the last step turns it into a ticket and the address of the
 * world. Port and load come as functions, so each reply has the value of its moment.
 */
import { NETLOGINREPLY } from '#src/constants/serverCodes';
import * as packets from '#src/net/packets/login';
import type { Account } from '../Account';
import type { Accounts } from '../Accounts';
import { PacketServer, Peer, serve, welcome } from '../PacketServer';

const WORLD_ID = 1;
/** How long a wrong answer takes; meanwhile the connection has no other guess. */
const GUESS_MS = 1000;
const CHANNEL = { id: 1, lowAge: 0, highAge: 0, name: 'Channel 1' } as const;

class Visitor extends Peer {
  account: Account | undefined;
  /**
   * True from a wrong answer until its reply goes out.
   */
  isGuessing = false;
}

/** Lets accounts in, and leads them to the one world with its one channel. */
export function loginServer(
  accounts: Accounts,
  worldName: string,
  worldPort: () => number,
  load: () => number,
): PacketServer<Visitor> {
  // A world's name starts with a digit that players never see
  const world = { id: WORLD_ID, name: `1${worldName}` };
  return new PacketServer(
    [
      welcome(packets.hello, (visitor) => visitor.push(packets.helloReply, {})),

      welcome(packets.login, (visitor, { digest, userName }) => {
        // A login sent during the wait is dropped without any reply.
        if (visitor.isGuessing) return;
        const account = accounts.find(userName);
        if (account?.digest !== digest) {
          const result = account ? NETLOGINREPLY.InvalidPassword : NETLOGINREPLY.InvalidUsername;
          visitor.isGuessing = true;
          // The result is settled already and only its delivery waits. With unref, a pending reply
          // doesn't keep the process alive.
          setTimeout(() => {
            visitor.isGuessing = false;
            visitor.push(packets.loginReply, { result });
          }, GUESS_MS).unref();
          return;
        }
        // The later steps build on these two fields, so both are set before the reply invites the
        // client to go on.
        visitor.account = account;
        visitor.isKnown = true;
        visitor.push(packets.loginReply, { result: NETLOGINREPLY.OK, right: account.accessLevel, servers: [world] });
      }),

      serve(packets.channelList, (visitor, { serverId }) => {
        // An unknown server gets an empty list, not an error.
        const channels = serverId === WORLD_ID ? [{ ...CHANNEL, userPercent: load() }] : [];
        visitor.push(packets.channelListReply, { serverId, channels });
      }),

      serve(packets.selectServer, (visitor, { serverId, channelId }) => {
        // Both numbers must match before a ticket is issued, so a refused choice uses none up.
        if (serverId !== WORLD_ID || channelId !== CHANNEL.id) {
          return visitor.push(packets.selectServerReply, { result: NETLOGINREPLY.Failed });
        }
        // Counts on the account from the login; the ticket is made for that account.
        visitor.push(packets.selectServerReply, {
          result: NETLOGINREPLY.OK,
          transferKey1: accounts.issueTicket(visitor.account!),
          worldIp: '127.0.0.1',
          worldPort: worldPort(),
        });
      }),
    ],
    (socket) => new Visitor(socket),
  );
}
