/*
 * Opens one zone under a free-flying camera and, once the map calls back, puts an axes marker
 * above every cell of a fixed rectangle that passes the walkability check. After that, updates
 * move just the controls.
 */
import * as THREE from 'three';
import { FreeFlyControls } from '../../controls/FreeFlyControls';
import type { MapManager } from '../../maps/MapManager';
import { State } from '../State';
import { findWalkableCells } from './findWalkableCells';
import { FLY_SPEED, openTestZone } from './openTestZone';

const ZONE = 7;
/**
 * Together with the range below this spans 160 by 320 metres, so 16 by 32 cells of 10 metres; at
 * 36 height probes a cell, one run makes 18,432 probes.
 */
const EAST_WEST = [5600, 5760] as const;
const SOUTH_NORTH = [4960, 5280] as const;

/** For developers: marks where one could walk on a patch of ground. */
export class MovGenState extends State {
  controls: FreeFlyControls | undefined;
  world: MapManager | undefined;

  override enter(): void {
    this.world = openTestZone(ZONE, (map) => map.setViewerInfo(null, () => this.generateMoveData(map)));
    camera.position.set(5552, 5159, 180);
    this.controls = new FreeFlyControls(camera);
    this.controls.movementSpeed = FLY_SPEED;
  }

  override update(delta: number): void {
    this.controls?.update(delta);
  }

  generateMoveData(map: MapManager): void {
    console.log('Generating move data.');
    // Rendering normally refreshes the world matrices, but the probing may start before the next
    // frame is drawn.
    map.rootObj.updateMatrixWorld();
    for (const { x, y, z } of findWalkableCells(map, EAST_WEST, SOUTH_NORTH)) {
      const marker = new THREE.AxesHelper(1);
      marker.position.set(x, y, z + 2);
      scene.add(marker);
    }
    console.log('Generated move data.');
  }
}

StateManager.register('movgen', MovGenState);
