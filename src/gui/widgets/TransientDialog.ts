import { Dialog } from './Dialog';

/** A window that is made anew each time it is wanted: its X ends it, where it would only hide another. */
export class TransientDialog extends Dialog {
  override hide(): void {
    this.close();
  }
}
