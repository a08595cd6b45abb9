import { EndlessScriptError } from '../lua/Lua4VM';

/** At one go. No honest script comes near it. */
const MOST_DEEDS = 32;

let deeds = 0;

/**
 * Comes before whatever a script sends to the server or writes into the chat. A loop is stopped by its budget of steps
 * too, but only after thousands of requests, and no server keeps a client that sends those.
 */
export function countDeed(): void {
  if (deeds === 0) queueMicrotask(() => (deeds = 0));
  if (++deeds > MOST_DEEDS) throw new EndlessScriptError('The script asks for too much at once');
}
