/*
 * Carries one file from request to a final onDone or onFailed. A request goes to the device cache
 * first where that is possible, and any failure there leads on to the network. Network failures
 * split in two: silence or a broken connection is retried once and then left to the shared Outage,
 * while an HTTP status is judged by its number. Waiting retries come back through #requestNetwork,
 * which builds the address anew, so a token that has changed meanwhile is picked up.
 */
import type { Outage } from './Outage';
import { MAX_SESSION_RETRIES } from './whenSession';

const MAX_CONNECTION_RETRIES = 1;
const MAX_THROTTLE_RETRIES = 5;
const THROTTLE_WAIT_MS = 250;
const LONGEST_RETRY_AFTER_S = 30;

interface Transfer {
  path: string;
  stallTimeoutMs: number;
  outage: Outage;
  /** The device's copy has been found damaged. */
  isDistrusted: boolean;
  /** Builds the address anew, so that it carries the token of now. */
  networkUrl(): string;
  /** The device cache takes over from the network. */
  onLocal(): void;
  onDone(body: ArrayBuffer): void;
  onFailed(status: number): void;
}

interface Address {
  url: string;
  /** It leads to the device cache. */
  local: boolean;
  /** The session token that it carries. */
  token?: string;
}

/** Paths whose HTTP failure has been logged. */
const httpFailures = new Set<string>();

/** Fetches one file: from the device cache if it can, else from the network, with every retry worth making. */
export class FileTransfer {
  readonly #transfer: Transfer;
  /**
   * None of the three counters is reset: each limits its own kind of retry over the whole
   * transfer, however the kinds alternate.
   */
  #attempt = 0;
  #throttleRetries = 0;
  #sessionRetries = 0;

  constructor(transfer: Transfer) {
    this.#transfer = transfer;
  }

  send(): void {
    if (this.#transfer.isDistrusted || !globalThis.NativeDataCache?.isAvailable()) {
      this.#requestNetwork();
      return;
    }
    NativeDataCache.resolve(this.#transfer.path, (localUrl) => {
      if (!localUrl) {
        this.#requestNetwork();
        return;
      }
      this.#transfer.onLocal();
      this.#request({ url: localUrl, local: true });
    });
  }

  #requestNetwork(): void {
    // The token is kept beside the address because a 403 must name the one that this request
    // carried, not the one valid by then.
    this.#request({ url: this.#transfer.networkUrl(), local: false, token: globalThis.__tbSessionToken?.() });
  }

  #request(address: Address): void {
    const { stallTimeoutMs } = this.#transfer;
    const request = new XMLHttpRequest();
    let abandoned = false;
    let stallTimer: ReturnType<typeof setTimeout>;
    const armStallTimer = () => {
      clearTimeout(stallTimer);
      stallTimer = setTimeout(() => {
        // Set before the abort, so that the handlers ignore whatever this request still reports;
        // otherwise one file could go on along two paths.
        abandoned = true;
        request.abort();
        this.#connectionFailed(`No data for ${Math.floor(stallTimeoutMs / 1000)}s`, address);
      }, stallTimeoutMs);
    };

    request.open('GET', address.url, true);
    request.responseType = 'arraybuffer';
    request.onprogress = () => {
      if (!abandoned) armStallTimer();
    };
    request.onerror = () => {
      if (abandoned) return;
      clearTimeout(stallTimer);
      this.#connectionFailed('Network error', address);
    };
    request.onload = () => {
      if (abandoned) return;
      clearTimeout(stallTimer);
      this.#answered(request, address);
    };
    // Armed before sending, so a host that never answers at all counts as stalled too. Each
    // progress event starts the time again, so a slow but steady download is not cut off.
    armStallTimer();
    request.send();
  }

  #connectionFailed(reason: string, address: Address): void {
    // A failure on the device uses up no retry; the network still gets its full number.
    if (address.local) {
      this.#requestNetwork();
    } else if (this.#attempt < MAX_CONNECTION_RETRIES) {
      this.#attempt++;
      this.#request(address);
    } else if (!this.#transfer.outage.sitOut(() => this.#requestNetwork())) {
      console.warn(`TORVLoader: ${reason} loading ${this.#transfer.path}`);
      this.#transfer.onFailed(0);
    }
  }

  #answered(request: XMLHttpRequest, { local, token }: Address): void {
    const { status } = request;
    // Any status proves that the host can be reached, even an error. An answer from the device
    // proves nothing about it.
    if (!local) this.#transfer.outage.end();
    if (status >= 200 && status < 300) {
      this.#transfer.onDone(request.response ?? new ArrayBuffer(0));
    } else if (local) {
      this.#requestNetwork();
    } else if ((status === 429 || status === 503) && this.#throttleRetries < MAX_THROTTLE_RETRIES) {
      // The count is passed before it grows, so the first wait is worked out with 0.
      const wait = throttleWait(request.getResponseHeader('Retry-After'), this.#throttleRetries++);
      setTimeout(() => this.#requestNetwork(), wait);
    } else if (status === 403 && globalThis.__tbAwaitFreshToken && this.#sessionRetries < MAX_SESSION_RETRIES) {
      this.#sessionRetries++;
      globalThis.__tbAwaitFreshToken(token, (arrived) => {
        if (arrived) {
          this.#requestNetwork();
          return;
        }
        console.warn(`TORVLoader: no /data session token arrived; giving up on ${this.#transfer.path}`);
        this.#transfer.onFailed(403);
      });
    } else {
      this.#reportStatus(status);
      this.#transfer.onFailed(status);
    }
  }

  #reportStatus(status: number): void {
    const { path } = this.#transfer;
    // Only the log is held back for a repeated path; the caller is told of each failure.
    if (httpFailures.has(path)) return;
    httpFailures.add(path);
    console.warn(`TORVLoader: HTTP ${status} loading ${path} (reported once per path)`);
  }
}

/** The host's own wish if it is a short one, else a growing pause that differs from load to load. */
function throttleWait(retryAfter: string | null, retriesMade: number): number {
  // A missing header gives 0 and a date gives NaN; both fail the next test and lead to the growing
  // pause.
  const seconds = Number(retryAfter);
  if (seconds > 0 && seconds < LONGEST_RETRY_AFTER_S) return seconds * 1000;
  // The first pause is 250 ms times 0.75 to 1.25, about 188 to 312 ms; the fifth starts from 4000
  // ms and lasts 3 to 5 s.
  return THROTTLE_WAIT_MS * 2 ** retriesMade * (0.75 + Math.random() * 0.5);
}
