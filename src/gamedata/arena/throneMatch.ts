/** A match as the client keeps it: every time left has become a time of the local clock, and 0 stays none. */
import type { ZoneEvents } from '../../helpers/dispatch/types';
import { STATUS } from '../../net/packets/game/arena/kingOfTheDragon';

export type MatchBlock = Omit<ZoneEvents['kotd_watch_state'], 'action' | 'inMatch' | 'follow' | 'watchers'>;
export type Match = ReturnType<typeof anchorMatch>;
export type RosterEntry = Match['roster'][number];

export function anchorMatch({ phaseLeftMs, matchElapsedMs, roster, ...rest }: MatchBlock, now: number) {
  return {
    ...rest,
    phaseEndsAt: phaseLeftMs && now + phaseLeftMs,
    battleStartedAt: matchElapsedMs && now - matchElapsedMs,
    captureAt: now,
    roster: roster.map(({ respawnLeftMs, protectLeftMs, ...fighter }) => ({
      ...fighter,
      respawnAt: respawnLeftMs && now + respawnLeftMs,
      protectUntil: protectLeftMs && now + protectLeftMs,
    })),
  };
}

/** Still in the match, and on the arena. */
export const canBeFollowed = (entry: RosterEntry | undefined): boolean =>
  entry?.status === STATUS.ACTIVE && entry.objectIdx !== 0;
