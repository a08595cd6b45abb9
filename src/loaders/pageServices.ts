/** What a page may lack: the session gate (tests, showrooms) and the apps' device cache (browsers). */
interface PageServices {
  /** Runs the callback as soon as the data session is open. */
  __tbWhenSession(run: () => void): void;
  /** The address with the session token, where the data lies on another host. */
  __tbDataUrl(address: string): string;
  /** Cross-origin builds only. */
  __tbSessionToken(): string | null | undefined;
  /** Cross-origin builds only: answers whether a token other than the used one arrived. */
  __tbAwaitFreshToken(usedToken: string | null | undefined, callback: (arrived: boolean) => void): void;
  NativeDataCache: {
    isAvailable(): boolean;
    resolve(path: string, callback: (localUrl: string | null) => void): void;
  };
  AndroidShell: { isNativeApp(): boolean };
  DualClient: { isGuest(): boolean };
}

export const page = globalThis as unknown as Partial<PageServices>;

export function whenSession(run: () => void): void {
  if (page.__tbWhenSession) page.__tbWhenSession(run);
  else run();
}
