import * as THREE from 'three';
import { expect, test, vi } from 'vitest';
import { COLLISION_MODE } from '#src/loaders/models/ModelList';
import { MapSurfaces } from '#src/maps/MapSurfaces';
import { MoveToPosCmd } from '#src/objects/commands/MoveToPosCmd';
import type { Shape } from '../../shapes/Shape';
import { stall, well } from './props';

const KNEE = 0.4;

/** Flat ground with that on it. */
function groundWith({ corners, faces }: Shape): MapSurfaces {
  const geometry = new THREE.BufferGeometry().setIndex(faces);
  geometry.setFromPoints(corners.map(({ place }) => place));
  const mesh = new THREE.Mesh(geometry, new THREE.MeshBasicMaterial({ side: THREE.DoubleSide }));
  mesh.collisionMode = COLLISION_MODE.POLYGON | COLLISION_MODE.NOT_MOVEABLE;
  // Height 0 and a loaded chunk are answered everywhere, so a rise in z must come from the mesh
  // pushed below.
  const ground = Object.assign(new MapSurfaces(), { getTerrainHeight: () => 0, _chunkLoadedAt: () => true });
  ground.colObjects.push(mesh);
  return ground;
}

test.each([
  ['a well', well()],
  ['a stall', stall('ember', 1)],
])('who walks straight at %s, from wherever, stays on the ground', (_, shape) => {
  vi.stubGlobal('MC', null);
  const world = groundWith(shape);
  const axis = new THREE.Vector3(0, 0, 1);
  const lifted: number[][] = [];
  for (let degrees = 0; degrees < 360; degrees += 12) {
    for (const aside of [-0.6, 0, 0.6]) {
      const [position, goal] = [4, -4].map((x) =>
        new THREE.Vector3(x, aside, 0).applyAxisAngle(axis, THREE.MathUtils.degToRad(degrees)),
      );
      // Writes into the same vector that the loop below reads, so a step of the command shows up
      // in position.z at once.
      const setPosition = (x: number, y: number, z: number) => position.set(x, y, z);
      const walker = { position, world, moveSpeed: 400, useMoveCollision: true, mountNpcId: 0, setPosition };
      const walk = new MoveToPosCmd(walker as never, goal);
      // Ends on arrival or at the first lift; the walk need not reach its goal to pass.
      while (!walk.isComplete && position.z < KNEE) walk._step(0.05);
      if (position.z >= KNEE) lifted.push([degrees, aside, position.z]);
    }
  }
  expect(lifted).toEqual([]);
});
