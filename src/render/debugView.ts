import * as THREE from 'three';
import type { FreeFlyControls } from '../controls/FreeFlyControls';
import type { InputEvents } from '../controls/InputManager';
import type { DebugDialog } from '../gui/dialogs/staff/DebugDialog';
import { EventEmitter } from '../util/EventEmitter';

declare global {
  /** While it exists the frame is drawn through it. */
  var debugCamera: THREE.PerspectiveCamera | undefined;
  /** While they exist they get all input, and the game none. */
  var debugControls: FreeFlyControls | undefined;
  /** What the debug camera's controls listen to. */
  var debugInput: EventEmitter<InputEvents>;
  /** Outlines what the game's camera sees. */
  var debugCamFrust: THREE.CameraHelper;
  /** Whether the pick boxes of the zone's objects are drawn. */
  var debugBoundingBoxes: boolean;
  /** The panel of developers' buttons. */
  var debugGui: DebugDialog;
}

globalThis.debugCamera = undefined;
globalThis.debugControls = undefined;
globalThis.debugInput = new EventEmitter();
globalThis.debugCamFrust = new THREE.CameraHelper(camera);
globalThis.debugBoundingBoxes = false;
