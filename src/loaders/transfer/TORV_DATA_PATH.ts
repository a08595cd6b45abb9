import { config } from '../../config';

/** Base of every data address: the data's own host, else the host that the app was built for, else the page's. */
export const TORV_DATA_PATH = config.dataPath || `${config.serverBase ?? ''}/data/`;

declare global {
  var TORV_DATA_PATH: string;
}
globalThis.TORV_DATA_PATH = TORV_DATA_PATH;
