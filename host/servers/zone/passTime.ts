import { TICK_MS } from './const';
import type { RunningZones } from './RunningZones';

/** A process that slept for longer doesn't catch up. */
const MOST_BEHIND_MS = 1000;

/** Lets time pass in the zones, so many times as fast as by the clock. Call the result to let it stand still. */
export function passTime(zones: RunningZones, speed: number): () => void {
  if (speed === 0) return () => {};
  let last = performance.now();
  let behind = 0;
  const timer = setInterval(() => {
    const now = performance.now();
    behind = Math.min(MOST_BEHIND_MS * speed, behind + (now - last) * speed);
    last = now;
    for (; behind >= TICK_MS; behind -= TICK_MS) zones.tick();
  }, TICK_MS / speed);
  return () => clearInterval(timer);
}
