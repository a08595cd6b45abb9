import type { Speaker } from './types';

/**
 * The windows that a script may ask for, by the function that it calls; they open when the talk has ended. A service
 * adds itself from its own file: `talkServices.set('GF_openBank', () => ui.storageDialog())`.
 */
export const talkServices = new Map<string, (npc: Speaker) => void>();
