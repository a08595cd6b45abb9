import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { Server } from 'socket.io';
import { CLAN_FOLDER } from '#sampleworld/clans/CLAN_FOLDER';
import { prepareWorld } from '#sampleworld/prepareWorld';
import { reconnectGrace } from '#src/net/transport/reconnectGrace';
import { dataRoute } from './data/dataRoute';
import { Faults } from './data/Faults';
import { Sessions } from './data/Sessions';
import { answerInTurn } from './http/answerInTurn';
import { CompressedCopies } from './http/CompressedCopies';
import { listener } from './http/listener';
import type { Route } from './http/Route';
import { allowedFor, securityHeaders, WHILE_DEVELOPING } from './http/securityHeaders';
import { builtRoute } from './page/builtRoute';
import { clanRoute } from './page/clanRoute';
import { iconRoute } from './page/iconRoute';
import { pageRoute } from './page/pageRoute';
import { BUILT, prepareClient } from './page/prepareClient';
import { workerRoute } from './page/workerRoute';
import { Relay } from './relay/Relay';
import type { Lag } from './relay/SlowLine';
import { type GameServers, startGameServers } from './servers/startGameServers';
import { SAMPLE_PASSWORD } from './settings';

export interface HostOptions {
  /** 0 takes a free one. */
  port?: number;
  address?: string;
  /** Serve the client as players get it, built anew if its sources have changed; else the sources, through Vite. */
  production?: boolean;
  /** Send files compressed: else with `production` alone. A browser on this machine gains nothing by it. */
  compress?: boolean;
  /** Reload the page when a source file changes. */
  watch?: boolean;
  /** Further keys of the page's `config`. */
  config?: Record<string, unknown>;
  /** The folder behind `/data/`; else the sample world, made when it is missing. */
  world?: string;
  /** The folder with the clans' flags and photos; else the world's own. */
  clanPictures?: string;
  /** Of the accounts that are there from the start. */
  password?: string;
  /** Of the staff's account, else the same; there is none with an empty one. */
  staffPassword?: string;
  /** How late the game servers' words reach the pages. */
  lag?: Lag;
  relay?: {
    /** How long the game connections of a lost page are kept. */
    graceMs?: number;
    /** How often the channel's heartbeat goes, and how late an answer may be before the line counts as dead. */
    pingInterval?: number;
    pingTimeout?: number;
  };
}

/** A dead line is noticed within twelve seconds; a page that loads a zone may be busy for most of them. */
const HEARTBEAT = { pingInterval: 3000, pingTimeout: 9000 } as const;

/** Pages send a game's packets one by one, and none has more than four thousand bytes. */
const LONGEST_MESSAGE = 1 << 16;

/** Lost game connections are kept a little longer than a page waits, so that the page decides when all is lost. */
const SPARE_MS = 5000;

export interface Host {
  url: string;
  sessions: Sessions;
  faults: Faults;
  lag: Lag;
  games: GameServers;
  close(): Promise<void>;
}

/** Everything on one port: page, data route and relay channel. */
export async function startHost(options: HostOptions = {}): Promise<Host> {
  const {
    port = 0,
    address = '127.0.0.1',
    production = false,
    compress = production,
    watch = false,
    world = 'world',
    password = SAMPLE_PASSWORD,
  } = options;
  // Every look at a villager's quest marker would be traced in the console.
  const config: Record<string, unknown> = { disableQsdLog: true, disableLuaLog: true, ...options.config };
  await Promise.all([production && prepareClient(), !options.world && prepareWorld(world)]);
  const sessions = new Sessions();
  const faults = new Faults();
  const copies = compress ? new CompressedCopies() : undefined;
  const routes: Route[] = [
    dataRoute(world, sessions, faults, copies),
    iconRoute(world),
    workerRoute(world, production ? BUILT : undefined),
    clanRoute(options.clanPictures ?? join(world, CLAN_FOLDER)),
    pageRoute({ production, ...config }, production ? (folder) => BUILT + folder : undefined, copies),
  ];
  if (production) routes.push(builtRoute(BUILT, config, copies));
  const headers = securityHeaders(production ? allowedFor(config) : WHILE_DEVELOPING);

  // The handler comes first: one added after Socket.IO would answer its requests too.
  const http = createServer(listener(routes, headers));
  const pageGraceMs = reconnectGrace(config.reconnectGraceMs);
  const { graceMs = pageGraceMs + SPARE_MS, ...heartbeat } = options.relay ?? {};
  const line = { maxHttpBufferSize: LONGEST_MESSAGE, ...HEARTBEAT, ...heartbeat };
  const io = new Server(http, { cors: { origin: '*' }, serveClient: false, ...line });
  answerInTurn(http);
  // Others than the relay's would stay open for ever. While developing, the source server has a channel here, too
  if (production) http.on('upgrade', ({ url }, socket) => url?.startsWith(`${io.path()}/`) || socket.destroy());
  io.engine.on('headers', (own) => Object.assign(own, Object.fromEntries(headers)));
  io.on('connection', (socket) => {
    const token = sessions.mint();
    socket.emit('sess', token);
    socket.on('disconnect', () => sessions.expireLater(token));
  });
  const games = await startGameServers(password, { world, staffPassword: options.staffPassword });
  const relay = new Relay(io, { servers: games.addresses, graceMs, lag: options.lag });

  const closeClient = production
    ? undefined
    : await (await import('./page/serveSources')).serveSources(routes, http, watch);

  await new Promise<void>((done, fail) => {
    http.once('error', fail);
    http.listen(port, address, done);
  });
  return {
    url: urlOf(http.address() as AddressInfo),
    sessions,
    faults,
    lag: relay.lag,
    games,
    async close() {
      relay.close();
      await games.close();
      await closeClient?.();
      http.closeAllConnections();
      await io.close();
    },
  };
}

/** The name `localhost` may lead to another program, on this machine's other loopback address. */
function urlOf({ address, family, port }: AddressInfo): string {
  if (address === '0.0.0.0' || address === '::') return `http://localhost:${port}`;
  return `http://${family === 'IPv6' ? `[${address}]` : address}:${port}`;
}
