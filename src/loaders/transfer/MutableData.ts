import { screenSlot } from '../../helpers/shell/screens/screenSlot';
import { isMutable } from './isMutable';

const MARKER = 'tbFreshData';
const GUEST_MARKER = 'tbFreshData_2';

/**
 * Gets changed data past the browser's own cache, which a page can't empty: after a wipe, this tab asks for mutable
 * files under addresses that no stored answer matches.
 */
export class _MutableData {
  readonly isMutable = isMutable;

  /** Marks the tab; answers false where the browser allows no storage. */
  requestFresh(): boolean {
    try {
      sessionStorage.setItem(screenSlot() === 2 ? GUEST_MARKER : MARKER, String(Date.now()));
      return true;
    } catch {
      return false;
    }
  }

  /** The tab's mark; the second screen falls back to the first one's. */
  token(): string {
    try {
      const own = screenSlot() === 2 ? sessionStorage.getItem(GUEST_MARKER) : null;
      return own || sessionStorage.getItem(MARKER) || '';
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

declare global {
  var MutableData: _MutableData;
}
globalThis.MutableData = new _MutableData();
