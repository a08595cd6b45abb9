/*
 * Runs the window registry in a real page: loading templates, opening windows and recovering from
 * failures, placing, stacking and closing them. Templates come from `setTemplate` or a mocked
 * `fetch`, and chat lines are collected from the `system_message` event. The `ui` object is shared
 * by all tests, so windows, chat and mocks are reset before each, while the shortened template
 * times stay as set.
 */
import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setTemplate } from './testing/windowSystem';

/**
 * `addDialog` centres a window in a timeout of its own; this later one resolves after it.
 */
const nextTask = () => new Promise((done) => setTimeout(done, 1));
const chat: string[] = [];

beforeAll(async () => {
  await page.viewport(1280, 720);
  ui._templateFiles = [];
  ui.loadTemplates('/none');
  GCM.on('system_message', ({ message }) => chat.push(message));
  setTemplate('plain', '<div class="dialog plain" style="width:200px;height:100px"></div>');
  setTemplate('tall', '<div class="dialog tall" style="width:200px;height:900px"></div>');
});

beforeEach(() => {
  // Over a copy, since closing takes the window out of the list.
  for (const dialog of ui._dialogs.slice()) dialog.close();
  // Emptied in place, because the listener goes on pushing to this same array.
  chat.length = 0;
  vi.restoreAllMocks();
});

/** Answers each request of the host with the next of these bodies. */
function serve(...bodies: string[]) {
  ui.TEMPLATE_RETRY_MS = 1;
  return vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response(bodies.shift() ?? 'gone'));
}

it('asks again for a template that came as an error page', async () => {
  const requests = serve('<p>Bad gateway</p>', '<div class="dialog"></div>');
  const answers: boolean[] = [];
  ui.ensureTemplate('second-try', (ready) => answers.push(ready));
  // Two callers wait for the same template, yet both are answered by the same two requests: the
  // error page and the retry.
  ui.ensureTemplate('second-try', (ready) => answers.push(ready));
  await vi.waitFor(() => expect(answers).toEqual([true, true]));
  expect(requests).toHaveBeenCalledTimes(2);
  expect(ui.missingTemplates()).not.toContain('second-try');
});

it('gives up a request that hangs', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  ui.TEMPLATE_TIMEOUT_MS = ui.TEMPLATE_RETRY_MS = 1;
  // This promise settles only when its signal aborts, so without the timeout the test would never
  // get its answer.
  vi.spyOn(globalThis, 'fetch').mockImplementation(
    (_, init) => new Promise((_, fail) => init!.signal!.addEventListener('abort', fail)),
  );
  expect(await new Promise((done) => ui.ensureTemplate('hanging', done))).toBe(false);
});

it('leaves one window missing, not the game, and has it on the next press', async () => {
  const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
  const requests = serve('', '', '', '', '<div class="dialog"></div>');
  ui.loadTemplateFile('lost');
  await new Promise<void>((done) => ui.loadTemplates('/none', done));
  expect(ui.missingTemplates()).toContain('lost');
  expect(errors).toHaveBeenCalled();

  // The missing template makes the factory throw. `safeOpen` then writes the chat line and asks
  // for the template again, which is why the second attempt below succeeds.
  expect(ui.safeOpen('The lost window', () => ui.dialog('lost'))).toBeNull();
  expect(chat).toEqual(['The lost window is still loading -- try again in a moment.']);
  await vi.waitFor(() => expect(ui.templateReady('lost')).toBe(true));
  expect(ui.safeOpen('The lost window', () => ui.dialog('lost'))).toBeInstanceOf(ui.Dialog);
  expect(requests.mock.calls[0][0]).toBe('/none/lost');
});

it('clears what a failed factory left, and only that', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const [older, replaced, newer] = [1, 2, 3].map(() => ui.dialog('plain'));
  const ended = vi.fn();
  const result = ui.safeOpen('The torn window', () => {
    // Three windows were open before, and two of them outlive this close, so `safeOpen` keeps two.
    // Of the four there at the throw, the two with the highest serials go.
    replaced.close();
    ui.dialog('plain').atEnd(ended);
    ui.dialog('plain');
    // Now a torn window no longer has the top place: clearing by stack position would take `older`
    // in its stead.
    ui.bringToTop(older);
    throw new Error('torn');
  });
  expect(result).toBeNull();
  expect(ended).toHaveBeenCalledOnce();
  expect(ui._dialogs).toEqual([newer, older]);
  expect(document.querySelectorAll('.plain')).toHaveLength(2);
  expect(chat).toEqual(['The torn window could not be opened.']);
});

it('centres a new window unless it placed itself', async () => {
  const plain = ui.dialog('plain');
  const docked = ui.dialog('plain');
  docked.alignRightEdge(8);
  const tall = ui.dialog('tall');
  await nextTask();
  // Also in the frames that follow.
  for (let i = 0; i < 2; i++) await new Promise(requestAnimationFrame);
  // (1280 - 200) / 2 is 540 and (720 - 100) / 2 is 310. The docked window ends 8 pixels short of
  // 1280. Centring alone would put the tall one at (720 - 900) / 2, which is 90 pixels above the
  // screen.
  expect(ui.rect(plain._element)).toMatchObject({ left: 540, top: 310 });
  expect(ui.rect(docked._element)).toMatchObject({ right: 1272, top: 0 });
  // Its title row stays on screen.
  expect(ui.rect(tall._element).top).toBe(4);
});

it('gives a back press to the topmost window that takes one', () => {
  const kept = ui.dialog('plain');
  kept.backAction = 'hide';
  const hud = ui.dialog('plain');
  hud.backAction = 'none';
  const shop = ui.dialog('plain');
  expect(ui.handleBackPress()).toBe(true);
  expect(shop._element).toBeNull();
  // The HUD is now on top but declines, so the press goes on to `kept`, which hides instead of
  // closing. A hidden window is passed over, so the third press finds no taker.
  expect(ui.handleBackPress()).toBe(true);
  expect(kept.isVisible()).toBe(false);
  expect(ui.handleBackPress()).toBe(false);
  expect(hud.isVisible()).toBe(true);
});

it('takes a second close as a mistake without harm', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const dialog = ui.dialog('plain');
  dialog.close();
  dialog.close();
  // The first close took the window off the list, so the second only warns.
  expect(warn.mock.calls).toEqual([['Attempted to remove an unregistered dialog']]);
});

it('notices when the player walks away from an NPC', () => {
  // Set before the watch starts, so that its timers obey the test's clock. The limit lies between
  // 4.4 and 4.6, and the height of 99 doesn't count.
  vi.useFakeTimers();
  globalThis.MC = { position: { x: 4.4, y: 0, z: 99 } } as typeof MC;
  const leave = vi.fn();
  ui.watchNpcRange({ position: { x: 0, y: 0 } }, leave);
  vi.advanceTimersByTime(1000);
  expect(leave).not.toHaveBeenCalled();
  MC!.position.x = 4.6;
  vi.advanceTimersByTime(1000);
  expect(leave).toHaveBeenCalledOnce();
  vi.useRealTimers();
});

// Amounts below 100,000 are written out with the locale's separators, so the first row computes
// its text. 999,999 is cut to 999K, not rounded up.
it.each([
  [99_999, (99_999).toLocaleString()],
  [100_000, '100K'],
  [999_999, '999K'],
  [1_500_000, '1.5M'],
  [999_960_000, '1000M'],
  [2_000_000_000, '2B'],
  [1_234_567_890, '1.23B'],
])('shortens %i to %s', (amount, expected) => expect(ui.compactNumber(amount)).toBe(expected));
