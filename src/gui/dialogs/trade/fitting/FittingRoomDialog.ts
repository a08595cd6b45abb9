import './fittingroom.css';
import { turnPreviewBy } from '#src/gui/pointer/turnPreviewBy';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import { closeWithSession } from '#src/helpers/dispatch/questions';
import { createElement, createText } from '#src/platform/dom';
import { cartSubject, characterSubject, mountSubject } from './avatarSubjects';
import { mallItemName, mallPreviewCart, mallPreviewMount, mallPreviewPetItem, type Offer } from './mallEntries';
import { petSubject } from './petSubject';
import type { Subject } from './Subject';

ui.loadTemplateFile('fittingroom');

const FITTING_TITLE = { character: 'Fitting Room', mount: 'Mount Preview', pet: 'Pet Preview', cart: 'Cart Preview' };

export interface FittingEntry extends Offer {
  /** In Diamonds; without one it is free. */
  price?: number;
  /** The price in words, for any other currency. */
  priceText?: string;
  buyLabel?: string;
}

/** Shows an offer on the player, or the player's pet, before it is bought. Its opener asks, and talks to the server. */
export class FittingRoomDialog extends TransientDialog {
  constructor(entry: FittingEntry, onBuy?: () => void) {
    super('fittingroom');
    closeWithSession(this);
    this.atEnd(() => {
      if (ui._fittingRoomDialog === this) ui._fittingRoomDialog = null;
    });
    const subject = subjectOf(entry);
    // Before the stage is measured: the kind decides its size.
    this._element.dataset.preview = subject.kind;
    this.setTitle(FITTING_TITLE[subject.kind]);
    this.#describe(entry, subject);
    this.#offer(entry, onBuy);
    this.#exhibit(subject);
    this.center();
  }

  #describe(entry: FittingEntry, { subLine, rows }: Subject): void {
    this.write('.name', mallItemName(entry) || 'Item');
    this.write('.sub', subLine);
    for (const [label, value] of rows) {
      const row = createElement('div', 'row');
      row.append(createText('span', '', label), createText('span', 'value', value));
      this.find('.rows').append(row);
    }
  }

  #offer({ price = 0, priceText, buyLabel }: FittingEntry, onBuy?: () => void): void {
    const isFree = !(price > 0);
    const cost = this.find('.cost');
    cost.textContent = priceText ?? (isFree ? 'Free' : price.toLocaleString());
    cost.classList.toggle('diamonds', !isFree && priceText === undefined);
    const buy = ui.button(this, '.buy')!;
    buy.text(buyLabel ?? (isFree ? 'Claim' : 'Buy'));
    buy.on('clicked', () => onBuy?.());
  }

  #exhibit(subject: Subject): void {
    const opening = this.find('.opening');
    const loading = this.find('.loading');
    // Closed by now, or another window may have taken the preview.
    const isOurs = () => PreviewRender.isShownIn(opening);
    const { offsetWidth, offsetHeight } = opening;
    PreviewRender.begin(opening, subject.framing(offsetHeight && offsetWidth / offsetHeight));
    this.atEnd(() => isOurs() && PreviewRender.end());
    this.atEnd(turnPreviewBy(this.find('.stage'), opening));
    subject.waitForData(() => {
      if (!isOurs()) return;
      const pawn = subject.makePawn(() => {
        loading.hidden = true;
        if (subject.yaw && isOurs()) PreviewRender.setYaw(subject.yaw);
      });
      // That also ends its motions, a cart's engine and smoke, and what still loads.
      this.atEnd(() => pawn.destroy());
      PreviewRender.setPawn(pawn);
    });
  }
}

function subjectOf(offer: Offer): Subject {
  const mount = mallPreviewMount(offer);
  if (mount) return mountSubject(mount);
  const petItem = mallPreviewPetItem(offer);
  if (petItem) return petSubject(petItem);
  const cart = mallPreviewCart(offer);
  return cart ? cartSubject(offer, cart) : characterSubject(offer);
}

declare global {
  interface UI {
    FittingRoomDialog: typeof FittingRoomDialog;
    /** There is one at most. */
    _fittingRoomDialog: FittingRoomDialog | null;
    /** Its Buy button hands the entry back. */
    fittingRoomDialog<Entry extends FittingEntry>(entry: Entry, onBuy?: (entry: Entry) => void): FittingRoomDialog;
  }
}
ui.FittingRoomDialog = FittingRoomDialog;
ui._fittingRoomDialog = null;
ui.fittingRoomDialog = (entry, onBuy) => {
  ui._fittingRoomDialog?.close();
  ui._fittingRoomDialog = new FittingRoomDialog(entry, () => onBuy?.(entry));
  return ui._fittingRoomDialog;
};
