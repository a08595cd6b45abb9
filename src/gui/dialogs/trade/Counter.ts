import './counter.css';
import { closeWithZone } from '#src/helpers/dispatch/questions';
import { TransientDialog } from '../../widgets/TransientDialog';

/** A window in which goods change hands. It is made anew each time, and ends with its X and with the zone. */
export class Counter extends TransientDialog {
  constructor(templateName: string) {
    super(templateName);
    closeWithZone(this);
  }
}
