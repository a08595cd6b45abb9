/*
 * Shows the clan's news and roster and turns the controls around them into requests to the server.
 * The constructor wires the controls once; each paint then rewrites the news, rebuilds the roster
 * and hides what the player's rank may not see. The selected name links the two halves: a press on
 * a row stores it, and the member buttons act on it. None of the requests changes the clan's data
 * here, so the roster shows a new state only when it is painted again from that data.
 */
import type { ClanData } from '#src/gamedata/company/clan/ClanData';
import { getRankName, RANK } from '#src/gamedata/company/clan/clanRules';
import type { Dialog } from '#src/gui/widgets/Dialog';
import type { Textbox } from '#src/gui/widgets/inputs/Textbox';
import type { List } from '#src/gui/widgets/List';
import { isSameName } from '#src/helpers/chat/mentions';
import { ask } from '#src/helpers/dispatch/questions';
import { span } from '#src/platform/markup';

const RULES = `Clan Invitation Rules

Talk to a player before you invite them, and take no for an answer.
Don't invite the same player again and again.
Don't lure members out of other clans, or promise what your clan can't keep.`;

/** What the buttons do to the selected member, by their class. */
const MEMBER_ACTIONS: Readonly<Record<string, (name: string) => void>> = {
  kick: (name) => netWorld?.clanKick(name),
  promote: (name) => netWorld?.clanPromote(name),
  demote: (name) => netWorld?.clanDemote(name),
  // Handing over leadership is the one member action that asks first; the other three send their
  // request at once.
  master(name) {
    const question = ask(`Hand clan leadership to ${name}? You become a Commander.`, ['Confirm', 'Cancel']);
    question.on('confirm', () => netWorld?.clanGiveMaster(name));
  },
};

/** The ranks that see a control, from the lowest to the highest. */
const SEEN_BY: Readonly<Record<string, readonly [lowest: number, highest: number]>> = {
  '.news-row': [RANK.DEPUTY, RANK.MASTER],
  '.member-row': [RANK.DEPUTY, RANK.MASTER],
  '.master': [RANK.MASTER, RANK.MASTER],
  '.leave': [0, RANK.DEPUTY],
  '.disorganize': [RANK.MASTER, RANK.MASTER],
};

/** The clan's news and roster, and all that brings members, ranks them and lets them go. */
export class MembersTab {
  readonly #window: Dialog;
  readonly #clan: ClanData;
  readonly #roster: List;
  readonly #news: Textbox;
  readonly #invitee: Textbox;
  /**
   * Kept as a name and not as a row, because each paint throws the rows away.
   */
  #selected: string | undefined;

  constructor(window: Dialog, clan: ClanData) {
    this.#window = window;
    this.#clan = clan;
    this.#roster = ui.list(window, '.roster')!;
    this.#news = ui.textbox(window, '.new-news')!.on('returnpressed', () => this.#setNews());
    this.#invitee = ui.textbox(window, '.invitee')!.on('returnpressed', () => this.#invite());

    const onPress = (name: string, act: () => void) => ui.button(window, `.${name}`)!.on('clicked', act);
    // The keys double as button classes, so a new action also needs a button with that class in
    // the window.
    for (const action in MEMBER_ACTIONS) onPress(action, () => this.#actOnMember(action));
    onPress('set-news', () => this.#setNews());
    onPress('send-invite', () => this.#invite());
    onPress('rules', () => ask(RULES));
    onPress('refresh', () => clan.requestAll());
    onPress('leave', () => ask('Leave the clan?', ['Leave', 'Cancel']).on('leave', () => netWorld?.clanLeave()));
    onPress('disorganize', () => {
      const text = 'Disband the clan? This only works once every other member has left, and cannot be undone.';
      ask(text, ['Disband', 'Cancel']).on('disband', () => netWorld?.clanDisorganize());
    });
  }

  paint(): void {
    const { news, rank } = this.#clan;
    this.#window.write('.clan-news', `News: ${news || '-'}`);
    this.#paintRoster();
    // Both bounds are inclusive. A Deputy still sees '.leave', while the Master is above its range
    // and gets '.disorganize' in its place.
    for (const [selector, [lowest, highest]] of Object.entries(SEEN_BY)) {
      this.#window.find(selector).hidden = rank < lowest || rank > highest;
    }
  }

  #paintRoster(): void {
    const selected = this.#selected;
    // Emptied before the rows are rebuilt, so a member who has left the roster doesn't stay
    // selected and can't be acted on.
    this.#selected = undefined;
    this.#roster.clear();
    for (const { name, online, level, rank } of this.#clan.members) {
      const row = this.#roster.append(ui.listitem());
      row._element.append(
        online ? span('online', '●') : span('offline', '○'),
        span('name', ` ${name}`),
        span('level', level > 0 && `  Lv ${level}`),
        span('rank', `  ${getRankName(rank)}`),
      );
      row.on('clicked', () => (this.#selected = name));
      // Pressing the row again brings the selection back through the handler above, which
      // therefore has to be attached first.
      if (name === selected) row.click();
    }
  }

  /**
   * Refuses in order: nobody selected, then the player's own name. Only after both does it look up
   * the action by its key, so the handlers in MEMBER_ACTIONS needn't test the name themselves.
   */
  #actOnMember(action: string): void {
    if (this.#selected === undefined) ask('Select a clan member first.');
    else if (isSameName(this.#selected, MC?.name)) ask(`You cannot ${action} yourself.`);
    else MEMBER_ACTIONS[action](this.#selected);
  }

  #setNews(): void {
    // When there is nothing to send, the field is left as it is; it is emptied only after the
    // request.
    const news = this.#news.sendable();
    if (!news) return;
    netWorld?.clanSetNews(news);
    this.#news.text('');
  }

  #invite(): void {
    const name = this.#invitee.text().trim();
    // An empty name, the player's own and a refused one all return before the field is cleared, so
    // what was typed stays there to be corrected.
    if (!name || isSameName(name, MC?.name) || GCM.refusesName(name)) return;
    netWorld?.clanInvite(name);
    GCM.system(`Clan invitation sent to ${name}.`);
    this.#invitee.text('');
  }
}
