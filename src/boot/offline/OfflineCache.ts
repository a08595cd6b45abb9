import { isMutable } from '../../loaders/transfer/isMutable';

const DATA = '/data/';
/** Each holds a whole set of mutable files. */
const BUNDLES = '/data/_bundle/';

/** The game's data files in the browser's cache storage, across visits. It is never why a file doesn't load. */
export class OfflineCache {
  readonly #name: string;
  readonly #origin: string;

  constructor(name: string, origin: string) {
    this.#name = name;
    this.#origin = origin;
  }

  /** Drops every other cache of the site, and the files that may have been edited on the host. */
  async purge(): Promise<void> {
    try {
      const others = (await caches.keys()).filter((name) => name !== this.#name);
      await Promise.all(others.map((name) => caches.delete(name)));
      const cache = await caches.open(this.#name);
      const stale = (await cache.keys()).filter(({ url }) => isMutable(url));
      await Promise.all(stale.map((request) => cache.delete(request)));
    } catch {
      // At worst the old copies stay until the next worker.
    }
  }

  /** Not music: a whole file in answer to a request for a part would break its seeking. */
  answers({ method, url, headers, destination }: Request): boolean {
    const isStreamed = headers.has('range') || destination === 'audio' || destination === 'video';
    return method === 'GET' && url.startsWith(this.#origin + DATA) && !isStreamed;
  }

  async answer(request: Request): Promise<Response> {
    const cache = await caches.open(this.#name).catch(() => undefined);
    const held = async () => cache?.match(request).catch(() => undefined);
    // The loader asks in this way for a file that it found damaged.
    const renews = request.cache === 'reload';
    if (renews) await cache?.delete(request).catch(() => {});
    const isBundle = request.url.startsWith(this.#origin + BUNDLES);
    const known = isBundle || renews ? undefined : await held();
    if (known) return known;
    try {
      // Past the browser's own cache, which may hold the very copy that was purged.
      const response = await fetch(request, { cache: renews ? 'reload' : 'no-cache' });
      if (response.status === 200 && response.type === 'basic') cache?.put(request, response.clone()).catch(() => {});
      return response;
    } catch {
      return (await held()) ?? Response.error();
    }
  }
}
