/*
 * Answers requests below `/data/` and returns false for other paths, leaving them unanswered. A
 * request passes through a fixed order: a fault set by a test, the token, the quest bundle, then
 * the file on disk. Headers set at the start hold for refusals, and the later steps replace the
 * cache rule once they have something worth keeping.
 */
import { readFile } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { isMutable } from '#src/loaders/transfer/isMutable';
import type { CompressedCopies } from '../http/CompressedCopies';
import { findFile } from '../http/findFile';
import { answer, type Route } from '../http/Route';
import { isUnchanged, serveFile } from '../http/serveFile';
import type { Faults } from './Faults';
import { questBundle } from './questBundle';
import type { Sessions } from './Sessions';

const DATA = '/data/';
const BUNDLES = /^_bundle\//i;
const QUEST_BUNDLE = /^_bundle\/questdata$/i;
/**
 * The name must stand at the start or after a semicolon, so `xtbsess` does not count, while
 * `tbsess` and `tbsess2` both do.
 */
const COOKIES = /(?:^|;\s*)tbsess2?=([^;\s]*)/g;

/** The game's data files, for pages that hold a session token. */
export function dataRoute(folder: string, sessions: Sessions, faults: Faults, copies?: CompressedCopies): Route {
  return async (request, response, url) => {
    if (!url.pathname.startsWith(DATA)) return false;
    // The packaged apps ask from an origin of their own.
    response.setHeader('Access-Control-Allow-Origin', '*');
    response.setHeader('Access-Control-Expose-Headers', 'Retry-After');
    // Refusals and misses may be over a moment later.
    response.setHeader('Cache-Control', 'no-store');

    // A malformed escape makes this throw, so such a request gets no further here.
    const path = decodeURIComponent(url.pathname.slice(DATA.length));
    // Taking a fault uses it up even if the token is refused next. A status fault answers right
    // away; the other two wait until a file has been found.
    const fault = faults.take(path);
    if (typeof fault === 'object') {
      if (fault.retryAfter !== undefined) response.setHeader('Retry-After', fault.retryAfter);
      return answer(response, fault.status);
    }
    if (!mayRead(request, url, sessions)) return answer(response, 403, 'This needs a valid session token.');

    // Without any quest scripts the request goes on as one for an ordinary file.
    if (QUEST_BUNDLE.test(path)) {
      const bundle = await questBundle(folder);
      if (bundle) return sendBundle(request, response, bundle);
    }
    const file = await findFile(folder, path);
    if (!file) return answer(response, 404, `No such data file: ${path}`);
    // Leaves before the cache rule changes, so half a file goes out under `no-store` and is not
    // kept.
    if (fault) return sendHalf(response, file, fault);
    // Bundles and files that may be edited are checked by their tag each time; the others may be
    // kept for a year, 31536000 seconds.
    response.setHeader('Cache-Control', BUNDLES.test(path) || isMutable(path) ? 'no-cache' : 'max-age=31536000');
    return serveFile(request, response, file, copies);
  };
}

function mayRead(request: IncomingMessage, url: URL, sessions: Sessions): boolean {
  // Gathers the values of all matching cookies, since one may have lapsed while another is still
  // valid.
  const cookies = [...(request.headers.cookie ?? '').matchAll(COOKIES)].map(([, token]) => token);
  return [url.searchParams.get('s'), ...cookies].some((token) => sessions.isValid(token));
}

function sendBundle(
  request: IncomingMessage,
  response: ServerResponse,
  { bytes, tag }: { bytes: Buffer; tag: string },
): true {
  response.setHeader('Cache-Control', 'no-cache');
  response.setHeader('ETag', tag);
  if (isUnchanged(request, tag)) response.writeHead(304).end();
  else response.setHeader('Content-Type', 'application/octet-stream').end(bytes);
  return true;
}

async function sendHalf(response: ServerResponse, file: string, fault: 'stall' | 'truncate'): Promise<true> {
  const bytes = await readFile(file);
  const half = bytes.subarray(0, bytes.length >> 1);
  // A truncated reply ends normally and declares no full length, so it looks complete. A stalled
  // one promises all bytes, sends half and is never ended, which leaves the client waiting.
  if (fault === 'truncate') response.end(half);
  else response.setHeader('Content-Length', bytes.length).write(half);
  return true;
}
