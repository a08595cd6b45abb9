/*
 * Turns a typed line into an action on the running servers and a text answer. `makeConsole`
 * gathers the packets once and returns a function that splits a line, acts on its first word and
 * turns a thrown error into an answer; `startConsole` ties that function to standard input.
 * Connections are looked up anew for each command, so answers follow who is there at that moment.
 * Starting an event is the exception to the plain question and answer: it goes on in the
 * background and prints its outcome later.
 */
import { randomBytes } from 'node:crypto';
import { readdir } from 'node:fs/promises';
import { createInterface } from 'node:readline';
import type { Push } from '#src/net/PacketType';
import { EVENTS } from './servers/events/EVENTS';
import type { EventScript } from './servers/events/EventScript';
import { makeReady } from './servers/makeCharacter';
import type { Peer } from './servers/PacketServer';
import type { GameServers } from './servers/startGameServers';

type AnyPush = Push<object, object>;
type ServerName = 'zone' | 'world';

const SHORTEST_LOGIN = 5;

const HELP = `players                        who is connected
account NAME                   makes an account until the host stops, and tells its password
packets [WORD]                 what can be sent, with the fields of each
send WHO PACKET FIELD=VALUE…   sends one player, or "all", a packet; as in
  send Torv chatServerLine worldName=Lakeside senderName=Ann message="Good evening"
  send all teleport {"zoneNo": 1, "position": {"x": 5200, "y": 5200}}
events                         what can be played, with the seconds of each phase
start EVENT [FIELD=VALUE…]     plays one with scripted players; as in
  start duel players=1 battle=30 hold=true      (with hold, only "next" ends a phase)
next EVENT                     ends its present phase
stop EVENT                     calls it off`;

/** Commands typed into the host's window: every packet of the servers can be sent by hand. */
export async function startConsole(games: GameServers): Promise<void> {
  const run = await makeConsole(games);
  console.log('Type "help" for what can be done from here.');
  createInterface({ input: process.stdin }).on('line', (line) => {
    const answer = run(line);
    // An empty answer, as for a blank line or a started event, prints nothing.
    if (answer) console.log(answer);
  });
}

/** The console without its window: a command in, its answer out. */
export async function makeConsole({ accounts, zone, world, events }: GameServers): Promise<(line: string) => string> {
  // Packets are keyed by export name across both servers; should both declare the same name, the
  // world's would replace the zone's.
  const packets = { ...(await pushesOf('zone')), ...(await pushesOf('world')) };
  // Each call copies the present peers into a new array, so the list being worked through stays as
  // it is while connections come and go.
  const peers = { zone: () => [...zone.peers], world: () => [...world.peers] };

  // Looks up the packet first, because the packet decides which server's peers can receive it.
  const send = (who: string, name: string, fields: string): string => {
    const packet = packets[name];
    if (!packet) return `There is no packet "${name}"; "packets ${name.slice(0, 4)}" lists similar ones.`;
    // Peers that have not chosen a character are passed over, even for "all".
    const receivers = peers[packet.server]().filter(
      ({ character }) => character && (who === 'all' || character.name.toLowerCase() === who.toLowerCase()),
    );
    if (receivers.length === 0 && who === 'all') return 'Nobody is connected.';
    if (receivers.length === 0) return `Nobody called "${who}" is connected; "players" lists everyone.`;
    // Fields are parsed before the first push, so broken JSON throws while nobody has received
    // anything.
    const record = parseFields(fields);
    for (const receiver of receivers as Peer[]) receiver.push(packet.kind, record);
    return `Sent to ${receivers.map(({ character }) => character!.name).join(', ')}.`;
  };

  return (line) => {
    // Every piece may be empty, so the pattern matches any line. Three words are split off and the
    // rest keeps its inner spaces, which JSON and quoted text need: `send torv teleport {"zoneNo":
    // 9}` gives `send`, `torv`, `teleport` and `{"zoneNo": 9}`.
    const [, command, first = '', second = '', rest = ''] = /^\s*(\S*)\s*(\S*)\s*(\S*)\s*(.*)$/s.exec(line)!;
    try {
      switch (command) {
        case '':
          return '';
        case 'players':
          return players();
        case 'account':
          return makeAccount(first);
        case 'packets':
          // Building a packet from an empty record and reading it back shows its fields with their
          // default values. Without a word to look for, `first` is empty and every packet is
          // listed.
          return Object.entries(packets)
            .filter(([name]) => name.toLowerCase().includes(first.toLowerCase()))
            .map(([name, { kind }]) => `${name} ${JSON.stringify(kind.read(kind.build({})))}`)
            .join('\n');
        case 'send':
          return send(first, second, rest);
        case 'events':
          return EVENTS.map(describeEvent).join('\n');
        case 'start':
          // `start` has one plain argument fewer than `send`, so its first field has landed in
          // `second` and is joined to the others again.
          return start(first, `${second} ${rest}`);
        case 'next':
          return events.next(first) ? 'On to the next phase.' : `No phase of "${first}" is running.`;
        case 'stop':
          events.stop(first);
          return 'Stopped.';
        default:
          return HELP;
      }
    } catch (error) {
      return `That did not work: ${(error as Error).message}`;
    }
  };

  function start(name: string, fields: string): string {
    // What is neither `players` nor `hold` counts as the seconds of a phase: `players=1 battle=30
    // hold=true` leaves `{ battle: 30 }`.
    const { players, hold, ...seconds } = parseFields(fields) as Record<string, number>;
    // The promise is not awaited, so the `try` around the commands would miss its failure; it
    // therefore reports both outcomes itself.
    events
      .start(name, { players, hold: Boolean(hold), seconds })
      .then(() => console.log(`"${name}" has begun.`))
      .catch((error: Error) => console.log(`That did not work: ${error.message}`));
    return '';
  }

  /** The character bears the name as it is; the account's must be as long as the login window wants it. */
  function makeAccount(name: string): string {
    if (!/^[a-z0-9]{2,15}$/i.test(name)) return 'A name has 2 to 15 letters and digits, as in "account Ann".';
    // `Ann` becomes `Ann11` and `Bo` becomes `Bo111`; names of five or more characters stay as
    // they are.
    const login = name.padEnd(SHORTEST_LOGIN, '1');
    // Login and character name can differ, so both are checked. After `account Ann`, the name
    // `Ann11` is refused because that login exists.
    if (accounts.find(login) || accounts.hasCharacter(name)) return `Somebody is called ${name} already.`;
    const password = randomBytes(12).toString('hex');
    makeReady(accounts.add(login, password, 0, name));
    return `${name} logs in as "${login}", with the password "${password}".`;
  }

  function players(): string {
    // Goes through the world's connections and finds each player's zone connection by the account
    // they share. A zone peer without an object number counts as being in no zone.
    const lines = peers.world().map(({ account, character }) => {
      const player = peers.zone().find((each) => each.account === account);
      const place = player?.objectIdx
        ? `in zone ${player.character.zoneNo} as object ${player.objectIdx}`
        : 'in no zone';
      return `${account?.name ?? 'a stranger'}: ${character ? `${character.name}, ${place}` : 'choosing a character'}`;
    });
    return lines.join('\n') || 'Nobody is connected.';
  }
}

