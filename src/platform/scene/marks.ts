/** What the client notes on the scene library's own objects. */
import type { Object3DEventMap } from 'three';

/** Something that plays on a node for as long as the node's map lasts. */
interface Playing {
  stop(): void;
}

declare module 'three/src/core/Object3D.js' {
  // The parameter must read as in the library.
  interface Object3D<TEventMap extends Object3DEventMap = Object3DEventMap> {
    /** How much has been written into the node in this frame, by everybody who moves it. */
    animatorCache?: { blending: { positionWeight: number; quaternionWeight: number; scaleWeight: number } };
    /** Bits of `COLLISION_MODE`; nodes without it are no obstacles. */
    collisionMode?: number;
    /** Rays pass through the node and all below it. */
    rayCollisionSkip?: boolean;
    /** It is bare ground, which is never a wall. */
    isTerrainChunk?: boolean;
    /** The ground that an object on a map covers, or when it was found to have no geometry yet. */
    __colBounds?: { minX: number; maxX: number; minY: number; maxY: number } | number;
    /** It moves by itself, so it can't be merged with its neighbours. */
    __tbAnimated?: boolean;
    /** On a model's root: what plays on its parts. */
    __animators?: Playing[];
    __effects?: Playing[];
    /** Its map is gone: what arrives now must not start to play. */
    __released?: boolean;
  }
}

declare module 'three/src/core/BufferGeometry.js' {
  interface BufferGeometry {
    /** It outlives the map that it is drawn in. */
    __sharedAcrossMaps?: boolean;
  }
}

declare module 'three/src/textures/Texture.js' {
  interface Texture {
    __sharedAcrossMaps?: boolean;
  }
}
