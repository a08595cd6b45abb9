/** Where the quick bar stands along the bottom edge: arithmetic only, in canvas pixels. */
import type { Screen } from '../../hud/layout/boxes';

export interface Lane {
  left: number;
  right: number;
}

export interface LaneSplit {
  chatLeft: number;
  chatWidth: number;
  barLeft: number;
  barWidth: number;
}

/** From the screen's edge, on a desktop and on a phone. */
const DESKTOP_EDGE = 10;
export const PHONE_EDGE = 8;
/** Kept for the folded chat's button on an upright phone. */
export const PORTRAIT_CHAT_RESERVE = 58;
/** Between the bar and a chat box that has outgrown its reserve. */
const CHAT_GAP = 10;
const WIDE_SCREEN = 1500;
const SHARED_LANE = { least: 480, gap: 8, leastChat: 240, mostChat: 360, leastBar: 120 };

/** Kept clear on a desktop. */
export function reserves(screenWidth: number): { chat: number; combat: number } {
  return { chat: screenWidth > WIDE_SCREEN ? 470 : 420, combat: 324 };
}

/** Between the chat box, which ends at `chatRight`, and the combat cluster. */
export function desktopLane({ width, insets }: Screen, chatRight: number): Lane {
  const { chat, combat } = reserves(width);
  const left = Math.max(DESKTOP_EDGE + insets.left + chat, chatRight + CHAT_GAP);
  return { left, right: Math.max(left, width - DESKTOP_EDGE - insets.right - combat) };
}

export function portraitLane({ width, insets }: Screen): Lane {
  const left = PHONE_EDGE + PORTRAIT_CHAT_RESERVE;
  return { left, right: Math.max(left, width - PHONE_EDGE - insets.right) };
}

/** As near to being centred on `middle` as the lane allows. */
export function placeInLane({ left, right }: Lane, middle: number, natural: number): { left: number; width: number } {
  const width = Math.min(natural, right - left);
  return { left: Math.max(left, Math.min(Math.round(middle - width / 2), right - width)), width };
}

/** The one lane of a phone held sideways, shared with the chat box, which gives way first. */
export function laneSplit({ width, insets }: Screen, barNatural = 0): LaneSplit | null {
  const { least, gap, leastChat, mostChat, leastBar } = SHARED_LANE;
  const right = width - PHONE_EDGE - insets.right;
  if (right - PHONE_EDGE < least) return null;
  const available = right - PHONE_EDGE - gap;
  const chatWidth = Math.min(mostChat, Math.max(leastChat, available - barNatural), available - leastBar);
  const barLeft = PHONE_EDGE + chatWidth + gap;
  return { chatLeft: PHONE_EDGE, chatWidth, barLeft, barWidth: right - barLeft };
}
