import { createReadStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { bestEncoding, type CompressedCopies } from './CompressedCopies';
import { answer } from './Route';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.glsl': 'text/plain; charset=utf-8',
  '.vert': 'text/plain; charset=utf-8',
  '.frag': 'text/plain; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
  '.ogg': 'audio/ogg',
  '.mp3': 'audio/mpeg',
  '.wav': 'audio/wav',
};

/** These are compressed in themselves. */
const PACKED = /\.(png|jpg|webp|woff2|ogg|mp3)$/i;
/** Smaller files fit one packet of the network anyway. */
const LEAST_TO_COMPRESS = 1024;

/**
 * Sends a file as browsers and their caches expect: type, tag, 304 when nothing changed, and parts on request. Given
 * `copies`, a whole file travels compressed.
 */
export async function serveFile(
  request: IncomingMessage,
  response: ServerResponse,
  file: string,
  copies?: CompressedCopies,
): Promise<true> {
  const { size, mtimeMs } = await stat(file);
  const version = `${size.toString(36)}-${Math.round(mtimeMs).toString(36)}`;
  const shrinks = copies && size >= LEAST_TO_COMPRESS && !PACKED.test(file);
  const encoding = shrinks && !request.headers.range ? bestEncoding(request.headers['accept-encoding']) : undefined;
  const tag = encoding ? `"${version}-${encoding}"` : `"${version}"`;
  if (shrinks) response.setHeader('Vary', 'Accept-Encoding');
  response.setHeader('ETag', tag);
  response.setHeader('Accept-Ranges', 'bytes');
  if (isUnchanged(request, tag)) {
    response.writeHead(304).end();
    return true;
  }

  const type = TYPES[extname(file).toLowerCase()] ?? 'application/octet-stream';
  if (copies && encoding) {
    const bytes = await copies.get(file, version, encoding);
    response.writeHead(200, { 'Content-Type': type, 'Content-Encoding': encoding, 'Content-Length': bytes.length });
    response.end(bytes);
    return true;
  }

  const asked = request.headers['if-range'] ?? tag;
  const range = asked === tag ? parseRange(request.headers.range, size) : undefined;
  if (range === 'outside') {
    response.setHeader('Content-Range', `bytes */${size}`);
    return answer(response, 416);
  }
  const { start, end } = range ?? { start: 0, end: size - 1 };
  if (range) response.setHeader('Content-Range', `bytes ${start}-${end}/${size}`);
  response.setHeader('Content-Type', type);
  response.setHeader('Content-Length', end - start + 1);
  response.writeHead(range ? 206 : 200);
  if (request.method === 'HEAD' || size === 0) response.end();
  // A reader that goes away in the middle is no failure of ours.
  else await pipeline(createReadStream(file, { start, end }), response).catch(() => response.destroy());
  return true;
}

/** Whether the asking side already holds what the tag stands for. */
export function isUnchanged(request: IncomingMessage, tag: string): boolean {
  const held = request.headers['if-none-match'] ?? '';
  return held === '*' || held.split(',').some((each) => each.trim().replace(/^W\//, '') === tag);
}

/** One range of bytes; several at once are answered with the whole file, which is allowed. */
function parseRange(header: string | undefined, size: number): { start: number; end: number } | 'outside' | undefined {
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? [];
  if (!from && !to) return undefined;
  const start = from ? Number(from) : Math.max(0, size - Number(to));
  const end = from && to ? Math.min(Number(to), size - 1) : size - 1;
  if (from && to && Number(to) < start) return undefined;
  return start < size ? { start, end } : 'outside';
}
