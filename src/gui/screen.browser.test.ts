/*
 * Resizes a real browser page and checks what the screen code makes of it: the scale, the layout
 * classes, the published sizes and the safe edges. The tests share the one global `ui`, so the
 * scale and mode left by one size carry into the next.
 */
import { afterEach, beforeAll, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import './testing/windowSystem';

/**
 * A resize only queues its update for the next animation frame; after two frames that update has
 * run.
 */
const nextFrames = () => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)));

async function showAt(width: number, height: number): Promise<void> {
  await page.viewport(width, height);
  await nextFrames();
}

// `loadTemplates` puts the HUD root into the page; outside it the root's rectangle would measure
// zero.
beforeAll(() => ui.loadTemplates('/none'));
afterEach(() => document.documentElement.removeAttribute('style'));

// For 844 x 390 the height decides: 390 / 720 = 0.54166, cut to 0.5416. The canvas is then about
// 1558 x 720, too wide for `canvas-w1500` but low enough for `canvas-h820`.
it.each([
  [1920, 1080, 1, 'layout-desktop'],
  [1366, 768, 1, 'layout-desktop canvas-w1500 canvas-h820'],
  [1280, 720, 1, 'layout-desktop canvas-w1500 canvas-w1350 canvas-h820'],
  [1279, 720, 0.9992, 'layout-desktop ui-scaled canvas-w1500 canvas-w1350 canvas-h820'],
  [844, 390, 0.5416, 'layout-desktop ui-scaled canvas-h820'],
  [390, 844, 1, 'layout-portrait layout-touch layout-compact'],
])('lays %i x %i out at scale %f', async (width, height, scale, classes) => {
  await showAt(width, height);
  expect(ui.scale()).toBe(scale);
  expect(ui._element.className).toBe(`ui ${classes}`);
  // At scale 1 the root leaves everything to the page's own properties.
  const expected = scale === 1 ? '' : `${Math.round((width / scale) * 100) / 100}px`;
  expect(ui._element.style.getPropertyValue('--tb-view-width')).toBe(expected);
  const root = ui._element.getBoundingClientRect();
  expect(root.width).toBeCloseTo(width, 0);
  expect(root.height).toBeCloseTo(height, 0);
});

it('holds the scale while the player types, and catches up afterwards', async () => {
  await showAt(844, 390);
  const field = ui.textbox();
  ui._element.append(field._element);
  field._element.focus();
  const changed = vi.fn();
  window.addEventListener('tbviewportchange', changed);

  // Unheld, this height would give the minimum scale of 0.4. Width and mode are unchanged and a
  // field has the focus, so the scale stays.
  await showAt(844, 190);
  expect(ui.scale()).toBe(0.5416);
  // The lower height has already sent the event once; only the one after the blur should count.
  changed.mockClear();
  field._element.blur();
  await vi.waitFor(() => expect(ui.scale()).toBeLessThan(0.5416));
  expect(changed).toHaveBeenCalledOnce();
  window.removeEventListener('tbviewportchange', changed);
  field._element.remove();
});

it('keeps an upright phone upright while its keyboard leaves it wider than tall', async () => {
  const coarse = vi.spyOn(ui, 'hasCoarsePointer').mockReturnValue(true);
  await showAt(390, 664);
  // Now wider than tall, but the width is still 390, so the mode stays portrait. At 664 the width
  // has changed, which counts as turning the device.
  await showAt(390, 330);
  expect(ui.layoutMode()).toBe('portrait');
  expect(ui.scale()).toBe(1);
  await showAt(664, 390);
  expect(ui.layoutMode()).toBe('desktop');
  coarse.mockRestore();
});

it('measures the safe edges in both units', async () => {
  document.documentElement.style.setProperty('--tb-safe-left', '44px');
  await showAt(844, 390);
  // Drops the cached insets, so the 44px are measured afresh: 44 / 0.5416 = 81.24 canvas pixels.
  ui.applyLayoutClass();
  expect(ui._screenSafeInsets().left).toBe(44);
  expect(ui.safeInsets().left).toBeCloseTo(81.24, 2);
  expect(Number.parseFloat(ui._element.style.getPropertyValue('--tb-safe-left'))).toBeCloseTo(81.24, 2);
});
