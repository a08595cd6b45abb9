/*
 * Shows the current boss fight as a banner on the HUD, with a ranking sheet that opens from it.
 * `BossHunt` holds the state: each change redraws everything and then looks for a free lane on
 * screen, while a tick each second only moves the clock and notices the end of the fight. Without
 * a fight or a lane the banner hides and the sheet closes with it. Rage events go to a separate
 * shout, which is also hidden when the dialog ends.
 */
import './bosshunt.css';
import type { BossRanking } from '#src/gamedata/seasons/BossHunt';
import { Dialog } from '#src/gui/widgets/Dialog';
import { findLane } from './findLane';
import { RageShout } from './RageShout';
import { sheetNote, sheetRows, sheetTitle } from './rankingSheet';

ui.loadTemplateFile('bosshunt');

const TICK_MS = 1000;
const SHEET_AUTOHIDE_MS = 9000;
const URGENT_SECONDS = 60;
const BANNER_WIDTH = 440;

/**
 * A ranking counts only while the hunt is active, so one left over from an earlier fight is
 * ignored.
 */
const currentFight = (): BossRanking | null => (BossHunt.isActive() ? BossHunt.ranking : null);

/** The hunted boss of this map: its health, the time left and the player's place. A tap opens the ranking. */
export class BossHuntDialog extends Dialog {
  readonly #autoHide = this.timers();
  /** As last seen: hidden, the banner can't be measured. */
  #height = 0;

  constructor() {
    super('bosshunt');
    const shout = new RageShout();
    this.find('.bh-banner').addEventListener('click', () => this.toggleSheet());
    ui.button(this, '.bh-close')!.on('clicked', () => this.closeSheet());
    ui.attachRipple(this.findAll('.button'));
    this.listen(BossHunt, 'changed', () => this.#rebuild());
    this.listen(BossHunt, 'rage', (rage) => shout.play(rage));
    this.listen(BossHunt, 'rage_end', () => shout.hide());
    this.every(TICK_MS, () => this.#tick());
    this.atEnd(() => shout.hide());
    this.#rebuild();
  }

  /** Asks the model, not itself, whether there is a fight: it may have hidden for want of room. */
  reposition(): void {
    if (!currentFight()) return;
    // Before the first measurement the banner must be shown, since a hidden element has a height
    // of 0.
    if (!this.#height) this._element.hidden = false;
    // When hidden it measures 0 and the last known height is kept, so a lane can still be sought
    // and the banner can return.
    this.#height = this._element.offsetHeight || this.#height;
    const box = findLane({ width: BANNER_WIDTH, height: this.#height });
    if (!box) {
      this.#standDown();
      return;
    }
    this._element.hidden = false;
    for (const side of ['left', 'top', 'width'] as const) this._element.style[side] = `${Math.round(box[side])}px`;
  }

  toggleSheet(): void {
    if (this._element.classList.contains('bh-open')) this.closeSheet();
    else this.openSheet();
  }

  /** On a phone it covers the fight, and so goes by itself. */
  openSheet(): void {
    if (!currentFight()) return;
    // Clears a pending auto-hide first, which would otherwise shut the newly opened sheet too
    // early.
    this.closeSheet();
    this._element.classList.add('bh-open');
    ui.bringToTop(this);
    if (ui.isMobileLayout()) this.#autoHide.after(SHEET_AUTOHIDE_MS, () => this.closeSheet());
  }

  closeSheet(): void {
    this.#autoHide.clear();
    this._element.classList.remove('bh-open');
  }

  #standDown(): void {
    this._element.hidden = true;
    this.closeSheet();
  }

  #rebuild(): void {
    const fight = currentFight();
    // Runs before the check for a fight, as it is the tick that hides the banner when there is
    // none.
    this.#tick();
    if (!fight) return;
    // 250 of 1000 gives 25. A maximum of 0 is replaced by 1 to avoid dividing by zero, and the
    // result is capped so that the fill can't outgrow its bar.
    const health = Math.min(100, (100 * fight.hp) / (fight.maxHp || 1));
    this.write('.bh-name', `<BOSS>${fight.name}`);
    this.write('.bh-percent', `${health.toFixed(0)}%`);
    this.find('.bh-fill').style.width = `${health}%`;
    this.#showStanding(fight);
    this.write('.bh-title', sheetTitle(fight));
    this.find('.bh-rows').replaceChildren(...sheetRows(fight));
    this.write('.bh-note', sheetNote(fight));
    // Comes last, because the height is measured with the new text in place.
    this.reposition();
  }

  /** A place under the floor pays nothing, so the chip says what is missing. */
  #showStanding({ myRank, myDamage }: BossRanking): void {
    const missing = BossHunt.damageToQualify(myDamage);
    const damage = missing ? `${BossHunt.formatDamage(missing)} to earn` : BossHunt.formatDamage(myDamage);
    this.write('.bh-place', myRank ? `#${myRank}` : '--');
    this.write('.bh-damage', myRank ? damage : 'no damage');
    const { classList } = this._element;
    // At most one of the three classes is on. Rank 0 is unranked; rank 2 with damage still missing
    // is unqualified; rank 2 with none missing is ranked, provided `TOP_N` reaches that far. A
    // qualified place beyond `TOP_N` gets none of them.
    classList.toggle('bh-unranked', !myRank);
    classList.toggle('bh-unqualified', myRank > 0 && missing > 0);
    classList.toggle('bh-ranked', myRank > 0 && myRank <= BossHunt.TOP_N && !missing);
  }

  #tick(): void {
    if (!currentFight()) {
      // Stands down only if still visible, so the ticks between fights do nothing.
      if (!this._element.hidden) this.#standDown();
      return;
    }
    const seconds = BossHunt.secondsLeft();
    this.write('.bh-clock', BossHunt.formatCountdown(seconds));
    // Toggled with a condition, so it also goes off if the time rises again: 60 seconds is urgent,
    // 61 isn't.
    this._element.classList.toggle('bh-urgent', seconds <= URGENT_SECONDS);
  }
}

declare global {
  interface UI {
    BossHuntDialog: typeof BossHuntDialog;
    bossHuntDialog: () => BossHuntDialog;
  }
}
ui.BossHuntDialog = BossHuntDialog;
ui.bossHuntDialog = () => new BossHuntDialog();
