import type { IncomingMessage, ServerResponse } from 'node:http';

/** Answers a request and says so, or leaves it to the next route. */
export type Route = (request: IncomingMessage, response: ServerResponse, url: URL) => Promise<boolean>;

/** A short answer: a refusal, or a text made on the spot. */
export function answer(response: ServerResponse, status: number, text = '', type = 'text/plain'): true {
  response.statusCode = status;
  response.setHeader('Content-Type', `${type}; charset=utf-8`);
  response.end(text);
  return true;
}
