/*
 * Searches the loaded skill table for emotes and lays out one icon slot for each, with dragging
 * turned off. The search runs once, in the constructor, so a window opened before the table is
 * loaded shows the message instead and stays that way until a new one is made.
 */
import './emotes.css';
import { SKILL_ACTION_TYPE } from '#src/gamedata/skills/skillRules';
import { SKILL } from '#src/loaders/columns';
import { cellNumbers } from '#src/loaders/tables/cellNumbers';
import { Dialog } from '../../widgets/Dialog';

ui.loadTemplateFile('emotes');

/** Scrolls have such motions too, on other pages of the skill table. */
const EMOTE_PAGE = 11;

interface Emote {
  skillIdx: number;
  motion: number;
}

/** Every emote there is; they need no learning. One press plays one. */
export class EmotesDialog extends Dialog {
  constructor() {
    super('emotes');
    const container = this.find('.emote-slots');
    const emotes = EmotesDialog.findEmotes();
    if (emotes.length === 0) container.textContent = 'No emotes found in the skill data.';
    for (const emote of emotes) {
      const slot = ui.iconslot();
      slot.dragEnabled(false);
      slot.setEmote(emote);
      slot.onClick(() => MC?.skills.useSkill(emote));
      container.append(slot._element);
    }
    this.center();
  }

  /**
   * The row's index serves as the skill's id. Without a table the loop never starts and the list
   * is empty. Row 0 is passed over, as are rows with an empty first column.
   */
  static findEmotes(): Emote[] {
    const table = GDM.getIfLoaded('skill_data')?.data;
    const emotes: Emote[] = [];
    for (let skillIdx = 1; table && skillIdx < table.rowCount; skillIdx++) {
      const row = table.row(skillIdx);
      if (!row[0]) continue;
      const { [SKILL.TYPE]: type, [SKILL.PAGE]: page, [SKILL.ANI_ACTION_TYPE]: motion } = cellNumbers(row);
      // All three must hold: type and page tell emotes from scrolls, and a motion of 0 leaves
      // nothing to play.
      if (type === SKILL_ACTION_TYPE.EMOTION_ACTION && page === EMOTE_PAGE && motion > 0)
        emotes.push({ skillIdx, motion });
    }
    return emotes;
  }
}

declare global {
  interface UI {
    EmotesDialog: typeof EmotesDialog;
    emotesDialog: () => EmotesDialog;
  }
}
ui.EmotesDialog = EmotesDialog;
ui.emotesDialog = () => new EmotesDialog();
