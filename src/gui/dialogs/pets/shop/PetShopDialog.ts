/*
 * Sells pets and costumes from the shared `PetShop` catalogue. A change in `PetShop` or `Pet` ends
 * any wait and redraws the window, so a purchase is never assumed here but shows once a push has
 * brought it. Both kinds of purchase check the price locally, then pass through #await(), which
 * lets one request out at a time. PetStage shows the selected pet's model and CostumeList the
 * costumes.
 */
import './petshop.css';
import '../petFace.css';
import { SND } from '#src/audio/SND';
import { PAY, type PetOffer } from '#src/gamedata/pets/PetShop';
import { abilityText, claimText, storageText, TIER_NAMES } from '#src/gamedata/pets/petAbilities';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import { withCommas } from '#src/util/text/withCommas';
import { AwaitedAnswer } from '../AwaitedAnswer';
import { CostumeList } from './CostumeList';
import { choiceOf, isOwned } from './choiceOf';
import { PetStage } from './PetStage';

ui.loadTemplateFile('petshop');

/** The pet vendor's window: pets by their colour, and their costumes. Only the server knows whether a purchase holds. */
export class PetShopDialog extends TransientDialog {
  static override openSoundIdx = SND.NPC_WINDOW;

  /**
   * Fields are set right after super() has returned, so the window's elements can already be found
   * here.
   */
  readonly #stage = new PetStage(this);
  readonly #costumes = new CostumeList(this.find('.item-cards'), (itemNo) => this.#buyCostume(itemNo));
  readonly #buy = ui.button(this, '.buy')!;
  readonly #payDiamonds = ui.button(this, '.pay-diamonds')!;
  /**
   * If no answer comes, the catalogue is asked for again, which also brings the window up to date.
   */
  readonly #answer = new AwaitedAnswer(this, () => netGame?.petShopOpen());
  /** By its row of the NPC table, so that a new catalogue never moves it onto another pet. */
  #selected = 0;

  constructor() {
    super('petshop');
    ui.tabpanel(this, '.tabpanel');
    this.#buy.on('clicked', () => this.#buyPet(PAY.RP));
    this.#payDiamonds.on('clicked', () => this.#buyPet(PAY.DIAMONDS));
    // A purchase may show in either model, so a change in one of them is enough to free the
    // buttons.
    for (const model of [PetShop, Pet]) {
      this.listen(model, 'changed', () => {
        this.#answer.end();
        this._rebuild();
      });
    }
    this.stayNearServiceNpc();
    // Draws at once what an earlier visit has loaded, or the waiting note, before the fresh
    // catalogue is asked for.
    this._rebuild();
    // Prices may have changed since the last visit.
    netGame?.petShopOpen();
    this.center();
  }

  _rebuild(): void {
    if (!PetShop.loaded) {
      this.write('.shop-note', 'Asking the merchant…');
      return;
    }
    // Happens only until something is selected. Later catalogues leave the choice alone, even if
    // the first pet changes.
    if (!this.#selected && PetShop.pets.length > 0) this.#select(PetShop.pets[0].npcIdx);
    this.find('.choices').replaceChildren(...PetShop.pets.map((pet) => this.#choiceOf(pet)));
    this.#costumes.show();
    this.write('.balances', `You have ${withCommas(PetShop.rp)} RP  ·  ${withCommas(PetShop.diamonds)} DP`);

    // Null if the catalogue no longer has the selected pet; the price is then blank and Buy
    // disabled.
    const pet = PetShop.petByNpc(this.#selected);
    this.write('.pet-price', pet ? PetShop.priceText(pet) : '');
    this.write('.shop-note', this.#noteFor(pet));
    this.#showButtons(pet);
    if (!pet) return;
    this.write('.tier', TIER_NAMES[pet.tier] ?? '');
    this.write('.ability', abilityText(pet));
    this.write('.storage', storageText(pet));
    this.write('.claim', claimText(pet));
  }

  /**
   * Only changes the model and the number. The cells and texts need a _rebuild() afterwards.
   */
  #select(npcIdx: number): void {
    this.#selected = npcIdx;
    this.#stage.show(npcIdx);
  }

  #choiceOf(pet: PetOffer): HTMLElement {
    const cell = choiceOf(pet, pet.npcIdx === this.#selected);
    cell.addEventListener('click', () => {
      // Selecting the same pet again would load its model anew for nothing.
      if (pet.npcIdx === this.#selected) return;
      this.#select(pet.npcIdx);
      this._rebuild();
    });
    return cell;
  }

  #showButtons(pet: PetOffer | null): void {
    // A pet priced at 1,500 RP or 500 DP gets two buttons, "Pay 1,500 RP" and "Pay 500 DP". Any
    // other gets a single "Buy".
    const hasChoice = pet !== null && PetShop.isEitherOr(pet);
    this.#buy.text(hasChoice ? `Pay ${withCommas(pet.rp)} RP` : 'Buy');
    this.#buy._element.classList.toggle('disabled', !pet || !mayBuy(pet, PAY.RP));
    this.#payDiamonds._element.hidden = !hasChoice;
    if (!hasChoice) return;
    this.#payDiamonds.text(`Pay ${withCommas(pet.diamonds)} DP`);
    this.#payDiamonds._element.classList.toggle('disabled', !mayBuy(pet, PAY.DIAMONDS));
  }

  /**
   * The first note that applies wins: owning the pet matters more than an empty stock or a lack of
   * money.
   */
  #noteFor(pet: PetOffer | null): string {
    if (pet && isOwned(pet.npcIdx)) return 'You already have this one. Pick it from your Pet window.';
    if (PetShop.pets.length === 0) return 'The merchant has nothing to sell right now.';
    const shortfall = pet && PetShop.shortfall(pet);
    return shortfall ? `Not enough ${shortfall}.` : 'Drag the pet to turn it around.';
  }

  /** The way to pay counts only for a pet that leaves the choice. */
  #buyPet(way: number): void {
    const pet = PetShop.petByNpc(this.#selected);
    // mayBuy() comes before #await(), so that a refused click doesn't start a wait and block the
    // next purchase.
    if (pet && mayBuy(pet, way)) this.#await()?.petShopBuyPet(pet.npcIdx, PetShop.isEitherOr(pet) ? way : PAY.ONLY_WAY);
  }

  #buyCostume(itemNo: number): void {
    // Looks the costume up again at the click, as its price or the balance may have changed since
    // the card was drawn.
    const costume = PetShop.costumes.find((each) => each.itemNo === itemNo);
    if (costume && PetShop.diamonds >= costume.diamonds) this.#await()?.petShopBuyCostume(itemNo);
  }

  /** The server, if it may be asked now; the window then waits for its answer. */
  #await(): typeof netGame {
    if (this.#answer.isAwaited || !netGame) return null;
    this.#answer.begin();
    return netGame;
  }
}

/**
 * With 500 diamonds and no RP, a pet for 1,500 RP or 500 DP may be bought by diamonds but not by
 * RP. Without such a choice `way` is ignored and the shortfall alone decides.
 */
function mayBuy(pet: PetOffer, way: number): boolean {
  if (isOwned(pet.npcIdx) || PetShop.shortfall(pet)) return false;
  return !PetShop.isEitherOr(pet) || PetShop.canPay(pet, way === PAY.RP ? 'rp' : 'dp');
}

declare global {
  interface UI {
    PetShopDialog: typeof PetShopDialog;
    petShopDialog: () => PetShopDialog;
  }
}
ui.PetShopDialog = PetShopDialog;
ui.petShopDialog = () => ui.openOnce(PetShopDialog);
