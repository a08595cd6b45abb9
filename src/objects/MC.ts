import type { MyCharacter } from './MyCharacter';

declare global {
  /** The local player, from the choice of a character to the end of the session. */
  var MC: MyCharacter | null;
}
globalThis.MC = null;
