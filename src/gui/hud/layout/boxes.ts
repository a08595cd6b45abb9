import type { Box } from '../../placement';
import type { Insets, Size } from '../../screen';

/** Between the HUD and the safe edge of the screen. */
export const EDGE = 10;
/** Between two parts of the HUD. */
export const GAP = 8;

/** Above the experience strip: the bottom lane of an upright phone, and the one over it. */
export const LOW_LANE = 8;
export const HIGH_LANE = 62;
/** No control is smaller on the glass, in screen pixels. */
export const LEAST_CONTROL = 24;

export interface Screen extends Size {
  insets: Insets;
}

export function currentScreen(): Screen {
  return { ...ui.viewportSize(), insets: ui.safeInsets() };
}

/** The box of what can be seen, or could be if the player hadn't hidden the whole interface. */
export function shown(element: Element | null | undefined): Box | undefined {
  if (!element?.checkVisibility({ visibilityProperty: !FreeCam.isActive() })) return undefined;
  const box = ui.rect(element);
  return box.width > 1 && box.height > 1 ? box : undefined;
}

/** The same for a part of the HUD, and for all of a kind that can be seen. */
export const boxOf = (selector: string): Box | undefined => shown(ui._element.querySelector(selector));
export const boxesOf = (selector: string): Box[] =>
  [...ui._element.querySelectorAll(selector)].flatMap((element) => shown(element) ?? []);

export function boxAt(left: number, top: number, { width, height }: Size): Box {
  return { left, top, width, height, right: left + width, bottom: top + height };
}

/** For a style. Without a length the style sheet decides. */
export const pixels = (length?: number | null): string => (typeof length === 'number' ? `${Math.round(length)}px` : '');

export type LengthName = 'left' | 'top' | 'width' | 'height' | 'maxWidth' | 'maxHeight';

/** Writes only a change: the HUD is placed several times a second. */
export function setLength({ style }: HTMLElement, name: LengthName, length?: number | null): void {
  if (style[name] !== pixels(length)) style[name] = pixels(length);
}

/** Boxes that share a pixel only touch. */
export function overlap(a: Box, b: Box): boolean {
  const across = Math.min(a.right, b.right) - Math.max(a.left, b.left);
  const down = Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top);
  return across > 1 && down > 1;
}
