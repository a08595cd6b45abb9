/** One spelling for an asset path: slashes instead of backslashes, each pair of slashes made one. */
export function normalizePath(path: string): string {
  return path.replace(/\\/g, '/').replace(/\/\//g, '/');
}

declare global {
  var normalizePath: typeof import('./normalizePath').normalizePath;
}
globalThis.normalizePath = normalizePath;
