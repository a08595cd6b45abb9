import './npcmenu.css';
import { SND } from '#src/audio/SND';
import { closeWithZone } from '#src/helpers/dispatch/questions';
import { TransientDialog } from '../../widgets/TransientDialog';

ui.loadTemplateFile('npcmenu');

export interface MenuAction {
  label: string;
  action(): void;
}

type Npc = Parameters<UI['watchNpcRange']>[0];

/** What one can do with an NPC or another player. One of an NPC closes when the player walks away. */
export class NpcMenuDialog extends TransientDialog {
  static override openSoundIdx = SND.NPC_WINDOW;

  constructor(title: string, actions: readonly MenuAction[], npc?: Npc) {
    super('npcmenu');
    this.setTitle(title || 'NPC');
    const list = ui.list(this, '.actions')!;
    for (const text of [...actions.map(({ label }, i) => `${i + 1}. ${label}`), '0. Close']) {
      const row = ui.listitem();
      row.text(text);
      list.append(row);
    }
    list.on('itemclicked', (row: number) => {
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
    npcMenuDialog: (title: string, actions: readonly MenuAction[], npc?: Npc) => NpcMenuDialog;
  }
}
ui.NpcMenuDialog = NpcMenuDialog;
ui.npcMenuDialog = (title, actions, npc) => {
  // They would lie on top of each other.
  ui.findDialog(NpcMenuDialog)?.close();
  return closeWithZone(new NpcMenuDialog(title, actions, npc));
};
