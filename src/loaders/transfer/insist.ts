import type { FailureCallback } from '../types';
import { isHopeless, retryPause } from './retryPause';

/** A wish for a file that nobody should wait for long. */
export interface Wish<T> {
  /** Once it is false, nothing is handed over, and nothing asked for again. Without it the wish lasts. */
  isWanted?(): boolean;
  /** Once it is false, nothing is asked for again, but what is on its way arrives. */
  isKept?(): boolean;
  /** May be called within the request. */
  arrived(part: T): void;
  /** The first try has failed. The file may still arrive. */
  missed?(reason: number | Error): void;
}

/** The wishes whose host stayed away for longer than all pauses. */
const outlasted: (() => void)[] = [];

/** Asks again after a failure, with the growing pauses of all data; after the last one, when told to `insistAnew`. */
export function insist<T>(
  request: Wish<T>,
  load: (done: (part: T) => void, failed: FailureCallback) => void,
  failures = 0,
): void {
  const isWanted = () => request.isWanted?.() ?? true;
  if (!isWanted() || (failures > 0 && request.isKept?.() === false)) return;
  load(
    (part) => {
      if (isWanted()) request.arrived(part);
    },
    (reason) => {
      if (!isWanted()) return;
      const pause = retryPause(reason, failures);
      if (pause) setTimeout(() => insist(request, load, failures + 1), pause);
      else if (!isHopeless(reason)) outlasted.push(() => insist(request, load, 1));
      if (failures === 0) request.missed?.(reason);
    },
  );
}

/** The host is back. What all figures and lands share is asked for only once, and would be missing until a reload. */
export function insistAnew(): void {
  for (const ask of outlasted.splice(0)) ask();
}
