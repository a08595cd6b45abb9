import { beforeAll, expect, it, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import type { Openings } from '../testing/Openings';
import { setTemplate } from '../testing/windowSystem';
import '../windows.list';

/** Each subject's `openings.ts` says how its windows open: nothing is added here for a new one. */
const OPENINGS = Object.values(import.meta.glob<Openings>('./**/openings.ts', { import: 'openings', eager: true }));
const WINDOWS: Openings = Object.assign({}, ...OPENINGS);

const MARKUP = Object.entries(
  import.meta.glob<string>('./**/*.html', { query: '?raw', import: 'default', eager: true }),
).map(([path, html]) => ({ name: path.match(/(\w+)\.html/)![1], html }));

/** `VITE_TIMES=100` looks closer. */
const TIMES = Number(import.meta.env.VITE_TIMES ?? 5);

beforeAll(() => {
  for (const { name, html } of MARKUP) setTemplate(name, html);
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

it('knows each template once: as a file, from a module that is loaded, and with its opening', () => {
  const files = MARKUP.map(({ name }) => name).sort();
  expect([...ui._templateFiles].sort(), 'the templates that loaded modules ask for').toEqual(files);
  expect(OPENINGS.flatMap(Object.keys).sort(), 'the entries of all openings.ts').toEqual(files);
});

it('opens every window', async () => {
  const { loadFromTemplate } = ui;
  const built: string[] = [];
  // Not a spy, which would keep every element that it saw.
  ui.loadFromTemplate = (name) => {
    built.push(name);
    return loadFromTemplate(name);
  };
  for (const name in WINDOWS) {
    await openAndClose(name);
    expect(built.splice(0)).toContain(name);
  }
  ui.loadFromTemplate = loadFromTemplate;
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
