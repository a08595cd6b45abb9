import * as THREE from 'three';
import type { MapManager } from '../maps/MapManager';
import type { Pawn } from '../pawns/Pawn';
import { EventEmitter } from '../util/EventEmitter';
import { GORef } from './GORef';
import { Landing } from './Landing';

/** Of objects of all kinds, since most are met without knowing theirs. */
export type ObjectEvents = {
  moved: [];
  /** As the player's target. */
  selected: [];
  deselected: [];
  name_changed: [];

  // Actors
  damage: [amount: number, colour?: number];
  hp_changed: [];
  died: [];
  revived: [];

  // Players
  walking_changed: [];
  shop_changed: [];
  mount_changed: [];
  driving_changed: [];
  legend_changed: [];

  // The local player
  changed: [];
  weight_changed: [];
  overweight_changed: [];
};

/** Whatever the zone server reports as an object. */
export class GameObject extends EventEmitter<ObjectEvents> {
  /** The map that it stands on. */
  world: MapManager | null;
  /** "local" for the player, "char" for other players, "mob", "npc", "item", or "proxy" for what is out of sight. */
  type: string;
  serverObjectIdx = -1;
  /** Metres; one vector for the object's life. */
  readonly position = new THREE.Vector3();
  ref: GORef = new GORef(this);
  /** It is the player's target. */
  selected = false;
  pawn: Pawn | null = null;
  /** It still has to be dropped onto the ground. */
  _needsGroundZ = false;
  /** Where its last drop ended. */
  _landing: Landing | null = null;
  /** It falls through trees and roofs, down to the bare ground. */
  groundOnTerrain = false;

  constructor(type: string, world: MapManager | null = null) {
    super();
    this.type = type;
    this.world = world;
  }

  /** A height that is given wins over a drop that is still owed. */
  setPosition(x: number, y: number, z: number): void {
    this._needsGroundZ = false;
    this.position.set(x, y, z);
    this.emit('moved');
  }

  /** Servers tell no heights: this plants the object on what lies under it, as soon as that has arrived. */
  dropFromSky(): void {
    this._needsGroundZ = true;
    this._landing = null;
    this._tryDropFromSky();
  }

  /** From the sky, for a probe from lower down would drop whoever arrives on a bridge through it. */
  _tryDropFromSky(): void {
    if (!this._needsGroundZ || !this.world) return;
    const { x, y } = this.position;
    if (!this.world._chunkLoadedAt(x, y)) return;
    const z = this.groundOnTerrain ? this.world.getTerrainHeight(x, y) : this.world.findHighPoint(x, y);
    if (z !== undefined) this._land(this.world, z);
  }

  _land(world: MapManager, z: number): void {
    const { x, y } = this.position;
    if (!this.groundOnTerrain) this._landing = new Landing(world, { x, y, z });
    this.setPosition(x, y, z);
  }

  _riseOntoLateFloor(world: MapManager): void {
    const z = this._landing?.findMissedFloor(world, this.position);
    if (z !== undefined) this._land(world, z);
  }

  /** No frame moves anybody on a hidden page, but the server's figures go on: it is put where its order has led by now. */
  followUnseen(): void {}

  /** `delta` is the frame's time in seconds. */
  update(delta: number): void {
    this._tryDropFromSky();
    if (this.world) this._riseOntoLateFloor(this.world);
    this.pawn?.setPosition(this.position);
    this.pawn?.update(delta);
  }

  /** It has left the zone for good: whatever it started ends. */
  destroy(): void {
    this.pawn?.destroy();
  }
}

declare global {
  var GameObject: typeof import('./GameObject').GameObject;
}
globalThis.GameObject = GameObject;
