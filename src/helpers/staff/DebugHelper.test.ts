/*
 * Captures the console line of the ground report, first without player and map, then with stubs
 * whose numbers differ enough to show which source fed each field.
 */
import * as THREE from 'three';
import { expect, test, vi } from 'vitest';
import './DebugHelper';

test('the ground report tells where body, camera and floor are', () => {
  const log = vi.spyOn(console, 'log').mockImplementation(() => {});
  // Takes the newest call off the list and joins its parts with spaces, as the console would.
  const line = () => log.mock.calls.pop()!.join(' ');
  vi.stubGlobal('MC', null);
  vi.stubGlobal('GZM', {});
  DebugHelper.logGround();
  expect(line()).toBe('[ground] no player/map yet');

  const rayPick = vi.fn((_ray: THREE.Raycaster) => ({ point: new THREE.Vector3(0, 0, 1.5), distance: 3 }));
  const map = {
    mapIdx: 7,
    colObjects: [{}, {}],
    terChunks: [{}],
    findHighPoint: () => 3.125,
    // Joining turns undefined into nothing, hence the two spaces after "terrain" below.
    getTerrainHeight: () => undefined,
    rayPick,
    _chunkLoadedAt: () => true,
  };
  vi.stubGlobal('GZM', { map });
  vi.stubGlobal('MC', { position: { x: 5200.04, y: 5100.16, z: 2 }, world: map, isDead: false });
  vi.stubGlobal('camera', new THREE.PerspectiveCamera());
  camera.position.set(5190, 5090, 8);
  DebugHelper.logGround();
  expect(line()).toBe(
    '[ground] zone 7 | pos 5200.0 5100.2 | z 2.00 | surface 3.125 | terrain  | camZ 8.00 | camGnd 1.50 ' +
      '| colObjects 2 | terChunks 1 | chunkLoaded true | worldOk true | isDead false | needsDrop false',
  );
  // The probe starts over the camera's x and y, but 2.1 above the player's feet: 2 + 2.1 = 4.1,
  // not the camera's 8.
  expect(rayPick.mock.calls[0][0].ray).toMatchObject({ origin: { x: 5190, y: 5090, z: 4.1 }, direction: { z: -1 } });
});
