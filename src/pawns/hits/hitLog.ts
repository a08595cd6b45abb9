/** Whoever a line of the trace is about. */
export interface Traced {
  readonly owner: object | null;
}

/** Traces on the console when blows arrive and when they show, while `HITDEBUG` is true. */
export function hitLog(pawn: Traced | null | undefined, event: string, detail?: string): void {
  if (globalThis.HITDEBUG !== true) return;
  const { name, charIdx }: { name?: string; charIdx?: number } = pawn?.owner ?? {};
  const words = [`${Math.round(performance.now())}ms`, name || (charIdx ?? '?'), event];
  if (detail) words.push(detail);
  console.log(`[hit] ${words.join('  ')}`);
}

declare global {
  var HITDEBUG: boolean | undefined;
  var hitLog: typeof import('./hitLog').hitLog;
}
globalThis.hitLog = hitLog;
