/** A console channel that can be switched off. Whoever spends work on building a line asks `enabled` first. */
export class DebugLogger {
  /**
   * Kept for whoever holds the logger; the methods below don't print it.
   */
  name: string;
  /**
   * Asked anew at each call, so a switch takes effect from the next line on.
   */
  enabled: boolean;

  constructor(name: string, enabled: boolean) {
    this.name = name;
    this.enabled = enabled;
  }

  enable(): void {
    this.enabled = true;
  }

  disable(): void {
    this.enabled = false;
  }

  group(...args: unknown[]): void {
    if (this.enabled) console.group(...args);
  }

  groupCollapsed(...args: unknown[]): void {
    if (this.enabled) console.groupCollapsed(...args);
  }

  groupEnd(): void {
    // Asks the flag separately from the call that opened the group, so the flag must not change
    // between the two.
    if (this.enabled) console.groupEnd();
  }

  debug(...args: unknown[]): void {
    if (this.enabled) console.debug(...args);
  }

  warn(...args: unknown[]): void {
    if (this.enabled) console.warn(...args);
  }

  error(...args: unknown[]): void {
    if (this.enabled) console.error(...args);
  }
}

declare global {
  var DebugLogger: typeof import('./DebugLogger').DebugLogger;
}
globalThis.DebugLogger = DebugLogger;
