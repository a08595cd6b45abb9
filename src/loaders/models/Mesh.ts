import * as THREE from 'three';
import { QQ_SCALE_IN } from '../../constants/units';
import type { BinaryReader } from '../../util/BinaryReader';
import { type SharedCache, sharedLoad, sharedLoadOrGet } from '../../util/sharedLoad';
import { messageOf } from '../../util/text/messageOf';
import { noteDamage, refuseDamage, tellDamage } from '../reading/damage';
import { checkCount, countPresent } from '../reading/readRecords';
import type { LoadOptions, StatusCallback } from '../types';
import { smoothNormals } from './smoothNormals';

/** Which streams a mesh file holds. */
export const FORMAT = {
  NONE: 1,
  POSITION: 2,
  NORMAL: 4,
  COLOUR: 8,
  BLEND_WEIGHT: 16,
  BLEND_INDEX: 32,
  TANGENT: 64,
  UV1: 128,
  UV2: 256,
  UV3: 512,
  UV4: 1024,
} as const;

const SKIN = FORMAT.BLEND_WEIGHT | FORMAT.BLEND_INDEX;
const LAST_VERTEX = 0xffff;
const UV_SETS = [FORMAT.UV1, FORMAT.UV2, FORMAT.UV3, FORMAT.UV4];
const VERSIONS: Readonly<Record<string, number | undefined>> = { QMS0005: 5, QMS0006: 6, QMS0007: 7, QMS0008: 8 };

/** What a mesh is drawn from: `position`, `normal`, and as the file has them `uv`, `uv2`, `skinIndex`, `skinWeight`. */
export class MeshGeometry extends THREE.BufferGeometry {
  /** The file's path, as the loader was asked for it. */
  path = '';
  dynamic = false;
}

type Callback = (geometry: MeshGeometry) => void;

const shared: SharedCache<MeshGeometry> = new Map();
const masters: SharedCache<MeshGeometry> = new Map();

/** A mesh file as it is read, and the three ways to the geometry made of it. */
export class Mesh {
  static readonly FORMAT = FORMAT;
  /** Lets every user of a path draw one geometry; none of them may then write into it. */
  static SHARE_GEOMETRY = true;

  /** As stored in the file, whatever its unit. */
  bounds = { min: new THREE.Vector3(), max: new THREE.Vector3() };
  /** Metres. */
  vertices = new Float32Array();
  normals?: Float32Array;
  colours?: Float32Array;
  tangents?: Float32Array;
  skinWeights?: Float32Array;
  /** Bones of the skeleton, not of the file's own table. */
  skinIndices?: Float32Array;
  uv: (Float32Array | undefined)[] = [];
  faces = new Uint16Array();

  /** A geometry of the caller's own, read for this call. */
  static load(path: string, callback: Callback, errorCallback?: StatusCallback | null, options?: LoadOptions): void {
    const read = (file: BinaryReader) => {
      let geometry: MeshGeometry;
      try {
        geometry = Mesh._parse(file, path);
      } catch (error) {
        if (!errorCallback) throw error;
        noteDamage(file, messageOf(error));
        console.warn(`Mesh.load: failed to parse ${path}`, error);
        errorCallback(0);
        return;
      }
      tellDamage(file, path);
      callback(geometry);
    };
    TORVLoader.load(path, read, errorCallback, options);
  }

  /** For users who only draw: with `SHARE_GEOMETRY` on, all of them get the same geometry. */
  static loadShared(path: string, callback: Callback, options?: LoadOptions, errorCallback?: StatusCallback): void {
    if (!Mesh.SHARE_GEOMETRY) {
      Mesh.load(path, callback, errorCallback, options);
      return;
    }
    sharedLoadOrGet(shared, path, callback, errorCallback, (done, fail) => {
      const keep = (geometry: MeshGeometry) => {
        geometry.__sharedAcrossMaps = true;
        done(geometry);
      };
      Mesh.load(path, keep, fail, options);
    });
  }

  /** A copy of the caller's own, of a mesh that is fetched and read once. */
  static loadCopy(
    path: string,
    callback: Callback,
    errorCallback?: StatusCallback | null,
    options?: LoadOptions,
  ): void {
    const answer = (master: MeshGeometry) => callback(copyOf(master));
    sharedLoad(masters, path, answer, errorCallback, (done, fail) => Mesh.load(path, done, fail, options));
  }

  static _parse(file: BinaryReader, path: string): MeshGeometry {
    const magic = file.readStrLen(7);
    file.skip(1);
    const version = VERSIONS[magic];
    if (!version) throw new Error(`Unexpected QMS magic header ${magic} in ${path}`);
    const mesh = version >= 7 ? Mesh.loadMesh8(file) : Mesh.loadMesh6(file);
    dropBrokenTriangles(mesh, file);
    if (mesh.faces.length === 0) refuseDamage(file);
    const geometry = mesh.createBufferGeometry();
    geometry.path = path;
    return geometry;
  }

  /** Versions 7 and 8: whole streams in metres, taken in place from the file's bytes where they are aligned. */
  static loadMesh8(file: BinaryReader): Mesh {
    const { mesh, flags } = startMesh(file);
    const bones = file.readUint16Array(file.readUint16());
    const count = file.readUint16();
    mesh.vertices = file.readFloatArray(3 * count);
    if (flags & FORMAT.NORMAL) mesh.normals = file.readFloatArray(3 * count);
    if (flags & FORMAT.COLOUR) mesh.colours = file.readFloatArray(4 * count);
    if (flags & SKIN) {
      checkCount(file, count, 24);
      readSkin(
        mesh,
        count,
        bones,
        () => file.readFloat(),
        () => file.readUint16(),
      );
    }
    if (flags & FORMAT.TANGENT) mesh.tangents = file.readFloatArray(3 * count);
    mesh.uv = UV_SETS.map((set) => (flags & set ? file.readFloatArray(2 * count) : undefined));
    const triangles = countPresent(file, file.readUint16(), 6);
    mesh.faces = file.readUint16Array(3 * triangles);
    return mesh;
  }

