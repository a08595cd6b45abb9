import type { RequestListener } from 'node:http';
import { answer, type Route } from './Route';

/** Offers each request to the routes in their order. Nothing that a request holds can take the host down. */
export function listener(routes: Route[], headers = new Map<string, string>()): RequestListener {
  const failures = new FailureLog();
  return async (request, response) => {
    try {
      response.setHeaders(headers);
      const url = parse(request.url ?? '');
      if (!url) return void answer(response, 400, 'This address is malformed.');
      for (const route of routes) if (await route(request, response, url)) return;
      answer(response, 404, `Not here: ${url.pathname}`);
    } catch (error) {
      // Without the query, which may hold a session's token.
      failures.tell(`host: ${request.method} ${request.url?.split('?')[0]} failed`, error as Error);
      if (response.headersSent) response.destroy();
      else answer(response, 500, 'The host failed; its console says why.');
    }
  };
}

/** Writes a failure out once, then only counts: whoever asks again and again would fill the disk. */
class FailureLog {
  readonly #counts = new Map<string, number>();

  tell(what: string, error: NodeJS.ErrnoException): void {
    // By its place in the code: the message may name another file each time.
    const kind = `${error.code} ${error.stack?.replace(error.message, '')}`;
    const count = (this.#counts.get(kind) ?? 0) + 1;
    this.#counts.set(kind, count);
    if (count === 1) console.error(what, error);
    else if (Number.isInteger(Math.log10(count))) console.error(`${what}, the ${count}th time like this: ${error}`);
  }
}

function parse(address: string): URL | undefined {
  try {
    const url = new URL(`http://host${address}`);
    decodeURIComponent(url.pathname);
    return url;
  } catch {
    return undefined;
  }
}
