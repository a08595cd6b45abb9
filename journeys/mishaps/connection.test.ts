/*
 * Runs the built client against a host through a relay that can be cut, silenced and restored at
 * will. The first test walks the whole chain of login, world and zone connections. The next two
 * number the packets sent both ways, harm the line, and compare what was sent with what was heard.
 * The last one feeds the client broken data. Page code can't see the test's variables, so what it
 * gathers is kept in a global named fight and fetched by later calls.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { randomFrom } from '#sampleworld/randomFrom';
import { PLACES } from '#sampleworld/tables/zones/places';
import { teleport } from '#src/net/packets/game/zone/entry';
import { enterZone, reachServers } from '../support/enterZone';
import { Line } from '../support/Line';
import { type Game, openGame } from '../support/openGame';

/**
 * The first fight's cuts last 1.5 seconds at the longest, well within this; the test of a lasting
 * cut waits until it has run out.
 */
const GRACE_MS = 6000;
let game: Game;
let line: Line;

/** The built client reaches the host over a line that can be harmed; a dead one is noticed within two seconds. */
beforeAll(async () => {
  // A ping every 500 ms with 1500 ms to answer makes the two seconds named above.
  game = await openGame({
    production: true,
    path: '/appversion',
    config: { state: 'empty', reconnectGraceMs: GRACE_MS },
    relay: { pingInterval: 500, pingTimeout: 1500 },
  });
  // The line needs a running host to lead to, so the page opens on a plain path first and changes
  // over to the line's address here.
  line = await Line.to(game.host);
  await game.page.goto(line.url);
  // On a busy machine the page, too, may be slower than the heartbeat allows
  await reachServers(game.page);
  await game.page.evaluate(() => RSocket.setReconnectHold(true));
});

afterAll(async () => {
  await game.close();
  line.close();
});

test('an account lists, makes, deletes and picks characters, and its player enters and leaves the zone', async () => {
  const { page } = game;
  await reachServers(page);
  const [gate] = PLACES[1].gates;
  const story = await page.evaluate(async ({ x, y, warpId }) => {
    const login = new LoginClient();
    // askServer gets the method alone, so it is bound to keep its client as this.
    await askServer(login.connect.bind(login), '127.0.0.1', 45510);
    const refused = await askServer(login.login.bind(login), 'player', 'wrong');
    const { result, servers } = await askServer(login.login.bind(login), 'player', 'lakeside');
    const [{ id }] = servers;
    // Two requests of one kind are open together. The unknown server 99 must get its own empty
    // list, not the other's channel.
    const [none, lake] = await Promise.all([
      askServer(login.channelList.bind(login), 99),
      askServer(login.channelList.bind(login), id),
    ]);
    // Each stage hands on the address and key for the next: login gives them for the world, and
    // selectCharacter for the zone.
    const { worldIp, worldPort, transferKey1 } = await askServer(
      login.selectServer.bind(login),
      id,
      lake.channels[0].id,
    );

    const world = new WorldClient();
    await askServer(world.connect.bind(world), worldIp, worldPort, transferKey1, 'lakeside');
    const list = async () => (await askServer(world.characterList.bind(world))).characters;
    const first = await list();
    // Of these only the first succeeds, with 0. 'ann' gets 2, as names that differ only in case
    // clash, and 'a b' gets 3 for its space.
    const made = await Promise.all([
      askServer(world.createCharacter.bind(world), 'Ann', 1, 8, 5, 0),
      askServer(world.createCharacter.bind(world), 'ann', 1, 8, 5, 0),
      askServer(world.createCharacter.bind(world), 'a b', 1, 8, 5, 0),
    ]);
    // Three open requests with one kind of reply: each gets its own
    const deleted = await Promise.all(
      [true, false, true].map((doDelete) => askServer(world.deleteCharacter.bind(world), 0, 'Ann', doDelete)),
    );
    // The last of the three requests asked for deletion again, so Ann is listed with time
    // remaining. She can still be picked.
    const second = await list();
    const { gameIp, gamePort, transferKey1: key } = await askServer(world.selectCharacter.bind(world), 'Ann');

    const zone = new GameClient();
    await askServer(zone.connect.bind(zone), gameIp, gamePort, key, 'lakeside');
    const joined = await askServer(zone.joinZone.bind(zone), 0);
    // A gate lets through only who stands at it, or is on the way there
    zone.moveTo(x, y, 0);
    zone.warpGate(warpId);
    // Listening after the request is early enough: no reply can be handled before this run of code
    // gives way at the await.
    const arrived = await new Promise<{ zoneNo: number; position: { x: number } }>((done) => zone.on('teleport', done));
    zone.exit(true);
    const exit = await new Promise((done) => zone.on('exit', done));
    await new Promise<void>((done) => zone.socket.on('end', done));
    // Only plain values leave the page. Times and object numbers differ from run to run, so they
    // are reduced to whether they are above zero.
    return {
      results: [refused.result, result, ...made.map((reply) => reply.result)],
      channels: [none.channels.length, lake.channels.length],
      names: [first, second].map((characters) => characters.map(({ name }) => name)),
      ann: { ...second[0], remainTime: second[0].remainTime > 0, parts: second[0].parts.map(({ itemNo }) => itemNo) },
      deleted: deleted.map(({ name, remainTime }) => `${name} ${remainTime > 0}`),
      joined: [joined.objectIdx > 0, joined.accessLevel, joined.itemRate.length],
      arrived: [arrived.zoneNo, arrived.position.x],
      exit,
    };
  }, gate);
  expect(story).toEqual({
    results: [3, 0, 0, 2, 3],
    channels: [0, 1],
    names: [['Torv'], ['Ann', 'Torv']],
    ann: {
      name: 'Ann',
      gender: 1,
      level: 1,
      job: 0,
      remainTime: true,
      parts: [8, 5, 0, 1, 0, 1, 0, 0, 1, 0],
      zoneNo: 0,
    },
    deleted: ['Ann true', 'Ann false', 'Ann true'],
    joined: [true, 0, 12],
    arrived: [2, 5200],
    exit: { requested: true, switchServer: true, offlineShop: false },
  });
});

