/*
 * Packs a mesh into one of two layouts. Versions 5 and 6 use scaled positions, four-byte whole
 * numbers and an index before each record; versions 7 and 8 use positions as given, two-byte whole
 * numbers and blocks without indices. The flags near the start tell which vertex data follow,
 * block by block, in a fixed order.
 */
import { QQ_SCALE_OUT } from '#src/constants/units';
import { FORMAT } from '#src/loaders/models/Mesh';
import { ByteWriter } from '../ByteWriter';

type Numbers = ArrayLike<number>;

/** What a mesh file holds: plain lists of numbers, positions in metres. */
export interface MeshSource {
  vertices: Numbers;
  /** Three vertices a triangle. */
  faces: Numbers;
  normals?: Numbers;
  colours?: Numbers;
  tangents?: Numbers;
  /** Four bones of the skeleton and their weights a vertex. */
  skinIndices?: Numbers;
  skinWeights?: Numbers;
  uv?: (Numbers | undefined)[];
}

/** Encodes a mesh (QMS) in any of its versions. */
export function encodeMesh(mesh: MeshSource, version: 5 | 6 | 7 | 8 = 8): Uint8Array<ArrayBuffer> {
  const { vertices, faces, normals, colours, tangents, skinIndices, skinWeights, uv = [] } = mesh;
  const old = version < 7;
  const scale = old ? QQ_SCALE_OUT : 1;
  const count = vertices.length / 3;
  const out = new ByteWriter().str(`QMS000${version}`);
  out.u32(
    FORMAT.POSITION |
      (normals ? FORMAT.NORMAL : 0) |
      (colours ? FORMAT.COLOUR : 0) |
      (skinWeights ? FORMAT.BLEND_WEIGHT | FORMAT.BLEND_INDEX : 0) |
      (tangents ? FORMAT.TANGENT : 0) |
      uv.reduce((flags, set, i) => (set ? flags | (FORMAT.UV1 << i) : flags), 0),
  );
  // A mesh without vertices leaves the infinities in the box.
  const box = [Infinity, Infinity, Infinity, -Infinity, -Infinity, -Infinity];
  for (let i = 0; i < vertices.length; i++) {
    box[i % 3] = Math.min(box[i % 3], vertices[i] * scale);
    box[3 + (i % 3)] = Math.max(box[3 + (i % 3)], vertices[i] * scale);
  }
  out.f32(...box);

  // Two bytes hold at most 65535, which bounds the counts and vertex numbers in versions 7 and 8;
  // larger ones would wrap round.
  const whole = (...values: number[]) => (old ? out.u32(...values) : out.u16(...values));
  const records = (values: Numbers, width: number, write: (...record: number[]) => unknown) => {
    for (let at = 0; at < values.length; at += width) {
      if (old) out.u32(at / width);
      write(...Array.from({ length: width }, (_, i) => values[at + i]));
    }
  };
  const floats = (values: Numbers | undefined, width: number) => {
    if (values && old) records(values, width, out.f32.bind(out));
    // Numbers that simply follow each other, as the machine holds them.
    else if (values) out.bytes(new Uint8Array(Float32Array.from(values).buffer));
  };

  // Each used bone once, in order of first use; the vertices then store places in this list.
  // Indices 7, 0, 0, 0 and 3, 7, 0, 0 give the list 7, 0, 3 and are written as 0, 1, 1, 1 and 2,
  // 0, 1, 1.
  const bones = [...new Set(Array.from(skinIndices ?? []))];
  whole(bones.length);
  records(bones, 1, whole);
  whole(count);
  floats(old ? Array.from(vertices, (length) => length * scale) : vertices, 3);
  floats(normals, 3);
  floats(colours, 4);
  if (skinWeights && skinIndices) {
    // Runs on from record to record, four indices for each set of weights.
    let at = 0;
    records(skinWeights, 4, (...weights) => {
      out.f32(...weights);
      for (const end = at + 4; at < end; at++) whole(bones.indexOf(skinIndices[at]));
    });
  }
  floats(tangents, 3);
  // A set left undefined writes nothing, and its flag is missing too.
  for (const set of uv) floats(set, 2);
  whole(faces.length / 3);
  if (old) records(faces, 3, whole);
  else out.bytes(new Uint8Array(Uint16Array.from(faces).buffer));
  return out.toBytes();
}
