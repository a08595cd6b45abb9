/*
 * Shows one of two panes: the form for founding a clan, or the affairs of the clan the player is
 * in. `#paint` chooses by `exists` and fills the header, then each tab paints its own part from
 * the same `ClanData`. Changes come back as `changed` events, so founding a clan only sends the
 * request and leaves the panes as they are until the data says otherwise.
 */
import './clan.css';
import type { ClanData } from '#src/gamedata/company/clan/ClanData';
import { ClanGradeColors } from '#src/gamedata/company/clan/ClanGradeColors';
import { CLAN_NAME_LENGTH, CLAN_RULES, getMemberCap, getRankName } from '#src/gamedata/company/clan/clanRules';
import { Dialog } from '#src/gui/widgets/Dialog';
import { ask } from '#src/helpers/dispatch/questions';
import { GradeTab } from './GradeTab';
import { HouseTab } from './HouseTab';
import { MembersTab } from './MembersTab';
import { SkillsTab } from './SkillsTab';

ui.loadTemplateFile('clan');

/**
 * Counted from 0 in the tab panel, where the members come first.
 */
const SKILLS_TAB = 1;
/** Both parts of a new clan's mark; no window chooses them. */
const FIRST_MARK = 1;

/** Founding a clan; and in one, its members, skills, grade and house. It offers what the player's rank allows. */
export class ClanDialog extends Dialog {
  readonly #clan: ClanData;
  readonly #founding = this.find('.founding');
  readonly #name = ui.textbox(this, '.new-name')!;
  readonly #slogan = ui.textbox(this, '.new-slogan')!;
  readonly #affairs = this.find('.affairs');
  readonly #title = ui.label(this, '.clan-title')!;
  readonly #stats = ui.label(this, '.stats')!;
  readonly #motto = ui.label(this, '.slogan')!;
  readonly #tabPanel = ui.tabpanel(this, '.tabpanel')!;
  readonly #tabs: { paint(): void }[];

  constructor(clan: ClanData) {
    super('clan');
    this.#clan = clan;
    this.#tabs = [MembersTab, SkillsTab, GradeTab, HouseTab].map((Tab) => new Tab(this, clan));
    ui.button(this, '.create')!.on('clicked', () => this.#found());
    this.listen(
      clan,
      'changed',
      this.whenSeen(() => this.#paint()),
    );
    // Painted before it is centred, because the height depends on which pane is shown.
    this.#paint();
    this.center();
  }

  /**
   * Asks for the clan's data at each showing; without a clan there is nothing to ask for.
   */
  override show(): void {
    super.show();
    if (this.#clan.exists) this.#clan.requestAll();
  }

  #paint(): void {
    const { exists, name, grade, rank, cp, memberCount, slogan, skillsEnabled } = this.#clan;
    // Has to be read before `hidden` is set below. With the form in sight (`hidden` false) and a
    // clan now existing, the two differ and the window is centred again. When they agree it isn't,
    // so an ordinary update doesn't move a window that the player has placed elsewhere.
    const changesPane = this.#founding.hidden !== exists;
    this.#founding.hidden = exists;
    this.#affairs.hidden = !exists;
    if (exists) {
      this.#title.text(`${name}  (Grade ${grade})`);
      this.#title._element.style.color = ClanGradeColors.get(grade).hex;
      this.#stats.text(
        `Your rank: ${getRankName(rank)}  |  Points: ${cp}  |  Members: ${memberCount} / ${getMemberCap(grade)}`,
      );
      // An empty slogan stays empty, rather than showing as a pair of quotes.
      this.#motto.text(slogan && `"${slogan}"`);
      this.#tabPanel.visible(SKILLS_TAB, skillsEnabled);
      for (const tab of this.#tabs) tab.paint();
    }
    // The two panes differ in height.
    if (changesPane) this.center();
  }

  /** The server doesn't answer a founding that it refuses. */
  #found(): void {
    const name = this.#name.text().trim();
    if (GCM.refusesName(name, ask)) return;
    // The name is already trimmed, so spaces around it don't count, and both limits are themselves
    // allowed. The messages here spell out the lengths and the price in words, so a change to the
    // rules has to be made there too.
    if (name.length < CLAN_NAME_LENGTH.least || name.length > CLAN_NAME_LENGTH.most) {
      ui.messageBox('Clan names must be 2 to 16 characters long.');
    } else if (MC!.inventory.balance() < CLAN_RULES.CREATE_COST) {
      ui.messageBox('Creating a clan costs 1,000,000 Ruridu.');
    } else {
      // Nothing is deducted here, and the line in the log says only that the request went out.
      netGame?.createClan(FIRST_MARK, FIRST_MARK, name, this.#slogan.text().trim());
      GCM.system('Clan creation requested...');
    }
  }
}

declare global {
  interface UI {
    ClanDialog: typeof ClanDialog;
    clanDialog: (clan: ClanData) => ClanDialog;
  }
}
ui.ClanDialog = ClanDialog;
ui.clanDialog = (clan) => new ClanDialog(clan);
