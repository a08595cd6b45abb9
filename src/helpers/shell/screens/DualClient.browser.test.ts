/*
 * Runs the dual client in a real page: this window is screen 1, and `openSecond` loads a frame
 * with a `DualClient` of its own as screen 2. The two instances call each other directly through
 * their windows, so a test can act on either side and look at the other. Screen 1's instance is
 * shared by the tests, which is why each one ends by closing screen 2.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { EventEmitter } from '#src/util/EventEmitter';
import { _DualClient } from './DualClient';

afterEach(() => {
  DualClient._close();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** Opens a second screen that is nothing but its `DualClient`. Every question is answered with its first button. */
async function openSecond() {
  const told: string[] = [];
  const messageBox = (text: string, [first] = ['OK']) => {
    const box = Object.assign(new EventEmitter(), { closeIfOpen: () => {} });
    told.push(text);
    // The answer waits for a microtask, since the caller attaches its listener only after
    // `messageBox` has returned.
    queueMicrotask(() => box.emit(first.toLowerCase()));
    return box;
  };
  vi.stubGlobal('ui', { messageBox });
  DualClient.open();
  // Lets that answer through: "open" creates the frame which the next line looks up.
  await Promise.resolve();
  const frame = document.querySelector<HTMLIFrameElement>('.tb-dual-frame')!;
  // Without the page's first script it would pass for lost.
  frame.srcdoc = `<script>__showFatalError = () => {}</script>
    <script type="module" src="/src/helpers/shell/screens/DualClient.ts"></script>`;
  await new Promise((loaded) => frame.addEventListener('load', loaded));
  // Screen 2 has its own globals and needs its own `ui`; both screens' messages land in `told`.
  const page = Object.assign(frame.contentWindow as Window & typeof globalThis, { ui: { messageBox } });
  // Drops the offer to open screen 2, so tests see only what is said afterwards.
  told.length = 0;
  return { frame, page, guest: page.DualClient, told };
}

const playing = (hp: number, maxHp: number) => ({ inGame: true, name: 'Ann', hp, maxHp });

// Uses an instance of its own, so the shared one is never hidden here. The 160 ms give two ticks
// to the first function; the second takes over on the running timer and gets three in 240 ms, each
// of them thrown and logged without stopping the next.
test('a hidden screen moves on every 80 ms, whatever its game throws', () => {
  vi.useFakeTimers();
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const screen = new _DualClient();
  const first = vi.fn();
  const second = vi.fn(() => {
    throw new Error('a frame that fails');
  });
  screen.bindCore(first);
  vi.advanceTimersByTime(800);
  expect(first).not.toHaveBeenCalled();

  screen._setHidden(true);
  vi.advanceTimersByTime(160);
  screen.bindCore(second);
  vi.advanceTimersByTime(240);
  expect([first.mock.calls.length, second.mock.calls.length, log.mock.calls.length]).toEqual([2, 3, 3]);
  screen._setHidden(false);
  vi.advanceTimersByTime(800);
  expect(second).toHaveBeenCalledTimes(3);
});

test('the page in the marked frame is screen 2, and each screen reaches the other', async () => {
  expect([DualClient.guestGlobal('DualClient'), DualClient.hasGuest(), DualClient.isGuest()]).toEqual([
    undefined,
    false,
    false,
  ]);
  const { guest } = await openSecond();
  expect([guest.isGuest(), guest.hostGlobal('DualClient') === DualClient, guest.topWindow() === window]).toEqual([
    true,
    true,
    true,
  ]);
  expect([DualClient.guestGlobal('DualClient') === guest, DualClient.guestShown()]).toEqual([true, true]);
  // Accounts are compared in lower case, and the answer is the other screen's number: 1 when
  // screen 2 asks, 2 when screen 1 does.
  DualClient.setAccount('Player');
  expect([guest.otherScreenWithAccount('PLAYER'), guest.otherScreenWithAccount('staff')]).toEqual([1, 0]);
  guest.setAccount('Staff');
  expect([DualClient.otherScreenWithAccount('staff'), DualClient.otherScreenWithAccount('player')]).toEqual([2, 0]);
  guest.setAccount(null);
  expect(DualClient.otherScreenWithAccount('staff')).toBe(0);
  DualClient._close();
  expect([DualClient.guestGlobal('DualClient'), DualClient.isHidden()]).toEqual([undefined, false]);
});

test('the offer of a second screen is there once, however often the button is pressed', () => {
  const boxes: { closeIfOpen: () => void }[] = [];
  const messageBox = () => {
    // Closing takes a box off the list, so the list holds what the player would still see. No box
    // is answered here, which leaves the first question open at the second press.
    const box = Object.assign(new EventEmitter(), { closeIfOpen: () => boxes.splice(boxes.indexOf(box), 1) });
    boxes.push(box);
    return box;
  };
  vi.stubGlobal('ui', { messageBox });
  DualClient.open();
  DualClient.open();
  expect(boxes).toHaveLength(1);
});

