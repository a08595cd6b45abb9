import './status.css';
import { Dialog } from '../../widgets/Dialog';

ui.loadTemplateFile('status');

/**
 * The one line that says what the player waits for. Where a step ends with nothing left to wait for, the box gets a
 * button that leads on; pressing it closes the box and emits `close`.
 */
export class StatusDialog extends Dialog<{ close: [] }> {
  readonly #message = ui.label(this, '.label')!;
  readonly #button = ui.button(this, '.status-close')!;
  #handler: (() => void) | undefined;

  constructor(message?: string) {
    super('status');
    this.#button.on('clicked', () => this.#leave());
    if (message !== undefined) this.setMessage(message);
  }

  setMessage(message: string): void {
    this.#message.text(message);
  }

  /** Makes the box a dead end; the handler runs once the player has closed it. */
  showClose(handler?: () => void): void {
    this.#handler = handler;
    this.#button.show();
    this.#button._element.focus();
    this._element.classList.add('dead-end');
  }

  /** The back button does what the box's own button does, and nothing while there is none. */
  override dismiss(): boolean {
    if (!this._element.classList.contains('dead-end')) return false;
    this.#leave();
    return true;
  }

  #leave(): void {
    const handler = this.#handler;
    this.#handler = undefined;
    this.close();
    this.emit('close');
    handler?.();
  }
}

declare global {
  interface UI {
    StatusDialog: typeof StatusDialog;
    statusDialog: (message?: string) => StatusDialog;
  }
}
ui.StatusDialog = StatusDialog;
ui.statusDialog = (message) => new StatusDialog(message);
