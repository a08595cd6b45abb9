/*
 * Serves a temporary folder through the data route on a real local HTTP server and checks what
 * comes back, from paths and tokens to caching, ranges, compression and faults. The server, the
 * folder and one valid token are shared by all tests. Some tests write further files or set
 * faults, so a fault has to be limited in number and used up by the test that sets it.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { createServer, type IncomingMessage, request } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { brotliDecompressSync, gunzipSync } from 'node:zlib';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { CompressedCopies } from '../http/CompressedCopies';
import { listener } from '../http/listener';
import { dataRoute } from './dataRoute';
import { Faults } from './Faults';
import { Sessions } from './Sessions';

const sessions = new Sessions();
const faults = new Faults();
const token = sessions.mint();
/**
 * Another cookie comes first, so each request with the default headers also shows that the token
 * is found among several.
 */
const cookie = `other=1; tbsess=${token}`;
/**
 * The served folder lies one level below `top`, which leaves room for a file that exists but is
 * outside it; a 404 for that file then means more than that it is missing.
 */
const top = mkdtempSync(join(tmpdir(), 'data-route-'));
const data = join(top, 'data');
const server = createServer(listener([dataRoute(data, sessions, faults, new CompressedCopies())]));

beforeAll(async () => {
  mkdirSync(join(data, '3DDATA/STB'), { recursive: true });
  // The spelling differs from `3DDATA` above, so on a file system that tells letter case apart
  // these are two folders, and the quest bundle must still find its script.
  mkdirSync(join(data, '3Ddata/QuestData/sub'), { recursive: true });
  writeFileSync(join(top, 'secret.txt'), 'secret');
  writeFileSync(join(data, '.stamp'), 'hidden');
  writeFileSync(join(data, '3DDATA/Tree.qms'), '0123456789');
  writeFileSync(join(data, '3DDATA/STB/LIST.STB'), 'table');
  writeFileSync(join(data, '3DDATA/empty.lit'), '');
  writeFileSync(join(data, '3Ddata/QuestData/sub/one.qsd'), 'quest');
  // Port 0 lets the system pick a free one, which `get` reads back from the server.
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
});

afterAll(() => {
  // Connections kept alive would hold the server open, so they are cut before it closes.
  server.closeAllConnections();
  server.close();
  rmSync(top, { recursive: true });
});

/** Sends the path as it stands, which `fetch` would tidy up first. */
function get(path: string, headers: Record<string, string> = { cookie }) {
  const { port } = server.address() as AddressInfo;
  return new Promise<{ status?: number; body: string; headers: IncomingMessage['headers'] }>((done, fail) => {
    request({ port, path, headers, host: '127.0.0.1' }, (response) => {
      let body = '';
      // Latin-1 turns each byte into one character, so compressed bodies survive as text and can
      // be turned back into the same bytes.
      response.setEncoding('latin1').on('data', (text) => (body += text));
      response.on('end', () => done({ status: response.statusCode, body, headers: response.headers }));
    })
      .on('error', fail)
      .end();
  });
}

