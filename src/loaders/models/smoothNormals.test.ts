/*
 * Compares smoothNormals with the normals that three.js computes for an unevenly stretched knot.
 */
import * as THREE from 'three';
import { expect, test } from 'vitest';
import { smoothNormals } from './smoothNormals';

test("normals are the scene library's, also of a vertex that no face uses", () => {
  const knot = new THREE.TorusKnotGeometry(1, 0.3, 8, 3).scale(1, 2, 3);
  // Without the last ten triangles, the final ring of vertices belongs to no face.
  knot.setIndex([...knot.index!.array].slice(0, -30));
  knot.deleteAttribute('normal').computeVertexNormals();
  const normals = smoothNormals(knot.attributes.position.array as Float32Array, knot.index!.array);
  expect([...normals]).toEqual([...knot.attributes.normal.array].map((value) => expect.closeTo(value, 5)));
});
