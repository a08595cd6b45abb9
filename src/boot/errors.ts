/**
 * The page's first script: shows failures on screen, because a phone has no console to look at.
 *
 * Until the player stands in the world a failure ends the start-up and fills the screen (the wall, first one only);
 * from then on it goes to a small card that can be dismissed. The reporter itself never throws.
 */

/** Lines that the card holds until it is dismissed. */
const TOAST_LIMIT = 5;

/** Browsers report these as errors, though nothing has failed: a resize that waits for the next frame. */
const HARMLESS = /^ResizeObserver loop /;
/** All that a browser tells of a failure in a foreign script, such as an extension's. */
const FOREIGN = 'Script error.';

let wallShown = false;
let cardLines = 0;
let closeWired = false;
const seen = new Set<string>();

function appendLine(body: HTMLElement, message: string): void {
  const line = document.createElement('div');
  line.className = 'error-line';
  line.textContent = message;
  body.append(line);
}

globalThis.__showFatalError = (message) => {
  try {
    const wall = document.getElementById('fatalOverlay');
    const body = document.getElementById('fatalOverlayBody');
    if (!wall || !body) return;
    wall.hidden = false;
    appendLine(body, message);
    wallShown = true;
  } catch {}
};

globalThis.__showClientError = (message) => {
  try {
    const card = document.getElementById('errorToast');
    const body = document.getElementById('errorToastBody');
    if (!card || !body || seen.has(message)) return;
    seen.add(message);
    if (cardLines >= TOAST_LIMIT) return;
    cardLines++;
    appendLine(body, message);
    card.hidden = false;
    if (closeWired) return;
    closeWired = true;
    document.getElementById('errorToastClose')?.addEventListener('click', () => {
      card.hidden = true;
      body.textContent = '';
      cardLines = 0;
      seen.clear();
    });
  } catch {}
};

function report(message: string): void {
  if (globalThis.__tbClientReady) globalThis.__showClientError(message);
  else if (!wallShown) globalThis.__showFatalError(message);
}

addEventListener('error', ({ error, message, filename, lineno, colno }) => {
  if (error?.__tbHandled || (!error && (message === FOREIGN || HARMLESS.test(message)))) return;
  const place = filename ? `\n  at ${filename}:${lineno}:${colno}` : '';
  const stack = error?.stack ? `\n${error.stack}` : '';
  report((message || 'Unknown error') + place + stack);
});

addEventListener('unhandledrejection', ({ reason }) => {
  report(`Unhandled promise rejection: ${String(reason?.stack || reason)}`);
});

declare global {
  /** True while the player stands in the world; the HUD sets and clears it. */
  var __tbClientReady: boolean | undefined;
  /** Fills the screen with the message, for good. */
  var __showFatalError: (message: string) => void;
  /** Puts the message on the card. */
  var __showClientError: (message: string) => void;
}

export {};
