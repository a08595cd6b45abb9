/*
 * Draws both sides of a trade from the models and hands each click to `OwnOffer`, keeping no trade
 * state of its own. A move changes the model, the model reports `changed`, and `#update` redraws
 * everything from it; moves of the other player and changes in the bag take the same way. The
 * window and the trade end together, whichever of them ends first.
 */
import './trade.css';
import { ITEMTYPE } from '#src/constants/items';
import { ItemRestrict } from '#src/gamedata/bag/items/ItemRestrict';
import { TradeData } from '#src/gamedata/trade/TradeData';
import { ItemGrid } from '#src/gui/widgets/items/ItemGrid';
import type { Item } from '#src/net/packets/values/packedItem';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { Counter } from '../Counter';
import { OwnOffer } from './OwnOffer';

ui.loadTemplateFile('trade');

/** Both offers of the running trade, and the bag to offer from. Closing it cancels the trade. */
export class TradeDialog extends Counter {
  readonly #trade = MC!.trade;
  readonly #inventory = MC!.inventory;
  /**
   * Fields are set from top to bottom, so the two models must stay above this line.
   */
  readonly #offer = new OwnOffer(this.#trade, this.#inventory);
  readonly #mine = new ItemGrid<Item>(this.find('.mine .item-grid'), { cells: TradeData.SLOTS, clicks: true });
  readonly #theirs = new ItemGrid<Item>(this.find('.theirs .item-grid'), { cells: TradeData.SLOTS });
  readonly #bag = new ItemGrid(this.find('.picker .item-grid'), { clicks: true, whenEmpty: 'Nothing left to offer.' });

  constructor() {
    super('trade');
    const offer = this.#offer;
    this.setTitle(`Trade with ${this.#trade.targetName || '...'}`);
    // The cell's index is the trade slot, because `#update` fills the grid slot by slot.
    this.#mine.on('click', (_, tradeSlot) => offer.withdrawItem(tradeSlot));
    this.#bag.on('click', (item) => offer.offerItem(item));
    ui.button(this, '.offer-money')!.on('clicked', () => offer.offerRuridu());
    ui.button(this, '.lock')!.on('clicked', () => offer.lock());
    ui.button(this, '.exchange')!.on('clicked', () => offer.exchange());
    ui.button(this, '.cancel')!.on('clicked', () => this.close());

    for (const model of [this.#trade, this.#inventory]) this.listen(model, 'changed', () => this.#update());
    this.listen(this.#trade, 'ended', () => this.close());
    this.#update();
    this.center();
  }

  /**
   * Runs for the Cancel button and for `ended` alike. In the second case the trade is no longer
   * active, so `end` sends no cancellation.
   */
  override close(): void {
    super.close();
    this.#offer.end();
  }

  #update(): void {
    const trade = this.#trade;
    const { myLocked, theirLocked, myConfirmed } = trade;
    // An empty slot stays in the list as undefined; dropping it would shift the later items to
    // wrong slots.
    this.#mine.fill(trade.myOffer.map((offer) => offer?.item));
    this.#theirs.fill(trade.theirOffer);
    // Confirmed is tested first, since a player who has confirmed is locked as well.
    this.#showSide('.mine', trade.myRuridu, myConfirmed ? 'Confirmed' : myLocked ? 'Locked' : '');
    this.#showSide('.theirs', trade.theirRuridu, theirLocked ? 'Locked' : '');

    // Leaves out money, which is offered through its own button, and whatever is on offer already.
    const isLeft = (item: PlacedItem) =>
      item.itemType !== ITEMTYPE.MONEY && !trade.hasInvSlot(this.#inventory.indexOf(item));
    this.#bag.fill(this.#inventory.inBag().filter(isLeft));
    this.#bag.markRestricted((item) => !ItemRestrict.canTrade(item));
    this.#bag._element.hidden = myLocked;
    this.find('.empty-note').hidden = !myLocked;

    // The class only marks the buttons here; `OwnOffer` checks again whether a move is allowed.
    for (const button of ['.offer-money', '.lock']) this.find(button).classList.toggle('disabled', myLocked);
    this.find('.exchange').classList.toggle('disabled', !this.#offer.mayExchange);
    this.write('.guidance', nextStep(trade));
  }

  /**
   * An empty state means that this side may still change its offer.
   */
  #showSide(side: string, money: number, state: string): void {
    this.find(side).classList.toggle('settled', state !== '');
    this.write(`${side} .money`, `Ruridu: ${money.toLocaleString()}`);
    this.write(`${side} .state`, state);
  }
}

/**
 * Follows the order of a trade: own lock, their lock, own confirmation. The first step that is
 * still open decides the text.
 */
function nextStep({ targetName, myLocked, theirLocked, myConfirmed }: TradeData): string {
  const name = targetName || 'the other player';
  if (!myLocked) return 'Add items and ruridu, then press Lock.';
  if (!theirLocked) return `Waiting for ${name} to lock...`;
  return myConfirmed ? `Waiting for ${name} to exchange...` : 'Check their offer, then press Exchange.';
}

declare global {
  interface UI {
    TradeDialog: typeof TradeDialog;
    tradeDialog: () => TradeDialog;
  }
}
ui.TradeDialog = TradeDialog;
ui.tradeDialog = () => ui.openAnew(TradeDialog);
