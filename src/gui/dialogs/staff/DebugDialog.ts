/*
 * Builds a window whose `.controls` panel is filled at run time through addButton, while a toggle
 * button in the template shows or hides that panel.
 */
import './debug.css';
import { Dialog } from '../../widgets/Dialog';
import type { Button } from '../../widgets/inputs/Button';
import type { Panel } from '../../widgets/Panel';

ui.loadTemplateFile('debug');

/** The developers' buttons. Other parts of the client add their own. */
export class DebugDialog extends Dialog {
  override backAction = 'none' as const;
  readonly controls: Panel;

  constructor() {
    super('debug');
    this.controls = ui.panel(this, '.controls')!;
    ui.button(this, '.toggle-controls')!.on('clicked', () => this.toggleControls());
  }

  /**
   * The button goes to the end of the panel and is returned, so the caller can go on changing it.
   */
  addButton(caption: string, callback: () => void): Button {
    const button = ui.button('.black');
    button.text(caption);
    button.on('clicked', callback);
    this.controls.append(button);
    return button;
  }

  toggleControls(): void {
    this.controls.toggle();
  }
}

declare global {
  interface UI {
    DebugDialog: typeof DebugDialog;
    debugDialog: () => DebugDialog;
  }
}
ui.DebugDialog = DebugDialog;
// Unlike the trackers, a new window is made on each call.
ui.debugDialog = () => new DebugDialog();
