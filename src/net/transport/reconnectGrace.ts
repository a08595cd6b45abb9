const DEFAULT_MS = 45_000;

/** How long a page waits for its lost channel, from `reconnectGraceMs` in its `config`; 0 doesn't wait. */
export function reconnectGrace(setting: unknown): number {
  const grace = Number(setting ?? Number.NaN);
  return Number.isFinite(grace) && grace >= 0 ? grace : DEFAULT_MS;
}
