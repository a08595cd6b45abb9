import type { Page } from 'playwright';

/** Keeps the page as silent as before a player's first press: mixing takes a tenth of a journey, and nobody hears it. */
export async function silence(page: Page): Promise<void> {
  // Whatever a test runs in a page would count as a press.
  await page.addInitScript(`{
    const refuse = () => Promise.reject(new DOMException('No press yet.', 'NotAllowedError'));
    HTMLMediaElement.prototype.play = refuse;
    AudioContext.prototype.resume = refuse;
    globalThis.AudioContext = class extends AudioContext {
      constructor(options) {
        super(options);
        this.suspend();
      }
    };
  }`);
}
