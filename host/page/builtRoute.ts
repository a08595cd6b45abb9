import { findFile } from '../findFile';
import type { Route } from '../Route';
import { serveFile } from '../serveFile';

/** The built client, for players. */
export function builtRoute(folder: string): Route {
  return async (request, response, { pathname }) => {
    const file = await findFile(folder, pathname === '/' ? 'index.html' : decodeURIComponent(pathname));
    if (!file) return false;
    // Files in assets/ carry a digest of their content in their names.
    const lasting = pathname.startsWith('/assets/');
    response.setHeader('Cache-Control', lasting ? 'max-age=31536000, immutable' : 'no-cache');
    return serveFile(request, response, file);
  };
}
