/** Pauses before each further try, in milliseconds. */
const PAUSES_MS = [2_000, 5_000, 15_000, 30_000, 60_000];
const NOT_FOUND = 404;

/** How often a file that can't be read is asked for again: it may have been cut on its way. */
const MOST_UNREADABLE = 2;

/** Waiting cures neither a missing nor an unreadable file; but the latter may come whole when it is fetched anew. */
export const isHopeless = (reason: number | Error): boolean => reason === NOT_FOUND || typeof reason !== 'number';

/** How long to wait before a file is asked for again; nothing when it should be left at that. */
export function retryPause(reason: number | Error, earlierFailures: number): number | undefined {
  const isWorthIt = !isHopeless(reason) || (reason !== NOT_FOUND && earlierFailures < MOST_UNREADABLE);
  return isWorthIt ? PAUSES_MS[earlierFailures] : undefined;
}

/** Whether a file that has failed once is worth waiting for. */
export const mayStillCome = (reason: number | Error): boolean => retryPause(reason, 0) !== undefined;
