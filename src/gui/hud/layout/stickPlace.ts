import { boxOf } from './boxes';
import { CHAT } from './landmarks';

/** Kept above the chat box and under the left column. */
const GAP = 12;
/** Above the experience strip. */
const FLOOR_MARGIN = 32;
const USUAL_HEIGHT = 132;

/** The top of the thumbstick, also while it is hidden, and how far down the left column may reach for it. */
export function stickPlace(stick: Element): { top: number; columnFloor: number } {
  const chatTop = boxOf(CHAT)?.top ?? Infinity;
  const floor = Math.min(ui.viewportHeight() - FLOOR_MARGIN - ui.safeInsets().bottom, chatTop - GAP);
  const top = floor - (Number.parseFloat(getComputedStyle(stick).height) || USUAL_HEIGHT);
  return { top, columnFloor: top - GAP };
}
