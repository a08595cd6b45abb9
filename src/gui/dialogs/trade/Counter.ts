import './counter.css';
import { closeWithZone } from '#src/helpers/dispatch/questions';
import { Dialog } from '../../widgets/Dialog';

/** A window in which goods change hands. It is made anew each time, and ends with its X and with the zone. */
export class Counter extends Dialog {
  constructor(templateName: string) {
    super(templateName);
    closeWithZone(this);
  }

  override hide(): void {
    this.close();
  }

  /** A part of its markup. */
  part(selector: string): HTMLElement {
    return this._element.querySelector<HTMLElement>(selector)!;
  }

  setTitle(title: string): void {
    this.part('.titlebar').textContent = title;
  }
}
