/*
 * Joins the pet card, emotes, wardrobe and pouch in one window and spreads changes of the shared
 * `Pet` state to them. A state change repaints the card, emotes and wardrobe, a bag change only
 * the pouch, and a tick each second only the countdowns. The panels share one hint line through
 * `#say`; when no message holds it, it tells how many emotes of the open tab are still locked.
 */
import './pet.css';
import '../petFace.css';
import { itemName } from '#src/gamedata/bag/items/itemName';
import type { ExploreResult } from '#src/gamedata/pets/Pet';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { isPaused } from '#src/util/isPaused';
import { EmotePanels } from './EmotePanels';
import { PetCard } from './PetCard';
import { PouchPanel } from './PouchPanel';
import { WardrobePanel } from './WardrobePanel';

ui.loadTemplateFile('pet');

const TICK_MS = 1000;
/** So long a message keeps the hint line to itself. */
const SAY_MS = 5000;

/** Where the player looks after their pets. Every control only asks the server; the push that answers repaints. */
export class PetDialog extends TransientDialog {
  /**
   * Static, so a window opened later starts on the tab last used.
   */
  static lastTab = 0;

  readonly #hint = ui.label(this, '.hint-line')!;
  readonly #tabs = ui.tabpanel(this, '.tabpanel')!;
  readonly #card = new PetCard(this, (message) => this.#say(message));
  readonly #emotes = new EmotePanels(this, (message) => this.#say(message));
  readonly #wardrobe = new WardrobePanel(this, (message) => this.#say(message));
  readonly #pouch = new PouchPanel(this, (message) => this.#say(message));
  #sayUntil = 0;
  /** The server has been asked about the trip that should be over. */
  #exploreDue = false;

  constructor() {
    super('pet');
    // Ends at the first index without a button. Each turn has its own `tab`, so each handler opens
    // its own.
    for (let tab = 0; this.#tabs.button(tab); tab++) this.#tabs.button(tab).on('clicked', () => this.#openTab(tab));
    this.listen(Pet, 'changed', () => this.#show());
    this.listen(Pet, 'bag-changed', () => this.#pouch.show());
    this.listen(Pet, 'explore-result', (result) => this.#welcomeHome(result));
    this.every(TICK_MS, () => this.#tick());
    // Registers the open window for `ui.petDialog`; clearing it at the end lets the next call make
    // a new one.
    ui._petDialog = this;
    this.atEnd(() => {
      ui._petDialog = null;
    });

    this.#openTab(PetDialog.lastTab);
    this.#show();
    this.#pouch.show();
    // The model may be from before a reconnection.
    netGame?.petRequestState();
    netGame?.petBag();
    this.center();
  }

  /** An item was dropped on one of the wear slots; the server knows in which it belongs. */
  wearFromBag(item: PlacedItem | null): void {
    if (item) this.#wardrobe.putOn(item);
  }

  #show(): void {
    const body = this.find('.pet-body');
    // True when the body is about to appear or vanish, as when it is hidden and a pet is now
    // owned. It must be read before `hidden` is set below; the window is centred again only in
    // that case.
    const changesSize = body.hidden === Pet.owned;
    body.hidden = !Pet.owned;
    this.find('.no-pet').hidden = Pet.owned;
    if (!Pet.exploreNpc) this.#exploreDue = false;
    this.#card.show();
    this.#emotes.show();
    this.#wardrobe.show();
    this.#showLockCount();
    if (changesSize) ui.recenterDialog(this);
  }

  #openTab(tab: number): void {
    PetDialog.lastTab = tab;
    this.#tabs.index(tab);
    this.#showLockCount();
  }

  #tick(): void {
    if (!Pet.owned) return;
    this.#card.showCountdowns();
    this.#pouch.showCountdowns();
    // Asks once when the time runs out. Without the flag, the request would go out at each tick
    // until the state changed.
    if (!Pet.exploreNpc || Pet.getTripRemain() > 0 || this.#exploreDue) return;
    this.#exploreDue = true;
    netGame?.petRequestState();
  }

  #welcomeHome({ itemType, itemIdx, quantity }: ExploreResult): void {
    this.#exploreDue = false;
    this.#say(`Brought home ${quantity}x ${itemName({ itemType, itemNo: itemIdx }) || 'something'}.`);
  }

  #say(message: string): void {
    this.#hint.text(message);
    this.#sayUntil = Date.now() + SAY_MS;
  }

  #showLockCount(): void {
    // Keeps a repaint or a change of tab from wiping out a message just shown.
    if (isPaused(SAY_MS, this.#sayUntil)) return;
    const locked = this.#emotes.lockedOn(this.#tabs.index());
    this.#hint.text(locked ? `${locked} more unlock as your pet grows fond of you` : '');
  }
}

declare global {
  interface UI {
    PetDialog: typeof PetDialog;
    petDialog: () => PetDialog;
    /** The open one. */
    _petDialog?: PetDialog | null;
  }
}
ui.PetDialog = PetDialog;
// Gives back the open window if there is one, so there is no second set of listeners and timers.
ui.petDialog = () => ui._petDialog ?? new PetDialog();
