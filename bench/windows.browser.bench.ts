/*
 * Compares opening a window full of icon slots, and dragging one, with the same work done on bare
 * DOM elements. Both comparisons install the same `bag` template through `prepareHud`, and each
 * measured function ends in `settle`, so the cost of a layout counts on both sides.
 */
import { setTemplate } from '#src/gui/testing/windowSystem';
import type { Comparison } from './measure';

const SLOTS = 150;
const BARE = `<div class="dialog framed"><div class="titlebar drag close">Bag</div><div class="grid">${'<div class="slot"></div>'.repeat(SLOTS)}</div></div>`;

/**
 * Makes new elements at every call. `prepareHud` installs it as the icon source and the bare way
 * calls it directly, so both use the same icon.
 */
function icon(): HTMLElement {
  const element = document.createElement('div');
  element.className = 'icon';
  const count = document.createElement('span');
  count.textContent = '24';
  element.append(count);
  return element;
}

function prepareHud(): void {
  iconManager.getItemIcon = icon;
  setTemplate('bag', BARE);
  ui.applyLayoutClass();
  document.body.append(ui._element);
}

/** The layout both ways must come to, and the cleaning up. */
function settle(element: HTMLElement): void {
  // Reading a rectangle makes the browser finish pending styles and layout at once; otherwise that
  // work would fall outside the measured call.
  element.getBoundingClientRect();
}

export default [
  {
    name: `open a window of ${SLOTS} icon slots / its bare elements`,
    limit: 3,
    prepare() {
      prepareHud();
      const item = { itemType: 1, itemNo: 1 };
      return {
        ours() {
          const bag = ui.dialog('bag');
          for (const element of bag._element.querySelectorAll<HTMLElement>('.slot')) ui.iconslot(element).setItem(item);
          settle(bag._element);
          // Closing the window, like `bag.remove()` in the other way, keeps windows from piling up
          // from run to run.
          bag.close();
        },
        other() {
          const holder = document.createElement('div');
          holder.innerHTML = BARE;
          const bag = holder.firstElementChild as HTMLElement;
          for (const element of bag.querySelectorAll('.slot')) element.append(icon());
          ui._element.append(bag);
          settle(bag);
          bag.remove();
        },
      };
    },
  },
  {
    // Ten moves arrive in a frame, and one layout ends it. A move that measured would cost a layout each.
    name: 'drag a window for a frame / move its bare element once',
    limit: 3,
    prepare() {
      prepareHud();
      const bag = ui.dialog('bag');
      bag.center();
      const row = bag._titleBar!._element;
      const send = (target: EventTarget, type: string, x: number) =>
        target.dispatchEvent(new MouseEvent(type, { clientX: x, clientY: 300, bubbles: true }));
      // The button goes down once and is never released here, so the drag stays under way through
      // all runs.
      send(row, 'mousedown', 600);
      let x = 600;
      return {
        ours() {
          // The counter wraps at 200, which keeps the pointer between 500 and 699. From 600 the
          // first move makes it 601 % 200 = 1, so the pointer goes to 501. No two moves in a row
          // are equal.
          for (let i = 0; i < 10; i++) send(document, 'mousemove', 500 + (x = (x + 1) % 200));
          settle(bag._element);
        },
        other() {
          // Uses the same counter, so `left` changes at each call and the layout has something to
          // do.
          bag._element.style.left = `${500 + (x = (x + 1) % 200)}px`;
          settle(bag._element);
        },
      };
    },
  },
] satisfies Comparison[];