/** Lets both sides send twenty numbered packets a second, and remembers on each side what arrives. */
async function talk() {
  await enterZone(game.page);
  await game.page.evaluate(() => {
    const heard: number[] = [];
    let sent = 0;
    netGame!.on('teleport', ({ zoneNo }) => heard.push(zoneNo));
    // The number travels as a gate's id, raised by 1000, which the server side takes off again:
    // the first packet carries 1000 and is heard as 0.
    const timer = setInterval(() => netGame!.warpGate(1000 + sent++), 50);
    const events: string[] = [];
    for (const event of ['waiting', 'resumed', 'failed'] as const)
      RSocket.reconnectEvents.on(event, () => events.push(event));
    netGame!.socket.on('error', ({ code }) => events.push(`game ${code}`));
    netWorld!.socket.on('error', ({ code }) => events.push(`world ${code}`));
    // sent is handed over as a function, since the bare number would stay at the 0 it has now.
    Object.assign(globalThis, { fight: { heard, events, timer, sent: () => sent } });
  });

  const [player] = game.host.games.zone.peers;
  const heard: number[] = [];
  // Wraps the real receive and returns its packets unchanged, so the zone goes on handling them.
  // One call may bring several packets or none.
  const receive = player.receive.bind(player);
  player.receive = (bytes) => {
    const packets = receive(bytes);
    for (const packet of packets ?? []) heard.push(packet.getUint16(0) - 1000);
    return packets;
  };
  let sent = 0;
  const timer = setInterval(() => player.push(teleport, { zoneNo: sent++ }), 50);
  return {
    async stop() {
      // Both senders stop before the wait, and the page reads its count in the same step that
      // clears its timer, so no packet slips in between. The 300 ms let those still under way
      // arrive.
      clearInterval(timer);
      const fromPage = await game.page.evaluate(() => {
        clearInterval(fight.timer);
        return fight.sent();
      });
      await wait(300);
      return { page: await game.page.evaluate(() => fight.heard), zone: heard, sent: [sent, fromPage] };
    },
  };
}

declare global {
  var fight: { heard: number[]; events: string[]; timer: number; sent(): number };
}

const events = () => game.page.evaluate(() => fight.events);
/**
 * count(4) is [0, 1, 2, 3]. Equality with it rules out lost, doubled and swapped packets all at
 * once.
 */
