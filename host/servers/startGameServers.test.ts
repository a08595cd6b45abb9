/*
 * Plays clients, honest and otherwise, against real login, world and zone servers on local
 * sockets. One set of servers serves the whole file, so accounts and open connections are shared
 * between tests. Requests are built by the game's own packet kinds, scrambled and written raw with
 * ask; hear takes the next chunk that comes back as one packet. The last test leaves the network
 * out and drives RunningZones directly.
 */
import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { connect, type Socket } from 'node:net';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { NETLOGINREPLY } from '#src/constants/serverCodes';
import type { Request } from '#src/net/PacketType';
import { connectReply, connect as handshake } from '#src/net/packets/connect';
import { npcTrade } from '#src/net/packets/game/trade/shops';
import { exitGame, joinZone } from '#src/net/packets/game/zone/entry';
import * as login from '#src/net/packets/login';
import { characterList, selectCharacter, selectCharacterReply } from '#src/net/packets/world/characters';
import { FIXED_WORD, SCRAMBLE_BYTE } from '#src/net/protocol';
import { TorvPacket } from '#src/net/TorvPacket';
import { passwordDigest } from '#src/platform/passwordDigest';
import type { GameServers } from './startGameServers';
import { startOnTables } from './testing/startOnTables';
import { RunningZones } from './zone/RunningZones';

let games: GameServers;
/**
 * Fits both accounts, since the staff password defaults to the player's.
 */
const digest = passwordDigest('secret');

beforeAll(async () => {
  games = await startOnTables('secret');
});
afterAll(() => games.close());

/**
 * In the order login, world, zone. The login entry carries the fixed address that clients know,
 * with the real port under `at`; the other two are real already.
 */
const ports = () => games.addresses.map(({ port, at }) => at?.port ?? port);
/**
 * Servers hang up on many of these sockets, and an 'error' event without a listener would be
 * thrown and end the run.
 */
const dial = (port: number) => connect(port, '127.0.0.1').on('error', () => {});

/**
 * The length in the first two bytes and the last two bytes stay as they are; all between is XORed.
 * Of a 10-byte frame that is bytes 2 to 7. The result is a copy.
 */
function scramble(frame: Uint8Array): Uint8Array {
  return frame.map((byte, i) => (i < 2 || i >= frame.length - 2 ? byte : byte ^ SCRAMBLE_BYTE));
}

function ask<Sent>(socket: Socket, kind: Request<unknown, Sent>, record: Sent): void {
  socket.write(scramble(kind.build(record).toBuffer()));
}

/** What the server says next, as one packet. */
async function hear(socket: Socket): Promise<TorvPacket> {
  // Takes one chunk for one packet: length in bytes 0 and 1, cmd in 2 and 3, data from 6 on.
  // Should two replies come in one chunk, only the first one's cmd and length are used.
  const [bytes] = (await once(socket, 'data')) as [Buffer];
  const packet = new TorvPacket(bytes.readUInt16LE(2), bytes.length + TorvPacket.RECV_SLACK);
  packet.data.set(bytes.subarray(6));
  packet.dataLength = bytes.readUInt16LE(0) - 6;
  return packet;
}

test('a hostile client disturbs nobody', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  // Connected before the noise starts, so the answer at the end also shows that an existing
  // connection outlived it.
  const guest = dial(ports()[0]);
  for (const port of ports()) {
    for (let round = 0; round < 30; round++) {
      const socket = dial(port);
      // That is 352 commands for each connection, each in a frame of 6 to 55 bytes whose length,
      // cmd and fixed word are right and whose remaining bytes are random.
      for (let cmd = 0x700; cmd < 0x860; cmd++) {
        const frame = randomBytes(6 + (cmd % 50));
        frame.writeUInt16LE(frame.length, 0);
        frame.writeUInt16LE(cmd, 2);
        frame.writeUInt16LE(FIXED_WORD, 4);
        socket.write(scramble(frame));
      }
      // Then what is no frame at all, or only the beginning of one
      socket.end(round % 2 ? randomBytes(5000) : Buffer.from([255, 255, 1]));
    }
  }
  ask(guest, login.hello, {});
  expect((await hear(guest)).cmd).toBe(login.helloReply.cmd);
  guest.destroy();
});

