import type { FailureCallback } from '../types';
import { retryPause } from './retryPause';

/** A wish for a file that nobody should wait for long. */
export interface Wish<T> {
  /** Once it is false, nothing is handed over, and nothing asked for again. Without it the wish lasts. */
  isWanted?(): boolean;
  /** May be called within the request. */
  arrived(part: T): void;
  /** The first try has failed. The file may still arrive. */
  missed?(reason: number | Error): void;
}

/** Asks again after a failure, with the growing pauses of all data. */
export function insist<T>(
  request: Wish<T>,
  load: (done: (part: T) => void, failed: FailureCallback) => void,
  failures = 0,
): void {
  const isWanted = () => request.isWanted?.() ?? true;
  if (!isWanted()) return;
  load(
    (part) => {
      if (isWanted()) request.arrived(part);
    },
    (reason) => {
      if (!isWanted()) return;
      const pause = retryPause(reason, failures);
      if (pause) setTimeout(() => insist(request, load, failures + 1), pause);
      if (failures === 0) request.missed?.(reason);
    },
  );
}
