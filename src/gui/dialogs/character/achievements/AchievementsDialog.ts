/*
 * Shows the account's achievements in a window with tabs, a search field, a completion bar and a
 * button that claims everything. The model is the single source: the window sends requests to the
 * server and redraws when the model reports a change, never altering a row itself. Choosing a tab
 * redraws everything, while typing in the search redraws only the list. The first drawing comes
 * before the roster is requested, so it shows whatever the model already holds, or a loading card.
 */
import './achievements.css';
import { AchievementData } from '#src/gamedata/character/AchievementData';
import { SearchField } from '#src/gui/widgets/inputs/SearchField';
import { showCount } from '#src/gui/widgets/showCount';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import { chip, emptyCard, shelves } from './shelves';

ui.loadTemplateFile('achievements');

const { LOCKED, CLAIMABLE, CLAIMED } = AchievementData;
const NOTHING_TO_CLAIM = 'Nothing to claim right now.';

interface Mode {
  /** Of the rows that it shows; without one, all. */
  state?: number;
  /**
   * The arguments of emptyCard in their order: glyph, title and an optional detail.
   */
  whenEmpty: Parameters<typeof emptyCard>;
}

/**
 * Each key must match a data-mode attribute in the template, since the tabs look up their buttons
 * by it.
 */
const MODES: Record<string, Mode> = {
  all: {
    whenEmpty: [
      '◴',
      'No achievements are set up on this server yet.',
      'Once they are, everything you have already done counts towards them.',
    ],
  },
  ready: {
    state: CLAIMABLE,
    whenEmpty: ['★', NOTHING_TO_CLAIM, 'Keep playing -- rewards show up here the moment you earn them.'],
  },
  locked: {
    state: LOCKED,
    whenEmpty: ['✓', 'Nothing left to earn.', 'You have completed every achievement on the server.'],
  },
  done: {
    state: CLAIMED,
    whenEmpty: ['○', 'You have not claimed anything yet.', 'Claimed achievements are kept here.'],
  },
};

/** What the account has achieved, and the rewards that wait. Each opening asks for the roster: it moves meanwhile. */
export class AchievementsDialog extends TransientDialog {
  /**
   * Read once at opening, so a character must exist by then.
   */
  readonly #model = MC!.achievements;
  readonly #list = this.find('.ach-shelves');
  readonly #completion = ui.progressbar(this, '.progressbar')!;
  readonly #claimAll = ui.button(this, '.claim-all')!;
  readonly #search = new SearchField(this.find('.search-field'), 'Search achievements…');
  readonly #tabs = Object.entries(MODES).map(([name, mode]) => ({
    mode,
    button: ui.button(this, `[data-mode="${name}"]`)!,
  }));
  #mode = MODES.all;

  constructor() {
    super('achievements');
    for (const { mode, button } of this.#tabs) button.on('clicked', () => this.#select(mode));
    this.#search.on('changed', () => this.#showList());
    this.#claimAll.on('clicked', () => netGame?.achievementClaimAll());
    this.listen(this.#model, 'changed', () => this.#rebuild());
    // Fills the window before it is centred and before the request goes out.
    this.#select(MODES.all);
    this.center();
    netGame?.achievementList();
  }

  #select(mode: Mode): void {
    this.#mode = mode;
    // Modes are compared by identity, so the argument has to be one of the objects in MODES; a
    // copy would leave no tab active.
    for (const tab of this.#tabs) tab.button.active(tab.mode === mode);
    this.#list.scrollTop = 0;
    this.#rebuild();
  }

  #rebuild(): void {
    this.write('.ach-balance', this.#model.points.toLocaleString());
    // The counts ignore the search, which narrows only the list.
    for (const { mode, button } of this.#tabs) showCount(button._element, this.#rowsOf(mode).length);
    this.#showCompletion();
    this.#showClaims();
    this.#showList();
  }

  /** Without the daily check-in, which would take the bar backwards every day. */
  #showCompletion(): void {
    const milestones = this.#model.achievements.filter(({ repeatable }) => !repeatable);
    const total = milestones.length;
    // A reward that still waits counts as earned: claiming it doesn't move the bar.
    const earned = milestones.filter(({ state }) => state === CLAIMABLE || state === CLAIMED).length;
    // With no milestones this stays 0 instead of dividing by zero. Two of three give 67.
    const percent = total && Math.round((earned * 100) / total);
    this.write('.ach-earned', `${earned} / ${total} earned`);
    this.write('.ach-percent', `${percent}%`);
    this.#completion.value(percent);
    // Compares the counts, not the percent: 199 of 200 rounds to 100 but isn't complete.
    this._element.classList.toggle('complete', total > 0 && earned === total);
  }

  #showClaims(): void {
    const model = this.#model;
    const ready = model.claimableCount();
    const ruze = model.claimableRuzeTotal();
    const caption = this.find('.claim-all .text');
    // Setting the text also removes the chips of the previous drawing, which would otherwise pile
    // up.
    caption.textContent = 'Claim All';
    if (ready > 0) caption.append(chip(model.claimableTotal(), 'points'));
    if (ruze > 0) caption.append(chip(ruze, 'ruze'));
    this.#claimAll._element.classList.toggle('disabled', ready === 0);
    this._element.classList.toggle('has-claims', ready > 0);
    const hint = `${ready} ${ready === 1 ? 'achievement is' : 'achievements are'} ready to claim.`;
    // Blank until the roster has arrived, for "nothing to claim" would be premature.
    this.write('.ach-hint', model.loaded ? (ready > 0 ? hint : NOTHING_TO_CLAIM) : '');
  }

  #showList(): void {
    const found = shelves(this.#rowsOf(this.#mode), this.#search.filter, this.#model.bestLevel);
    this.#list.replaceChildren(...(found.length > 0 ? found : [this.#whyEmpty()]));
  }

  /**
   * The order of the checks matters. An unloaded roster is empty too, and an empty roster leaves
   * every tab empty, so the broadest reason comes first. Only when the tab has rows can the search
   * be to blame.
   */
  #whyEmpty(): HTMLElement {
    if (!this.#model.loaded) return emptyCard('◴', 'Loading your achievements...');
    if (this.#model.achievements.length === 0) return emptyCard(...MODES.all.whenEmpty);
    if (this.#rowsOf(this.#mode).length === 0) return emptyCard(...this.#mode.whenEmpty);
    return emptyCard('○', 'Nothing matches that search.');
  }

  #rowsOf({ state }: Mode) {
    // Tests for undefined and not for any falsy value, so that a state of 0 would still filter.
    return this.#model.achievements.filter((row) => state === undefined || row.state === state);
  }
}

declare global {
  interface UI {
    /** Without it there is no tile, no chip and no price in Reward Points. */
    ACHIEVEMENTS_ENABLED: boolean;
    AchievementsDialog: typeof AchievementsDialog;
    /** The open one, if there is one. */
    achievementsDialog: () => AchievementsDialog;
  }
}
ui.ACHIEVEMENTS_ENABLED = true;
ui.AchievementsDialog = AchievementsDialog;
ui.achievementsDialog = () => ui.openOnce(AchievementsDialog);
