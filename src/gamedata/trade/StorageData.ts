import type { StoredItem } from '../../net/packets/game/trade/shops';
import { addPlayerModel } from '../../objects/playerModels';
import { Int64 } from '../../types/Int64';
import { EventEmitter } from '../../util/EventEmitter';

/** The chest that all characters of an account share, as the server last listed it. */
export class StorageData extends EventEmitter<{ changed: [] }> {
  /** By ascending slot, without gaps. */
  items: StoredItem[] = [];
  ruridu = new Int64(0, 0);
  /** How many slots may be filled; 0 when the server doesn't say. */
  capacity = 0;
  loaded = false;

  setAll(items: StoredItem[], ruridu: Int64, capacity = 0): void {
    Object.assign(this, { items, ruridu, capacity, loaded: true });
    this.emit('changed');
  }

  setRuridu(ruridu: Int64): void {
    this.ruridu = ruridu;
    this.emit('changed');
  }

  findBySlot(slotNo: number): StoredItem | null {
    return this.items.find((entry) => entry.slotNo === slotNo) ?? null;
  }
}

declare global {
  var StorageData: typeof import('./StorageData').StorageData;
  interface PlayerModels {
    storage: StorageData;
  }
}
globalThis.StorageData = StorageData;
addPlayerModel('storage', () => new StorageData());
