/*
 * Creates four global log channels on loading. Each flag is read once, here; later switching goes
 * through the logger's own methods.
 */
import { config } from '../../config';
import { DebugLogger } from './DebugLogger';

declare global {
  var netConsole: DebugLogger;
  var gomConsole: DebugLogger;
  var luaConsole: DebugLogger;
  var qsdConsole: DebugLogger;
}

globalThis.netConsole = new DebugLogger('net', !config.disableNetLog);
globalThis.gomConsole = new DebugLogger('gom', !config.disableGomLog);
globalThis.luaConsole = new DebugLogger('lua', !config.disableLuaLog);
globalThis.qsdConsole = new DebugLogger('qsd', !config.disableQsdLog);
