import type * as THREE from 'three';
import { MapManager } from '../maps/MapManager';
import type { Pawn } from '../pawns/Pawn';
import { PENDING_BACK_SEATS } from './backSeats';
import type { GameObject } from './GameObject';
import { GameObjectManager } from './GameObjectManager';
import type { GORef } from './GORef';
import type { ZoneObject } from './ZoneObject';

/** What lies under the pointer: an object, or only the ground. */
export interface ZonePick {
  object: ZoneObject | null;
  point: THREE.Vector3;
}

/** The zone around the player: its map, its objects and their pawns. Objects come and go only through it. */
export class _ZoneManager {
  /** These two are there once a zone has been prepared. */
  map?: MapManager;
  objects?: GameObjectManager;
  /** Around what the map streams. */
  centerObj: { readonly position: THREE.Vector3 } | null = null;
  pawns: Pawn[] = [];
  /** The objects' pick boxes. */
  colObjects: THREE.Object3D[] = [];
  /** Whether the map and the pawns hang in the world scene. */
  inScene = false;
  /** Whose pawn a root node is. */
  readonly #owners = new WeakMap<THREE.Object3D, ZoneObject>();

  /**
   * Ends the old zone, which the caller has taken out of the scene, and calls back once the new one has arrived around
   * the start. Objects may be added meanwhile.
   */
  prepare(zoneNo: number, start: THREE.Vector3Like, callback?: (() => void) | null): void {
    this.#endZone();
    const map = new MapManager();
    this.map = map;
    this.objects = new GameObjectManager();
    map.setMap(zoneNo, () => {
      map.setViewerInfo(start, () => {
        if (this.map !== map) return;
        map.rootObj.updateMatrixWorld();
        callback?.();
      });
    });
  }

  setCenterObject(object: { readonly position: THREE.Vector3 } | null): void {
    this.centerObj = object;
  }

  addToScene(): void {
    this.inScene = true;
    this.map?.addToScene();
    for (const { rootObj } of this.pawns) scene.add(rootObj);
  }

  /** For leaving a zone, never for hiding it: the map frees what it holds. */
  removeFromScene(): void {
    this.inScene = false;
    if (!this.map?._tornDown) this.map?.removeFromScene();
    for (const { rootObj } of this.pawns) scene.remove(rootObj);
  }

  /** The end of a session: the player's pawn goes too, and a zone that is still loading loads no further. */
  close(): void {
    this.removeFromScene();
    MC?.destroy();
    this.#endZone();
    this.map = this.objects = undefined;
  }

  /** Answers whether it was taken. A newcomer that is refused is destroyed, since nobody else knows of it. */
  addObject(object: ZoneObject): boolean {
    const { map, objects } = this;
    if (!map || !objects) throw new Error('An object was added before any zone: call GZM.prepare first.');
    if (object.world && object.world !== map) {
      console.warn('Object added to ZoneManager that is assigned to another zone');
    }
    // A removal may have been lost; a player may even come back under another index.
    this.#removeStale(objects.findByServerObjectIdx(object.serverObjectIdx), object);
    if (object.type === 'char' && object.name) this.#removeStale(objects.findCharByName(object.name), object);
    if (!objects.addObject(object)) {
      if (_isDestroyablePawn(object) && !objects.liveObjects.includes(object)) object.destroy();
      return false;
    }

    const { pawn } = object;
    if (pawn) {
      this.pawns.push(pawn);
      this.#owners.set(pawn.rootObj, object);
      if (!object.isMarker) this.colObjects.push(pawn.boundingBoxObj);
      if (this.inScene) scene.add(pawn.rootObj);
    }
    object.world = map;
    object.dropFromSky();
    return true;
  }

  removeObject(object: GameObject): void {
    const { pawn } = object;
    if (pawn) {
      takeOut(this.colObjects, pawn.boundingBoxObj);
      takeOut(this.pawns, pawn);
      if (this.inScene) scene.remove(pawn.rootObj);
      if (_isDestroyablePawn(object)) object.destroy();
    }
    this.objects?.removeObject(object);
  }

  /** The object, or its proxy. */
  findByServerObjectIdx(index: number): ZoneObject | null {
    return this.objects?.findByServerObjectIdx(index) ?? null;
  }

  getRefByServerObjectIdx(index: number, position: THREE.Vector3Like): GORef {
    if (!this.objects) throw new Error('An object was named before any zone: call GZM.prepare first.');
    return this.objects.getRefByServerObjectIdx(index, position);
  }

  /** `delta` is the frame's time in seconds. */
  update(delta: number): void {
    this.objects?.update(delta);
    if (this.centerObj) this.map?.setViewerInfo(this.centerObj.position);
    this.map?.update(delta);
  }

  /** The nearer of an object and the zone's own geometry. */
  rayPick(ray: THREE.Raycaster): ZonePick | null {
    const box = this._rayPickObjects(ray);
    const ground = this.map?.rayPick(ray);
    if (ground && (!box || ground.distance < box.distance)) return { object: null, point: ground.point };
    return box && { object: this._meshToObject(box.object), point: box.point };
  }

  /** Looks through walls and hills. */
  objectRayPick(ray: THREE.Raycaster): ZoneObject | null {
    const box = this._rayPickObjects(ray);
    return box && this._meshToObject(box.object);
  }

  _meshToObject(mesh: THREE.Object3D): ZoneObject | null {
    for (let node: THREE.Object3D | null = mesh; node; node = node.parent) {
      const owner = this.#owners.get(node);
      if (owner) return owner;
    }
    return null;
  }

  /** Looks past those who hide. */
  _rayPickObjects(ray: THREE.Raycaster): THREE.Intersection | null {
    // Drawing does this too, but not for who has come since, or while nothing is drawn.
    for (const box of this.colObjects) box.updateWorldMatrix(true, false);
    for (const hit of ray.intersectObjects(this.colObjects, true)) {
      const owner = this._meshToObject(hit.object);
      if (!owner || !GC.isStealthHidden(owner)) return hit;
    }
    return null;
  }

  #removeStale(known: GameObject | null, newcomer: GameObject): void {
    if (known && known !== newcomer && known !== MC && known.type !== 'proxy') this.removeObject(known);
  }

  #endZone(): void {
    for (const object of this.objects?.liveObjects ?? []) {
      // The player goes on into the next zone, unless another character has been chosen since.
      if (object === MC) object.world = null;
      else object.destroy();
    }
    // One that was prepared but never shown has been ended by nobody.
    if (this.map && !this.map._tornDown) this.map.removeFromScene();
    this.pawns = [];
    this.colObjects = [];
    // The server deals its indexes anew.
    PENDING_BACK_SEATS.clear();
  }
}

/** The player keeps their pawn from zone to zone. */
const _isDestroyablePawn = (object: GameObject): boolean => object.type !== 'local';

function takeOut<T>(list: T[], entry: T): void {
  const at = list.indexOf(entry);
  if (at >= 0) list.splice(at, 1);
}

declare global {
  var GZM: _ZoneManager;
}
globalThis.GZM = new _ZoneManager();
