/** Something that advances with the frames: a motion player, an effect, a projectile. */
export interface Player {
  /** Called on every player before any of them is updated. */
  resetBlendWeights(): void;
  /** `delta` is the frame's time in seconds. */
  update(delta: number): void;
}

/** An effect starts its parts, and they their motions; players that start each other for ever must not hold the frame. */
const MOST_LATE_ROUNDS = 4;

const players = new Set<Player>();
/** Who has started since the present round began. */
const newcomers = new Set<Player>();
/** Who takes part in the present round; the list keeps its room, so that a frame allocates nothing. */
const round: (Player | undefined)[] = [];

/**
 * The list of everything that plays, in order of registration, advanced once per frame before the state's update.
 *
 * Players may come and go during the walk: one that was stopped isn't called any more. One that starts is updated
 * after the others with no time passed, so that the frame shows its first pose.
 */
export const AnimationHandler = {
  /** How many play: one that was never stopped shows here. */
  get count(): number {
    return players.size;
  },

  play(player: Player): void {
    if (!players.has(player)) newcomers.add(player);
    players.add(player);
  },

  stop(player: Player): void {
    players.delete(player);
    newcomers.delete(player);
  },

  update(delta: number): void {
    advance(players, delta);
    for (let late = 0; late < MOST_LATE_ROUNDS && newcomers.size > 0; late++) advance(newcomers, 0);
  },
};

function advance(group: ReadonlySet<Player>, delta: number): void {
  let count = 0;
  for (const player of group) round[count++] = player;
  if (newcomers.size > 0) newcomers.clear();
  try {
    for (let i = 0; i < count; i++) if (isStillIn(round[i]!)) round[i]!.resetBlendWeights();
    for (let i = 0; i < count; i++) if (isStillIn(round[i]!)) round[i]!.update(delta);
  } finally {
    round.fill(undefined, 0, count);
  }
}

function isStillIn(player: Player): boolean {
  return players.has(player) && !newcomers.has(player);
}

declare global {
  var AnimationHandler: typeof import('./AnimationHandler').AnimationHandler;
}
globalThis.AnimationHandler = AnimationHandler;
