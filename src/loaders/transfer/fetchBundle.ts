import { TORV_DATA_PATH } from './TORV_DATA_PATH';

interface Bundle {
  ok: boolean;
  status: number;
  body: ArrayBuffer;
}

/**
 * Fetches what the host gathers in one file for the page, beside the loader's requests. `missing` names what didn't come
 * in time, for the error.
 */
export async function fetchBundle(path: string, timeoutMs: number, missing: string): Promise<Bundle> {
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
