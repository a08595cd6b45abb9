/** Something that advances with the frames: a motion player, an effect, a projectile. */
export interface Player {
  /** Called on every player before any of them is updated. */
  resetBlendWeights(): void;
  /** `delta` is the frame's time in seconds. */
  update(delta: number): void;
}

const players = new Set<Player>();
/** Who takes part in the present frame; the list keeps its room, so that a frame allocates nothing. */
const frame: (Player | undefined)[] = [];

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
    let count = 0;
    for (const player of players) frame[count++] = player;
    try {
      for (let i = 0; i < count; i++) if (players.has(frame[i]!)) frame[i]!.resetBlendWeights();
      for (let i = 0; i < count; i++) if (players.has(frame[i]!)) frame[i]!.update(delta);
    } finally {
      frame.fill(undefined);
    }
  },
};
