/** Two ways to a fresh client. Both ask first, and both end with the page loading anew, whatever fails on the way. */

/** A request that hangs must not keep the player behind a box without buttons. */
const PATIENCE_MS = 15_000;

type Job = () => Promise<unknown>;

/** Fetches the client's own files again; settings, login and game data stay. */
export function updateClient(): void {
  const question =
    'Check for web-client and game-data updates, then refresh?\n' +
    'Your settings, login and downloaded game assets will be kept.';
  ask(question, 'Update', async () => {
    ui.messageBox('Checking for updates…', []);
    MutableData.requestFresh();
    await finish([refetchShell, () => eachWorker((worker) => worker.update())]);
    loadAnew('update');
  });
}

/** Erases all that the client keeps on the device. */
export function clearSiteData(): void {
  const question =
    'Clear all saved settings, cookies and cached game data, then hard-refresh?\n' +
    'You will be logged out and the client will re-download assets as you play.';
  ask(question, 'Clear', async () => {
    const box = ui.messageBox('Clearing data and cache…', []);
    forgetRecords();
    await finish([
      async () => {
        for (const { name } of await indexedDB.databases()) if (name) indexedDB.deleteDatabase(name);
      },
      () => new Promise((done) => NativeDataCache.clear(done)),
      async () => Promise.allSettled((await caches.keys()).map((name) => caches.delete(name))),
      () => eachWorker((worker) => worker.unregister()),
      refetchShell,
    ]);
    if (box._element) box.close();
    // The game ran on meanwhile, and any change of a setting wrote the old record back.
    forgetRecords();
    MutableData.requestFresh();
    loadAnew('_');
  });
}

/** The page's own scripts and style sheets. */
function shellResourceUrls(): string[] {
  const scripts = [...document.querySelectorAll<HTMLScriptElement>('script[src]')].map(({ src }) => src);
  const sheets = [...document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]')].map(({ href }) => href);
  return [...new Set([...scripts, ...sheets])].filter((url) => url.startsWith(`${location.origin}/`));
}

function ask(question: string, answer: string, act: () => void): void {
  const text = DualClient.hasGuest() ? `${question}\nScreen 2 will close too.` : question;
  ui.messageBox(text, [answer, 'Cancel']).on(answer.toLowerCase(), act);
}

/** A job may also fail because the browser lacks what it asks for. */
async function finish(jobs: Job[]): Promise<void> {
  const settled = Promise.allSettled(jobs.map(async (job) => job()));
  await Promise.race([settled, new Promise((giveUp) => setTimeout(giveUp, PATIENCE_MS))]);
}

function refetchShell(): Promise<unknown> {
  // Only a body that was read to its end takes the old one's place in the cache.
  const refetch = async (url: string) => (await fetch(url, { cache: 'reload', credentials: 'same-origin' })).blob();
  return Promise.allSettled(shellResourceUrls().map(refetch));
}

async function eachWorker(act: (worker: ServiceWorkerRegistration) => Promise<unknown>): Promise<unknown> {
  return Promise.allSettled((await navigator.serviceWorker.getRegistrations()).map(act));
}

function forgetRecords(): void {
  for (const forget of [() => localStorage.clear(), () => sessionStorage.clear(), expireCookies]) {
    try {
      forget();
    } catch {
      // Where nothing may be stored, nothing is.
    }
  }
}

function expireCookies(): void {
  const names = document.cookie.split(';').map((cookie) => cookie.split('=')[0].trim());
  for (const name of names.filter(Boolean)) {
    // A cookie's own path can't be read.
    for (const path of ['; path=/', `; path=${location.pathname}`, '']) {
      // biome-ignore lint/suspicious/noDocumentCookie: the newer way is missing on pages without HTTPS.
      document.cookie = `${name}=; expires=Thu, 01 Jan 1970 00:00:00 GMT${path}`;
    }
  }
}

/** Under an address that no cache has seen. */
function loadAnew(mark: string): void {
  location.replace(`${location.pathname}?${mark}=${Date.now()}`);
}
