import { config } from '#src/config';

const ANSWER_TIMEOUT_MS = 8000;

/** Keeps a packaged app whose own client files have become too old for the servers from going past the title. */
export class _AppUpdate {
  /**
   * Calls back once with whether this installation is outdated. A browser never is, and a check that fails lets the
   * player in.
   */
  verify(callback: (outdated: boolean) => void): void {
    if (!AndroidShell.isNativeApp()) callback(false);
    else
      isOutdated()
        .catch(() => false)
        .then(callback);
  }
}

async function isOutdated(): Promise<boolean> {
  const { serverBase = '', buildStamp } = config;
  const signal = AbortSignal.timeout(ANSWER_TIMEOUT_MS);
  const answer = await fetch(`${serverBase}/appversion?t=${Date.now()}`, { signal });
  if (answer.status !== 200) return false;
  const { minBuildStamp } = (await answer.json()) as { minBuildStamp?: string };
  // "YYYY-MM-DD HH:MM": the order of the texts is the order in time.
  return Boolean(minBuildStamp && buildStamp && buildStamp < minBuildStamp);
}

declare global {
  var AppUpdate: _AppUpdate;
}
globalThis.AppUpdate = new _AppUpdate();
