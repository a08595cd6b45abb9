/*
 * Looks up one account by character or account name, or lists the highest balances, and draws what
 * the model then holds. The two board tabs have no placeholder, so the base class hides the box,
 * and their query goes out as soon as the tab is chosen.
 */
import { accountView, leaderboard } from './pointsViews';
import { TrackerDialog } from './TrackerDialog';
import type { View } from './trackerParts';

ui.loadTemplateFile('pointstracker');

const PLACEHOLDERS = { char: 'Character name...', acct: 'Account (website login) name...' };

/** For senior staff: an account's balances and ledger, and the accounts that hold the most. */
export class PointsTrackerDialog extends TrackerDialog<'char' | 'acct' | 'diamond' | 'reward'> {
  readonly #model = MC!.pointsTracker;

  constructor() {
    super('pointstracker', MC!.pointsTracker, PLACEHOLDERS);
    this._setMode('char');
    this.center();
  }

  protected search(text: string): void {
    const { tab } = this;
    if (tab === 'diamond' || tab === 'reward') {
      this.#model.beginQuery('top');
      // True asks for the diamond board, false for the one of reward points.
      netGame?.pointsTrackTop(tab === 'diamond');
    } else if (text) {
      this.#model.beginQuery('account');
      if (tab === 'char') netGame?.pointsTrackByChar(text);
      else netGame?.pointsTrackByAccount(text);
    }
  }

  protected notFoundText(): string {
    return this.tab === 'acct' ? 'No account by that name.' : 'No character by that name.';
  }

  protected answer(): View {
    const model = this.#model;
    // A held account comes before the board; with neither, the empty view clears both panes.
    if (model.account) return accountView(model.account, model);
    return model.mode === 'top' ? leaderboard(model, (name) => this._setMode('char', name)) : {};
  }
}

declare global {
  interface UI {
    PointsTrackerDialog: typeof PointsTrackerDialog;
    pointsTrackerDialog: () => PointsTrackerDialog;
  }
}
ui.PointsTrackerDialog = PointsTrackerDialog;
ui.pointsTrackerDialog = () => ui.openOnce(PointsTrackerDialog);
