import { phonePlugin } from '#src/platform/phonePlugin';
import { forget, readStored, store } from '#src/platform/storage';
import type { DownloadStatus, TorvDataCache } from '#src/platform/TorvDataCache';
import { DownloadRing, formatSize } from './DownloadRing';

/** Holds "on" while the player wants all the data: the download goes on at each login. */
const WANT_KEY = 'tbDataDownload';
const LOAD_POLL_MS = 1000;

const plugin = () =>
  DualClient.isGuest() ? undefined : phonePlugin<TorvDataCache>('TorvDataCache', 'prefetchStatus', 'addListener');
const wanted = () => readStored(WANT_KEY) === 'on';

/** In the packaged apps: the download of all game data. The plugin does it; this shows its ring and passes taps on. */
export class _DataDownload {
  #ring: DownloadRing | undefined;
  #status: DownloadStatus | undefined;
  /** Stands for one stay in the world, so that an answer for an earlier one is known. */
  #stay: { watch?: ReturnType<typeof setInterval> } | undefined;
  #isListening = false;
  /** Paused by us, because what a load screen waits for comes first. */
  #autoPaused = false;

  start(): void {
    const device = plugin();
    if (!device || !NativeDataCache.isAvailable() || this.#stay) return;
    this.#stay = {};
    const stay = this.#stay;
    if (!this.#isListening) device.addListener('prefetch', (status) => this.#update(status));
    this.#isListening = true;
    device.prefetchStatus().then(
      (status) => {
        if (stay !== this.#stay) return;
        this.#update(status);
        if (status?.state === 'unavailable') return;
        if (wanted() && status?.state !== 'done') this.#call('prefetchStart');
        stay.watch = setInterval(() => this.#watchLoadScreen(), LOAD_POLL_MS);
      },
      () => {},
    );
  }

  stop(): void {
    if (!this.#stay) return;
    clearInterval(this.#stay.watch);
    this.#stay = undefined;
    // The token lapses with the stay.
    if (this.#status?.state === 'running') this.#call('prefetchPause');
    this.#autoPaused = false;
    this.#ring?.hide();
  }

  #call(operation: 'prefetchStart' | 'prefetchPause'): void {
    plugin()
      ?.[operation]()
      .then(
        (status) => this.#update(status),
        () => {},
      );
  }

  #watchLoadScreen(): void {
    const isLoading = document.getElementById('loadScreen')?.hidden === false;
    if (isLoading && this.#status?.state === 'running') {
      this.#autoPaused = true;
      this.#call('prefetchPause');
    } else if (!isLoading && this.#autoPaused) {
      this.#autoPaused = false;
      if (wanted()) this.#call('prefetchStart');
    }
  }

  #update(status: DownloadStatus | undefined): void {
    if (!status) return;
    this.#status = status;
    const { state, doneBytes = 0, totalBytes } = status;
    if (!this.#stay || state === 'unavailable' || state === 'checking' || !totalBytes) {
      this.#ring?.hide();
      return;
    }
    if (state === 'done') forget(WANT_KEY);
    this.#ring ??= new DownloadRing(() => this.#onTap());
    this.#ring.show({ state, doneBytes, totalBytes });
  }

  #onTap(): void {
    const { state, doneBytes = 0, totalBytes = 0 } = this.#status!;
    if (state === 'running') {
      forget(WANT_KEY);
      this.#autoPaused = false;
      this.#call('prefetchPause');
    } else if (state !== 'done') {
      const question = [
        'Download all game data now?',
        `${formatSize(totalBytes - doneBytes)} left. After this, maps, monsters and effects load without waiting.`,
        'On a phone, use Wi-Fi. You can keep playing while it downloads, and tap the ring again to pause.',
      ];
      ui.messageBox(question.join('\n'), ['Download', 'Cancel']).on('download', () => {
        store(WANT_KEY, 'on');
        if (this.#stay) this.#call('prefetchStart');
      });
    }
  }
}

declare global {
  var DataDownload: _DataDownload;
}
globalThis.DataDownload = new _DataDownload();
