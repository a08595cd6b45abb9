/** What a swing's clip tells of itself. `lastMarker` is the highest frame event that marks a strike of this attacker. */
import type { Animator } from '../../animators/Animator';
import { IMPACT_DELAY_MS, SWING_EVENT_MIN } from './const';

export const isMarker = (code: number, lastMarker: number): boolean => code >= SWING_EVENT_MIN && code <= lastMarker;

/** Where the weapon first connects, as a part of the clip; 0 without a marker. */
export function contactFraction({ data, length }: Animator, lastMarker: number): number {
  const frame = data.eventFrames.findIndex((code) => isMarker(code, lastMarker));
  return frame >= 0 && length > 0 ? frame / data.frameCount + IMPACT_DELAY_MS / (1000 * length) : 0;
}

/** A clip that plays once stops on its last frame, short of its length. */
export function endFraction({ data: { frameCount }, loop }: Animator): number {
  return loop === 1 && frameCount > 1 ? (frameCount - 1) / frameCount : 1;
}

/** In the clip's own seconds. */
export function clipLeft(swing: Animator): number {
  return swing.length * endFraction(swing) - swing.currentTime;
}

export function hasMarkerAhead({ data, currentTime }: Animator, lastMarker: number): boolean {
  return data.eventFrames.findLastIndex((code) => isMarker(code, lastMarker)) > Math.floor(currentTime * data.fps);
}
