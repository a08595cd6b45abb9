import type { Page } from 'playwright';

declare global {
  /** Every word that was written across the screen, for those that are gone again in a moment. */
  var shouted: string[];
}

/** From now on the page keeps them in `shouted`. */
export function watchWords(page: Page): Promise<void> {
  return page.evaluate(() => {
    globalThis.shouted = [];
    new MutationObserver((changes) => {
      for (const { addedNodes } of changes) shouted.push(...[...addedNodes].map((node) => node.textContent ?? ''));
    }).observe(ui._element, { childList: true, subtree: true });
  });
}
