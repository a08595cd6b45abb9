/** Data that is edited on the host: fragments of its paths. The host and every cache go by this list. */
const MUTABLE_PATHS = [
  '/STB/',
  '/QUESTDATA/',
  '/EVENT/',
  // Zones that are still being built.
  '/DRAGONARENA/',
  '/CLANHALL/',
  // Chunks that hold clan flags.
  '/JPT01/33_32.IFO',
  '/JPT01/34_31.IFO',
  '/JPT01/34_32.IFO',
  '/JPT01/35_31.IFO',
  '/JPT01/35_32.IFO',
] as const;

/** Model lists and the character list, which lie among heavy files that never change. */
const MUTABLE_EXTS = ['.QSC', '.CHR'] as const;

/** Whether a path or address names data that may change. */
export function isMutable(path: string): boolean {
  const key = `/${path}`.replace(/\\/g, '/').split('?', 1)[0].toUpperCase();
  return MUTABLE_PATHS.some((part) => key.includes(part)) || MUTABLE_EXTS.some((ending) => key.endsWith(ending));
}
