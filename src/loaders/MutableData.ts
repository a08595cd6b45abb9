import { page } from './pageServices';

/** Data that is edited on the host: fragments of its paths. The host and every cache must agree on this list. */
export const MUTABLE_PATHS = [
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
export const MUTABLE_EXTS = ['.QSC', '.CHR'] as const;

const MARKER = 'tbFreshData';
const GUEST_MARKER = 'tbFreshData_2';

/** Whether a path or address names data that may change. */
export function isMutable(path: string): boolean {
  const key = `/${path}`.replace(/\\/g, '/').split('?', 1)[0].toUpperCase();
  return MUTABLE_PATHS.some((part) => key.includes(part)) || MUTABLE_EXTS.some((ending) => key.endsWith(ending));
}

/**
 * Gets changed data past the browser's own cache, which a page can't empty: after a wipe, this tab asks for mutable
 * files under addresses that no stored answer matches.
 */
export class _MutableData {
  isMutable(path: string): boolean {
    return isMutable(path);
  }

  /** Marks the tab; answers false where the browser allows no storage. */
  requestFresh(): boolean {
    try {
      sessionStorage.setItem(isGuest() ? GUEST_MARKER : MARKER, String(Date.now()));
      return true;
    } catch {
      return false;
    }
  }

  /** The tab's mark; the second screen falls back to the first one's. */
  token(): string {
    try {
      return (isGuest() && sessionStorage.getItem(GUEST_MARKER)) || sessionStorage.getItem(MARKER) || '';
    } catch {
      return '';
    }
  }

  bust(address: string, path: string): string {
    const token = this.token();
    if (!token || !isMutable(path)) return address;
    return `${address}${address.includes('?') ? '&' : '?'}cb=${token}`;
  }
}

function isGuest(): boolean {
  return page.DualClient?.isGuest() ?? false;
}

declare global {
  var MutableData: _MutableData;
}
globalThis.MutableData = new _MutableData();
