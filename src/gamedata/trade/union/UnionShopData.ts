import { addPlayerModel } from '#src/objects/playerModels';
import { EventEmitter } from '#src/util/EventEmitter';

export interface UnionEntry {
  /** Its place in the catalogues of all houses together; a purchase names it. */
  index: number;
  itemType: number;
  itemNo: number;
  /** Tickets for one; 0 is a giveaway. */
  price: number;
}

/** The stock of the player's union house, and the tickets to spend there, as the server told them. */
export class UnionShopData extends EventEmitter<{ changed: [] }> {
  /** How a purchase ends. */
  static readonly OK = 0;
  static readonly NO_POINTS = 1;
  static readonly NO_ROOM = 2;
  static readonly NO_ENTRY = 3;
  static readonly NOT_MY_HOUSE = 4;

  unionId = 0;
  points = 0;
  catalog: readonly UnionEntry[] = [];
  loaded = false;

  /** All in one, so that no house's stock is ever shown against another's balance. */
  setCatalog(unionId = 0, points = 0, catalog: readonly UnionEntry[] = []): void {
    this.unionId = unionId;
    this.points = points;
    this.catalog = catalog;
    this.loaded = true;
    this.emit('changed');
  }

  setPoints(points = 0): void {
    this.points = points;
    this.emit('changed');
  }

  hasHouse(): boolean {
    return this.unionId > 0;
  }
}

declare global {
  var UnionShopData: typeof import('./UnionShopData').UnionShopData;
  interface PlayerModels {
    unionShop: UnionShopData;
  }
}
globalThis.UnionShopData = UnionShopData;
addPlayerModel('unionShop', () => new UnionShopData());
