import type { Vector3Like } from 'three';
import { EventEmitter } from '../util/EventEmitter';
import type { CharObject } from './CharObject';
import type { GameObject } from './GameObject';
import type { GORef } from './GORef';
import { ProxyObject } from './ProxyObject';
import type { ZoneObject } from './ZoneObject';

/**
 * The objects of one zone, by the server's index.
 *
 * An index keeps one reference for as long as the zone lasts: it is handed on from the object to the proxy that stands
 * in for it out of sight, and back.
 */
export class GameObjectManager extends EventEmitter<{ object_added: [GameObject]; object_removed: [GameObject] }> {
  /** In the order in which they first came, proxies included: it only grows. */
  readonly objects: ZoneObject[] = [];
  readonly _byServerIdx = new Map<number, ZoneObject>();
  /** Those in sight. */
  readonly liveObjects: ZoneObject[] = [];
  /** Whose turn it is in `update`. */
  #turn = 0;

  /** Answers whether it was taken. */
  addObject(object: GameObject): boolean {
    const known = this._byServerIdx.get(object.serverObjectIdx);
    const refusal = refusalOf(object, known);
    if (refusal) {
      console.warn(refusal);
      return false;
    }
    if (known) this.#replace(known, object);
    else {
      this.objects.push(object);
      this._byServerIdx.set(object.serverObjectIdx, object);
    }
    if (object.type !== 'proxy') this.liveObjects.push(object);
    this.emit('object_added', object);
    return true;
  }

  removeObject(object: GameObject): void {
    if (this._byServerIdx.get(object.serverObjectIdx) === object) {
      const proxy = proxyFor(object.serverObjectIdx);
      proxy.position.copy(object.position);
      this.#replace(object, proxy);
      const at = this.liveObjects.indexOf(object);
      if (at >= 0) {
        this.liveObjects.splice(at, 1);
        // Who leaves in the middle of a frame costs nobody else their turn.
        if (at <= this.#turn) this.#turn--;
      }
    }
    this.emit('object_removed', object);
  }

  /** The object, or its proxy. */
  findByServerObjectIdx(index: number): ZoneObject | null {
    return this._byServerIdx.get(index) ?? null;
  }

  /** Another player in sight. */
  findCharByName(name: string): CharObject | null {
    return this.liveObjects.find((other): other is CharObject => other.type === 'char' && other.name === name) ?? null;
  }

  /** `position` is where a packet says it is; that counts only for what is out of sight. */
  getRefByServerObjectIdx(index: number, position: Vector3Like): GORef {
    let entry: GameObject | undefined = this._byServerIdx.get(index);
    if (!entry) {
      entry = proxyFor(index);
      this.addObject(entry);
    }
    if (entry.type === 'proxy') entry.setPosition(position.x, position.y, position.z);
    return entry.ref;
  }

  /** One broken object stops neither the others nor the frame. */
  update(delta: number): void {
    for (this.#turn = 0; this.#turn < this.liveObjects.length; this.#turn++) {
      const object = this.liveObjects[this.#turn];
      try {
        object.update(delta);
      } catch (error) {
        console.error(`Error updating object ${object.serverObjectIdx}:`, error);
      }
    }
  }

  #replace(old: GameObject, next: GameObject): void {
    next.ref = old.ref;
    next.ref._object = next;
    this.objects[this.objects.indexOf(old)] = next;
    this._byServerIdx.set(next.serverObjectIdx, next);
  }
}

function proxyFor(serverObjectIdx: number): ProxyObject {
  return Object.assign(new ProxyObject(), { serverObjectIdx });
}

function refusalOf(object: GameObject, known: GameObject | undefined): string | null {
  if (!(object.serverObjectIdx > 0)) return 'Attempted to add object with invalid server index.';
  // Every ray would count as a hit on it.
  if (!Number.isFinite(object.position.x + object.position.y)) return 'Attempted to add object without a place.';
  if (known === object) return 'Attempted to add same object twice.';
  if (known && known.type !== 'proxy') return 'Attempted to add object with duplicate server index.';
  return null;
}

declare global {
  var GameObjectManager: typeof import('./GameObjectManager').GameObjectManager;
}
globalThis.GameObjectManager = GameObjectManager;
