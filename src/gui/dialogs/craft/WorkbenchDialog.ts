import './workbench.css';
import type { InventoryData } from '#src/gamedata/bag/InventoryData';
import { closeWithSession, closeWithZone } from '#src/helpers/dispatch/questions';
import { TransientDialog } from '../../widgets/TransientDialog';
import type { MessageBoxDialog } from '../questions/MessageBoxDialog';

/** A window that works on the player's things. It is made anew each time, and has one question open at most. */
export class WorkbenchDialog extends TransientDialog {
  readonly bag: InventoryData = MC!.inventory;
  #question: MessageBoxDialog | null = null;

  constructor(templateName: string) {
    super(templateName);
    const older = ui._dialogs.find((each) => each !== this && each.constructor === this.constructor);
    older?.close();
    ui.button(this, '.dismiss')!.on('clicked', () => this.close());
    closeWithSession(this);
  }

  /** It closes when the player leaves whoever opened it. */
  stayWithSmith(): void {
    this.stayNearServiceNpc();
    closeWithZone(this);
  }

  /** Takes a question that was just opened in the place of the one before. */
  ask(question: MessageBoxDialog): void {
    this.dropQuestion();
    this.#question = question;
  }

  dropQuestion(): void {
    this.#question?.closeIfOpen();
  }
}
