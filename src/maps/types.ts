/** A point of the ground, in world metres. */
export interface GroundPoint {
  x: number;
  y: number;
}

/** A round piece of ground where something happens to whoever steps on it. World metres. */
export interface MapEvent extends GroundPoint {
  /** Unique within the zone. */
  id: string;
  /** The trigger's name. */
  name: string;
  radius: number;
}

/** Where a chunk's file says that a gate stands. World metres. */
export interface WarpPoint extends GroundPoint {
  warpId: number;
  z: number;
}

/** A surface of still water over the ground. World metres. */
export interface WaterRect {
  minX: number;
  maxX: number;
  minY: number;
  maxY: number;
  z: number;
}

/** The picture of a zone, and the numbers of its first chunk. */
export interface Minimap {
  path: string;
  startX: number;
  startY: number;
}
