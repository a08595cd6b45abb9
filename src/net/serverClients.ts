import type { GameClient } from './GameClient';
import type { LoginClient } from './LoginClient';
import type { WorldClient } from './WorldClient';

declare global {
  // The login flow fills these, and whoever ends a connection empties its slot.
  var netLogin: LoginClient | null;
  var netWorld: WorldClient | null;
  var netGame: GameClient | null;
}
globalThis.netLogin = globalThis.netWorld = globalThis.netGame = null;