  /** Versions 5 and 6: wider numbers, positions in centimetres, and before each record a word of no interest. */
  static loadMesh6(file: BinaryReader): Mesh {
    const { mesh, flags } = startMesh(file);
    const records = (count: number, width: number) => {
      const words = new Uint32Array(checkCount(file, count, 4 + 4 * width) * width);
      for (let i = 0; i < words.length; i++) {
        if (i % width === 0) file.skip(4);
        words[i] = file.readUint32();
      }
      return words;
    };
    const floats = (width: number) => new Float32Array(records(count, width).buffer);

    const bones = records(file.readUint32(), 1);
    const count = file.readUint32();
    mesh.vertices = floats(3).map((length) => length * QQ_SCALE_IN);
    if (flags & FORMAT.NORMAL) mesh.normals = floats(3);
    if (flags & FORMAT.COLOUR) mesh.colours = floats(4);
    if (flags & SKIN) {
      const words = records(count, 8);
      const weights = new Float32Array(words.buffer);
      let at = 0;
      readSkin(
        mesh,
        count,
        bones,
        () => weights[at++],
        () => words[at++],
      );
    }
    if (flags & FORMAT.TANGENT) mesh.tangents = floats(3);
    mesh.uv = UV_SETS.map((set) => (flags & set ? floats(2) : undefined));
    const faces = records(countPresent(file, file.readUint32(), 16), 3);
    const beyondReach = (index: number) => index > LAST_VERTEX && index < count;
    if (faces.some(beyondReach)) throw new RangeError('the mesh has more than 65,536 vertices: split it');
    mesh.faces = Uint16Array.from(faces, (index) => Math.min(index, LAST_VERTEX));
    return mesh;
  }

  createBufferGeometry(): MeshGeometry {
    const { vertices, faces, skinWeights, skinIndices, uv } = this;
    if (uv[2] || uv[3]) throw new Error('the geometry supports no more than two texture-coordinate sets');
    const geometry = new MeshGeometry();
    geometry.setAttribute('position', new THREE.BufferAttribute(vertices, 3));
    geometry.setIndex(new THREE.BufferAttribute(faces, 1));
    if (skinWeights) geometry.setAttribute('skinWeight', new THREE.BufferAttribute(skinWeights, 4));
    if (skinIndices) geometry.setAttribute('skinIndex', new THREE.BufferAttribute(skinIndices, 4));
    if (uv[0]) geometry.setAttribute('uv', new THREE.BufferAttribute(uv[0], 2));
    if (uv[1]) geometry.setAttribute('uv2', new THREE.BufferAttribute(uv[1], 2));
    geometry.computeBoundingSphere();
    geometry.setAttribute('normal', new THREE.BufferAttribute(smoothNormals(vertices, faces), 3));
    return geometry;
  }
}

function startMesh(file: BinaryReader): { mesh: Mesh; flags: number } {
  const mesh = new Mesh();
  const flags = file.readUint32();
  mesh.bounds = { min: file.readVector3(), max: file.readVector3() };
  return { mesh, flags };
}

/** Four weights, then four places in the mesh's own bone table, for each vertex. */
function readSkin(
  mesh: Mesh,
  count: number,
  bones: ArrayLike<number>,
  readWeight: () => number,
  readBone: () => number,
): void {
  const weights = new Float32Array(4 * count);
  const indices = new Float32Array(4 * count);
  for (let at = 0; at < weights.length; at += 4) {
    for (let i = 0; i < 4; i++) weights[at + i] = readWeight();
    // A place outside the table is left over from a tool, and has no weight.
    for (let i = 0; i < 4; i++) indices[at + i] = bones[readBone()] ?? 0;
  }
  mesh.skinWeights = weights;
  mesh.skinIndices = indices;
}

/** They would be drawn as garbage, or stop the renderer. Vertices keep their numbers, which motions go by. */
function dropBrokenTriangles(mesh: Mesh, file: BinaryReader): void {
  const { vertices, faces } = mesh;
  let sum = 0;
  for (let i = 0; i < vertices.length; i++) sum += vertices[i];
  let highest = -1;
  for (let i = 0; i < faces.length; i++) if (faces[i] > highest) highest = faces[i];
  if (!Number.isFinite(sum)) noteDamage(file, 'some vertices have no position');
  else if (3 * highest >= vertices.length) noteDamage(file, 'a triangle names a vertex that is not there');
  else return;

  const isSound = (vertex: number) =>
    Number.isFinite(vertices[3 * vertex] + vertices[3 * vertex + 1] + vertices[3 * vertex + 2]);
  mesh.faces = faces.filter((_, i) => {
    const first = i - (i % 3);
    return isSound(faces[first]) && isSound(faces[first + 1]) && isSound(faces[first + 2]);
  });
  if (mesh.faces.length === 0) return;
  // The bounds count unused vertices too, so the broken ones move onto a sound one.
  const sound = 3 * mesh.faces[0];
  for (let at = 0; at < vertices.length; at += 3) if (!isSound(at / 3)) vertices.copyWithin(at, sound, sound + 3);
}

function copyOf(master: MeshGeometry): MeshGeometry {
  const copy = new MeshGeometry().copy(master);
  copy.path = master.path;
  copy.dynamic = master.dynamic;
  return copy;
}

declare global {
  var Mesh: typeof import('./Mesh').Mesh;
}
globalThis.Mesh = Mesh;
