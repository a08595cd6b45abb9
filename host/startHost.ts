import { existsSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Server } from 'socket.io';
import { prepareWorld } from '#sampleworld/prepareWorld';
import { reconnectGrace } from '#src/net/transport/reconnectGrace';
import { dataRoute } from './data/dataRoute';
import { Faults } from './data/Faults';
import { listener } from './listener';
import { pageRoute } from './page/pageRoute';
import type { Route } from './Route';
import { Relay } from './relay/Relay';
import { Sessions } from './Sessions';
import { type GameServers, startGameServers } from './servers/startGameServers';

export interface HostOptions {
  /** 0 takes a free one. */
  port?: number;
  address?: string;
  /** Serve the built client from `dist`, as players get it; else the sources, through Vite. */
  production?: boolean;
  /** Reload the page when a source file changes. */
  watch?: boolean;
  /** Further keys of the page's `config`. */
  config?: Record<string, unknown>;
  /** The folder behind `/data/`; else the sample world, made when it is missing. */
  world?: string;
  /** Of the accounts that are there from the start. */
  password?: string;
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

/** Lost game connections are kept a little longer than a page waits, so that the page decides when all is lost. */
const SPARE_MS = 5000;

export interface Host {
  url: string;
  sessions: Sessions;
  faults: Faults;
  games: GameServers;
  close(): Promise<void>;
}

/** Everything on one port: page, data route and relay channel. */
export async function startHost(options: HostOptions = {}): Promise<Host> {
  const {
    port = 0,
    address = '127.0.0.1',
    production = false,
    watch = false,
    world = 'world',
    password = 'lakeside',
  } = options;
  if (!options.world) await prepareWorld(world);
  const sessions = new Sessions();
  const faults = new Faults();
  const routes: Route[] = [
    dataRoute(world, sessions, faults),
    pageRoute({ production, ...options.config }, production ? (folder) => `dist${folder}` : undefined),
  ];

  // The handler comes first: one added after Socket.IO would answer its requests too.
  const http = createServer(listener(routes));
  const pageGraceMs = reconnectGrace(options.config?.reconnectGraceMs);
  const { graceMs = pageGraceMs + SPARE_MS, ...heartbeat } = options.relay ?? {};
  const io = new Server(http, { cors: { origin: '*' }, serveClient: false, ...HEARTBEAT, ...heartbeat });
  io.on('connection', (socket) => {
    const token = sessions.mint();
    socket.emit('sess', token);
    socket.on('disconnect', () => sessions.expireLater(token));
  });
  const games = await startGameServers(password, { world });
  const relay = new Relay(io, { servers: games.addresses, graceMs });

  const closeClient = production
    ? await serveBuilt(routes)
    : await (await import('./page/serveSources')).serveSources(routes, http, watch);

  await new Promise<void>((done, fail) => {
    http.once('error', fail);
    http.listen(port, address, done);
  });
  return {
    url: urlOf(http.address() as AddressInfo),
    sessions,
    faults,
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

async function serveBuilt(routes: Route[]): Promise<undefined> {
  if (!existsSync('dist/index.html')) throw new Error('There is no built client in dist/. Run `npm run build` first.');
  const { builtRoute } = await import('./page/builtRoute');
  routes.push(builtRoute('dist'));
}
