/*
 * Drives a real `IconSlot` in a browser with mouse and touch events and checks what it reports, in
 * order, through `log`. Before each test a row of two filled slots is built against a stub `MC`,
 * whose `useItem` and `useSkill` log as well, so an emitted `activate` and the use that follows it
 * are told apart. Icons and tooltips come from stubs too, and `tooltipShows` mirrors the last show
 * or hide. Most timing runs on fake timers that the tests advance by hand.
 */
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { EventEmitter } from '#src/util/EventEmitter';
import { middle, mouse, realClicks, touch } from '../../testing/pointer';
import '../../testing/windowSystem';
import type { IconSlot } from './IconSlot';

const item = { itemType: 1, itemNo: 1 };
/**
 * Pixels to the right of the icon's middle: `other` is meant to land on the second slot, `view` on
 * the canvas that starts 300 pixels from the left edge.
 */
const OFFSETS = { home: 0, other: 100, view: 300 } as const;

/** What the slot reported and did, in order. */
let log: string[];
let slot: IconSlot;
let tooltipShows = false;
let cooldown: { remaining: number; duration: number } | null;

beforeAll(async () => {
  await page.viewport(1280, 720);
  ui._templateFiles = [];
  ui.loadTemplates('/none');
  const view = document.createElement('canvas');
  view.style.cssText = 'position:fixed;left:300px;top:0;width:200px;height:200px';
  document.body.prepend(view);
  iconManager.getItemIcon = iconManager.getSkillIcon = () => {
    const icon = document.createElement('div');
    icon.className = 'icon';
    return icon;
  };
  tooltipManager.getItemTooltip = () => document.createElement('p');
  tooltipManager.showTooltip = () => (tooltipShows = true);
  tooltipManager.hideTooltip = () => (tooltipShows = false);
});

beforeEach(() => {
  // Comes before the slots are built, so the long press, the gap between taps and the animation
  // frames all follow the fake clock.
  vi.useFakeTimers();
  log = [];
  cooldown = null;
  const inventory = Object.assign(new EventEmitter(), {
    useItem: () => log.push('used'),
    isConsumable: () => true,
    // Reads the variable at call time, so a test can start or end a cooldown after the slot is
    // built.
    getUseCooldown: () => cooldown,
  });
  const skills = Object.assign(new EventEmitter(), {
    useSkill: () => log.push('cast'),
    isDuelOnly: () => false,
    getCooldown: () => cooldown,
  });
  // Has to be in place before `setItem`, because the slot looks up `MC` while it builds the icon
  // and decides on a cooldown sweep.
  globalThis.MC = { inventory, skills } as unknown as typeof MC;

  const row = document.createElement('div');
  row.className = 'slots';
  row.style.cssText = 'position:absolute;left:0;top:0;display:flex;gap:56px;pointer-events:auto';
  ui._element.replaceChildren(row);
  slot = ui.iconslot('.bag-slot-1');
  const other = ui.iconslot('.nice.equip-slot-7');
  row.append(slot._element, other._element);
  other.setItem(item);
  slot.setItem(item);
  slot.on('activate', () => log.push('activate'));
  slot.on('context', () => log.push('context'));
  slot.on('swap', (target) => log.push(`swap ${target}`));
});

afterEach(() => {
  slot.disableTooltip();
  vi.useRealTimers();
});

const icon = () => slot._iconElement!;
const isHome = () => icon().parentElement === slot._element;

/**
 * Presses the icon, lifts it, carries it to the target and lets go, or sends `end` in place of the
 * release.
 */
function drag(to: keyof typeof OFFSETS, pointer: 'mouse' | 'touch', end?: string): void {
  const [x, y] = middle(icon());
  const target = icon();
  const there = [x + OFFSETS[to], y] as const;
  if (pointer === 'mouse') {
    mouse(target, 'mousedown', [x, y]);
    // Thirty pixels straight down lift the icon before it travels. For a touch this exceeds the
    // slop of 10 and is not sideways, so a scrolling row would not claim it.
    mouse(document, 'mousemove', [x, y + 30]);
    mouse(document, 'mousemove', there);
    // The icon's middle has to sit exactly under the pointer while it is carried.
    expect(middle(icon())).toEqual([...there]);
    mouse(document, end ?? 'mouseup', there);
  } else {
    touch(target, 'touchstart', [x, y]);
    touch(target, 'touchmove', [x, y + 30]);
    touch(target, 'touchmove', there);
    expect(middle(icon())).toEqual([...there]);
    touch(target, end ?? 'touchend', there);
  }
}

