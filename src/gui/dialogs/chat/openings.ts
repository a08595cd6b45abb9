/*
 * Pairs each chat template's name with a function that opens its window.
 */
import type { Openings } from '../../testing/Openings';

export const openings: Openings = {
  chatbox: () => ui.chatBox(),
  emojipicker: () => ui.emojiPickerDialog(),
  emotes: () => ui.emotesDialog(),
};
