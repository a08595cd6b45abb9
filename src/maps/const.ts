/** Where the root of every zone stands in the world, on both axes; metres. */
export const MAP_ORIGIN = 5200;

/** A chunk is a square of this side, and its neighbour to the east has the next number; metres. */
export const CHUNK_SIZE = 160;
export const CHUNK_HALF_SIZE = CHUNK_SIZE / 2;
/** The number, on both axes, of the chunk around the root. */
export const CENTRE_CHUNK = 32;

/** Sides of a square of the ground, and of the block of squares that one tile covers; metres. */
export const SQUARE_SIZE = 2.5;
export const BLOCK_SIZE = 10;
/** Along a chunk's side. */
export const SQUARES = CHUNK_SIZE / SQUARE_SIZE;
export const BLOCKS = CHUNK_SIZE / BLOCK_SIZE;
/** Heights along a chunk's side: one at each end of every square. */
export const SAMPLES = SQUARES + 1;

/** How far the viewer walks, in metres, or how long they stand, in milliseconds, before chunks are looked at again. */
export const RESTREAM_DISTANCE = 8;
export const RESTREAM_INTERVAL = 1000;
/** A chunk that couldn't be had is asked for again after this pause, in milliseconds. */
export const CHUNK_RETRY_MS = 20_000;

/** Above every surface of every zone; metres. */
export const SKY_HEIGHT = 1000;
/** How far a body reaches beyond the end of its step, and the heights above its feet that a wall must not cross. */
export const MOVE_BLOCK_RADIUS = 0.35;
export const MOVE_BLOCK_HEIGHTS = [0.9, 1.6] as const;
/** An object that had no geometry yet is measured again after this many milliseconds. */
export const COL_BOUNDS_RETRY_MS = 500;

/** Radius of an event's ground at scale 1, and how far beyond it one has left; metres. */
export const EVENT_OBJECT_RANGE = 5;
export const EVENT_LEAVE_MARGIN = 2;

/** A zone's picture shows this many chunks around those that the zone has, each so many pixels wide. */
export const MINIMAP_MARGIN_CHUNKS = 1;
export const MINIMAP_CHUNK_SIZE = CHUNK_SIZE;
export const MINIMAP_PX_PER_CHUNK = 64;

/** Of a chunk: not started, on its way, and all there: ground, object list and objects. */
export const LOAD_STATE = { NONE: 0, LOADING: 1, LOADED: 2 } as const;
