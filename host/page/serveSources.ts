import type { Server } from 'node:http';
import { createServer } from 'vite';
import type { Route } from '../http/Route';

/** The client's sources, turned into modules on request. Answers how to stop. */
export async function serveSources(routes: Route[], http: Server, watch: boolean): Promise<() => Promise<void>> {
  const vite = await createServer({
    server: {
      middlewareMode: true,
      // On the host's own port; otherwise Vite opens one more.
      ws: { server: http },
      ...(watch ? {} : { hmr: false, watch: null }),
    },
  });
  routes.push(async (request, response) => {
    vite.middlewares(request, response);
    return true;
  });
  return () => vite.close();
}
