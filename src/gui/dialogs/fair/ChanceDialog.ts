import { Dialog } from '../../widgets/Dialog';

/** The window of a game of chance: there is one of each at most, and it is made anew each time. */
export class ChanceDialog extends Dialog {
  override hide(): void {
    this.close();
  }

  protected part(selector: string): HTMLElement {
    return this._element.querySelector(selector)!;
  }

  protected everySecond(tick: () => void): void {
    const timer = setInterval(tick, 1000);
    this.atEnd(() => clearInterval(timer));
  }

  protected offer(selector: string, isLive: boolean): void {
    const control = this.part(selector);
    control.classList.toggle('disabled', !isLive);
    control.ariaDisabled = String(!isLive);
  }
}

export function openOnce<Window extends ChanceDialog>(Kind: new () => Window): Window {
  return ui._dialogs.find((each): each is Window => each instanceof Kind) ?? new Kind();
}
