import type { ScreenPoint } from '../types/ScreenPoint';
import { shown } from './hud/layout/boxes';
import type { Insets } from './screen';
import type { Dialog } from './widgets/Dialog';

export interface Box {
  left: number;
  top: number;
  right: number;
  bottom: number;
  width: number;
  height: number;
}

interface FitOptions {
  maxScale?: number;
  minScale?: number;
  /** The shares of the screen's width and height that the window may take. */
  padX?: number;
  padY?: number;
}

/** Where windows lie: docking, centring, and keeping them on the screen. Lengths are canvas pixels unless said. */
export const placement = {
  /** Kept between a window and the safe edge. */
  DIALOG_EDGE_MARGIN: 4,
  /** The gap between stacked HUD elements. */
  HUD_STACK_GAP: 8,

  /** Windows that place themselves: neither the viewport clamp nor the first placement writes a position on them. */
  // biome-ignore format: names read best in rows
  SELF_PLACED_CLASSES: [
    // The HUD that is always there
    'chatbox', 'character-status', 'quest-tracker', 'quickbar', 'combatbar', 'joystick', 'party', 'buffbar',
    'minimap', 'gear-warning', 'currency-bar', 'exp-strip', 'menu', 'event-window', 'boss-hunt',
    // Pop-ups
    'status', 'radialbar',
    // Placed by their style sheets
    'login', 'server-select', 'character-select', 'character-create', 'npc-chat', 'debug',
  ] as readonly string[],

  isSelfPlaced(dialog: Dialog): boolean {
    return ui.SELF_PLACED_CLASSES.some((name) => dialog._element.classList.contains(name));
  },

  /** The size of the round fold buttons of the quest tracker and the party. */
  PAIR_BUTTON(): number {
    return ui._layoutClass.includes('layout-compact') && ui.viewportWidth() < 360 ? 40 : 48;
  },

  /** The strip beside an open one of the two, where the folded other one parks. */
  PAIR_GUTTER(): number {
    return ui.PAIR_BUTTON() + ui.HUD_STACK_GAP;
  },

  /** The painted box of an element; zeros for none. */
  rect(element: Element | null | undefined): Box {
    const box = element?.getBoundingClientRect();
    const scale = ui._scale;
    return {
      left: (box?.left ?? 0) / scale,
      top: box ? (box.top - ui._top) / scale : 0,
      right: (box?.right ?? 0) / scale,
      bottom: box ? (box.bottom - ui._top) / scale : 0,
      width: (box?.width ?? 0) / scale,
      height: (box?.height ?? 0) / scale,
    };
  },

  /** A place on the page, as the HUD's windows count it. */
  pointerPoint(event: ScreenPoint | TouchEvent): { x: number; y: number } {
    const point = 'changedTouches' in event ? (event.changedTouches[0] ?? event.touches[0]) : event;
    return { x: ui.toCanvas(point?.clientX ?? 0), y: ui.toCanvas((point?.clientY ?? 0) - ui._top) };
  },

  /** A CSS length of the distance plus a side's safe inset, which follows later changes of the inset by itself. */
  safeCalc(side: keyof Insets, distance: number): string {
    return `calc(${distance}px + var(--tb-safe-${side}, 0px))`;
  },

  safeBottom(distance: number): string {
    return ui.safeCalc('bottom', distance);
  },

  safeRight(distance: number): string {
    return ui.safeCalc('right', distance);
  },

  /** The CSS bottom of a HUD row on the touch layouts: above the experience strip. */
  hudBottom(distance: number): string {
    return ui.safeBottom(distance + ui.EXP_STRIP_HEIGHT);
  },

  /** The lowest bottom edge among those that are on screen, never above the fallback. */
  stackBelow(selectors: readonly string[], fallback: number): number {
    let lowest = fallback;
    for (const selector of selectors) {
      lowest = Math.max(lowest, shown(document.querySelector(selector))?.bottom ?? 0);
    }
    return lowest;
  },

  /** Pulls a visible window wholly back inside the safe area. Of one too large, the title row stays. */
  clampDialogToViewport(dialog: Dialog): void {
    if (!dialog._element?.checkVisibility() || ui.isSelfPlaced(dialog)) return;
    const box = ui.rect(dialog._element);
    const safe = ui.safeInsets();
    const margin = ui.DIALOG_EDGE_MARGIN;
    const view = ui.viewportSize();
    const left = Math.max(safe.left + margin, Math.min(box.left, view.width - safe.right - margin - box.width));
    const top = Math.max(safe.top + margin, Math.min(box.top, view.height - safe.bottom - margin - box.height));
    if (Math.round(left) === Math.round(box.left) && Math.round(top) === Math.round(box.top)) return;
    ui.moveTo(dialog._element, { left: left * ui._scale, top: top * ui._scale + ui._top });
  },

  /** Scales a title screen to the screen, and keeps it fitted until it closes. */
  autoFitDialog(dialog: Dialog, width: number, height: number, options: FitOptions = {}): void {
    const padX = options.padX || 0.95;
    const padY = options.padY || 0.92;
    const refit = () => {
      const size = ui.screenViewportSize();
      const room = Math.min((size.width * padX) / width, (size.height * padY) / height, options.maxScale || 1.5);
      // The window's own transform comes on top of the HUD root's.
      const scale = Math.max(room, options.minScale || 0.3) / ui._scale;
      dialog._element.style.transform = `scale(${scale})`;
      dialog._fitScale = scale;
      dialog.center();
    };
    dialog._element.classList.add('fitted');
    refit();
    dialog.onViewportChange(refit);
  },

  /** Moves an element to a position on the page, in screen pixels, at any HUD scale. */
  moveTo(element: HTMLElement, wanted: { left: number; top: number }): void {
    const scale = ui._element.contains(element) ? ui._scale : 1;
    const style = getComputedStyle(element);
    if (style.position === 'static') element.style.position = 'relative';
    const now = element.getBoundingClientRect();
    const left = (wanted.left - now.left) / scale + (Number.parseFloat(style.left) || 0);
    const top = (wanted.top - now.top) / scale + (Number.parseFloat(style.top) || 0);
    element.style.left = `${left}px`;
    element.style.top = `${top}px`;
  },
};
