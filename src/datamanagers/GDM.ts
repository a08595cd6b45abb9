import { DataManager } from './DataManager';
import { type GameData, registerDataKeys } from './registerDataKeys';

declare global {
  /** The data that the whole game shares, for the life of the page. */
  var GDM: DataManager<GameData>;
}
globalThis.GDM = new DataManager();
registerDataKeys(GDM);
