/*
 * Maps the name zombieoutbreak to a function that begins a conversation with a bare NPC at the
 * origin and returns its dialog.
 */
import { OutbreakConversation } from '#src/events/outbreak/OutbreakConversation';
import type { Openings } from '#src/gui/testing/Openings';
import type { ZombieOutbreakDialog } from './ZombieOutbreakDialog';

export const openings: Openings = {
  zombieoutbreak: () => OutbreakConversation.begin({ position: { x: 0, y: 0 } }).dialog as ZombieOutbreakDialog,
};
