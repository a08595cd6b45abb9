import * as THREE from 'three';
import { FreeFlyControls } from '../../controls/FreeFlyControls';

/** Eye height of the follow camera's anchor over the player's feet, and the start of its ground probe above that. */
const PROBE_HEIGHT = 1.6 + 0.5;
const DOWN = new THREE.Vector3(0, 0, -1);

/** Developers' tools that work in every state. */
export class _DebugHelper {
  init(): void {
    debugGui.addButton('Debug Camera', () => this.toggleDebugCamera());
    debugGui.addButton('Log Camera', () => this.logCamera());
    debugGui.addButton('Log Ground', () => this.logGround());
    debugGui.addButton('Log Scene', () => this.logScene());
    debugGui.addButton('Bounding Boxes', () => this.toggleBoundingBoxes());
  }

  /** Flies a camera of its own from where the game's camera stands, or goes back to that one. */
  toggleDebugCamera(): void {
    if (debugCamera) {
      debugControls?.dispose();
      debugCamera = debugControls = undefined;
      scene.remove(debugCamFrust);
      return;
    }
    debugCamera = new THREE.PerspectiveCamera(45, innerWidth / innerHeight, 0.1, 1000);
    camera.getWorldPosition(debugCamera.position);
    camera.getWorldQuaternion(debugCamera.quaternion);
    debugControls = new FreeFlyControls(debugCamera, debugInput);
    debugControls.movementSpeed = 100;
    debugCamFrust.camera = camera;
    scene.add(debugCamFrust);
  }

  logCamera(): void {
    const { x, y, z } = camera.getWorldPosition(new THREE.Vector3());
    console.log('Camera Location:', x, y, z);
  }

  /** Tells a body under the floor from a camera under the floor, and both from a map without collision. */
  logGround(): void {
    const { map } = GZM;
    if (!MC || !map) {
      console.log('[ground] no player/map yet');
      return;
    }
    const { x, y, z } = MC.position;
    const eye = camera.getWorldPosition(new THREE.Vector3());
    const probe = new THREE.Raycaster(new THREE.Vector3(eye.x, eye.y, z + PROBE_HEIGHT), DOWN);
    const report: [label: string, ...values: unknown[]][] = [
      ['[ground]'],
      ['zone', map.mapIdx],
      ['| pos', x.toFixed(1), y.toFixed(1)],
      ['| z', z.toFixed(2)],
      ['| surface', map.findHighPoint(x, y)],
      ['| terrain', map.getTerrainHeight(x, y)],
      ['| camZ', eye.z.toFixed(2)],
      ['| camGnd', map.rayPick(probe)?.point.z.toFixed(2) ?? 'none'],
      ['| colObjects', map.colObjects.length],
      ['| terChunks', map.terChunks.length],
      ['| chunkLoaded', map._chunkLoadedAt(x, y)],
      ['| worldOk', MC.world === map],
      ['| isDead', MC.isDead],
      ['| needsDrop', Boolean(MC._needsGroundZ)],
    ];
    console.log(...report.flat());
  }

  logScene(): void {
    logNode(scene);
  }

  toggleBoundingBoxes(): void {
    debugBoundingBoxes = !debugBoundingBoxes;
    for (const box of GZM.colObjects) box.visible = debugBoundingBoxes;
  }
}

function logNode({ name, position: { x, y, z }, children }: THREE.Object3D): void {
  console.groupCollapsed(`OBJ[${name}] @ ${x},${y},${z}`);
  children.forEach(logNode);
  console.groupEnd();
}

declare global {
  var DebugHelper: _DebugHelper;
}
globalThis.DebugHelper = new _DebugHelper();
