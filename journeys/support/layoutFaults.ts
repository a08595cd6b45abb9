import type { Page } from 'playwright';

/**
 * What is wrong with the HUD as it is painted now: cut text, controls too small for a finger, and windows that overlap or
 * leave the screen. It looks at every fixture of `WINDOW_TABLE`, every event's banner and the developers' panel, so a new
 * one joins by itself.
 */
export function layoutFaults(page: Page): Promise<string[]> {
  // Outside the test runner, functions are compiled with calls of a helper that the page doesn't have.
  return page.evaluate(`(() => { const __name = (it) => it; return (${inspect})(); })()`);
}

/** Runs in the page. */
function inspect(): string[] {
  const LEAST_CONTROL = 24;
  /** What rounding explains, in pixels. */
  const SLACK = 1.5;
  const CONTROLS = '.button, .slot, .tab, .checkbox, .thumb-pad, button, input, select, .tb-dual-switch';
  /** These are meant to cover others, or to lie in one. */
  const COVERING = '.menu-panel, .layout-portrait .chatbox:not(.collapsed), .has-buffs ~ .buffbar';

  const faults = new Set<string>();
  const screen = new DOMRect(0, 0, innerWidth, innerHeight);
  const fixtures = StateManager.get('game').gameUI!.dialogs.map(({ _element }) => _element);
  const windows = [...fixtures, ...ui._element.querySelectorAll('.event-window, .debug')];
  const nameOf = (element: Element) => `${element.closest('.dialog')!.className} > ${element.getAttribute('class')}`;
  const outside = (box: DOMRect, frame: DOMRect) => ({
    across: box.left < frame.left - SLACK || box.right > frame.right + SLACK,
    down: box.top < frame.top - SLACK || box.bottom > frame.bottom + SLACK,
  });

  /** Within the HUD: a page that nobody looks at is transparent as a whole. */
  function isSeen(element: Element): boolean {
    if (!element.checkVisibility({ visibilityProperty: true })) return false;
    for (let frame = element; frame !== ui._element; frame = frame.parentElement!) {
      if (getComputedStyle(frame).opacity === '0') return false;
    }
    return true;
  }

  /** A frame that is neither painted nor takes presses counts by what it holds. */
  function blocksOf(element: Element): Element[] {
    if (!isSeen(element)) return [];
    const { pointerEvents, backgroundColor, backgroundImage } = getComputedStyle(element);
    const isFrame = pointerEvents === 'none' && backgroundImage === 'none' && backgroundColor.endsWith(', 0)');
    return isFrame ? [...element.children].flatMap(blocksOf) : [element];
  }

  function findOverlaps(): void {
    const blocks = windows.flatMap((window) =>
      blocksOf(window).map((element) => ({ window, element, box: element.getBoundingClientRect() })),
    );
    for (const [i, { window, element, box }] of blocks.entries()) {
      const { across, down } = outside(box, screen);
      if (across || down) faults.add(`off the screen: ${nameOf(element)}`);
      for (const other of blocks.slice(0, i)) {
        if (other.window === window || element.closest(COVERING) || other.element.closest(COVERING)) continue;
        const width = Math.min(box.right, other.box.right) - Math.max(box.left, other.box.left);
        const height = Math.min(box.bottom, other.box.bottom) - Math.max(box.top, other.box.top);
        if (Math.min(width, height) > SLACK) faults.add(`overlap: ${nameOf(element)} and ${nameOf(other.element)}`);
      }
    }
  }

  function findSmallControls(window: Element): void {
    for (const control of [...window.querySelectorAll(CONTROLS)].filter(isSeen)) {
      const { width, height } = control.getBoundingClientRect();
      const side = Math.round(Math.min(width, height));
      if (side < LEAST_CONTROL) faults.add(`${side} px: ${nameOf(control)}`);
    }
  }

  /** By a box that clips, by the rim of a panel, or by the screen. What can be scrolled to is not cut. */
  function isCut(text: Text): boolean {
    const range = document.createRange();
    range.selectNode(text);
    const line = range.getBoundingClientRect();
    // A line's box is higher than its letters.
    const box = new DOMRect(line.x, line.y + 2, line.width, line.height - 4);
    for (let frame = text.parentElement!; frame !== ui._element; frame = frame.parentElement!) {
      const { overflowX, overflowY } = getComputedStyle(frame);
      const { across, down } = outside(box, frame.getBoundingClientRect());
      if ((across && /auto|scroll/.test(overflowX)) || (down && /auto|scroll/.test(overflowY))) return false;
      if ((across || down) && (overflowX !== 'visible' || frame.matches('.hud-plate, .exp-strip'))) return true;
    }
    return Object.values(outside(box, screen)).includes(true);
  }

  function findCutText(window: Element): void {
    const texts = document.createTreeWalker(window, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) {
      const text = texts.currentNode as Text;
      const holder = text.parentElement!;
      if (text.data.trim() && isSeen(holder) && isCut(text)) faults.add(`cut: "${text.data}" in ${nameOf(holder)}`);
    }
  }

  findOverlaps();
  for (const window of windows) {
    findSmallControls(window);
    findCutText(window);
  }
  return [...faults];
}
