/** Where a particle's numbers lie in its list. In metres, degrees and units of the particle clock. */
export const VALUE = {
  /** In the emitter's frame. */
  X: 0,
  Y: 1,
  Z: 2,
  // What events drive. The step of each ramp lies `STEPS` further.
  VELOCITY_X: 3,
  VELOCITY_Y: 4,
  VELOCITY_Z: 5,
  WIDTH: 6,
  HEIGHT: 7,
  RED: 8,
  GREEN: 9,
  BLUE: 10,
  ALPHA: 11,
  /** Its whole part is a cell of the sprite sheet. */
  TEXTURE_INDEX: 12,
  ROTATION: 13,
  GRAVITY_X: 25,
  AGE: 28,
  LIFETIME: 29,
  /** The clock that the emitter's timeline runs on. */
  EVENT_TIMER: 30,
} as const;

export const STEPS = 11;
/** Room for all the numbers of one particle. */
export const COUNT = 32;
