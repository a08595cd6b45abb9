import '../textures/LowTextures';
import { config } from '../../config';
import { phonePlugin } from '../../platform/phonePlugin';
import type { CacheStats, TorvDataCache } from '../../platform/TorvDataCache';
import type { TextureProfile } from '../textures/LowTextures';
import { isMutable } from './isMutable';
import { TORV_DATA_PATH } from './TORV_DATA_PATH';

/** More than all the data together. */
const DEFAULT_LIMIT_MB = 3072;
/** The longest that a file waits for the plugin to be ready, and then for its answer. */
const CONFIGURE_TIMEOUT_MS = 10_000;
const RESOLVE_TIMEOUT_MS = 15_000;

/** Plugins answer the main frame only. */
const plugin = () => (DualClient.isGuest() ? undefined : phonePlugin<TorvDataCache>('TorvDataCache', 'resolve'));
const optedOut = () => config.nocache === true || config.nativeDataCache === false;

/**
 * The page's side of the packaged apps' data cache: it turns a data path into an address on the device. Whatever goes
 * wrong, the answer is "none", and the file comes over the network. Screen 2 borrows screen 1's.
 */
export class _NativeDataCache {
  #state: 'idle' | 'clearing' | 'ready' | 'off' = 'idle';
  #waiters: ((isReady: boolean) => void)[] = [];
  #timer: ReturnType<typeof setTimeout> | undefined;
  #lastToken: string | undefined;
  #sentProfile: TextureProfile | undefined;
  #hasWiped = false;
  /** How many files the plugin has answered for. One that has fallen silent is asked no more until it answers. */
  #answers = 0;
  #isSilent = false;

  constructor() {
    LowTextures.watchProfile(() => this.#followProfile());
  }

  /** Whether `resolve` has any chance; true while the plugin is still being set up. */
  isAvailable(): boolean {
    const shared = DualClient.hostGlobal('NativeDataCache');
    if (shared) return shared.isAvailable();
    return this.#state !== 'off' && !this.#isSilent && !optedOut() && plugin() !== undefined;
  }

  /** Points the plugin at the data host; every reconnect brings a new token. */
  configure(token?: string): void {
    const device = plugin();
    this.#lastToken = token;
    // Data on the page's own origin is the offline worker's.
    if (!device || optedOut() || !/^https?:\/\//i.test(TORV_DATA_PATH)) this.#settle('off');
    else if (this.#state === 'idle' && config.clearcache && !this.#hasWiped) this.#wipeFirst();
    else if (this.#state !== 'clearing') void this.#send(device);
  }

  /** Calls back once: with an address on the device, or with null. */
  resolve(path: string, callback: (localUrl: string | null) => void): void {
    const shared = DualClient.hostGlobal('NativeDataCache');
    if (shared) shared.resolve(path, callback);
    // What the plugin holds it holds for good.
    else if (!this.isAvailable() || isMutable(path)) callback(null);
    else this.#whenReady((isReady) => (isReady ? void this.#ask(path).then(callback) : callback(null)));
  }

  clear(callback: (stats: CacheStats | null) => void = () => {}): void {
    const device = plugin();
    if (!device?.clear) {
      callback(null);
      return;
    }
    device.clear().then(
      (stats) => {
        console.info('[cache] on-device data cache cleared');
        callback(stats);
      },
      (error) => {
        console.warn('[cache] could not clear the on-device data cache', error);
        callback(null);
      },
    );
  }

  stats(callback: (stats: CacheStats | null) => void = () => {}): void {
    const asked = plugin()?.stats?.();
    if (asked) asked.then(callback, () => callback(null));
    else callback(null);
  }

  /** Once a page: a reconnect must not empty the cache under the player's feet. */
  #wipeFirst(): void {
    this.#hasWiped = true;
    this.#state = 'clearing';
    this.clear(() => {
      this.#state = 'idle';
      this.configure(this.#lastToken);
    });
  }

  async #send(device: TorvDataCache): Promise<void> {
    const limit = Number.parseInt(String(config.dataCacheLimitMb), 10);
    const textures = LowTextures.profile();
    this.#sentProfile = textures ?? this.#sentProfile;
    try {
      const held = await device.configure({
        base: TORV_DATA_PATH,
        token: this.#lastToken ?? '',
        limitMb: limit > 0 ? limit : DEFAULT_LIMIT_MB,
        ...(textures && { textures }),
      });
      if (this.#state !== 'ready')
        console.info('[cache] on-device data cache ready:', held?.dir, held?.files ?? 0, 'files');
      this.#settle('ready');
      this.#followProfile();
    } catch (error) {
      console.warn('[cache] could not configure the on-device data cache', error);
      this.#settle('off');
    }
  }

  /** So that the download of all data fetches the textures that the game really loads. */
  #followProfile(): void {
    const profile = LowTextures.profile();
    if (this.#state === 'ready' && profile && profile !== this.#sentProfile) this.configure(this.#lastToken);
  }

  /** A call that hangs would keep one of the loader's slots for good. */
  #ask(path: string): Promise<string | null> {
    return new Promise((answer) => {
      const answersBefore = this.#answers;
      const timer = setTimeout(() => {
        this.#isSilent = this.#answers === answersBefore;
        answer(null);
      }, RESOLVE_TIMEOUT_MS);
      // A refusal is routine, and the request over the network tells of it where it matters.
      void (async () => plugin()?.resolve({ path }))()
        .catch(() => undefined)
        .then((found) => {
          clearTimeout(timer);
          this.#answers++;
          this.#isSilent = false;
          answer(found?.url || null);
        });
    });
  }

  #whenReady(waiter: (isReady: boolean) => void): void {
    if (this.#state === 'ready') {
      waiter(true);
      return;
    }
    this.#waiters.push(waiter);
    this.#timer ??= setTimeout(() => {
      console.warn('[cache] native data cache never became ready; using the network');
      this.#settle('off');
    }, CONFIGURE_TIMEOUT_MS);
  }

  #settle(state: 'ready' | 'off'): void {
    if (this.#state === state || this.#state === 'off') return;
    this.#state = state;
    clearTimeout(this.#timer);
    this.#timer = undefined;
    for (const waiter of this.#waiters.splice(0)) {
      try {
        waiter(state === 'ready');
      } catch {}
    }
  }
}

declare global {
  var NativeDataCache: _NativeDataCache;
}
globalThis.NativeDataCache = new _NativeDataCache();
