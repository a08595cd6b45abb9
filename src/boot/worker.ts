/** Registers the offline cache of the game's data, or removes it where it must not run. */
import { config } from '../config';
import { screenSlot } from '../helpers/shell/screens/screenSlot';
import { phonePlugin } from '../platform/phonePlugin';

/** A browser may hold on to a worker for minutes. Then the files go all the same, and the worker with the next visit. */
const PATIENCE_MS = 3000;
/** Between two looks at whether the page's first files have come. */
const PAUSE_MS = 500;

/** The worker goes first, or it would go on keeping files. A page that it answers until then begins anew without it. */
async function remove(): Promise<void> {
  const workers = await navigator.serviceWorker.getRegistrations();
  const late = new Promise<boolean[]>((done) => setTimeout(done, PATIENCE_MS, []));
  const gone = await Promise.race([Promise.all(workers.map((worker) => worker.unregister())), late]);
  const names = await caches.keys();
  await Promise.all(names.map((name) => caches.delete(name)));
  if (navigator.serviceWorker.controller && gone.includes(true)) location.reload();
}

/**
 * By itself the browser looks for a newer worker only once the page rests, which a game seldom does. One that came while
 * the old one is busy with the first files would wait for half a minute.
 */
async function register(): Promise<void> {
  const query = config.serverBase ? `?base=${encodeURIComponent(config.serverBase)}` : '';
  const warn = (step: string) => (error: unknown) => console.warn(`[SW] ${step} failed`, error);
  const worker = await navigator.serviceWorker.register(`/sw.js${query}`).catch(warn('registration'));
  while (!globalThis.StateManager?._activeState || TORVLoader.inflight > 0) {
    await new Promise((done) => setTimeout(done, PAUSE_MS));
  }
  await worker?.update().catch(warn('update'));
}

/** Until a new worker takes over, the old one answers with the old data: who hasn't logged in yet begins anew. */
function startOverWithNewData(): void {
  if (!navigator.serviceWorker.controller) return;
  navigator.serviceWorker.addEventListener('controllerchange', () => {
    if (!globalThis.netWorld && !globalThis.DualClient?.hasGuest()) location.reload();
  });
}

// Screen 1 owns the worker for both screens.
if ('serviceWorker' in navigator && screenSlot() === 1) {
  if (phonePlugin('TorvDataCache')) {
    // A worker that an earlier build left behind would hold on to its cache for good.
    remove().catch(() => {});
    console.log('[SW] superseded by the on-device data cache');
  } else if (config.nocache || config.clearcache) {
    remove().catch(() => {});
    console.log('[SW] cache disabled via #nocache/#clearcache');
  } else {
    addEventListener('load', register);
    startOverWithNewData();
  }
}
