import type { Frame, Page } from 'playwright';

/**
 * Another tab lies in front of the page, until the answered function is called: it is hidden and gets no frames. A
 * browser without a window never does that by itself.
 */
export async function lookAway(page: Page | Frame): Promise<() => Promise<void>> {
  const lookAgain = await page.evaluateHandle(hide);
  return () => lookAgain.evaluate((it) => it());
}

/** Runs in the page. */
async function hide(): Promise<() => void> {
  const [request, cancel] = [requestAnimationFrame, cancelAnimationFrame];
  const held = new Map<number, FrameRequestCallback>();
  const show = (isHidden: boolean) => {
    Object.defineProperty(document, 'hidden', { configurable: true, value: isHidden });
    document.dispatchEvent(new Event('visibilitychange'));
  };
  globalThis.requestAnimationFrame = (run) => {
    // Only for its number.
    const id = request(() => {});
    held.set(id, run);
    return id;
  };
  globalThis.cancelAnimationFrame = (id) => {
    held.delete(id);
    cancel(id);
  };
  // The frame that was asked for before still comes.
  await new Promise(request);
  show(true);
  return () => {
    globalThis.requestAnimationFrame = request;
    request((now) => {
      for (const run of held.values()) run(now);
    });
    show(false);
  };
}
