/** Both screens of a tab share its session storage, and each has an attempt of its own. */
const RELOAD_KEY = DualClient.isGuest() ? 'tbGlReloads2' : 'tbGlReloads';
/** A device that can't keep a context must not reload for ever. */
const MAX_RELOADS = 1;

const LOST = "The browser reclaimed this page's graphics memory, so the game had to stop.";
const WILL_RESTART = 'It will restart by itself as soon as the browser gives the memory back.';
const RELOAD_YOURSELF =
  'Reload the page to start again. Closing other tabs and apps first makes it much less likely to happen twice.';

const canvas = renderer.domElement;

canvas.addEventListener('webglcontextlost', (event) => {
  // Else the browser never gives a context back.
  event.preventDefault();
  console.warn('[render] WebGL context lost');
  const outlook = glReloadCount() < MAX_RELOADS ? WILL_RESTART : RELOAD_YOURSELF;
  globalThis.__showFatalError?.(`${LOST}\n\n${outlook}`);
});

// Everything that was uploaded is gone for good, so the page starts anew.
canvas.addEventListener('webglcontextrestored', () => {
  console.warn('[render] WebGL context restored');
  const count = glReloadCount();
  if (count >= MAX_RELOADS) return;
  try {
    sessionStorage.setItem(RELOAD_KEY, String(count + 1));
  } catch {
    // Attempts that can't be counted can't be bounded.
    return;
  }
  location.reload();
});

/** Automatic reloads of this browsing session. */
function glReloadCount(): number {
  try {
    return Number.parseInt(sessionStorage.getItem(RELOAD_KEY) ?? '0', 10) || 0;
  } catch {
    return 0;
  }
}
