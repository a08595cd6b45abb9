/*
 * Draws the pet's pouch from the shared `Pet` state and turns clicks on slots, filter chips, the
 * Claim button and the auto-loot box into requests on `netGame`. A click never moves an item by
 * itself: show() redraws everything from `Pet` after a push, and showCountdowns() redraws just the
 * parts that follow the clock. Claims, single takes and filter changes all pass through #await(),
 * so while one of them is unanswered none of the others is sent. Auto-loot goes out without
 * waiting.
 */
import { abilityText, claimText, HOLD_SOON_SECS, LOOT, LOOT_NAMES, TIER_NAMES } from '#src/gamedata/pets/petAbilities';
import type { Dialog } from '#src/gui/widgets/Dialog';
import type { Button } from '#src/gui/widgets/inputs/Button';
import type { Checkbox } from '#src/gui/widgets/inputs/Checkbox';
import { ItemGrid } from '#src/gui/widgets/items/ItemGrid';
import type { Item } from '#src/net/packets/values/packedItem';
import { createText } from '#src/platform/dom';
import { formatClock } from '#src/util/text/formatClock';
import { withCommas } from '#src/util/text/withCommas';
import { AwaitedAnswer } from '../AwaitedAnswer';
import { holdText, isPouchFull, pouchHint } from './pouchTexts';

/** What the pet has looted, what it is to loot, and the ways to take it. Every rule is the server's. */
export class PouchPanel {
  readonly #window: Dialog;
  readonly #say: (message: string) => void;
  readonly #answer: AwaitedAnswer;
  readonly #grid: ItemGrid<Item>;
  readonly #claim: Button;
  readonly #autoLoot: Checkbox;
  /** By their loot bit. */
  readonly #filters = new Map(LOOT_NAMES.map(([bit, name]) => [bit, createText('div', 'pet-chip', name)]));

