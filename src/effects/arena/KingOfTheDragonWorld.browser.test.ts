/*
 * Runs `sync` against a hand-made map whose floor height, chunk state and late parts are changed
 * between calls, and reads the height the ring was laid at.
 */
import * as THREE from 'three';
import { expect, test, vi } from 'vitest';
import '../../gamedata/arena/KingOfTheDragon';
import { ARENA_MAP } from '../../net/packets/game/arena/kingOfTheDragon';
import { KingOfTheDragonWorld } from './KingOfTheDragonWorld';

test("the throne's ring rises with the floor, whenever that comes, and never sinks", () => {
  const lateParts: THREE.Object3D[] = [];
  const chunk = { loadState: 1 };
  let floor = 10;
  const findHighPoint = vi.fn(() => floor);
  const map = {
    mapIdx: ARENA_MAP,
    rootObj: new THREE.Object3D(),
    chunks: new Map([[0, chunk]]),
    lateParts,
    getTerrainHeight: () => 10,
    findHighPoint,
  };
  const [throne, roster] = [new THREE.Vector2(5200, 5250), [{}] as never];
  KingOfTheDragon.setState({ inMatch: true, throne, throneRadius: 6, youIndex: 0, roster });
  const world = new KingOfTheDragonWorld();
  const heightOver = (z: number) => {
    floor = z;
    world.sync(map, KingOfTheDragon);
    return world.floorZ;
  };
  // The chunk is still loading, so each call probes again: 36 lifts the ring, and the later 10
  // doesn't lower it.
  expect([heightOver(10), heightOver(36), heightOver(10)]).toEqual([10, 36, 36]);
  chunk.loadState = 2;
  heightOver(36);
  // The sync before this one settled the ring; forgetting its probes leaves only those of the
  // next.
  findHighPoint.mockClear();
  heightOver(36);
  expect(findHighPoint, 'nothing has come').not.toHaveBeenCalled();
  // A late part changes what has arrived, which must wake even a settled ring.
  lateParts.push(new THREE.Object3D());
  expect(heightOver(40)).toBe(40);
  world.clear();
});
