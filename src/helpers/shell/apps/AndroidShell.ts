import type { Inset, TorvNative } from '#src/platform/TorvNative';

const SIDES = ['top', 'right', 'bottom', 'left'] as const;

type Insets = Record<(typeof SIDES)[number], number>;

/**
 * The page's half of the contract with the packaged apps: the screen's cutouts, the back button, and a screen that stays
 * on while the player stands in the world. In a browser only the last does anything.
 */
export class _AndroidShell {
  /** The last safe-area insets, in page pixels. */
  readonly insets: Insets = { top: 0, right: 0, bottom: 0, left: 0 };

  #native: TorvNative | undefined;
  /** On screen 2: the shell of screen 1, which alone drives the app's window. */
  #host: _AndroidShell | undefined;
  #wakeLock: WakeLockSentinel | undefined;
  #wantWake = false;
  #started = false;

  start(): void {
    if (this.#started) return;
    this.#started = true;
    this.#native = globalThis.TorvNative;
    this.#host = DualClient.hostGlobal('AndroidShell');
    if (this.#host) {
      // One window, one keep-awake flag: a logout on screen 2 must not let the screen sleep under screen 1's game.
      this.#native = undefined;
      const { top, right, bottom, left } = this.#host.insets;
      this.setInsets(top, right, bottom, left);
    }
    globalThis.__tbSetSafeInsets = (top, right, bottom, left) => this.setInsets(top, right, bottom, left);
    globalThis.__tbAndroidBack = () => this._handleBack();
    this.#readInsets();
    // The web view drops a wake lock whenever the page is hidden, and does not give it back.
    document.addEventListener('visibilitychange', () => {
      if (this.#wantWake) this._acquireWakeLock();
    });
  }

  /** Whether the page runs in a packaged app, on either screen. */
  isNativeApp(): boolean {
    return this.#native !== undefined || this.#host?.isNativeApp() === true;
  }

  setInsets(top: Inset, right: Inset, bottom: Inset, left: Inset): void {
    const values = [top, right, bottom, left];
    let changed = false;
    for (const [index, side] of SIDES.entries()) {
      const inset = Math.max(0, Number.parseFloat(String(values[index])) || 0);
      changed ||= inset !== this.insets[side];
      this.insets[side] = inset;
      document.documentElement.style.setProperty(`--tb-safe-${side}`, `${inset}px`);
    }
    // Screen 2 lies under the same cutout.
    DualClient.guestGlobal('AndroidShell')?.setInsets(top, right, bottom, left);
    if (!changed || !globalThis.ui?.invalidateSafeInsets) return;
    ui.invalidateSafeInsets();
    // Only windows that place themselves in code listen to it; the stylesheet has already moved the others.
    dispatchEvent(new Event('tbviewportchange'));
  }

  /** Keeps the screen from sleeping, or lets it. */
  keepAwake(on: boolean): void {
    this.#wantWake = Boolean(on);
    try {
      this.#native?.setKeepAwake?.(this.#wantWake);
    } catch (error) {
      console.warn('[android] setKeepAwake failed', error);
    }
    if (this.#wantWake) this._acquireWakeLock();
    else this._releaseWakeLock();
  }

  /** A desktop app may hold its own window full, without the page. */
  setFullscreen(on: boolean): void {
    this.#host?.setFullscreen(on);
    try {
      this.#native?.setFullscreen?.(on);
    } catch {
      // It stays as it is.
    }
  }

  async _acquireWakeLock(): Promise<void> {
    if (this.#wakeLock || !navigator.wakeLock || document.visibilityState !== 'visible') return;
    try {
      const lock = await navigator.wakeLock.request('screen');
      if (!this.#wantWake || this.#wakeLock) {
        await lock.release();
        return;
      }
      this.#wakeLock = lock;
      lock.addEventListener('release', () => {
        if (this.#wakeLock === lock) this.#wakeLock = undefined;
      });
    } catch {
      // Refused, for want of a tap or of battery: a screen that times out is a nuisance, not a failure.
    }
  }

  _releaseWakeLock(): void {
    const lock = this.#wakeLock;
    this.#wakeLock = undefined;
    lock?.release().catch(() => {});
  }

  /** Offers a press of the back button to the windows of the shown screen; tells whether one took it. */
  _handleBack(): boolean {
    if (DualClient.guestShown()) return DualClient.guestGlobal('AndroidShell')?._handleBack() ?? true;
    if (!globalThis.ui?.handleBackPress) return false;
    try {
      return ui.handleBackPress();
    } catch (error) {
      // A broken window must not turn the back button into leaving the game.
      console.warn('[android] back press handler failed', error);
      return true;
    }
  }

  /** The native side's first notice usually comes before the page has run, and is lost. */
  #readInsets(): void {
    try {
      const text = this.#native?.getSafeInsets?.();
      if (text === undefined) return;
      const [top = '', right = '', bottom = '', left = ''] = text.split(',');
      this.setInsets(top, right, bottom, left);
    } catch (error) {
      console.warn('[android] could not read safe-area insets', error);
    }
  }
}

declare global {
  var AndroidShell: _AndroidShell;
}
globalThis.AndroidShell = new _AndroidShell();
AndroidShell.start();
