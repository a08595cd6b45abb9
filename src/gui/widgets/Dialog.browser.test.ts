/*
 * Drives a sample window in a real browser through dragging, touch, closing, resizing and growing,
 * and checks where it ends up on the screen and which sounds it plays. Each test gets a new
 * centred dialog from a template set in memory. The expected numbers rely on a 640 x 360 page at
 * scale 0.5, so a test that changes the viewport has to put it back.
 */
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { EventEmitter } from '../../util/EventEmitter';
import { middle, mouse, touch } from '../testing/pointer';
import { setTemplate } from '../testing/windowSystem';
import type { Dialog } from './Dialog';

const sounds: number[] = [];
let dialog: Dialog;
let row: HTMLElement;

beforeAll(async () => {
  // Half scale: every mix-up of screen and canvas pixels shows.
  await page.viewport(640, 360);
  // With no names registered nothing is fetched, yet `loadTemplates` still sets the layout and
  // puts the HUD root into the page.
  ui._templateFiles = [];
  ui.loadTemplates('/none');
  expect(ui.scale()).toBe(0.5);
  // Records the sound numbers in order, so that tests can compare them.
  SoundManager.play = (sound) => sounds.push(Number(sound));
  setTemplate(
    'sample',
    `<div class="dialog" style="width:400px;height:200px">
      <div class="titlebar drag close" style="height:40px">Sample</div>
      <div class="button collapse">Fold</div>
    </div>`,
  );
});

beforeEach(() => {
  dialog = ui.dialog('sample');
  row = dialog._titleBar!._element;
  dialog.center();
  // Comes after the dialog was made, so its own open sound is not in the list that a test sees.
  sounds.length = 0;
});

