/*
 * Reads a camera record front to back in the constructor, so the order of the reads is the file's
 * layout. `load` hands the finished record to a callback, and `applyToCamera` then copies only the
 * pose onto a camera. The class also goes on the global object, under the name `CameraSpec`.
 */
import type * as THREE from 'three';
import type { BinaryReader } from '../../util/BinaryReader';
import { loadRecord } from '../reading/loadRecord';
import { readPosition } from '../reading/readPosition';
import type { FailureCallback } from '../types';

const MAGIC_WIDTH = 7;
const MATRICES_WIDTH = 2 * 16 * 4;

/** A fixed camera (QCA): its projection, and where it stands and looks, in metres. */
export class CameraSpecs {
  readonly projectionType: number;
  readonly fieldOfView: number;
  readonly aspectRatio: number;
  readonly nearPlane: number;
  readonly farPlane: number;
  readonly eye: THREE.Vector3;
  readonly center: THREE.Vector3;
  readonly up: THREE.Vector3;

  constructor(reader: BinaryReader) {
    reader.skip(MAGIC_WIDTH);
    this.projectionType = reader.readInt32();
    reader.skip(MATRICES_WIDTH);
    this.fieldOfView = reader.readFloat();
    this.aspectRatio = reader.readFloat();
    this.nearPlane = reader.readFloat();
    this.farPlane = reader.readFloat();
    this.eye = readPosition(reader);
    this.center = readPosition(reader);
    // A direction has no unit, so it is read as it stands, unlike the two positions.
    this.up = reader.readVector3();
  }

  static load(path: string, callback: (specs: CameraSpecs) => void, errorCallback?: FailureCallback): void {
    loadRecord(path, (reader) => new CameraSpecs(reader), callback, errorCallback);
  }

  /** Places the camera; its projection stays. */
  applyToCamera(camera: THREE.Camera): void {
    // `lookAt` works from the camera's up vector and position, so both must be set first.
    camera.up.copy(this.up);
    camera.position.copy(this.eye);
    camera.lookAt(this.center);
  }
}

declare global {
  var CameraSpec: typeof import('./CameraSpecs').CameraSpecs;
}
globalThis.CameraSpec = CameraSpecs;
