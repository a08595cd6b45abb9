/**
 * Loads the page anew when one of its scripts was refused or cut on its way: nothing else would say so. Without the
 * host's configuration the client would even start, as for developers; so whoever reads that fails.
 */
import { giveUpGuest } from '../helpers/shell/screens/guestFrame';
import { screenSlot } from '../helpers/shell/screens/screenSlot';

/** Both screens of a tab share its session storage, and each has attempts of its own. */
const RELOAD_KEY = screenSlot() === 2 ? 'tbScriptReloads2' : 'tbScriptReloads';
const MAX_RELOADS = 3;
const PAUSE_MS = 2000;
/** How long nothing new may arrive before the player reads of it. */
const PATIENCE_MS = 30_000;

/** How much of each script has come. A host that always cuts it at the same place sends nothing new. */
const received = new Map<string, number>();
let lastNews = 0;

if (!('config' in globalThis)) {
  const get = () => {
    throw Object.assign(new Error('The configuration is missing.'), { __tbHandled: true });
  };
  Object.defineProperty(globalThis, 'config', { get });
}

// By then each of the page's scripts has run, however slow it was.
addEventListener('DOMContentLoaded', () => {
  if (globalThis.DualClient) forgetReloads();
  // A client that failed by itself would do so again, and has filled the screen.
  else if (document.getElementById('fatalOverlay')!.hidden) void startOver();
});

async function startOver(): Promise<void> {
  if (!countReload()) {
    giveUp();
    return;
  }
  void watchArrivals();
  while (!(await areScriptsThere())) await pause();
  location.reload();
}

async function watchArrivals(): Promise<void> {
  lastNews = performance.now();
  while (performance.now() - lastNews < PATIENCE_MS) await pause();
  giveUp();
}

function pause(): Promise<void> {
  return new Promise((done) => setTimeout(done, PAUSE_MS));
}

/** Attempts that can't be counted can't be bounded. */
function countReload(): boolean {
  try {
    const count = Number(sessionStorage.getItem(RELOAD_KEY)) + 1;
    sessionStorage.setItem(RELOAD_KEY, String(count));
    return count <= MAX_RELOADS;
  } catch {
    return false;
  }
}

function forgetReloads(): void {
  try {
    sessionStorage.removeItem(RELOAD_KEY);
  } catch {}
}

/** Asks the host itself. What has come whole is kept by the browser, for the page that follows. */
async function areScriptsThere(): Promise<boolean> {
  // The page may not ask for what a browser's extension has put into it.
  const addresses = [...document.scripts].map(({ src }) => src).filter((src) => src.startsWith(location.origin));
  const ask = async (address: string) => {
    const response = await fetch(address, { cache: 'no-cache' });
    if (response.ok) await readWhole(address, response.body!);
    // After an update of the game, the page anew names other scripts.
    return response.ok || response.status === 404;
  };
  try {
    return (await Promise.all(addresses.map(ask))).every(Boolean);
  } catch {
    return false;
  }
}

async function readWhole(address: string, body: ReadableStream<Uint8Array>): Promise<void> {
  const reader = body.getReader();
  let size = 0;
  for (let piece = await reader.read(); !piece.done; piece = await reader.read()) {
    size += piece.value.length;
    if (size <= (received.get(address) ?? 0)) continue;
    received.set(address, size);
    lastNews = performance.now();
  }
}

function giveUp(): void {
  if (screenSlot() === 2) giveUpGuest(window.parent as Window & typeof globalThis);
  else __showFatalError('The game could not be loaded.\n\nCheck your connection, then reload the page to try again.');
}
