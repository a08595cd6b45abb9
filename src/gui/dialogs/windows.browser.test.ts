import { beforeAll, expect, it, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import { setTemplate } from '../testing/windowSystem';
import type { Dialog } from '../widgets/Dialog';

/** How each window opens, by its template. A new window gets its line here. */
const WINDOWS: Record<string, () => Dialog> = {
  characterselect: () => ui.characterSelectDialog([]),
  debug: () => ui.debugDialog(),
  login: () => ui.loginDialog(),
  messagebox: () => ui.messageBox('How many?', ['Drop', 'Cancel'], { input: { value: 5 }, onInput: String }),
  serverselect: () => ui.serverSelectDialog([{ id: 1, name: '1Lakeside' }]),
  status: () => ui.statusDialog('Connecting...'),
};

/** `VITE_TIMES=100` looks closer. */
const TIMES = Number(import.meta.env.VITE_TIMES ?? 5);

beforeAll(async () => {
  await Promise.all(Object.values(import.meta.glob('./**/*Dialog.ts')).map((load) => load()));
  const markup = import.meta.glob<string>('./**/*.html', { query: '?raw', import: 'default', eager: true });
  for (const [path, html] of Object.entries(markup)) setTemplate(path.match(/(\w+)\.html/)![1], html);
  ui.applyLayoutClass();
  document.body.append(ui._element);
});

/** Everything the page holds, seen or not: a listener on a model that lives on keeps its window's elements. */
async function count(): Promise<{ nodes: number; jsEventListeners: number }> {
  const session = cdp() as unknown as { send(method: string): Promise<{ nodes: number; jsEventListeners: number }> };
  await session.send('HeapProfiler.collectGarbage');
  return session.send('Memory.getDOMCounters');
}

async function openAndClose(name: string): Promise<void> {
  const dialog = WINDOWS[name]();
  await new Promise((done) => setTimeout(done, 1));
  dialog.close();
}

it('opens every window', async () => {
  expect(Object.keys(WINDOWS).sort()).toEqual([...ui._templateFiles].sort());
  for (const name in WINDOWS) await openAndClose(name);
  expect(ui._element.childElementCount).toBe(0);
  // The browser holds on to a field that had the focus for up to a second.
  await new Promise((done) => setTimeout(done, 1500));
});

it.each(Object.keys(WINDOWS))(
  '%s leaves nothing behind',
  async (name) => {
    const timers = new Set<unknown>();
    const { setInterval, clearInterval } = globalThis;
    vi.stubGlobal('setInterval', (...args: Parameters<typeof setInterval>) => {
      const timer = setInterval(...args);
      timers.add(timer);
      return timer;
    });
    vi.stubGlobal('clearInterval', (timer: number) => {
      timers.delete(timer);
      clearInterval(timer);
    });
    const before = await count();
    for (let i = 0; i < TIMES; i++) await openAndClose(name);
    vi.unstubAllGlobals();
    expect(timers.size).toBe(0);

    // One element or one listener a time would be TIMES more.
    const check = async () => {
      const after = await count();
      expect(after.nodes - before.nodes).toBeLessThan(TIMES);
      expect(after.jsEventListeners - before.jsEventListeners).toBeLessThan(TIMES);
    };
    await vi.waitFor(check, { timeout: 12_000, interval: 100 });
  },
  15_000,
);
