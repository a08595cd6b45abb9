/*
 * Shows the active pet's name, familiarity and roster, and sends the requests to summon, select or
 * rename. All of it is read from the shared `Pet` state. A request starts a wait that turns the
 * buttons off; the next `show`, run when the state changes, ends the wait and repaints. If the
 * wait runs out, the buttons are set again and the state is requested. `showCountdowns` can run
 * between repaints, as it changes only texts and the button's highlight.
 */
import type { RosterEntry } from '#src/gamedata/pets/Pet';
import { abilityText, claimText, storageText, TIER_NAMES } from '#src/gamedata/pets/petAbilities';
import { colourOfNpc, MAX_TIER, TIER_THRESHOLDS } from '#src/gamedata/pets/petKinds';
import { attachTooltip } from '#src/gui/pointer/attachTooltip';
import type { Dialog } from '#src/gui/widgets/Dialog';
import type { Button } from '#src/gui/widgets/inputs/Button';
import type { Textbox } from '#src/gui/widgets/inputs/Textbox';
import type { ProgressBar } from '#src/gui/widgets/ProgressBar';
import { Widget } from '#src/gui/widgets/Widget';
import { createElement, createText, setText } from '#src/platform/dom';
import { block } from '#src/platform/markup';
import { formatClock } from '#src/util/text/formatClock';
import { AwaitedAnswer } from '../AwaitedAnswer';

/**
 * Also stands in for the name of a pet that has none.
 */
const BREED = 'Divud';

/** The upper half of the pet window: who the active pet is, the roster of all, and summoning and renaming. */
export class PetCard {
  readonly #about: Widget;
  readonly #say: (message: string) => void;
  readonly #answer: AwaitedAnswer;
  readonly #summon: Button;
  readonly #newName: Textbox;
  readonly #fondness: ProgressBar;
  /**
   * Made once and kept; `show` only switches which of them are full.
   */
  readonly #hearts = Array.from({ length: MAX_TIER }, () => createElement('div', 'heart'));

