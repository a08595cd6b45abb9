import { addPlayerModel } from '../../objects/playerModels';
import { EventEmitter } from '../../util/EventEmitter';

/** What the server tells staff of items. Its level is the client's only sign that an account is staff. Emits `changed`. */
export class ItemTrackerData extends EventEmitter {
  /** Told with the character, and only to staff. */
  gmLevel = 0;

  setGmLevel(gmLevel: number): void {
    this.gmLevel = gmLevel;
    this.emit('changed');
  }

  isGm(): boolean {
    return this.gmLevel > 0;
  }
}

declare global {
  var ItemTrackerData: typeof import('./ItemTrackerData').ItemTrackerData;
  interface PlayerModels {
    itemTracker: ItemTrackerData;
  }
}
globalThis.ItemTrackerData = ItemTrackerData;
addPlayerModel('itemTracker', () => new ItemTrackerData());
