/** What the choice asks of the player's mounts. */
export interface Stable {
  readonly MOUNTS: readonly { npcId: number; level: number }[];
  owns(npcId: number): boolean;
  speedFor(npcId: number): number;
}

/** The fastest of the mounts that the level may ride, else of all that are owned, for the server to refuse; else 0. */
export function pickMountToRide(stable: Stable, level = 0): number {
  const owned = stable.MOUNTS.filter(({ npcId }) => stable.owns(npcId)).sort(
    (one, other) => stable.speedFor(other.npcId) - stable.speedFor(one.npcId) || other.level - one.level,
  );
  return (owned.find((mount) => !level || level >= mount.level) ?? owned.at(0))?.npcId ?? 0;
}
