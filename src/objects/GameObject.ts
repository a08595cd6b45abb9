import type { Material, Object3D, Texture, Vector3 } from 'three';
import type { MapManager } from '../maps/MapManager';
import type { EventEmitter } from '../util/EventEmitter';

/** Whatever the zone server reports as an object. */
export interface GameObject extends EventEmitter {
  /** The map that it stands on. */
  world: MapManager | null;
  /** "local" for the player, "char" for other players, "mob", "npc", "item", or "proxy" for what is out of sight. */
  readonly type: string;
  serverObjectIdx: number;
  /** Metres; one vector for the object's life. */
  readonly position: Vector3;
  /** It is the player's target. */
  selected: boolean;
  pawn: ObjectPawn | null;
  /** It still has to be dropped onto the ground. */
  _needsGroundZ?: boolean;
}

/** What shows an object in the world, its name plate included. */
export interface ObjectPawn {
  readonly rootObj: Object3D;
  readonly _destroyed?: boolean;
  readonly nameTag?: {
    readonly visible: boolean;
    readonly renderSprite: { readonly material: Material & { readonly map: Texture | null } };
  } | null;
  /** Of players. */
  playPickupMotion?(): void;
}
