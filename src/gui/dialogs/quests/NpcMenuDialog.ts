import './npcmenu.css';
import { SND } from '#src/audio/SND';
import { closeWithZone } from '#src/helpers/dispatch/questions';
import type { Placed } from '../../npcRange';
import { TransientDialog } from '../../widgets/TransientDialog';

ui.loadTemplateFile('npcmenu');

export interface MenuAction {
  label: string;
  action(): void;
}

/** What one can do with an NPC or another player. One of an NPC closes when the player walks away. */
export class NpcMenuDialog extends TransientDialog {
  static override openSoundIdx = SND.NPC_WINDOW;

  constructor(title: string, actions: readonly MenuAction[], npc?: Placed | null) {
    super('npcmenu');
    this.setTitle(title || 'NPC');
    const list = ui.list(this, '.actions')!;
    for (const [i, { label }] of actions.entries()) list.addText(`${i + 1}. ${label}`);
    list.addText('0. Close');
    list.on('itemclicked', (row) => {
      // First, so that a window which the action opens has the screen to itself.
      this.close();
      actions[row]?.action();
    });
    this.stayNear(npc);
    this.center();
  }
}

declare global {
  interface UI {
    NpcMenuDialog: typeof NpcMenuDialog;
    npcMenuDialog: (title: string, actions: readonly MenuAction[], npc?: Placed | null) => NpcMenuDialog;
  }
}
ui.NpcMenuDialog = NpcMenuDialog;
// A second would lie on top of the first.
ui.npcMenuDialog = (title, actions, npc) => closeWithZone(ui.openAnew(NpcMenuDialog, title, actions, npc));
