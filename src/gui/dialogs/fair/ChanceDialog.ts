import { TransientDialog } from '../../widgets/TransientDialog';

/** The window of a game of chance: there is one of each at most, and it is made anew each time. */
export class ChanceDialog extends TransientDialog {
  protected offer(selector: string, isLive: boolean): void {
    const control = this.find(selector);
    control.classList.toggle('disabled', !isLive);
    control.ariaDisabled = String(!isLive);
  }
}