/**
 * Writes the fields as NAME=VALUE, the same form that `start` accepts.
 */
function describeEvent({ name, about, players, phases }: EventScript): string {
  const fields = Object.entries({ players, ...phases }).map((field) => field.join('='));
  return `${name} ${fields.join(' ')}\n  ${about}`;
}

/**
 * The packets of the zone server lie in a folder called `game`.
 */
const FOLDERS = { zone: 'game', world: 'world' } as const;

/**
 * Imports every packet module below the server's folder and keeps the exports marked as coming
 * from the server. A new packet file there can thus be sent without being registered here.
 */
async function pushesOf(server: ServerName): Promise<Record<string, { server: ServerName; kind: AnyPush }>> {
  const folder = new URL(`../src/net/packets/${FOLDERS[server]}/`, import.meta.url);
  // Test files are left out, since importing them would run their test calls outside the test
  // runner.
  const files = (await readdir(folder, { recursive: true })).filter((file) => /(?<!\.test)\.ts$/.test(file));
  const modules = await Promise.all(files.map((file) => import(new URL(file, folder).href)));
  const declared = modules.flatMap((module) => Object.entries(module as Record<string, AnyPush>));
  const pushes = declared.filter(([, kind]) => kind?.from === 'server');
  return Object.fromEntries(pushes.map(([name, kind]) => [name, { server, kind }]));
}

/** A record as JSON, or as FIELD=VALUE pairs whose values are JSON too, or else plain words. */
function parseFields(text: string): object {
  if (text.startsWith('{')) return JSON.parse(text);
  // A value is either a quoted string, in which a backslash protects the next character, or
  // everything up to the next space. So `message="Good \"evening\""` stays one value. Words
  // without an equals sign are skipped.
  const pairs = text.matchAll(/(\w+)=("(?:[^"\\]|\\.)*"|\S*)/g);
  return Object.fromEntries([...pairs].map(([, name, value]) => [name, parseValue(value)]));
}

/**
 * `300` becomes a number and `false` a boolean, while `Ogre` is no JSON and stays text. Digits
 * that should remain text need quotes, as in `senderName="42"`.
 */
function parseValue(value: string): unknown {
  try {
    return JSON.parse(value);
  } catch {
    return value;
  }
}
