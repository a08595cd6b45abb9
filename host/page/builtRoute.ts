import { readFile } from 'node:fs/promises';
import type { CompressedCopies } from '../http/CompressedCopies';
import { findFile } from '../http/findFile';
import type { Route } from '../http/Route';
import { allowedFor, securityHeaders } from '../http/securityHeaders';
import { serveFile } from '../http/serveFile';

/** The built client, for players. */
export function builtRoute(folder: string, config: Record<string, unknown>, copies?: CompressedCopies): Route {
  return async (request, response, { pathname }) => {
    const file = await findFile(folder, pathname === '/' ? 'index.html' : decodeURIComponent(pathname));
    if (!file) return false;
    // Read each time: a newer build, with other boot scripts, may have been moved into place.
    if (file.endsWith('.html')) response.setHeaders(securityHeaders(allowedFor(config, await readFile(file, 'utf8'))));
    // Files in assets/ carry a digest of their content in their names.
    const lasting = pathname.startsWith('/assets/');
    response.setHeader('Cache-Control', lasting ? 'max-age=31536000, immutable' : 'no-cache');
    return serveFile(request, response, file, copies);
  };
}
