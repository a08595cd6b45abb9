/*
 * Times two file readers, for meshes and for textures, against simple work on comparable data. The
 * files are encoded in memory during prepare, so neither encoding nor a network counts towards the
 * result.
 */
import * as THREE from 'three';
import { encodeMesh } from '#sampleworld/formats/models/encodeMesh';
import { encodeTexture } from '#sampleworld/formats/textures/encodeTexture';
import { config } from '#src/config';
import { Mesh } from '#src/loaders/models/Mesh';
import { DDS } from '#src/loaders/textures/DDS';
import type { FileCallback } from '#src/loaders/types';
import { BinaryReader } from '#src/util/BinaryReader';
import type { Comparison } from './measure';

export default [
  {
    name: 'read a skinned mesh / copy its bytes and compute its normals with three.js',
    limit: 3,
    prepare() {
      const { position, uv } = new THREE.SphereGeometry(1, 60, 40).attributes;
      const faces = new THREE.SphereGeometry(1, 60, 40).index!.array;
      // The same array serves as bone indices and as weights. Each vertex reads 1, 0, 0, 0 in
      // both, so it hangs on bone 1 with full weight.
      const skin = Array.from({ length: 4 * position.count }, (_, i) => (i % 4 === 0 ? 1 : 0));
      const source = { vertices: position.array, faces, uv: [uv.array], skinIndices: skin, skinWeights: skin };
      const file = encodeMesh(source).buffer;
      const plain = new THREE.BufferGeometry();
      plain.setAttribute('position', position);
      // The sphere has 61 * 41 = 2501 vertices, so its indices fit in 16 bits.
      plain.setIndex(new THREE.BufferAttribute(new Uint16Array(faces), 1));
      return {
        ours: () => Mesh._parse(new BinaryReader(file), 'BALL.QMS'),
        other() {
          // With the attribute gone, three.js has to create a new one each time instead of
          // overwriting the last.
          plain.deleteAttribute('normal');
          plain.computeVertexNormals();
          return file.slice();
        },
      };
    },
  },
  {
    name: 'read a texture of 1024 x 1024 texels / copy a tenth of its bytes',
    limit: 1,
    prepare() {
      const data = new Uint8ClampedArray(1024 * 1024 * 4).fill(200);
      const file = encodeTexture({ width: 1024, height: 1024, data }, 'RGBA').buffer;
      let arrive: FileCallback = () => {};
      globalThis.TORVLoader = { load: (_: string, callback: FileCallback) => (arrive = callback) } as never;
      config.textureQuality = 'high';
      return {
        ours() {
          const texture = DDS.load('WALL.DDS');
          // The load above has just replaced arrive with its own callback, so the order of these
          // two lines matters. Before any load, arrive does nothing.
          arrive(new BinaryReader(file));
          return texture;
        },
        other: () => file.slice(0, file.byteLength / 10),
      };
    },
  },
] satisfies Comparison[];