it.each<[keyof typeof OFFSETS, 'mouse' | 'touch', string[]]>([
  ['other', 'mouse', ['swap equip-slot-7']],
  ['other', 'touch', ['swap equip-slot-7']],
  ['view', 'mouse', ['swap drop']],
  ['home', 'touch', []],
])('an icon dropped on %s by %s', (to, pointer, expected) => {
  slot.disableTooltip();
  drag(to, pointer);
  expect(log).toEqual(expected);
  expect(isHome()).toBe(true);
});

it('puts the icon back when the system takes the gesture away, or the release is lost', () => {
  drag('other', 'touch', 'touchcancel');
  expect([log, isHome()]).toEqual([[], true]);
  drag('other', 'mouse', 'mouseout');
  // A move with no button held tells that the release happened where the page could not hear it.
  mouse(document, 'mousemove', [130, 20], { buttons: 0 });
  expect([log, isHome()]).toEqual([[], true]);
});

it.each<['mouse' | 'touch', what: string, change: () => void]>([
  ['mouse', 'gets other content', () => slot.setItem(item)],
  ['touch', 'gets other content', () => slot.setItem(item)],
  ['mouse', 'goes with its window', () => slot.dispose()],
])('ends a %s drag in silence when the slot %s', (pointer, _, change) => {
  slot.disableTooltip();
  // With this on, a surviving mouse gesture would have more ways to activate on release, which
  // makes the silence a stronger check.
  slot._activateOnClick = true;
  const lifted = icon();
  const at = middle(lifted);
  if (pointer === 'mouse') {
    mouse(lifted, 'mousedown', at);
    mouse(document, 'mousemove', [at[0], at[1] + 20]);
  } else {
    touch(lifted, 'touchstart', at);
    touch(lifted, 'touchmove', [at[0], at[1] + 20]);
  }
  // A lifted icon hangs in the root element of the interface, outside its slot.
  expect(lifted.parentElement).toBe(ui._element);
  change();
  expect(lifted.parentElement).not.toBe(ui._element);
  // Both kinds of release are sent, then more time than the 550 ms of a long press passes, so
  // leftover listeners or timers would show in the log.
  mouse(document, 'mouseup', [at[0] + 100, at[1]]);
  touch(lifted, 'touchend', [at[0] + 100, at[1]]);
  vi.advanceTimersByTime(1000);
  expect([log, document.querySelectorAll('.ui > .icon').length]).toEqual([[], 0]);
});

it.each<[what: string, clicks: number, prepare: () => void, expected: string[]]>([
  ['a double click', 2, () => {}, ['activate', 'used']],
  ['a click', 1, () => slot.onClick(() => log.push('clicked')), ['clicked']],
  ['two clicks that each activate', 2, () => slot.activateOnClick(), ['activate', 'used', 'activate', 'used']],
])('takes %s of a hand that shakes', async (_, clicks, prepare, expected) => {
  // Real clicks come from the browser and take real time, which fake timers would not let pass.
  vi.useRealTimers();
  prepare();
  await realClicks(middle(icon()), clicks, 2);
  expect(log).toEqual(expected);
});

it('asks for its tooltip when the pointer arrives, and loses it with its icon', async () => {
  const asked = vi.spyOn(tooltipManager, 'getItemTooltip');
  slot.setItem(item);
  // Filling the slot must not build a tooltip; that waits until the pointer moves over the icon.
  expect(asked).not.toHaveBeenCalled();
  mouse(icon(), 'mousemove', middle(icon()), { buttons: 0 });
  expect(tooltipShows).toBe(true);
  slot.clear();
  // Lets pending microtasks run before the tooltip is checked.
  await Promise.resolve();
  expect(tooltipShows).toBe(false);
});

