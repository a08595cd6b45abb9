import { existsSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Server } from 'socket.io';
import { dataRoute } from './data/dataRoute';
import { Faults } from './data/Faults';
import { listener } from './listener';
import { pageRoute } from './page/pageRoute';
import type { Route } from './Route';
import { Sessions } from './sessions';
import { prepareWorld } from './world/prepareWorld';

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
}

export interface Host {
  url: string;
  sessions: Sessions;
  faults: Faults;
  close(): Promise<void>;
}

/** Everything on one port: page, data route and relay channel. */
export async function startHost(options: HostOptions = {}): Promise<Host> {
  const { port = 0, address = '127.0.0.1', production = false, watch = false, world = 'world' } = options;
  if (!options.world) await prepareWorld(world);
  const sessions = new Sessions();
  const faults = new Faults();
  const routes: Route[] = [
    dataRoute(world, sessions, faults),
    pageRoute({ production, ...options.config }, production ? (folder) => `dist${folder}` : undefined),
  ];

  // The handler comes first: one added after Socket.IO would answer its requests too.
  const http = createServer(listener(routes));
  const io = new Server(http, { cors: { origin: '*' }, serveClient: false });
  io.on('connection', (socket) => {
    const token = sessions.mint();
    socket.emit('sess', token);
    socket.on('disconnect', () => sessions.expireLater(token));
  });

  const closeClient = production
    ? await serveBuilt(routes)
    : await (await import('./page/serveSources')).serveSources(routes, http, watch);

  await new Promise<void>((done, fail) => {
    http.once('error', fail);
    http.listen(port, address, done);
  });
  return {
    url: `http://localhost:${(http.address() as AddressInfo).port}`,
    sessions,
    faults,
    async close() {
      await closeClient?.();
      http.closeAllConnections();
      await io.close();
    },
  };
}

async function serveBuilt(routes: Route[]): Promise<undefined> {
  if (!existsSync('dist/index.html')) throw new Error('There is no built client in dist/. Run `npm run build` first.');
  const { builtRoute } = await import('./page/builtRoute');
  routes.push(builtRoute('dist'));
}
