import * as THREE from 'three';
import type { MapObject } from '#src/loaders/zones/ZoneChunkData';

/** A chunk's record of something that stands where the matrix puts it: metres from the zone's middle. */
export function mapObject(objectId: number, matrix: THREE.Matrix4): MapObject {
  const [position, rotation, scale] = [new THREE.Vector3(), new THREE.Quaternion(), new THREE.Vector3()];
  // A mirrored matrix comes apart into a turn and a negative breadth, which is as good.
  matrix.decompose(position, rotation, scale);
  const mapPosition = new THREE.Vector2();
  return { name: '', warpId: 0, eventId: 0, objectType: 0, objectId, mapPosition, rotation, position, scale };
}
