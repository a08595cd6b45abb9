/** What the client notes on the scene library's own objects. */
import type { Box3, Object3DEventMap } from 'three';

/** Something that plays on a node for as long as the node's map lasts. */
interface Playing {
  stop(): void;
  setResting(isResting: boolean): void;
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
    /** The room in the world that it fills, if neither it nor anything that hangs on it ever moves. */
    __stillIn?: Box3;
    /** It is bare ground, which is never a wall. */
    isTerrainChunk?: boolean;
    /** The room that an object on a map fills, or when it was found to have no geometry yet. */
    __colBounds?: Box3 | number;
    /** It moves by itself, so it can't be merged with its neighbours. */
    __tbAnimated?: boolean;
    /** A merged mesh draws it; what hangs on it is drawn as ever. */
    __tbMergedAway?: boolean;
    /** It is such a merged mesh. */
    __tbBatch?: boolean;
    /** On a model's root: what plays on its parts. */
    __animators?: Playing[];
    __effects?: (Playing & { dispose(): void })[];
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
