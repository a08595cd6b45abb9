/** Folds the parameters after "#" in the page's address into `config`: `#nocache,textureQuality=low`. */
import { config } from '../config';

/** What gets through on a production deployment: the rescue of a device that never reaches the options window. */
const PROD_ALLOWED_PARAMS = ['nocache', 'clearcache', 'lowspec', 'textureQuality', 'webgl'];

globalThis.global = globalThis;

const text = location.hash.slice(1);
for (const item of text ? text.split(',') : []) {
  const equals = item.indexOf('=');
  const name = equals < 0 ? item : item.slice(0, equals);
  if (config.production && !PROD_ALLOWED_PARAMS.includes(name)) continue;
  config[name] = equals < 0 ? true : item.slice(equals + 1);
}
if (!config.production) config.debug = true;