  constructor(window: Dialog, say: (message: string) => void) {
    this.#about = new Widget(window.find('.about'));
    this.#say = say;
    // The wait is already over when this runs, so `#enable` can turn the buttons on again before
    // the state is requested.
    this.#answer = new AwaitedAnswer(window, () => {
      this.#enable();
      netGame?.petRequestState();
    });
    this.#fondness = ui.progressbar(window, '.fondness')!;
    this.#about.find('.hearts').append(...this.#hearts);
    this.#summon = ui.button(window, '.summon')!.on('clicked', () => this.#toggle());
    ui.button(window, '.rename')!.on('clicked', () => this.#beginRenaming());
    ui.button(window, '.rename-ok')!.on('clicked', () => this.#rename());
    ui.button(window, '.rename-cancel')!.on('clicked', () => this.#endRenaming());
    this.#newName = ui.textbox(window, '.new-name')!.on('returnpressed', () => this.#rename());
    this.#newName._element.addEventListener('keydown', (event) => {
      // Keeps typed keys from handlers further up the page, so Escape here closes the renaming row
      // and goes no further.
      event.stopPropagation();
      if (event.key === 'Escape') this.#endRenaming();
    });
  }

  /** Any push of the state answers whatever was asked. */
  show(): void {
    // Must come before `#enable` below, which would otherwise still find the wait running and
    // leave the buttons off.
    this.#answer.end();
    const [colour, tier] = [Pet.getColour(), Pet.getTier()];
    this.#about.write('.pet-name', Pet.name || BREED);
    this.#about.write('.breed', `${colour ? `${colour.name} ` : ''}${BREED}  ·  Lv ${Pet.level}`);
    // Without a known colour the null removes the property, so no swatch of an earlier pet stays
    // behind.
    this.#about.find('.ring').style.setProperty('--swatch', colour?.swatch ?? null);
    this.#about.find('.pet-face').dataset.mood = Pet.isExploring() ? 'sad' : Pet.summoned ? 'happy' : 'normal';

    // A tier of 3 fills the hearts at 0, 1 and 2.
    for (const [i, heart] of this.#hearts.entries()) heart.classList.toggle('full', i < tier);
    this.#about.find('.hearts').title = `Familiarity tier ${tier} of ${MAX_TIER}`;
    // The top tier has no next threshold to read. Below it, a next threshold of 300 with a
    // familiarity of 240 leaves 60.
    const rest = tier < MAX_TIER ? `${TIER_THRESHOLDS[tier + 1] - Pet.familiarity} to the next heart` : 'all hearts';
    this.#about.write('.fondness-label', `Familiarity ${Pet.familiarity}  ·  ${rest}`);
    this.#fondness.value(Math.round(100 * Pet.getTierProgress()));

    // One pet leaves nothing to choose.
    const chips = Pet.roster.length > 1 ? Pet.roster.map((pet) => this.#chipOf(pet)) : [];
    // The chips are replaced before `showCountdowns` runs, since that looks for the travelling
    // pet's chip among them.
    this.#about.find('.roster').replaceChildren(...chips);
    this.#about.find('.roster').hidden = chips.length === 0;
    this.#enable();
    this.showCountdowns();
  }

  showCountdowns(): void {
    if (Pet.isExploring()) this.#summon.text(`Away ${formatClock(Pet.getExploreRemain())}`);
    else this.#summon.text(Pet.summoned ? 'Put Away' : 'Summon');
    this.#summon._element.classList.toggle('primary', !Pet.summoned && !Pet.isExploring());
    // Nothing is found when no chip is marked as away, which includes a roster of one, where no
    // chips are made.
    const traveller = this.#about._element.querySelector('.away .chip-name');
    const remain = Pet.getTripRemain();
    // Once the time is up, the chip shows the colour's name again in place of the clock.
    if (traveller) setText(traveller, remain > 0 ? formatClock(remain) : colourOfNpc(Pet.exploreNpc).name);
  }

  #chipOf(pet: RosterEntry): HTMLElement {
    const { name, swatch } = colourOfNpc(pet.npcIdx);
    const [isActive, isAway] = [pet.npcIdx === Pet.npcIdx, pet.npcIdx === Pet.exploreNpc];
    const chip = createElement('div', 'pet-chip');
    chip.classList.toggle('active', isActive);
    chip.classList.toggle('out', isActive && Pet.summoned);
    chip.classList.toggle('away', isAway);
    chip.style.setProperty('--swatch', swatch);
    chip.append(createElement('span', 'pet-swatch'), createText('span', 'chip-name', name));
    const atHome = isActive ? (Pet.summoned ? 'out' : 'put away') : 'tap to bring out';
    const lines = [
      `${pet.name || BREED}  ·  Lv ${pet.level}  ·  ${isAway ? 'exploring' : atHome}`,
      `${TIER_NAMES[pet.tier] ?? ''}  ·  ${abilityText(pet)}`,
      `Storage: ${storageText(pet)}`,
      `Claim: ${claimText(pet)}`,
    ];
    attachTooltip(chip, () => block('', ...lines.map((line) => block('', line))));
    // The chip keeps its own number, so a tap asks for that pet even if another has become active
    // since.
    chip.addEventListener('click', () => this.#select(pet.npcIdx));
    return chip;
  }

  #toggle(): void {
    if (!this.#answer.isAwaited && Pet.owned) this.#await()?.petToggle();
  }

  #select(npcIdx: number): void {
    if (this.#answer.isAwaited) return;
    // A travelling pet is refused here only while time remains on its trip; after that the tap is
    // sent to the server.
    if (npcIdx === Pet.exploreNpc && Pet.getTripRemain() > 0) this.#say('That one is away exploring.');
    else if (npcIdx !== Pet.npcIdx || !Pet.summoned) this.#await()?.petSelect(npcIdx);
  }

  #beginRenaming(): void {
    if (this.#answer.isAwaited || !Pet.owned) return;
    // Starts from the pet's own name, not the breed shown in its stead, so confirming without a
    // change sends nothing.
    this.#newName.text(Pet.name);
    this.#about.find('.rename-row').hidden = false;
    this.#newName._element.focus();
    this.#newName._element.select();
  }

  #endRenaming(): void {
    this.#newName._element.blur();
    this.#about.find('.rename-row').hidden = true;
  }

  /** An empty name clears the pet's own. */
  #rename(): void {
    // Read before the row closes. The row closes whatever the outcome; `undefined` or an unchanged
    // name sends nothing.
    const name = this.#newName.sendable();
    this.#endRenaming();
    if (name !== undefined && name !== Pet.name) this.#await()?.petRename(name);
  }

  /** The server to ask, if there is one; the buttons then wait for its answer. */
  #await(): typeof netGame {
    // Without a connection no wait begins, and the `null` returned makes the caller's `?.` skip
    // its request.
    if (netGame) this.#answer.begin();
    this.#enable();
    return netGame;
  }

  #enable(): void {
    const isOff = this.#answer.isAwaited || Pet.isExploring();
    // This only sets a class; the handlers check for a running wait themselves.
    for (const button of ['.summon', '.rename']) this.#about.find(button).classList.toggle('disabled', isOff);
  }
}