const count = (length: number) => Array.from({ length }, (_, i) => i);

test('a player in a fight loses nothing when the line is cut, dies silently, or is cut again on the way back', async () => {
  const conversation = await talk();
  const resumed = async (times: number) =>
    expect.poll(async () => (await events()).filter((event) => event === 'resumed').length).toBe(times);

  await wait(500);
  line.cut();
  await wait(1500);
  line.restore();
  await resumed(1);

  await wait(300);
  // A silent line closes nothing, so only the missing heartbeat can give it away.
  line.silence();
  await resumed(2);

  await wait(300);
  line.cut();
  await wait(300);
  line.restore();
  // Looks every 5 ms in order to cut again just after the socket is back, while the session may
  // still be resuming.
  await game.page.waitForFunction(() => __tbSocketIo.connected, undefined, { polling: 5 });
  line.cut();
  await wait(300);
  line.restore();
  // Asks for the last event rather than a count, as the interrupted return may or may not have
  // been reported as resumed.
  await expect.poll(async () => (await events()).at(-1)).toBe('resumed');

  const { page, zone, sent } = await conversation.stop();
  // The counts cross over: the page hears what the server sent, sent[0], and the zone hears what
  // the page sent, sent[1].
  expect(page).toEqual(count(sent[0]));
  expect(zone).toEqual(count(sent[1]));
  expect(await events()).not.toContain('failed');
});

test('a line that stays cut ends every connection, and the player logs in anew', async () => {
  const conversation = await talk();
  line.cut();
  await expect.poll(events).toContain('failed');
  await conversation.stop();
  // The order matters: first the wait is given up, then the world's connection fails, then the
  // game's. What came before 'failed' is left open.
  expect((await events()).slice(-3)).toEqual(['failed', 'world ERELAYDOWN', 'game ERELAYDOWN']);
  line.restore();
  await enterZone(game.page);
});

test('nonsense from a server costs its own packet, or ends that connection, and never the page', async () => {
  await enterZone(game.page);
  await game.page.evaluate(() => {
    const events: string[] = [];
    netGame!.on('teleport', ({ zoneNo }) => events.push(`zone ${zoneNo}`));
    netGame!.socket.on('end', () => events.push('end'));
    netGame!.socket.on('error', (error) => events.push(error.message));
    Object.assign(globalThis, { fight: { events } });
  });
  // The client's own table supplies the commands, so a handler added later is tried as well.
  const commands = await game.page.evaluate(() => [...GameClient.packetHandlers.keys()]);
  const [player] = game.host.games.zone.peers;
  // Stands in for a packet kind whose buffer is the given bytes, so that they go out just as they
  // are.
  const send = (bytes: Uint8Array) => player.push({ build: () => ({ toBuffer: () => bytes }) } as never, {});

  const random = randomFrom(1);
  for (const cmd of [...commands, 0xffff]) {
    // Not more in all than the server keeps for a slow client
    for (const size of [0, 1, 5, 40, 300, 10_000]) {
      const frame = Buffer.from(Uint8Array.from({ length: 6 + size }, () => 256 * random()));
      // Length and command are put right over the noise, so the frame is cut correctly and only
      // its content is nonsense. Size 0 gives a frame of 6 bytes.
      frame.writeUInt16LE(frame.length, 0);
      frame.writeUInt16LE(cmd, 2);
      send(frame);
    }
  }
  // A proper packet after all the noise: it is read only if the stream has stayed in step.
  player.push(teleport, { zoneNo: 12_345 });
  await expect.poll(events).toContain('zone 12345');

  // The first two bytes give a length of 3, too short for a frame's own head, so the client can't
  // tell where the next one starts and gives up the connection.
  send(new Uint8Array([3, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9]));
  await expect.poll(async () => (await events()).at(-1)).toContain('a frame of 3 bytes');
  // The world's connection still answers, so the damage stayed with the zone's.
  const characters = await game.page.evaluate(() => askServer(netWorld!.characterList.bind(netWorld)));
  expect(characters.characters.length).toBeGreaterThan(0);
  // Noise may name a clan's picture, which the host doesn't have
  const expected = /Error handling packet|WebSocket|socket\.io|net::ERR_|status of 404/;
  expect(game.errors.filter((error) => !expected.test(error))).toEqual([]);
});
