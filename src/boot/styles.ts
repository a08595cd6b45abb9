/**
 * Asks again for a style sheet that was refused: the page would stay bare, without a word. That may happen before any
 * script can hear of it, so this looks for a value that the sheet sets.
 */
const PAUSE_MS = 2000;

function askAgain(refused: HTMLLinkElement): void {
  const sheet = refused.cloneNode() as HTMLLinkElement;
  sheet.addEventListener('error', () => setTimeout(askAgain, PAUSE_MS, sheet));
  // Windows may be open by then, placed by their bare size.
  sheet.addEventListener('load', () => dispatchEvent(new Event('resize')));
  refused.replaceWith(sheet);
}

if (!getComputedStyle(document.documentElement).getPropertyValue('--tb-safe-top')) {
  document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]').forEach(askAgain);
}
