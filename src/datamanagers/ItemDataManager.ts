import { isEquipment } from '../constants/items';
import { ABILTYPE } from '../gamedata/character/ABILTYPE';
import { EQUIP_DATA } from '../loaders/columns';
import { DataTable } from '../loaders/tables/DataTable';
import { StringTable } from '../loaders/tables/StringTable';
import { insist } from '../loaders/transfer/insist';
import type { FailingReader } from '../loaders/types';
import { MultiWait } from '../util/MultiWait';
import { once } from '../util/once';
import { ITEM_PREFIX_PATH, ITEM_TABLE_PATHS, textsOf } from './dataPaths';

/** Equipment alone has conditions, two pairs of a stat's code and the least value it must have. */
const CONDITION_COLUMNS = [EQUIP_DATA.CONDITIONS, EQUIP_DATA.CONDITIONS + 2];
const LEVEL_CONDITION = String(ABILTYPE.LEVEL);

/**
 * The tables of all items, by item type. One that can't be had costs only the items of its type: every look-up goes by
 * what is there now, and what is missing is asked for again in the background.
 */
export class ItemDataManager {
  readonly data: Record<number, DataTable | undefined> = {};
  readonly strings: Record<number, StringTable | undefined> = {};
  prefixes: StringTable | null = null;

  static load(_path: string, callback: (items: ItemDataManager) => void): void {
    const items = new ItemDataManager();
    const join = new MultiWait();
    const fetch = <T>(reader: FailingReader<T>, path: string, store: (table: T) => void, loss: string) => {
      const settle = once(join.one());
      const arrived = (table: T) => {
        store(table);
        settle();
      };
      const missed = () => {
        console.warn(`${path} could not be loaded: ${loss}`);
        settle();
      };
      insist({ arrived, missed }, (done, failed) => reader.load(path, done, failed));
    };
    for (const [type, path] of Object.entries(ITEM_TABLE_PATHS)) {
      const loss = `items of type ${type} are missing for now.`;
      fetch(DataTable, path, (table) => (items.data[Number(type)] = table), loss);
      fetch(StringTable, textsOf(path), (table) => (items.strings[Number(type)] = table), loss);
    }
    fetch(StringTable, ITEM_PREFIX_PATH, (table) => (items.prefixes = table), 'names show without tier words.');
    join.wait(() => callback(items));
  }

  _hasType(type: number): boolean {
    return Boolean(this.data[type] && this.strings[type]);
  }

  /** The cells of an item's row; null for an item that the tables lack. */
  getData(type: number, itemNo: number): readonly string[] | null {
    const table = this.data[type];
    return table && itemNo >= 0 && itemNo < table.rowCount ? table.row(itemNo) : null;
  }

  /** With its tier word. */
  getName(type: number, itemNo: number): string {
    const name = this.#entry(type, itemNo)?.text ?? '';
    const prefix = name && this.getPrefix(type, itemNo);
    return prefix ? `${prefix} ${name}` : name;
  }

  /** The tier word alone. */
  getPrefix(type: number, itemNo: number): string {
    return this._hasType(type) ? this._getPrefix(type, itemNo) : '';
  }

  getDescription(type: number, itemNo: number): string {
    return this.#entry(type, itemNo)?.comment ?? '';
  }

  /** The character level that wearing the item takes. */
  getRequiredLevel(type: number, itemNo: number): number {
    if (!isEquipment(type) || !this._hasType(type)) return 0;
    const row = this.getData(type, itemNo);
    const column = CONDITION_COLUMNS.find((at) => row?.[at]?.trim() === LEVEL_CONDITION);
    return column === undefined ? 0 : Number.parseInt(row![column + 1], 10) || 0;
  }

  /** Other tables keep something else in the last column but one. */
  _getPrefix(type: number, itemNo: number): string {
    if (!this.prefixes || !isEquipment(type)) return '';
    const key = this.getData(type, itemNo)?.at(-2)?.trim();
    return key && this.prefixes.keys.has(key) ? this.prefixes.getByKey(key).text : '';
  }

  #entry(type: number, itemNo: number) {
    const key = this._hasType(type) ? this.getData(type, itemNo)?.at(-1) : undefined;
    return key === undefined ? null : this.strings[type]!.getByKey(key);
  }
}

declare global {
  var ItemDataManager: typeof import('./ItemDataManager').ItemDataManager;
}
globalThis.ItemDataManager = ItemDataManager;
