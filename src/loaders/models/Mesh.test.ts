/*
 * Sends encoded mesh files through the three loading methods of `Mesh`. `serveFiles` answers
 * requests only when `deliver` is called, so a test can ask several times before the first answer.
 * The warning spy and `SHARE_GEOMETRY` outlive a test: the one is cleared before each test, the
 * other switched on again after it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { encodeMesh } from '#sampleworld/formats/models/encodeMesh';
import { serveFiles } from '../testing/serveFiles';
import { FORMAT, Mesh, type MeshGeometry } from './Mesh';

const triangle = { vertices: [0, 0, 0, 1, 0, 0, 0, 1, 0], faces: [0, 1, 2] };
const uv = [0, 0, 1, 0, 0, 1];
const skin = { skinIndices: Array(12).fill(4), skinWeights: Array(12).fill(0.25) };

const warn = vi.spyOn(console, 'warn').mockReturnValue();
beforeEach(() => void warn.mockClear());
afterEach(() => {
  Mesh.SHARE_GEOMETRY = true;
});

/**
 * The flags follow seven letters of magic and one skipped byte, hence offset 8, little-endian. The
 * array is changed in place.
 */
function withFlags(file: Uint8Array, change: (flags: number) => number): Uint8Array {
  const view = new DataView(file.buffer);
  view.setUint32(8, change(view.getUint32(8, true)), true);
  return file;
}

test('normals are computed, and one blend flag is enough for the whole skin', () => {
  const files = serveFiles({
    'A.QMS': withFlags(
      encodeMesh({ ...triangle, ...skin, normals: Array(9).fill(9) }),
      (it) => it ^ FORMAT.BLEND_WEIGHT,
    ),
  });
  const loaded = vi.fn<(geometry: MeshGeometry) => void>();
  Mesh.load('A.QMS', loaded);
  expect(loaded).not.toHaveBeenCalled();
  files.deliver();
  const [geometry] = loaded.mock.lastCall!;
  expect(Object.keys(geometry.attributes).sort()).toEqual(['normal', 'position', 'skinIndex', 'skinWeight']);
  // The file's nines are ignored: a counterclockwise triangle in the x-y plane faces along +z.
  expect(Array.from(geometry.attributes.normal.array.slice(0, 3))).toEqual([0, 0, 1]);
  expect([geometry.path, geometry.dynamic, geometry.boundingSphere!.radius > 0]).toEqual(['A.QMS', false, true]);
});

// Byte 52 is the character 4, which turns the version digit into an unknown one. Index 65536 is
// below the count of 65537 but doesn't fit in 16 bits. Index 3 is one past the last of three
// vertices, so the only triangle is dropped and nothing is left to draw.
test.each([
  ['a third set of texture coordinates', encodeMesh({ ...triangle, uv: [uv, uv, uv] }), 'no more than two'],
  ['an unknown version', encodeMesh(triangle).fill(52, 6, 7), 'Unexpected QMS magic header QMS0004 in BAD.QMS'],
  [
    'too many vertices for its old version',
    encodeMesh({ vertices: Array(3 * 65537).fill(0), faces: [0, 1, 65536] }, 6),
    'split it',
  ],
  ['a mesh without a sound triangle', encodeMesh({ ...triangle, faces: [0, 1, 3] }), 'a vertex that is not there'],
])('%s is refused', (_, file, message) => {
  const files = serveFiles({ 'BAD.QMS': file });
  const [loaded, failed] = [vi.fn(), vi.fn()];
  Mesh.load('BAD.QMS', loaded, failed);
  files.deliver();
  // Status 0 means that the file arrived but couldn't be parsed; a failed download gives its own
  // status, such as 404.
  expect(failed.mock.calls).toEqual([[0]]);
  expect(warn.mock.lastCall).toEqual([
    'Mesh.load: failed to parse BAD.QMS',
    expect.objectContaining({ message: expect.stringContaining(message) }),
  ]);
  // Without an error callback the parse error is thrown on, and so comes out of `deliver`.
  Mesh.load('BAD.QMS', loaded);
  expect(() => files.deliver()).toThrow(message);
  expect(loaded).not.toHaveBeenCalled();
});

test('copies come from one download and are free to change; a failure is tried again', () => {
  const available: Record<string, Uint8Array> = {};
  const files = serveFiles(available);
  const copies: MeshGeometry[] = [];
  const failed = vi.fn();
  const ask = (path = 'A/B.QMS') => Mesh.loadCopy(path, (copy) => void copies.push(copy), failed);
  ask();
  files.deliver();
  expect(failed.mock.calls).toEqual([[404]]);

  available['A/B.QMS'] = encodeMesh({ ...triangle, uv: [uv] });
  ask();
  ask('A\\B.QMS');
  files.deliver();
  // One request is the failed one, which the cache didn't keep; the other serves both later calls,
  // as either slash leads to the same entry.
  expect(files.asked.length).toBe(2);
  copies[0].attributes.position.setX(0, 77);
  expect([copies[1].attributes.position.getX(0), copies[1].path, copies[1].index!.count]).toEqual([0, 'A/B.QMS', 3]);
});

test('drawing users share a geometry only when that is switched on', () => {
  const files = serveFiles({ 'S.QMS': encodeMesh(triangle) });
  const got: MeshGeometry[] = [];
  const ask = () => Mesh.loadShared('S.QMS', (geometry) => void got.push(geometry));
  for (const share of [false, true]) {
    Mesh.SHARE_GEOMETRY = share;
    ask();
    ask();
    files.deliver();
    // `splice(0)` also empties `got` for the next round.
    const [first, second] = got.splice(0);
    expect(first === second).toBe(share);
  }
  // Sharing is still on from the last round, so the kept geometry is handed over at once, without
  // `deliver`.
  ask();
  expect(got.length).toBe(1);
});