test('a switch restacks the frame, and resizes a screen only if the window was turned meanwhile', async () => {
  const { frame, guest } = await openSecond();
  const resized = vi.fn();
  addEventListener('resize', resized);
  // In order: screen 1 hidden, screen 2 hidden, frame out of reach for input, frame below (-1) or
  // above (1) the page.
  const state = () => [DualClient.isHidden(), guest.isHidden(), frame.inert, Math.sign(Number(frame.style.zIndex))];
  guest.switchScreen();
  expect([state(), resized.mock.calls.length]).toEqual([[false, true, true, -1], 0]);
  DualClient.open();
  expect(state()).toEqual([true, false, false, 1]);
  // Screen 1 noted its size when it was hidden, just before this, so it finds another width on its
  // return. Both calls below come from screen 2 and ask for screen 1; the second finds it shown
  // and sends no further resize.
  vi.stubGlobal('innerWidth', 123);
  guest.switchScreen();
  guest.switchScreen();
  expect(resized).toHaveBeenCalledOnce();
});

test("the button shows how the other screen's player fares", async () => {
  const { guest } = await openSecond();
  // Only the clock is faked: the poll keeps its real interval, while the age of a hit is set by
  // hand.
  vi.useFakeTimers({ toFake: ['Date'] });
  const after = (ms: number, hp: number, maxHp: number) => {
    vi.advanceTimersByTime(ms);
    guest.status = () => playing(hp, maxHp);
    // Called for its refresh, which reads the new status at once instead of at the next poll.
    DualClient.undock();
    const button = document.querySelector('.tb-dual-switch')!;
    const fill = button.querySelector<HTMLElement>('.tb-dual-hp:not([hidden]) > *');
    return [fill?.style.width, ...['hit', 'dead'].filter((mark) => button.matches(`.tb-dual-${mark}`))];
  };
  // The drop from 500 to 450 marks a hit that still shows after 1499 ms. At 1500 ms, with health
  // up to 600, it is gone.
  expect([after(0, 500, 1000), after(0, 450, 1000), after(1499, 450, 1000), after(1, 600, 1000)]).toEqual([
    ['50%'],
    ['45%', 'hit'],
    ['45%', 'hit'],
    ['60%'],
  ]);
  // A maximum of 0 means that health isn't known yet: no bar and no death, unlike 0 of 100.
  expect([after(0, 0, 0), after(0, 0, 100)]).toEqual([[undefined], ['0%', 'dead']]);
});

test('the button leaves the HUD while that is covered', async () => {
  await openSecond();
  const [anchor, cover] = [document.createElement('div'), document.createElement('div')];
  // One of the two ids that count as covering the HUD. The rule holds only while there is a screen
  // 2, hence the one opened first.
  cover.id = 'connOverlay';
  document.body.append(anchor, cover);
  const floats = (isCovered: boolean) => {
    cover.hidden = !isCovered;
    DualClient.dock(anchor);
    return document.querySelector('.tb-dual-switch')!.matches('.tb-dual-floating');
  };
  expect([floats(true), floats(false)]).toEqual([true, false]);
  // A cover left in the page would keep the button floating in later tests.
  for (const each of [anchor, cover]) each.remove();
  DualClient.undock();
});

test('an event logs screen 2 out once, closes it even if it stays in the game, and keeps it from opening', async () => {
  const { page, guest, told } = await openSecond();
  // The list is filled from left to right, so the splice counts both refusals and empties `told`
  // for the check at the end.
  expect([DualClient.refuseEvent('A match'), guest.refuseEvent('A match'), told.splice(0).length]).toEqual([
    true,
    true,
    2,
  ]);
  const channel = { connected: true, emit: vi.fn() };
  Object.assign(page, { __tbSocketIo: channel });
  guest.status = () => playing(1, 1);
  // Does nothing, so screen 2 stays in the game and only the time limit can close it.
  guest._leaveGame = vi.fn();
  // Jumps of the clock replace the wait, but the poll that notices the event and the limit runs in
  // real time.
  vi.useFakeTimers({ toFake: ['Date'] });
  vi.stubGlobal('DragonEgg', { isEscort: () => true });
  await vi.waitFor(() => expect(guest._leaveGame).toHaveBeenCalled(), { timeout: 30_000 });
  vi.advanceTimersByTime(8001);
  await vi.waitFor(() => expect(DualClient.hasGuest()).toBe(false), { timeout: 30_000 });
  // The poll ran many times during the event, yet the channel got one message: the logout isn't
  // repeated. With screen 2 gone, events are no longer refused.
  expect([channel.emit.mock.calls, DualClient.refuseEvent('A match')]).toEqual([[['rh', 0]], false]);
  DualClient.open();
  expect(told).toEqual([
    'Dragon Egg Escort is not allowed with dual client, so screen 2 was logged out.',
    'Screen 2 cannot be opened during Dragon Egg Escort.',
  ]);
});

test("on Apple's phones two screens share one's memory", async () => {
  // Stands for the renderer's state, so the test sees both the lowering and the return to 1.5.
  let ratio = 1.5;
  const globals = {
    APPLE_MOBILE: true,
    MAX_PIXEL_RATIO: 1.5,
    devicePixelRatio: 3,
    TextureManager: {},
    MapManager: {},
    renderer: { getPixelRatio: () => ratio, setPixelRatio: (to: number) => (ratio = to) },
  };
  // Must come before screen 2 opens, as opening it is what lowers the budget.
  for (const [name, value] of Object.entries(globals)) vi.stubGlobal(name, value);
  const budget = () => [ratio, TextureManager.shrinkNewTextures, MapManager.viewDistanceCap];
  await openSecond();
  expect(budget()).toEqual([1, true, 150]);
  DualClient._close();
  expect(budget()).toEqual([1.5, false, Number.POSITIVE_INFINITY]);
});
