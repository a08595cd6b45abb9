/** The offline worker, `/sw.js`. Nothing in the page talks to it: it answers the page's ordinary requests for data. */
import { OfflineCache } from './OfflineCache';

/** Raise it after an edit of mutable data: only a changed script is installed anew, and only then are old copies purged. */
const DATA_REVISION = 158;
/** A new name wipes all that a player holds. */
const CACHE_NAME = 'torv-data-v1';

interface WorkerEvent extends Event {
  readonly request: Request;
  waitUntil(work: Promise<unknown>): void;
  respondWith(answer: Promise<Response>): void;
}

declare const self: {
  /** Written before this script by a host whose whole world is made anew at times. */
  readonly worldMark?: string;
  dataRevision: number;
  readonly clients: { claim(): Promise<void> };
  skipWaiting(): Promise<void>;
  addEventListener(name: 'install' | 'activate' | 'fetch', listener: (event: WorkerEvent) => void): void;
};

// Read by nobody; the bundler would drop a number that isn't put anywhere.
self.dataRevision = DATA_REVISION;
const cache = new OfflineCache(self.worldMark ? `${CACHE_NAME}-${self.worldMark}` : CACHE_NAME, location.origin);

self.addEventListener('install', () => void self.skipWaiting());
self.addEventListener('activate', (event) => event.waitUntil(cache.purge().then(() => self.clients.claim())));
self.addEventListener('fetch', (event) => {
  if (cache.answers(event.request)) event.respondWith(cache.answer(event.request));
});
