/** The queue and a match's phase, each in one line. */
import { categoryName, DOT, EVENT_NAME } from '#src/gamedata/arena/throneTexts';
import { PHASE, STATE } from '#src/net/packets/game/arena/kingOfTheDragon';
import { formatTimeLeft } from '#src/util/text/formatClock';

/**
 * Stands in while the queue's matchSize is 0.
 */
const USUAL_SIZE = 4;

/**
 * Rounds up, so a started second counts in full: 1200 ms gives 2, and 0 is reached only when
 * nothing is left.
 */
export const wholeSeconds = (ms: number): number => Math.ceil(ms / 1000);

export function kotdQueueLine(): string {
  const { open, yourState, position, waiting, matchSize, arenasBusy, arenasTotal, category } = KingOfTheDragon.queue;
  const size = matchSize || USUAL_SIZE;
  // Capped at one match: 6 waiting for a match of 4 reads 4/4.
  const headcount = `${Math.min(waiting, size)}/${size}`;
  if (!open) return `${EVENT_NAME} is not open right now.`;
  if (yourState === STATE.READY) return 'A match is ready -- accept it!';
  if (yourState === STATE.MATCH) return 'You are in a match.';
  if (yourState === STATE.WATCH) return 'You are watching a match.';
  if (yourState !== STATE.QUEUED) return `You are not registered.${waiting ? ` Warriors waiting: ${headcount}.` : ''}`;
  const registered = `Registered for ${categoryName(category)}`;
  // The check on arenasTotal matters when it is 0: 0 busy of 0 would otherwise pass as every arena
  // in use.
  return waiting >= size && arenasTotal > 0 && arenasBusy >= arenasTotal
    ? `${registered} (#${position}). Every arena is in use -- you will be called when one frees up.`
    : `${registered}! You are #${position} in its queue. Waiting for players: ${headcount}.`;
}

export function kotdWatchPhase({ phase, countdown }: { phase: number; countdown: boolean }, leftMs: number): string {
  // The countdown stops at 1, so if the next phase is late the line doesn't fall to 0 or below.
  if (phase === PHASE.PREPARING)
    return countdown ? `Starting in ${Math.max(1, wholeSeconds(leftMs))}s` : 'Warriors arriving';
  if (phase === PHASE.ACTIVE) return `Battle${DOT}${formatTimeLeft(leftMs)} left`;
  // Phases not named here give an empty text, which leaves the cell blank.
  return phase === PHASE.SUDDEN_DEATH ? 'SUDDEN DEATH' : '';
}
