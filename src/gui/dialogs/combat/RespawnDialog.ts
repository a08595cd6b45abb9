import './respawn.css';
import { Dialog } from '../../widgets/Dialog';

ui.loadTemplateFile('respawn');

/** Where a dead player wants to rise: it tells of `save-town` or `current-field`. Only its owner closes it. */
export class RespawnDialog extends Dialog<{ 'save-town': []; 'current-field': [] }> {
  override backAction = 'none' as const;

  constructor() {
    super('respawn');
    for (const choice of ['save-town', 'current-field'] as const) {
      ui.button(this, `.${choice}`)!.on('clicked', () => this.emit(choice));
    }
    this.center();
  }
}

declare global {
  interface UI {
    RespawnDialog: typeof RespawnDialog;
    respawnDialog: () => RespawnDialog;
  }
}
ui.RespawnDialog = RespawnDialog;
ui.respawnDialog = () => new RespawnDialog();