describe('data route', () => {
  // Paths that lead out of the folder get the same 404 as missing files. The broken escape is
  // different: it cannot be decoded at all and gives 400.
  it.each([
    ['a file', '/data/3DDATA/Tree.qms', 200, '0123456789'],
    ['any letter case', '/data/3dData/TREE.QMS', 200, '0123456789'],
    ['backslashes and doubled slashes', '/data/3DDATA%5C/Tree.qms?cb=1', 200, '0123456789'],
    ['an empty file', '/data/3DDATA/empty.lit', 200, ''],
    ['a missing file', '/data/3DDATA/none.qms', 404, undefined],
    ['a folder', '/data/3DDATA', 404, undefined],
    ['no low textures', '/data/_bundle/texture-low', 404, undefined],
    ['a way out', '/data/../secret.txt', 404, undefined],
    ['an encoded way out', '/data/%2e%2e%2fsecret.txt', 404, undefined],
    ['a way out with backslashes', '/data/3DDATA/..%5C..%5C..%5Csecret.txt', 404, undefined],
    ['an absolute path', '/data//etc/passwd', 404, undefined],
    ['a zero byte', '/data/3DDATA/Tree.qms%00.txt', 404, undefined],
    ['a hidden file', '/data/.stamp', 404, undefined],
    ['a broken escape', '/data/%E0%A4%A', 400, undefined],
  ])('answers %s', async (_, path, status, body) => {
    const reply = await get(path);
    expect(reply.status).toBe(status);
    // The wording of refusals is left open; just the status counts there.
    if (body !== undefined) expect(reply.body).toBe(body);
  });

  it('asks for a token that is valid now, as a cookie of either screen or as a parameter', async () => {
    const path = '/data/3DDATA/Tree.qms';
    const lapsed = sessions.mint();
    sessions.expire(lapsed);
    // The refused ones have no token, a lapsed one, an empty one in both places, and a valid one
    // under a cookie name that merely ends in `tbsess`. The fifth passes because one valid cookie
    // is enough, even behind a lapsed one.
    const statuses = await Promise.all([
      get(path, {}),
      get(path, { cookie: `tbsess=${lapsed}` }),
      get(`${path}?s=`, { cookie: 'tbsess=' }),
      get(path, { cookie: `xtbsess=${token}` }),
      get(path, { cookie: `tbsess=${lapsed}; tbsess2=${token}` }),
      get(`${path}?s=${token}`, {}),
    ]);
    expect(statuses.map(({ status }) => status)).toEqual([403, 403, 403, 403, 200, 200]);
  });

  it('lets caches keep what never changes, and ask again about what is edited', async () => {
    const mesh = await get('/data/3DDATA/Tree.qms');
    const table = await get('/data/3DDATA/stb/list.stb');
    expect(mesh.headers['cache-control']).toBe('max-age=31536000');
    expect(table.headers['cache-control']).toBe('no-cache');
    // The tag came from a request in other letter case, so this also shows that it does not depend
    // on how the path is spelled.
    const again = await get('/data/3DDATA/STB/LIST.STB', { cookie, 'if-none-match': table.headers.etag! });
    expect([again.status, again.body]).toEqual([304, '']);
  });

  // The file has ten bytes, numbered 0 to 9. `bytes=-3` means the last three, an end beyond the
  // file is cut back to 9, and a start at 10 cannot be met. `bytes=5-2` runs backwards, so it is
  // ignored and the whole file comes.
  it.each([
    ['bytes=2-4', 206, '234', 'bytes 2-4/10'],
    ['bytes=7-', 206, '789', 'bytes 7-9/10'],
    ['bytes=-3', 206, '789', 'bytes 7-9/10'],
    ['bytes=8-99', 206, '89', 'bytes 8-9/10'],
    ['bytes=10-', 416, '', 'bytes */10'],
    ['bytes=5-2', 200, '0123456789', undefined],
  ])('answers the range %s', async (range, status, body, contentRange) => {
    const reply = await get('/data/3DDATA/Tree.qms', { cookie, range });
    expect([reply.status, reply.body, reply.headers['content-range']]).toEqual([status, body, contentRange]);
  });

  // Brotli wins when both are accepted, and `br;q=0` rules it out. A request for a range gets
  // plain bytes even if it accepts gzip, and so does an `.ogg` file.
  it.each([
    ['Hill.him', { 'accept-encoding': 'gzip, deflate, br' }, 'br', brotliDecompressSync],
    ['Hill.him', { 'accept-encoding': 'gzip, br;q=0' }, 'gzip', gunzipSync],
    ['Hill.him', {}, undefined, undefined],
    ['Hill.him', { 'accept-encoding': 'gzip', range: 'bytes=0-' }, undefined, undefined],
    ['Song.ogg', { 'accept-encoding': 'gzip' }, undefined, undefined],
  ])(
    'sends %s, asked with %o, in the encoding %s, and never an outdated copy',
    async (name, asks, encoding, unpack) => {
      // The second round overwrites the same file, growing it from 1500 to 2500 bytes, so a
      // compressed copy kept from the first round would be noticed.
      for (const text of ['old'.repeat(500), 'newer'.repeat(500)]) {
        writeFileSync(join(data, name), text);
        const { body, headers } = await get(`/data/${name}`, { cookie, ...asks });
        expect(headers['content-encoding']).toBe(encoding);
        expect(unpack ? String(unpack(Buffer.from(body, 'latin1'))) : body).toBe(text);
        expect((await get(`/data/${name}`, { cookie, ...asks, 'if-none-match': headers.etag! })).status).toBe(304);
      }
    },
  );

  it('puts all quest scripts into one file', async () => {
    const { body, headers } = await get('/data/_bundle/questdata');
    const index = '{"3DDATA/QUESTDATA/SUB/ONE.QSD":[0,5]}';
    // The index is 38 characters long, so its length fits into the first of four little-endian
    // bytes and the other three are zero. `[0,5]` says that the script starts at offset 0 and has
    // five bytes.
    expect(body).toBe(`TBQB\x01\0\0\0${String.fromCharCode(index.length)}\0\0\0${index}quest`);
    const again = await get('/data/_bundle/questdata', { cookie, 'if-none-match': headers.etag! });
    expect(again.status).toBe(304);
  });

  it('misbehaves on request', async () => {
    const path = '/data/3DDATA/Tree.qms';
    // Both faults match the same path and are used up in the order they were set: first 429, then
    // half of the ten bytes, `01234`, and the third request gets the whole file.
    faults.set(/tree/i, { status: 429, retryAfter: 2 }, 1);
    faults.set(/tree/i, 'truncate', 1);
    const busy = await get(path);
    expect([busy.status, busy.headers['retry-after']]).toEqual([429, '2']);
    expect((await get(path)).body).toBe('01234');
    expect((await get(path)).body).toBe('0123456789');
  });
});
