import type { Object3D } from 'three';
import type { MapManager } from '../maps/MapManager';
import type { ObjectPawn } from './GameObject';
import type { GameObjectManager } from './GameObjectManager';

/** The zone around the player: its map and its objects, once one has been entered. */
export interface _ZoneManager {
  map?: MapManager;
  objects?: GameObjectManager;
  pawns: readonly Pick<ObjectPawn, 'rootObj'>[];
  /** The objects' pick boxes. */
  colObjects: readonly Object3D[];
  /** Whether the map and the pawns hang in the world scene. */
  inScene: boolean;
}

declare global {
  var GZM: _ZoneManager;
}
