import type { RequestListener } from 'node:http';
import { answer, type Route } from './Route';

/** Offers each request to the routes in their order. Nothing that a request holds can take the host down. */
export function listener(routes: Route[], headers = new Map<string, string>()): RequestListener {
  return async (request, response) => {
    try {
      response.setHeaders(headers);
      const url = parse(request.url ?? '');
      if (!url) return void answer(response, 400, 'This address is malformed.');
      for (const route of routes) if (await route(request, response, url)) return;
      answer(response, 404, `Not here: ${url.pathname}`);
    } catch (error) {
      console.error(`host: ${request.method} ${request.url} failed`, error);
      if (response.headersSent) response.destroy();
      else answer(response, 500, 'The host failed; its console says why.');
    }
  };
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
