import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { mouse, touch } from '../testing/pointer';
import { attachTooltip, dropTooltip } from './attachTooltip';

const AT = [20, 20] as const;
let element: HTMLElement;
/** The text on screen, which counts how often it was asked for. */
let shown: string | null;

function addBox(): HTMLElement {
  const box = document.body.appendChild(document.createElement('div'));
  box.style.cssText = 'position:fixed;left:0;top:0;width:40px;height:40px';
  return box;
}

const hover = () => mouse(element, 'mousemove', AT, { buttons: 0 });

beforeEach(() => {
  vi.useFakeTimers();
  shown = null;
  vi.stubGlobal('tooltipManager', {
    showTooltip: (content: HTMLElement) => (shown = content.textContent),
    hideTooltip: () => (shown = null),
  });
  // A box left over from the test before would lie in the same corner and could cover the new one.
  document.body.replaceChildren();
  element = addBox();
  let asked = 0;
  attachTooltip(element, () => Object.assign(document.createElement('p'), { textContent: `${++asked}` }));
});

afterEach(() => {
  // Also stops the tooltip's interval while the fake timers that made it are still in place.
  dropTooltip(element);
  vi.useRealTimers();
});

it('asks once for each arrival, and not for a drag that passes by', () => {
  mouse(element, 'mousemove', AT);
  expect(shown).toBeNull();
  hover();
  hover();
  vi.advanceTimersByTime(10_000);
  expect(shown).toBe('1');
  mouse(element, 'mouseleave', AT);
  expect([shown, vi.getTimerCount()]).toEqual([null, 0]);
  hover();
  expect(shown).toBe('2');
});

it('takes no notice of the mouse that a browser makes up after a tap', () => {
  for (const [pointerType, expected] of [
    ['touch', null],
    ['mouse', '1'],
  ] as const) {
    // It doesn't bubble, but the capturing listener on `window` sees it. The mouse comes last, so
    // that later tests can hover.
    element.dispatchEvent(new PointerEvent('pointermove', { pointerType }));
    hover();
    expect(shown).toBe(expected);
  }
});

it('keeps a live tooltip up to date under a resting pointer, until there is nothing to tell', async () => {
  element.remove();
  // A fresh box, since the old one already has a tooltip that isn't live.
  element = addBox();
  const describe = () => (element.textContent ? (element.cloneNode(true) as HTMLElement) : null);
  attachTooltip(element, describe, { live: true });
  element.textContent = '3s';
  hover();
  for (const text of ['2s', '1s', null]) {
    element.textContent = text;
    await vi.advanceTimersByTimeAsync(100);
    expect(shown).toBe(text);
  }
});

it.each<[what: string, change: () => void]>([
  ['leaves the page', () => element.remove()],
  ['is hidden', () => (element.hidden = true)],
  ['moves away', () => (element.style.left = '100px')],
  ['is covered', addBox],
  ['changes', () => (element.textContent = 'Another')],
])('goes when its element %s under a resting pointer', async (_, change) => {
  hover();
  change();
  // New children are reported in a microtask, hence the async advance. The other changes are found
  // by the look after 100 ms: moved to 100, the box is 81 pixels from the pointer, more than the
  // 10 allowed.
  await vi.advanceTimersByTimeAsync(100);
  expect(shown).toBeNull();
});

it.each<[what: string, event: string, x: number, after: (string | null)[]]>([
  ['lifts', 'touchend', 20, ['1', null]],
  ['swipes', 'touchmove', 35, [null, null]],
  ['is taken away', 'touchcancel', 20, [null, null]],
])('shows under a finger that then %s', (_, event, x, after) => {
  touch(element, 'touchstart', AT);
  expect(shown).toBe('1');
  expect(touch(element, event, [x, 20])).toBe(false);
  // A lift sets the removal to 0 ms and then at once to 3000, so the text lasts through 2999. A
  // swipe of 15 pixels or a cancel leaves it at 0.
  const later = (ms: number) => vi.advanceTimersByTime(ms) && shown;
  expect([later(2999), later(1)]).toEqual(after);
});