  constructor(window: Dialog, say: (message: string) => void) {
    this.#window = window;
    this.#say = say;
    // Runs when a request has gone unanswered for too long. The Claim button is redrawn first so
    // that it can be used again, then the pouch is asked for afresh, since the panel can't tell
    // whether the request was carried out.
    this.#answer = new AwaitedAnswer(window, () => {
      this.showCountdowns();
      netGame?.petBag();
    });
    this.#grid = new ItemGrid(this.#window.find('.pouch-slots'), { clicks: true });
    this.#grid.on('click', (_, slotNo) => this.#take(slotNo));
    this.#claim = ui.button(window, '.claim')!.on('clicked', () => this.#takeAll());
    this.#autoLoot = ui.checkbox(window, '.auto-loot')!;
    // Without a pet of one's own or a connection nothing is sent, and the tick goes back to what
    // `Pet` holds.
    this.#autoLoot._element.addEventListener('click', () => {
      if (Pet.owned && netGame) netGame.petAutoLoot(this.#autoLoot.checked());
      else this.#autoLoot.checked(Pet.autoLoot);
    });
    for (const [bit, chip] of this.#filters) {
      // The XOR flips one bit and keeps the rest: 31 with a bit of 4 gives 27, and 27 gives 31
      // again. `Pet.smart` is tested first, so that a click for another pet doesn't start a wait.
      chip.addEventListener('click', () => Pet.smart && this.#await()?.petLootFilter(Pet.lootActive ^ bit));
      this.#window.find('.filters').append(chip);
    }
  }

  /** Any push of the pouch answers whatever was asked. */
  show(): void {
    // This has to come before showCountdowns() below, which keeps Claim disabled for as long as an
    // answer is awaited.
    this.#answer.end();
    this.#window.write('.pouch-hint', Pet.pouchLoaded ? pouchHint() : 'Asking your pet…');
    if (!Pet.pouchLoaded) return;
    this.#window.write('.pouch-title', `Pouch  ${Pet.bagUsed()}/${Pet.storage}`);
    // On the tab, which shows while another is open.
    this.#window.write('[data-tab="pouch"] .text', isPouchFull() ? 'Pouch · FULL' : 'Pouch');
    this.#window.find('[data-tab="pouch"]').classList.toggle('full', isPouchFull());

    const ability = Pet.activeAbility();
    this.#window.write('.ability-tier', TIER_NAMES[Pet.tier] ?? '');
    this.#window.write('.ability-text', abilityText(ability));
    this.#window.write('.ability-rule', Pet.lootCan ? `Claim: ${claimText(ability)}` : '');
    this.#window.find('.filters').hidden = !Pet.smart;
    for (const [bit, chip] of this.#filters) chip.classList.toggle('active', (Pet.lootActive & bit) !== 0);
    this.#autoLoot.checked(Pet.autoLoot);
    this.#autoLoot._element.classList.toggle('disabled', !Pet.owned || !Pet.lootCan);

    this.#window.write('.held-ruze', `Ruze held: ${withCommas(Pet.heldRuze)}`);
    // Ruze that is already held stays in view even if the present pet can't loot any.
    this.#window.find('.held-ruze').hidden = !(Pet.lootCan & LOOT.RUZE) && Pet.heldRuze === 0;
    // The place in `Pet.bag` is the slot number that clicks and hold times use, so an empty slot
    // is filled with undefined and not left out.
    this.#grid.fill(Pet.bag.map(({ item }) => item ?? undefined));
    // Slots count from 0: with a storage of 2, cells 0 and 1 are ordinary and cell 2 is the first
    // extra one.
    for (const [slotNo, cell] of this.#grid.cells.entries())
      cell._element.classList.toggle('extra', slotNo >= Pet.storage);
    this.showCountdowns();
  }

  /**
   * Needs no new push, as it reads the remaining times from `Pet` on each call. #await() also
   * calls it, to disable Claim at once.
   */
  showCountdowns(): void {
    const remain = Pet.getClaimRemain();
    // A remainder of 1200 seconds reads "Claim in 20:00", unless something is held: held items can
    // be claimed during the wait.
    if (remain === 0) this.#claim.text('Claim');
    else this.#claim.text(Pet.hasHeld() ? 'Claim held' : `Claim in ${formatClock(remain)}`);
    this.#claim._element.classList.toggle('disabled', this.#answer.isAwaited || !Pet.mayClaim());

    for (const [slotNo, { _element: cell }] of this.#grid.cells.entries()) {
      const seconds = Pet.holdRemain(slotNo);
      // The style writes it on the cell: a label of its own would chase the item's tooltip away.
      cell.dataset.hold = seconds ? holdText(seconds) : '';
      // 0 means that the slot has no timer, so it must not count as ending soon.
      cell.classList.toggle('soon', seconds > 0 && seconds <= HOLD_SOON_SECS);
    }
  }

  /** Taking one item would start the whole wait, as a claim does. */
  #take(slotNo: number): void {
    // While the pet has a claim wait, only a slot with a running hold may be taken singly; a click
    // on another slot just explains Claim and sends nothing.
    if (Pet.claimWait && !Pet.holdRemain(slotNo)) this.#say('Use Claim -- it takes everything that fits.');
    else this.#await()?.petPouchTake(slotNo);
  }

  #takeAll(): void {
    if (Pet.isPouchEmpty()) return;
    if (Pet.mayClaim()) this.#await()?.petBagTakeAll();
    else this.#say(`Your pet will hand things over in ${formatClock(Pet.getClaimRemain())}.`);
  }

  /** The server, if it may be asked now; the panel then waits for its answer. */
  #await(): typeof netGame {
    // Null ends the callers' optional chain, so the request is dropped without a message. The wait
    // begins before the server is handed out, which makes a second click in a row find it already
    // awaited.
    if (this.#answer.isAwaited || !Pet.owned || !netGame) return null;
    this.#answer.begin();
    this.showCountdowns();
    return netGame;
  }
}
