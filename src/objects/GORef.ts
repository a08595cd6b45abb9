import type { Vector3 } from 'three';
import type { ZoneObject } from './ZoneObject';

/** How commands, targets and windows hold an object: it stays good while the object is out of sight. */
export interface GORef {
  /** Null while it is out of sight. */
  readonly object: ZoneObject | null;
  /** Where it is, or was last seen. */
  readonly position: Vector3;
  readonly serverObjectIdx: number;
}
