/*
 * Lists the clan's skills once the clan has its house, and a single line on how to get one until
 * then. Each paint empties the list and builds a row per skill, which ends in one of three ways:
 * owned, locked by grade, or priced. A priced row may carry a buy button, which asks before it
 * sends the purchase.
 */
import type { ClanData } from '#src/gamedata/company/clan/ClanData';
import { type ClanSkill, ClanSkillData } from '#src/gamedata/company/clan/ClanSkillData';
import { RANK } from '#src/gamedata/company/clan/clanRules';
import type { Dialog } from '#src/gui/widgets/Dialog';
import type { List } from '#src/gui/widgets/List';
import { ask } from '#src/helpers/dispatch/questions';
import { block, span } from '#src/platform/markup';

const NO_HOUSE = 'Clan skills are taught in the clan house. Your clan Master can build one from the House tab.';

/** The clan's skills: which it has, and which it can buy. */
export class SkillsTab {
  readonly #list: List;
  readonly #clan: ClanData;

  constructor(window: Dialog, clan: ClanData) {
    this.#list = ui.list(window, '.clan-skills')!;
    this.#clan = clan;
  }

  paint(): void {
    this.#list.clear();
    if (MC?.clanHouse.owned) for (const skill of ClanSkillData.SKILLS) this.#addRow(skill);
    else this.#list.append(ui.listitem('.soft')).text(NO_HOUSE);
  }

  #addRow(skill: ClanSkill): void {
    const { id, name, requiredGrade, cpCost } = skill;
    const clan = this.#clan;
    const row = this.#list.append(ui.listitem())._element;
    row.append(block('skill', name, block('soft', ClanSkillData.describe(skill))));
    // The order matters: an owned skill reads 'Owned' even if the clan's grade is below the
    // requirement, and a price appears only once the grade suffices.
    if (clan.hasSkill(id)) {
      row.append(span('owned', 'Owned'));
    } else if (clan.grade < requiredGrade) {
      row.append(span('locked', `Requires Grade ${requiredGrade}`));
    } else {
      // Exactly enough is enough: 500 points for a cost of 500 is not short.
      const isShort = clan.cp < cpCost;
      row.append(span(isShort ? 'price short' : 'price', `${cpCost} pts`));
      // Lower ranks see the price but get no button.
      if (clan.rank >= RANK.DEPUTY) row.append(buyButton(skill, isShort));
    }
  }
}

function buyButton({ id, name, cpCost }: ClanSkill, isShort: boolean): HTMLElement {
  const button = ui.button('.primary');
  button.text('Buy');
  button.on('clicked', () => {
    // The button stays pressable when points are short, so that it can say why. The verdict dates
    // from the paint that made the row; points gained later count from the next paint.
    if (isShort) return ask('Not enough clan points.');
    const question = ask(`Purchase ${name} for ${cpCost} clan points?`, ['Buy', 'Cancel']);
    question.on('buy', () => netWorld?.clanPurchaseSkill(id));
  });
  return button._element;
}
