import type { ServerResponse } from 'node:http';
import { isMutable } from '../../src/loaders/isMutable';
import { findFile } from '../findFile';
import { answer, type Route } from '../Route';
import { serveFile } from '../serveFile';
import type { Sessions } from '../sessions';
import type { Fault, Faults } from './Faults';

const DATA = '/data/';
const BUNDLES = '_bundle/';
const COOKIES = /(?:^|;\s*)tbsess2?=([^;\s]*)/g;

/** The game's data files, for pages that hold a session token. */
export function dataRoute(folder: string, sessions: Sessions, faults: Faults): Route {
  return async (request, response, url) => {
    if (!url.pathname.startsWith(DATA)) return false;
    // The packaged apps ask from an origin of their own.
    response.setHeader('Access-Control-Allow-Origin', '*');
    response.setHeader('Access-Control-Expose-Headers', 'Retry-After, Content-Length, Content-Range, ETag');
    if (request.method === 'OPTIONS') {
      response.setHeader('Access-Control-Allow-Headers', 'Range, If-None-Match, If-Range, Cache-Control');
      return answer(response, 204);
    }

    // Refusals and misses may be over a moment later.
    response.setHeader('Cache-Control', 'no-store');
    const path = decodeURIComponent(url.pathname.slice(DATA.length));
    const fault = faults.take(path);
    if (fault && refuse(response, fault)) return true;

    const cookies = [...(request.headers.cookie ?? '').matchAll(COOKIES)].map(([, token]) => token);
    if (![url.searchParams.get('s'), ...cookies].some((token) => sessions.isValid(token))) {
      return answer(response, 403, 'This needs a valid session token.');
    }
    const file = await findFile(folder, path);
    if (!file) return answer(response, 404, `No such data file: ${path}`);

    const changes = path.startsWith(BUNDLES) || isMutable(path);
    response.setHeader('Cache-Control', changes ? 'no-cache' : 'max-age=31536000');
    if (fault === 'truncate') cutOff(response);
    return serveFile(request, response, file);
  };
}

/** True when the fault leaves nothing more to answer. */
function refuse(response: ServerResponse, fault: Fault): boolean {
  if (fault === 'truncate') return false;
  if (fault === 'stall') return true;
  if (fault.retryAfter !== undefined) response.setHeader('Retry-After', fault.retryAfter);
  return answer(response, fault.status);
}

/** Lets the first piece of the file through, then drops the connection. */
function cutOff(response: ServerResponse): void {
  const write = response.write.bind(response) as (chunk: Buffer) => boolean;
  response.write = (chunk: Buffer) => {
    write(chunk.subarray(0, chunk.length >> 1));
    setImmediate(() => response.destroy());
    return false;
  };
}
