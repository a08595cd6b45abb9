/*
 * Binds the level, experience, rules and recruiting switches of the party panel to the party and
 * PartyFinder. Clicks send a request or are refused with a message, and repaint writes the known
 * state back into the switches. The panel's template must be in place before this is built, as the
 * constructor looks its elements up.
 */
import { PARTY_RULE_EXP_PER_PLAYER, PARTY_RULE_ITEM_TO_ORDER } from '#src/constants/serverCodes';
import type { PartyData } from '#src/gamedata/company/PartyData';
import { getLevelMaxXP } from '#src/gamedata/company/partyLevels';
import type { Dialog } from '#src/gui/widgets/Dialog';
import type { Checkbox } from '#src/gui/widgets/inputs/Checkbox';
import type { ProgressBar } from '#src/gui/widgets/ProgressBar';
import { setText } from '#src/platform/dom';

export const ONLY_LEADER_PUBLISHES = 'Only the party leader can publish the party.';

/** The panel's block of level, rules and advert. A switch flips by itself, and is put back to what the server says. */
export class PartySettings {
  readonly #party: PartyData;
  readonly #level: HTMLElement;
  readonly #experience: ProgressBar;
  /** Each with its bit. */
  readonly #rules: [Checkbox, number][];
  readonly #recruiting: Checkbox;

  constructor(panel: Dialog, party: PartyData) {
    this.#party = party;
    this.#level = panel.find('.party-level');
    this.#experience = ui.progressbar(panel, '.exp')!;
    this.#rules = [
      [ui.checkbox(panel, '.loot-in-turns')!, PARTY_RULE_ITEM_TO_ORDER],
      [ui.checkbox(panel, '.own-exp')!, PARTY_RULE_EXP_PER_PLAYER],
    ];
    this.#recruiting = ui.checkbox(panel, '.recruiting')!;
    for (const [box] of this.#rules) box._element.addEventListener('click', () => this.#changeRules());
    this.#recruiting._element.addEventListener('click', () => this.#changeAdvert());
  }

  repaint(): void {
    const { level, xp, rule, isLedByPlayer, isFull } = this.#party;
    setText(this.#level, `Level: ${level}`);
    this.#experience.fill(xp, getLevelMaxXP(level));
    for (const [box, bit] of this.#rules) {
      box.checked((rule & bit) !== 0);
      box._element.classList.toggle('dimmed', !isLedByPlayer);
    }
    this.#recruiting.checked(PartyFinder.published);
    // Dimming is only a look: clicks still arrive, and the handlers below answer them.
    this.#recruiting._element.classList.toggle('dimmed', !isLedByPlayer || isFull);
    this.#recruiting._element.title = isFull ? 'The party is full' : 'Show this party on the Party Finder board';
  }

  #changeRules(): void {
    // Sends both rules together, whichever switch was clicked. The word is built up from 0 by
    // adding the bit of each checked box, so two unchecked boxes send 0.
    if (!this.#party.isLedByPlayer) this.#refuse('Only the party leader can change the party rules.');
    else netGame?.partyOption(this.#rules.reduce((rule, [box, bit]) => (box.checked() ? rule | bit : rule), 0));
  }

  #changeAdvert(): void {
    // Read before anything else, because a refusal repaints the switch and the wanted state would
    // be lost.
    const on = this.#recruiting.checked();
    if (!this.#party.isLedByPlayer) this.#refuse(ONLY_LEADER_PUBLISHES);
    else if (on && this.#party.isFull) this.#refuse('The party is full.');
    else {
      // A full party is refused only when turning the advert on, so its leader can still take one
      // down.
      PartyFinder.publish(on, PartyFinder.comment);
      if (on) GCM.system('Your party is now listed on the Party Finder.');
    }
  }

  #refuse(why: string): void {
    // The click has flipped the switch already; this puts it back.
    this.repaint();
    GCM.system(why);
  }
}
