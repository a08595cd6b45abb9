/** Where the party panel stands in the left column, open and folded. Lengths are canvas pixels. */
import { EDGE, GAP, type Screen } from '#src/gui/hud/layout/boxes';
import type { Box } from '#src/gui/placement';

/** One card and the row of buttons. */
const MIN_BODY = 96;

export interface OpenSurroundings {
  screen: Screen;
  /** The panel's own, by its style sheet. */
  width: number;
  /** What the folded tracker takes at the left. */
  gutter: number;
  /** Where the readouts above end, and the status card alone. */
  columnEnd: number;
  cardEnd: number;
  /** What it must end above. */
  controls: Box[];
  /** Where the thumbstick's room begins. */
  stickFloor: number;
}

/** It shrinks, and then climbs over the readouts up to their buttons; it never covers the status card, nor pushes a control away. */
export function openPlace({ screen, width, gutter, columnEnd, cardEnd, controls, stickFloor }: OpenSurroundings) {
  const { insets } = screen;
  const left = Math.round(insets.left + EDGE + gutter);
  const maxWidth = gutter ? Math.round(screen.width - left - insets.right - EDGE) : undefined;
  const right = left + Math.min(width, maxWidth ?? width);
  const floorUnder = (top: number) => {
    const below = controls.filter((box) => box.top > top && box.right > left && box.left < right);
    return Math.min(screen.height - insets.bottom - EDGE, stickFloor, ...below.map((box) => box.top - GAP));
  };
  let top = Math.round(columnEnd + GAP);
  let floor = floorUnder(top);
  if (floor - top < MIN_BODY) {
    floor = floorUnder(cardEnd + GAP);
    top = Math.round(Math.max(cardEnd + GAP, floor - MIN_BODY));
  }
  return { left, top, maxWidth, maxHeight: Math.max(MIN_BODY, Math.floor(floor - top)) };
}

export interface FoldedSurroundings {
  screen: Screen;
  size: number;
  tracker?: Box & { isOpen: boolean };
  /** Where tracker and readouts end. */
  columnEnd: number;
  /** The thumbstick and the chat box. */
  controls: Box[];
}

/** Beside the open tracker; under the folded one, or where there is no room left, at its foot. */
export function foldedPlace({ screen, size, tracker, columnEnd, controls }: FoldedSurroundings) {
  const { insets } = screen;
  const left = insets.left + EDGE;
  if (tracker?.isOpen) return { left, top: tracker.top };
  const floor = Math.min(screen.height - insets.bottom, ...controls.map((box) => box.top)) - GAP;
  if (columnEnd + GAP + size <= floor) return { left, top: columnEnd + GAP };
  const aside = tracker ? Math.min(tracker.right + GAP, screen.width - insets.right - GAP - size) : left;
  return {
    left: Math.max(aside, insets.left + GAP),
    top: Math.max(Math.min(tracker?.bottom ?? floor, floor) - size, insets.top + GAP),
  };
}