afterEach(() => {
  // A test may have closed the dialog itself; then there is nothing left to close.
  if (dialog._element) dialog.close();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/**
 * The painted corner in screen pixels, unlike `ui.rect`, which answers in canvas pixels.
 */
const place = () => {
  const { left, top } = dialog._element.getBoundingClientRect();
  return [left, top];
};

it('follows the mouse, and always stays within reach', () => {
  // 400 x 200 canvas pixels paint as 200 x 100, so centred it begins at (640 - 200) / 2 = 220 and
  // (360 - 100) / 2 = 130.
  expect(place()).toEqual([220, 130]);
  mouse(row, 'mousedown', [300, 140]);
  // One pixel is not yet a drag: the window still counts as centred. The next move, 30 right and
  // 10 down from the press, takes it along.
  mouse(document, 'mousemove', [301, 140]);
  expect(dialog._centreX).toBe(true);
  mouse(document, 'mousemove', [330, 150]);
  expect(place()).toEqual([250, 140]);
  expect(dialog._centreX).toBe(false);
  mouse(document, 'mousemove', [3000, 3000]);
  // However far the mouse goes, 40 screen pixels of the window's width stay visible, and 30 of its
  // height at the bottom. The top never goes above the edge, so the title bar can be reached.
  expect(place()).toEqual([640 - 40, 360 - 30]);
  mouse(document, 'mousemove', [-3000, -3000]);
  expect(place()).toEqual([40 - 200, 0]);
  mouse(document, 'mouseup', [0, 0]);
  mouse(document, 'mousemove', [330, 150]);
  expect(place()).toEqual([40 - 200, 0]);
});

it.each<[touch: string, pressed: boolean, reach: number, ms: number, end: string]>([
  ['a still touch', true, 0, 600, 'touchend'],
  ['a touch held too long', false, 0, 601, 'touchend'],
  ['a finger that wandered and came back', false, 11, 100, 'touchend'],
  ['a touch the system took away', false, 0, 100, 'touchcancel'],
])('%s presses the fold button: %s', (_, pressed, reach, ms, end) => {
  // The touch helper stamps its events from `performance.now()`, so the faked clock decides how
  // long the finger was down: 600 ms still presses, 601 does not.
  vi.useFakeTimers();
  vi.spyOn(ui, 'isTouchInput').mockReturnValue(true);
  const folded = vi.fn();
  ui.button(dialog, '.collapse')!.on('clicked', folded);
  touch(row, 'touchstart', [300, 140]);
  // The finger ends where it began in every case; with a reach of 11 the press must still fail, so
  // the way it took counts, not only the end point.
  for (const x of [reach, 0]) touch(row, 'touchmove', [300 + x, 140]);
  vi.advanceTimersByTime(ms);
  touch(row, end, [300, 140]);
  expect(folded).toHaveBeenCalledTimes(pressed ? 1 : 0);
});

it('hides by its X, and comes back where the player left it', async () => {
  touch(row, 'touchstart', [300, 140]);
  touch(row, 'touchmove', [340, 180]);
  touch(row, 'touchend', [340, 180]);
  dialog._element.querySelector<HTMLElement>('.button.close')!.click();
  expect(dialog.isVisible()).toBe(false);
  dialog.toggle();
  // Dragged by 40 each way from 220, 130. Hiding must keep that place instead of centring the
  // window again.
  expect(place()).toEqual([260, 170]);
  // The click, the close and the open sound.
  expect(sounds).toEqual([7, 4, 3]);
});

it('is pulled back inside after the screen got smaller', async () => {
  dialog.alignRightEdge(0);
  await page.viewport(520, 360);
  // 520 / 1280 is cut to 0.4062, so the canvas stays about 1280 wide while the glass gets
  // narrower.
  await vi.waitFor(() => expect(ui.viewportWidth()).toBeCloseTo(1280, 0));
  await vi.waitFor(() => expect(ui.rect(dialog._element).right).toBeCloseTo(ui.viewportWidth() - 4, 0));
  await page.viewport(640, 360);
  // Waits for the old scale, since the following tests count on 0.5.
  await vi.waitFor(() => expect(ui.scale()).toBe(0.5));
});

it('goes along when an iPhone moves what is visible down to a field, but not when the player zooms', async () => {
  const visual = window.visualViewport!;
  const onCanvas = ui.rect(dialog._element);
  const look = async (offsetTop: number, scale: number, expected: number[]) => {
    vi.stubGlobal('visualViewport', { scale, offsetTop, width: 640, height: 360 });
    // The listeners sit on the real object, so the event goes there, while the screen code reads
    // the stubbed values through `window`.
    visual.dispatchEvent(new Event('scroll'));
    await vi.waitFor(() => expect(place()).toEqual(expected));
  };
  // The whole root moves down by 100, so the window paints at 130 + 100 while its canvas position
  // stays the same.
  await look(100, 1, [220, 230]);
  expect(ui.rect(dialog._element)).toEqual(onCanvas);
  expect(ui.pointerPoint({ clientX: 220, clientY: 230 })).toEqual({ x: onCanvas.left, y: onCanvas.top });

  mouse(row, 'mousedown', [300, 240]);
  mouse(document, 'mousemove', [3000, 3000]);
  // The drag limits move along with the visible part: the lowest top is 100 + 360 - 30.
  expect(place()).toEqual([640 - 40, 100 + 360 - 30]);
  mouse(document, 'mousemove', [-3000, -3000]);
  expect(place()).toEqual([40 - 200, 100]);
  mouse(document, 'mouseup', [0, 0]);
  ui.clampDialogToViewport(dialog);
  // Clamping keeps a margin of 4 canvas pixels, which paint as 2, below the shifted top of 100.
  expect(place()).toEqual([2, 102]);

  // At a zoom of 2 the offset is ignored: the root goes back to the top of the page, and the
  // window from 102 to 2.
  await look(100, 2, [2, 2]);
  vi.unstubAllGlobals();
});

it('stays on the screen when what it shows makes it grow', async () => {
  dialog.alignBottomEdge(4);
  await new Promise((opened) => setTimeout(opened, 1));
  // Growing by 100 canvas pixels sends no resize event, so the window itself has to notice and
  // move back to 4 above the bottom.
  dialog._element.style.height = '300px';
  await vi.waitFor(() => expect(ui.rect(dialog._element).bottom).toBeCloseTo(ui.viewportHeight() - 4, 0));
});

it('fits a title screen to the screen, not to the scale of the HUD', () => {
  ui.autoFitDialog(dialog, 400, 200, { maxScale: 1, padX: 0.9, padY: 0.9 });
  // 400 screen pixels, where the HUD's scale alone would paint 200.
  expect(dialog._element.getBoundingClientRect().width).toBeCloseTo(400, 0);
  expect(middle(dialog._element)[0]).toBeCloseTo(320, 0);
});

it('lets the next listener hear the change that closed it, and hears no more itself', async () => {
  const model = new EventEmitter();
  const heard: string[] = [];
  dialog.listen(model, 'changed', () => {
    heard.push('window');
    dialog.close();
  });
  model.on('changed', () => heard.push('next'));
  model.emit('changed');
  model.emit('changed');
  // Closing during the first emit neither skips the listener after it nor leaves the window
  // listening to the second.
  expect(heard).toEqual(['window', 'next', 'next']);
  // The count is taken one microtask later, so the list may be tidied after the emit has finished.
  await Promise.resolve();
  expect(model.eventHandlers.get('changed')).toHaveLength(1);
});

it('plays the open sound of its class', () => {
  class NpcWindow extends ui.Dialog {
    static override openSoundIdx = 5;
  }
  new NpcWindow('sample').close();
  // The 5 comes from the subclass's static field, the 4 from closing.
  expect(sounds).toEqual([5, 4]);
});
