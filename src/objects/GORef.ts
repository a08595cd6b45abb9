import type { Vector3 } from 'three';
import type { GameObject } from './GameObject';
import type { ZoneObject } from './ZoneObject';

/** How commands, targets and windows hold an object: it stays good while the object is out of sight. */
export class GORef {
  /** The object, or its proxy. Only the object list moves it. */
  _object: GameObject;

  constructor(object: GameObject) {
    this._object = object;
  }

  /** Null while it is out of sight. */
  get object(): ZoneObject | null {
    return this._object.type === 'proxy' ? null : this._object;
  }

  /** Where it is, or was last seen. */
  get position(): Vector3 {
    return this._object.position;
  }

  get serverObjectIdx(): number {
    return this._object.serverObjectIdx;
  }
}

declare global {
  var GORef: typeof import('./GORef').GORef;
}
globalThis.GORef = GORef;
