/** Something that advances with the frames: a motion player, an effect, a projectile. */
export interface Player {
  /** Called on every player before any of them is updated. */
  resetBlendWeights(): void;
  /** `delta` is the frame's time in seconds. */
  update(delta: number): void;
}

const players = new Set<Player>();
const frame: Player[] = [];

/**
 * The list of everything that plays, in order of registration, advanced once per frame before the state's update.
 *
 * Players may come and go during the walk: one that was stopped isn't called any more, a new one joins next frame.
 */
export const AnimationHandler = {
  play(player: Player): void {
    players.add(player);
  },

  stop(player: Player): void {
    players.delete(player);
  },

  update(delta: number): void {
    for (const player of players) frame.push(player);
    try {
      for (const player of frame) if (players.has(player)) player.resetBlendWeights();
      for (const player of frame) if (players.has(player)) player.update(delta);
    } finally {
      frame.length = 0;
    }
  },
};
