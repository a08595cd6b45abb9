/*
 * Paints the player's name, job, purse, gauges and warnings into the status card, reading the
 * character afresh each time and keeping no copy of the figures. A change of the character or the
 * bag repaints everything, while the narrower weight and driving events repaint just the parts
 * that depend on them. States such as low health become classes on the root element, for the style
 * sheet to act on.
 */
import './characterstatus.css';
import { FIRST_JOB_LEVEL, JOB_NAMES, VISITOR } from '#src/gamedata/character/jobWeights';
import { Dialog } from '#src/gui/widgets/Dialog';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { JOB_FAMILIES, jobFamily } from '../../character/jobFamilies';
import { fill, percentText, purseOf } from './figures';

ui.loadTemplateFile('characterstatus');

/** A gauge pulses under this share of the health, and from this percentage of fuel down. */
const LOW_HEALTH = 0.25;
const LOW_FUEL = 10;

/** Who the player is and how they fare, in the top left corner. The buff bar docks in the lane at its foot. */
export class CharacterStatusDialog extends Dialog {
  readonly #character: MyCharacter;
  readonly #name = ui.label(this, '.cs-name')!;
  readonly #job = ui.label(this, '.cs-job')!;
  readonly #purse = ui.label(this, '.cs-purse')!;
  readonly #level = ui.label(this, '.cs-level')!;
  readonly #expText = ui.label(this, '.cs-exp > .label')!;
  readonly #weight = ui.label(this, '.cs-weight')!;
  readonly #health = ui.progressbar(this, '.health')!;
  readonly #mana = ui.progressbar(this, '.mana')!;
  readonly #exp = ui.progressbar(this, '.exp')!;
  readonly #summon = ui.progressbar(this, '.summon')!;
  readonly #fuel = ui.progressbar(this, '.fuel')!;

  constructor(character: MyCharacter) {
    super('characterstatus');
    this.#character = character;
    for (const model of [character, character.inventory]) this.listen(model, 'changed', () => this._update());
    for (const name of ['weight_changed', 'overweight_changed', 'driving_changed'] as const) {
      this.listen(character, name, () => this._updateWeight());
    }
    // Driving has a second listener here because it decides both the load warning above and
    // whether there is a fuel gauge.
    this.listen(character, 'driving_changed', () => this._updateFuel());
    this._update();
  }

  _update(): void {
    this.#updateIdentity();
    this.#updateGauges();
    this._updateSummonGauge();
    this._updateFuel();
    this._updateWeight();
  }

  _updateSummonGauge(): void {
    // Without a summon skill the class comes off and the gauge keeps its old figures.
    if (this.#mark('has-summon-skill', SummonGauge.hasAnySummonSkill())) {
      fill(this.#summon, SummonGauge.getUsed(), SummonGauge.getMax());
    }
  }

  _updateFuel(): void {
    const { driving, inventory } = this.#character;
    // Null means no gauge, which is not the same as 0: an empty cart still shows its gauge, and
    // pulses. 10 counts as low, 11 doesn't.
    const fuel = driving ? inventory.getCartFuel() : null;
    this.#mark('driving-cart', fuel !== null);
    this.#mark('low-fuel', fuel !== null && fuel <= LOW_FUEL);
    if (fuel !== null) fill(this.#fuel, fuel, 100);
  }

  /** A driver need not walk, however heavy the load. */
  _updateWeight(): void {
    const { overweight, driving, weightPct } = this.#character;
    // The same answer sets the class and picks the text, so the two can't disagree. The empty text
    // clears an earlier warning.
    const isOverloaded = this.#mark('overweight', overweight && !driving);
    this.#weight.text(isOverloaded ? `Overloaded ${weightPct}% -- walk only` : '');
  }

  #updateIdentity(): void {
    const { name, level, job } = this.#character;
    this.#name.text(name);
    this.#level.text(level);
    // A job without a name falls back on the visitor's name below the first job level, and on its
    // number from there on: job 77 would read `Class 77`.
    this.#job.text(JOB_NAMES[job] ?? (level < FIRST_JOB_LEVEL ? JOB_NAMES[VISITOR] : `Class ${job}`));
    const family = jobFamily(job);
    // Goes through all the families, not just the current one, so that a change of job takes the
    // former family's class off.
    for (const each of JOB_FAMILIES) this.#mark(`job-${each}`, each === family);
    const purse = purseOf(this.#character);
    this.#purse.text(ui.compactNumber(purse));
    // The card has room for the short figure only, so the full one goes into the tooltip.
    this.#purse._element.title = `${purse.toLocaleString()} Zivev`;
  }

  #updateGauges(): void {
    const { hp = 0, mp = 0, xp, stats } = this.#character;
    const maxHp = stats.getMaxHp();
    const need = stats.getNeedRawExp();
    fill(this.#health, hp, maxHp);
    // A maximum of 0 gives no warning, and the check keeps it out of the division. Of 400 health,
    // 99 pulses, but 100 is exactly a quarter and doesn't.
    this.#mark('low-health', maxHp > 0 && hp / maxHp < LOW_HEALTH);
    fill(this.#mana, mp, stats.getMaxMp());
    fill(this.#exp, xp, need);
    this.#expText.text(`EXP ${percentText(xp, need)}`);
  }

  /**
   * Given a second argument, `toggle` sets the class to that state and returns it, which lets
   * callers branch on the result.
   */
  #mark(className: string, on: boolean): boolean {
    return this._element.classList.toggle(className, on);
  }
}

declare global {
  interface UI {
    CharacterStatusDialog: typeof CharacterStatusDialog;
    characterStatusDialog: (character: MyCharacter) => CharacterStatusDialog;
  }
}
ui.CharacterStatusDialog = CharacterStatusDialog;
ui.characterStatusDialog = (character) => new CharacterStatusDialog(character);
