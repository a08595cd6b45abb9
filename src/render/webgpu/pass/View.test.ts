/*
 * Holds View's own culling against the library's Frustum, for a perspective camera and an
 * off-centre orthographic one.
 */
import * as THREE from 'three';
import { expect, test } from 'vitest';
import { View } from './View';

test.for([new THREE.PerspectiveCamera(50, 1.7, 2, 9), new THREE.OrthographicCamera(-4, 6, 3, -2, 2, 9)])(
  'a $type sees what the scene library would draw',
  (camera) => {
    // Far from the origin, so that the planes have large distances to cope with.
    camera.position.set(5201, 5199, 2);
    camera.lookAt(5200, 5205, 0);
    camera.updateMatrixWorld();
    const view = new View();
    view.set(camera);
    const frustum = new THREE.Frustum().setFromProjectionMatrix(
      camera.projectionMatrix.clone().multiply(camera.matrixWorldInverse),
    );
    const thing = new THREE.Mesh(new THREE.BoxGeometry(), new THREE.MeshBasicMaterial());
    const answers = new Set<string>();
    for (let i = 0; i < 3000; i++) {
      thing.position.set(5200 + 9 * Math.sin(i), 5203 + 9 * Math.sin(1.7 * i), 9 * Math.sin(2.3 * i));
      thing.updateMatrixWorld();
      answers.add(`${view.sees(thing, true)} ${frustum.intersectsObject(thing)}`);
    }
    // Both pairs must turn up: one disagreement fails, and so does a run where everything is in
    // sight or nothing is.
    expect(answers).toEqual(new Set(['true true', 'false false']));
  },
);
