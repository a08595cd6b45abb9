import '../workbench.css';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import { closeWithSession } from '#src/helpers/dispatch/questions';
import { ANSWER_MS } from '#src/net/game/craft';

ui.loadTemplateFile('refineprogress');

const UPGRADE_MS = 3000;
/** The bar gives up when the request does, so that the next try can go out. */
const UPGRADE_FALLBACK_MS = ANSWER_MS;

/** Holds back the word on a refining until the bar has filled. While it is there, no other begins. */
export class RefineProgressDialog extends TransientDialog {
  /** Closed by the player, it would take the result with it. */
  override backAction = 'none' as const;
  #isFull = false;
  #present: (() => void) | null = null;

  constructor() {
    super('refineprogress');
    this._element.style.setProperty('--duration', `${UPGRADE_MS}ms`);
    const timers = this.timers();
    timers.after(UPGRADE_MS, () => {
      this.#isFull = true;
      this.#finish();
    });
    timers.after(UPGRADE_FALLBACK_MS, () => this.close());
    this.atEnd(() => {
      if (ui._refineProgress === this) ui._refineProgress = null;
    });
    closeWithSession(this);
    this.center();
  }

  setResult(present?: () => void): void {
    this.#present = present ?? (() => {});
    this.#finish();
  }

  #finish(): void {
    if (!this._element || !this.#isFull || !this.#present) return;
    this.close();
    this.#present();
  }
}

declare global {
  interface UI {
    RefineProgressDialog: typeof RefineProgressDialog;
    _refineProgress: RefineProgressDialog | null;
    beginRefineProgress: () => RefineProgressDialog;
  }
}
ui.RefineProgressDialog = RefineProgressDialog;
ui._refineProgress = null;
ui.beginRefineProgress = () => {
  ui._refineProgress?.close();
  ui._refineProgress = new RefineProgressDialog();
  return ui._refineProgress;
};
