import { TORV_DATA_PATH } from './TORV_DATA_PATH';
import { MAX_SESSION_RETRIES } from './whenSession';

interface Bundle {
  ok: boolean;
  status: number;
  body: ArrayBuffer;
}

/**
 * Fetches what the host gathers in one file for the page, beside the loader's requests. `missing` names what didn't come
 * in time, for the error. A refusal is tried again once a newer session token is there.
 */
export async function fetchBundle(path: string, timeoutMs: number, missing: string): Promise<Bundle> {
  for (let retries = 0; ; retries++) {
    const token = globalThis.__tbSessionToken?.();
    const bundle = await request(path, timeoutMs, missing);
    if (bundle.status !== 403 || retries === MAX_SESSION_RETRIES || !(await freshToken(token))) return bundle;
  }
}

/** A page without the session gate gets none. */
function freshToken(used: string | undefined): Promise<boolean> {
  return new Promise((done) =>
    typeof __tbAwaitFreshToken === 'function' ? __tbAwaitFreshToken(used, done) : done(false),
  );
}

async function request(path: string, timeoutMs: number, missing: string): Promise<Bundle> {
  const address = TORV_DATA_PATH + path;
  const patience = new AbortController();
  const timer = setTimeout(() => patience.abort(), timeoutMs);
  try {
    const response = await fetch(globalThis.__tbDataUrl?.(address) ?? address, { signal: patience.signal });
    return { ok: response.ok, status: response.status, body: await response.arrayBuffer() };
  } catch {
    throw new Error(patience.signal.aborted ? `no ${missing} after ${timeoutMs / 1000}s` : 'network error');
  } finally {
    clearTimeout(timer);
  }
}