test('nothing is answered to strangers, and a transfer key works once and with its password only', async () => {
  const [loginPort, worldPort, zonePort] = ports();
  const guest = dial(loginPort);
  // Asked before logging in, so it must stay unanswered: the first packet heard has to be the
  // login reply.
  ask(guest, login.channelList, { serverId: 1 });
  ask(guest, login.login, { digest, userName: 'Player' });
  const answer = await hear(guest);
  expect(login.loginReply.read(answer)).toMatchObject({ result: 0 });
  ask(guest, login.selectServer, { serverId: 1, channelId: 1 });
  const { transferKey1: transferKey } = login.selectServerReply.read(await hear(guest));

  // The wrong digest gets the connection closed, but must not use up the key, which the rightful
  // client presents next.
  const thief = dial(worldPort);
  ask(thief, handshake, { transferKey, digest: passwordDigest('guess') });
  await once(thief, 'close');

  const world = dial(worldPort);
  // Again a request ahead of the handshake; were it answered, the cmd heard first would not be
  // that of connectReply.
  ask(world, characterList, {});
  ask(world, handshake, { transferKey, digest });
  expect((await hear(world)).cmd).toBe(connectReply.cmd);
  // Same key and right password, but the key has been spent by the connection above.
  const late = dial(worldPort);
  ask(late, handshake, { transferKey, digest });
  await once(late, 'close');

  ask(world, selectCharacter, { name: 'Torv' });
  const next = selectCharacterReply.read(await hear(world));
  const zone = dial(zonePort);
  // The zone server too must ignore what comes before the handshake.
  ask(zone, joinZone, { posZ: 0 });
  ask(zone, handshake, { transferKey: next.transferKey1, digest });
  expect((await hear(zone)).cmd).toBe(connectReply.cmd);
  for (const socket of [guest, world, zone]) socket.destroy();
});

test('a connection has one guess at a time', async () => {
  const guest = dial(ports()[0]);
  const answers: number[] = [];
  const guess = async (...guesses: string[]) => {
    for (const word of guesses) ask(guest, login.login, { digest: passwordDigest(word), userName: 'player' });
    answers.push(login.loginReply.read(await hear(guest)).result);
  };
  // All 51 guesses go out before an answer is read, the right one last. Only the first may count,
  // so the answer is InvalidPassword; the right word has to be sent again, alone, to be let in.
  await guess(...Array(50).fill('wrong'), 'secret');
  await guess('secret');
  expect(answers).toEqual([NETLOGINREPLY.InvalidPassword, NETLOGINREPLY.OK]);
  guest.destroy();
});

test('of a thousand strangers the oldest makes room, and whoever has logged in stays', async () => {
  const [port] = ports();
  const guest = dial(port);
  ask(guest, login.login, { digest, userName: 'player' });
  // The login must be complete before the crowd arrives, or the guest would be the oldest stranger
  // itself.
  await hear(guest);
  const oldest = dial(port).resume();
  // Waits for the connection, so that it is older than the thousand that follow.
  await once(oldest, 'connect');
  const others = Array.from({ length: 1000 }, () => dial(port));
  await once(oldest, 'close');
  ask(guest, login.channelList, { serverId: 1 });
  expect((await hear(guest)).cmd).toBe(login.channelListReply.cmd);
  for (const socket of [guest, ...others]) socket.destroy();
});

test('packets that are cut off fill no log', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  // Warnings from earlier tests must not count towards the two expected below.
  warn.mockClear();
  const account = games.accounts.find('staff')!;
  const zone = dial(ports()[2]).resume();
  ask(zone, handshake, { transferKey: games.accounts.issueTicket(account, account.characters[0]), digest });
  // It says that 255 things follow
  const stump = scramble(new Uint8Array(Uint16Array.of(10, npcTrade.cmd, FIXED_WORD, 0, 0xffff).buffer));
  // The 500 broken packets may cause just two warnings, the second of which has to name their
  // number.
  zone.write(Buffer.concat(Array(500).fill(stump)));
  ask(zone, exitGame, {});
  await vi.waitFor(() => expect(warn).toHaveBeenCalledTimes(2), 10_000);
  expect(warn.mock.calls[1][0]).toContain('500');
});

test('who has said goodbye is heard no more', async () => {
  const account = games.accounts.find('staff')!;
  const joins = vi.spyOn(games.zone.zones, 'join');
  // resume discards what the server sends; left unread, it would hold back the 'close' awaited
  // below.
  const zone = dial(ports()[2]).resume();
  // Corking sends the three requests off together, so joinZone is likely to have reached the
  // server already when it deals with exitGame.
  zone.cork();
  ask(zone, handshake, { transferKey: games.accounts.issueTicket(account, account.characters[0]), digest });
  ask(zone, exitGame, {});
  ask(zone, joinZone, { posZ: 0 });
  zone.uncork();
  await once(zone, 'close');
  expect(joins).not.toHaveBeenCalled();
});

test('a fault in one family or errand keeps no other from its turn', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const fail = () => {
    throw new Error('a fault');
  };
  // Both the failing tick and the failing errand stand before the good ones, so an uncaught error
  // would keep these from running.
  const [tick, errand] = [vi.fn(), vi.fn()];
  const zones = new RunningZones(
    [
      { answers: [], tick: fail },
      { answers: [], tick },
    ],
    games.accounts.clans,
  );
  // Forgets any earlier calls, so that the one counted comes from zones.tick() below.
  tick.mockClear();
  zones.later(0, fail);
  zones.later(0, errand);
  zones.tick();
  expect([tick, errand].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});
