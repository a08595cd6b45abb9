import type { EventMap, NoEvents } from '../../util/EventEmitter';
import { Dialog } from './Dialog';

/** A window that is made anew each time it is wanted: its X ends it, where it would only hide another. */
export class TransientDialog<Events extends EventMap = NoEvents> extends Dialog<Events> {
  override hide(): void {
    this.close();
  }
}