it('activates on a double click, or on one press where the window asks for it', () => {
  const press = (release: readonly [number, number]) => {
    const at = middle(icon());
    mouse(icon(), 'mousedown', at);
    // A release at the press point sends no move, so that press never lifts the icon.
    if (release.some(Boolean)) mouse(document, 'mousemove', [at[0] + release[0], at[1] + release[1]]);
    mouse(document, 'mouseup', [at[0] + release[0], at[1] + release[1]]);
  };
  press([0, 0]);
  expect(log).toEqual([]);
  // Scripted presses do not add up to a double click, so the event is sent by itself.
  mouse(icon(), 'dblclick', middle(icon()));
  // `splice(0)` returns the entries and empties the log for the second half of the test.
  expect(log.splice(0)).toEqual(['activate', 'used']);

  // The slot now reports `activate` without using the item, hence no `used` below.
  slot._usable = false;
  slot.activateOnClick();
  press([0, 0]);
  press([4, 4]);
  // Five pixels reach the click slop, so this press counts as a drag and the log holds two entries
  // for three presses.
  press([5, 0]);
  expect(log).toEqual(['activate', 'activate']);
});

it.each<[case_: string, gaps: number[], expected: string[]]>([
  ['two quick taps', [300], ['activate', 'used']],
  ['two slow taps', [400], ['tooltip']],
])('%s', (_, gaps, expected) => {
  const at = middle(icon());
  // The first gap of 0 gives the first tap. At 300 ms the second falls inside the 350 ms window
  // and activates; at 400 ms it is a fresh first tap, which pins the tooltip.
  for (const gap of [0, ...gaps]) {
    vi.advanceTimersByTime(gap);
    touch(icon(), 'touchstart', at);
    touch(icon(), 'touchend', at);
  }
  if (tooltipShows) log.push('tooltip');
  expect(log).toEqual(expected);
});

it('takes a held finger as a right click, once, and never as a drag', () => {
  slot.disableTooltip();
  const at = middle(icon());
  touch(icon(), 'touchstart', at);
  // Some browsers bring up their own menu first.
  mouse(icon(), 'contextmenu', at, { button: 2 });
  // The menu event above was ignored because a touch is under way, so the single `context` comes
  // from the long press firing here.
  vi.advanceTimersByTime(550);
  // Far beyond the slop, yet the icon stays, since a long press rules out dragging.
  touch(icon(), 'touchmove', [at[0], at[1] + 50]);
  expect(isHome()).toBe(true);
  touch(icon(), 'touchend', at);
  expect(log).toEqual(['context']);
});

it('leaves a sideways swipe to a row that scrolls', () => {
  slot.disableTooltip();
  const row = slot._element.parentElement!;
  // Narrower than two slots and their gap, so the row overflows and counts as scrolling.
  row.style.width = '60px';
  row.style.overflow = 'auto';
  const at = middle(icon());
  const swipe = (x: number, y: number) => {
    touch(icon(), 'touchstart', at);
    // True when the slot prevented the default and took the movement for itself, false when it was
    // left to the browser.
    const taken = touch(icon(), 'touchmove', [at[0] + x, at[1] + y]);
    touch(icon(), 'touchcancel', at);
    return taken;
  };
  // Sideways goes to the row and downwards to the drag; once dragging is off, downwards is left to
  // the page as well.
  expect(swipe(20, 0)).toBe(false);
  expect(swipe(0, 20)).toBe(true);
  slot.dragEnabled(false);
  expect(swipe(0, 20)).toBe(false);
});

it('shows the time until the next use, and sleeps in between', () => {
  const frames = vi.spyOn(globalThis, 'requestAnimationFrame');
  // Without a running cooldown the event causes one read and requests no frame.
  MC!.inventory!.emit('cooldown');
  expect(frames).not.toHaveBeenCalled();
  cooldown = { remaining: 4.2, duration: 10 };
  MC!.inventory!.emit('cooldown');
  expect(icon().querySelector<HTMLElement>('.cooldown-sweep')!.style.background).toContain('151.2deg');
  expect(icon().querySelector('.cooldown-time')!.textContent).toBe('5');
  cooldown = null;
  // The next frame reads null, removes the overlay and requests no further frame, which the quiet
  // second below confirms.
  vi.advanceTimersToNextFrame();
  expect(icon().querySelector('.cooldown')).toBeNull();
  frames.mockClear();
  vi.advanceTimersByTime(1000);
  expect(frames).not.toHaveBeenCalled();
  frames.mockRestore();
});

it('wears the frame of its item only as long as it holds it', () => {
  // The pair 7:491 is in `FANCY_FRAME_ITEMS` and 1:1 is not, so the second `setItem` has to take
  // the class away again.
  slot.setItem({ itemType: 7, itemNo: 491 });
  expect(slot._element.classList).toContain('fancy-frame');
  slot.setItem(item);
  expect(slot._element.classList).not.toContain('fancy-frame');
});
