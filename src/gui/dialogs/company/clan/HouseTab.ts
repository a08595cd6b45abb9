/*
 * Paints the tab that tells whether the clan house stands and, while it doesn't, what it costs.
 * Each paint reads the clan's figures and the house flag afresh and either writes the finished
 * text or rebuilds the requirement rows. The same list of requirements decides whether a press on
 * the build button is refused or leads to a question, so the rows and the button judge by one
 * rule. The server is asked to build only once the player confirms.
 */
import type { ClanData } from '#src/gamedata/company/clan/ClanData';
import { CLAN_HOUSE, RANK } from '#src/gamedata/company/clan/clanRules';
import type { Dialog } from '#src/gui/widgets/Dialog';
import type { Button } from '#src/gui/widgets/inputs/Button';
import type { Label } from '#src/gui/widgets/Label';
import { ask } from '#src/helpers/dispatch/questions';
import { block } from '#src/platform/markup';

const { REQUIRED_GRADE, PRICE_CP, PRICE_DIAMONDS } = CLAN_HOUSE;
const MARKS = { met: '✓', unmet: '✗', unknown: '•' } as const;

type Requirement = [verdict: keyof typeof MARKS, text: string];

/** Whether the clan has its house, and what building it takes. */
export class HouseTab {
  readonly #status: Label;
  readonly #text: Label;
  readonly #purchase: HTMLElement;
  readonly #build: Button;
  readonly #clan: ClanData;

  constructor(window: Dialog, clan: ClanData) {
    this.#status = ui.label(window, '.house-status')!;
    this.#text = ui.label(window, '.house-text')!;
    this.#purchase = window.find('.purchase');
    this.#build = ui.button(window, '.build')!.on('clicked', () => this.#offer());
    this.#clan = clan;
  }

  paint(): void {
    const { skillsEnabled, rank } = this.#clan;
    // With no player character the house counts as not built.
    const owned = MC?.clanHouse.owned ?? false;
    this.#purchase.hidden = owned;
    this.#status.text(`Clan house: ${owned ? 'built' : 'not built'}`);
    if (owned) {
      const shop = skillsEnabled ? ' and the clan skill shop is open' : '';
      this.#text.text(
        `Virevar keeps the clan chest inside${shop}. Enter through the Clan House portal in Divid Uzodu.`,
      );
      return;
    }
    const stay = skillsEnabled ? 'clan skills and the clan chest stay' : 'the clan chest stays';
    this.#text.text(`The clan Master commissions the clan house from the server. Until it stands, ${stay} locked.`);
    // One verdict gives a row both its class and its mark: 'met' makes "requirement met" and '✓'.
    const rows = this.#requirements().map(([is, text]) => block(`requirement ${is}`, `${MARKS[is]} ${text}`));
    this.#purchase.querySelector('.requirements')!.replaceChildren(...rows);
    this.#build._element.hidden = rank < RANK.MASTER;
  }

  #requirements(): Requirement[] {
    const { grade, cp } = this.#clan;
    const mall = MC?.itemMall;
    // Having exactly the required amount counts as met, since the comparisons below use >=.
    const verdict = (isMet: boolean) => (isMet ? 'met' : 'unmet');
    const diamonds = `${PRICE_DIAMONDS} Diamonds (from the Master's account)`;
    return [
      [verdict(grade >= REQUIRED_GRADE), `Clan Grade ${REQUIRED_GRADE} (max)  --  now ${grade}`],
      [verdict(cp >= PRICE_CP), `${PRICE_CP.toLocaleString()} clan points  --  have ${cp.toLocaleString()}`],
      mall?.pointsKnown
        ? [verdict(mall.points >= PRICE_DIAMONDS), `${diamonds}  --  have ${mall.points}`]
        : ['unknown', diamonds],
    ];
  }

  /** What isn't known is left to the server. */
  #offer(): void {
    // The requirements are worked out again at the press, so figures that came in after the last
    // paint count. Only 'unmet' refuses; an unknown Diamond balance still leads to the question.
    if (this.#requirements().some(([is]) => is === 'unmet')) {
      ask('Your clan does not meet the requirements yet.');
      return;
    }
    const price = `${PRICE_CP.toLocaleString()} clan points and ${PRICE_DIAMONDS} Diamonds`;
    const question = ask(`Build the clan house for ${price}? This cannot be undone.`, ['Build', 'Cancel']);
    // The answer arrives as an event named after its button in lower case. Cancel has no handler,
    // so it sends nothing.
    question.on('build', () => netWorld?.clanPurchaseHouse());
  }
}
