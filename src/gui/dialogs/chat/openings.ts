import { serveTables } from '#src/gamedata/testing/serveTables';
import type { Openings } from '../../testing/Openings';

export const openings: Openings = {
  chatbox: () => ui.chatBox(),
  emojipicker: () => ui.emojiPickerDialog(),
  emotes: () => {
    serveTables({});
    return ui.emotesDialog();
  },
};
