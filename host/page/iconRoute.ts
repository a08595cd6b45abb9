import { join } from 'node:path';
import { ICON_ADDRESS, ICON_FOLDER } from '#src/helpers/icons/sheets';
import { findFile } from '../http/findFile';
import { answer, type Route } from '../http/Route';
import { serveFile } from '../http/serveFile';

/** A world's icon sheets. They change with its tables, and need no token: a style never asks again when refused. */
export function iconRoute(world: string): Route {
  return async (request, response, { pathname }) => {
    if (!pathname.startsWith(ICON_ADDRESS)) return false;
    response.setHeader('Cache-Control', 'no-cache');
    const file = await findFile(join(world, ICON_FOLDER), decodeURIComponent(pathname.slice(ICON_ADDRESS.length)));
    return file ? serveFile(request, response, file) : answer(response, 404, `Not here: ${pathname}`);
  };
}
