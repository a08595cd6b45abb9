/**
 * Holds the first data requests until the host has handed over the token of this page's data session.
 *
 * The token travels in a cookie; the packaged apps, whose data lies on another host, put it into each address. The relay
 * delivers a newer one on every reconnect, and the older one lapses. Without any token the gate opens after a while all
 * the same: the host is the authority and refuses what it must. Who was refused asks again once a token is there.
 */
import { config } from '../../config';

/** How long the gate stays shut without a token. */
const FAIL_OPEN_MS = 4000;
/** The longest wait for a fresh token. */
const TOKEN_WAIT_MS = 30_000;

const COOKIES_NEEDED =
  'This browser blocks cookies, and the game needs them to load its data.\n\n' +
  'Allow cookies for this page, then reload it.';

interface FreshTokenWaiter {
  readonly answer: (arrived: boolean) => void;
  readonly timer: ReturnType<typeof setTimeout>;
}

let open = false;
let token: string | undefined;
let isRefusalTold = false;
let waiters: (() => void)[] = [];
let freshTokenWaiters: FreshTokenWaiter[] = [];

globalThis.__tbWhenSession = (run) => {
  if (open) run();
  else waiters.push(run);
};

globalThis.__tbDataUrl = (url) => {
  if (!config.serverBase || !token) return url;
  return `${url}${url.includes('?') ? '&' : '?'}s=${token}`;
};

globalThis.__tbSessionToken = () => (config.serverBase ? token : readCookie());

globalThis.__tbAwaitFreshToken = (usedToken, answer) => {
  if (token && token !== usedToken) {
    // The used one was another tab's, and lapsed with it.
    if (!config.serverBase && !restoreCookie(token)) return;
    setTimeout(answer, 0, true);
    return;
  }
  const timer = setTimeout(() => {
    freshTokenWaiters = freshTokenWaiters.filter((waiter) => waiter.timer !== timer);
    answer(false);
  }, TOKEN_WAIT_MS);
  freshTokenWaiters.push({ answer, timer });
};

// The two screens of one tab share their cookies.
const cookieName = DualClient.isGuest() ? 'tbsess2' : 'tbsess';

globalThis.__tbSessionArrived = (arrived) => {
  if (arrived) {
    token = arrived;
    writeCookie(token);
    const released = freshTokenWaiters;
    freshTokenWaiters = [];
    for (const { answer, timer } of released) {
      clearTimeout(timer);
      runGuarded(() => answer(true));
    }
  }
  // Before the waiters, so that the first files already find the cache pointed at the host.
  NativeDataCache.configure(token);
  if (open) {
    // The host may have been away for longer than all pauses.
    if (arrived) NeededLoads.retry();
    return;
  }
  open = true;
  const queued = waiters;
  waiters = [];
  queued.forEach(runGuarded);
};

function writeCookie(value: string): void {
  // biome-ignore lint/suspicious/noDocumentCookie: the cookie must be there before the next request goes out
  document.cookie = `${cookieName}=${value}; path=/; SameSite=Strict`;
}

/** All tabs share the cookie: it holds the token of the one that got its own last. */
function readCookie(): string | undefined {
  const start = `${cookieName}=`;
  return document.cookie
    .split('; ')
    .find((cookie) => cookie.startsWith(start))
    ?.slice(start.length);
}

/** Without cookies nothing can be loaded: then the player reads so, once. */
function restoreCookie(value: string): boolean {
  writeCookie(value);
  if (readCookie()) return true;
  if (!isRefusalTold) globalThis.__showFatalError?.(COOKIES_NEEDED);
  isRefusalTold = true;
  return false;
}

/** One waiter that throws must not hold back the others. */
function runGuarded(run: () => void): void {
  try {
    run();
  } catch (error) {
    reportError(error);
  }
}

setTimeout(globalThis.__tbSessionArrived, FAIL_OPEN_MS);

declare global {
  /** Runs the callback once the data session is open, at once if it is. */
  var __tbWhenSession: (run: () => void) => void;
  /** The address to ask for now: with the token, where the data lies on another host. */
  var __tbDataUrl: (url: string) => string;
  /** The token that a request carries if it goes out now. */
  var __tbSessionToken: () => string | undefined;
  /** Answers whether a token other than the used one arrives in time. */
  var __tbAwaitFreshToken: (usedToken: string | null | undefined, answer: (arrived: boolean) => void) => void;
  /** Takes the token that the relay delivers. */
  var __tbSessionArrived: (token?: string | null) => void;
}
