/** The caches in memory. */
import './IndexedCache';
import './DataCache';
