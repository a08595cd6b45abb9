/*
 * Opens a sample message box whose hint echoes the typed count.
 */
import type { Openings } from '../../testing/Openings';

export const openings: Openings = {
  messagebox: () => ui.messageBox('How many?', ['Drop', 'Cancel'], { input: { value: 5 }, onInput: String }),
};
