import type { EventEmitter } from '../util/EventEmitter';
import type { ZoneObject } from './ZoneObject';

/** The objects of one zone. It tells of each `object_added` and `object_removed`. */
export interface GameObjectManager extends EventEmitter {
  /** In the order in which they came. */
  readonly objects: readonly ZoneObject[];
}
