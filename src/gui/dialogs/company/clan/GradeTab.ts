/*
 * Paints the grade tab of the clan window from the clan's current points and grade. It keeps no
 * state of its own besides its widgets and listens to nothing: the owner has to call `paint` after
 * each change.
 */
import type { ClanData } from '#src/gamedata/company/clan/ClanData';
import { CLAN_RULES } from '#src/gamedata/company/clan/clanRules';
import type { Dialog } from '#src/gui/widgets/Dialog';
import type { Label } from '#src/gui/widgets/Label';
import type { ProgressBar } from '#src/gui/widgets/ProgressBar';

/** How far the clan's points are from the next grade. */
export class GradeTab {
  readonly #title: Label;
  readonly #text: Label;
  readonly #bar: ProgressBar;
  readonly #clan: ClanData;

  constructor(window: Dialog, clan: ClanData) {
    this.#title = ui.label(window, '.grade-title')!;
    this.#text = ui.label(window, '.grade-text')!;
    this.#bar = ui.progressbar(window, '.grade-bar')!;
    this.#clan = clan;
  }

  paint(): void {
    const { cp, skillsEnabled } = this.#clan;
    // A grade of 0 counts as 1, so the next one shown is 2.
    const grade = Math.max(1, this.#clan.grade);
    if (grade >= CLAN_RULES.MAX_GRADE) {
      this.#title.text(`Grade ${grade} -- the highest grade`);
      this.#text.text(`Clan points still buy ${skillsEnabled ? 'clan skills and ' : ''}the clan house.`);
      this.#fill(1, `${cp.toLocaleString()} points`);
    } else {
      // The costs are indexed by the grade to be reached: at grade 2, entry 3 is read.
      const cost = CLAN_RULES.GRADE_COST[grade + 1];
      this.#title.text(`Next: Grade ${grade + 1}`);
      this.#text.text(
        `The clan Master raises the grade at [Clan Owner] Dozudave in Divid Uzodu, for ${cost.toLocaleString()} clan points. Pick up Clan Point crystals on the Clan Field to earn them.`,
      );
      this.#fill(cp / cost, `${cp.toLocaleString()} / ${cost.toLocaleString()}`);
    }
  }

  #fill(share: number, text: string): void {
    // Rounded down, so 999 of 1,000 points shows 99 and the bar isn't full before the cost is met.
    this.#bar.value(Math.floor(share * 100));
    this.#bar._element.classList.toggle('complete', share >= 1);
    this.#bar.write('.text', text);
  }
}
