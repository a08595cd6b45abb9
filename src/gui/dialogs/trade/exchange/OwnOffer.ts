/*
 * Checks each move against the trade's model, sends it to the server and then writes it into the
 * model, whose change redraws the window. Items and ruridu may change until the player locks; the
 * exchange needs both locks. Counts are asked in a question that is answered later, so the state
 * is checked again when the answer comes.
 */
import { TRADE_ACTION_CANCEL, TRADE_ACTION_EXECUTE, TRADE_ACTION_LOCK } from '#src/constants/serverCodes';
import type { InventoryData } from '#src/gamedata/bag/InventoryData';
import { ItemRestrict } from '#src/gamedata/bag/items/ItemRestrict';
import { isSameItem } from '#src/gamedata/bag/items/isSameItem';
import { CANNOT_BE_TRADED } from '#src/gamedata/trade/stalls/VendShopData';
import type { TradeData } from '#src/gamedata/trade/TradeData';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { askCount, mostOf } from '../../questions/askCount';

/** The player's moves in one trade. Each is sent and noted in the model at once, for the server echoes none. */
export class OwnOffer {
  readonly #trade: TradeData;
  readonly #inventory: InventoryData;
  /** A question may be answered when the model holds the next trade already. */
  #isOver = false;

  constructor(trade: TradeData, inventory: InventoryData) {
    this.#trade = trade;
    this.#inventory = inventory;
  }

  get isOpen(): boolean {
    return !this.#isOver && this.#trade.active && !this.#trade.myLocked;
  }

  get mayExchange(): boolean {
    const { active, myLocked, theirLocked, myConfirmed } = this.#trade;
    return active && myLocked && theirLocked && !myConfirmed;
  }

  offerItem(item: PlacedItem): void {
    if (!this.isOpen) return;
    // The slot is picked before the question and stays tied to it; `#sendOffer` drops the answer
    // if the slot has been filled meanwhile.
    const tradeSlot = this.#trade.firstFreeSlot();
    const max = mostOf(item);
    const send = (count: number) => this.#sendOffer(tradeSlot, item, count);
    if (!ItemRestrict.canTrade(item)) GCM.system(CANNOT_BE_TRADED);
    else if (tradeSlot < 0) GCM.system('Your trade offer is full.');
    else if (max > 1) this.#ask({ message: 'How many do you want to offer?', verb: 'Offer', max }, send);
    else send(1);
  }

  withdrawItem(tradeSlot: number): void {
    if (!this.isOpen || !this.#trade.myOffer[tradeSlot]) return;
    // A quantity of 0 takes the item back out of the trade slot.
    netGame?.tradeAddItem(tradeSlot, 0, 0);
    this.#trade.setMyOffer(tradeSlot, 0);
  }

  offerRuridu(): void {
    if (!this.isOpen) return;
    const message = 'How many ruridu do you want to offer?';
    // The minimum of 0 lets the player take all ruridu back.
    this.#ask({ message, verb: 'Ok', min: 0, max: this.#inventory.balance(), value: this.#trade.myRuridu }, (wish) => {
      if (!this.isOpen) return;
      // The balance may have dropped since the question: a wish of 500 with 300 left sends 300.
      const amount = Math.min(wish, this.#inventory.balance());
      netGame?.tradeAddRuze(amount);
      this.#trade.setMyRuridu(amount);
    });
  }

  lock(): void {
    if (!this.isOpen) return;
    // Stops here after a withdrawal, so that the player sees the changed offer before it is
    // locked; the next press checks anew.
    if (this.#withdrawWhatIsGone()) {
      GCM.system('An item you offered is no longer there. Check your offer, then press Lock.');
      return;
    }
    netGame?.tradeReply(TRADE_ACTION_LOCK, this.#trade.targetIdx);
    this.#trade.setMyLocked();
  }

  /** Once only: a second would take the first back. */
  exchange(): void {
    if (!this.mayExchange) return;
    netGame?.tradeReply(TRADE_ACTION_EXECUTE, this.#trade.targetIdx);
    this.#trade.setMyConfirmed();
  }

  /** Cancels the trade, unless it has ended already. */
  end(): void {
    // Set even if the trade has ended already, so that a late answer can't reach the next trade.
    this.#isOver = true;
    if (!this.#trade.active) return;
    netGame?.tradeReply(TRADE_ACTION_CANCEL, this.#trade.targetIdx);
    this.#trade.end();
    GCM.system('Trade cancelled.');
  }

  #ask(...question: Parameters<typeof askCount>): void {
    const box = askCount(...question);
    box.listen(this.#trade, 'ended', () => box.close());
  }

  #sendOffer(tradeSlot: number, item: PlacedItem, count: number): void {
    const invSlot = this.#inventory.indexOf(item);
    if (!this.isOpen || this.#trade.myOffer[tradeSlot] || this.#trade.hasInvSlot(invSlot)) return;
    const there = this.#inventory.findAgain(item);
    if (!there) return;
    // The stack may have shrunk since the question: of 9 wished with 4 left, 4 are offered.
    const quantity = Math.min(count, mostOf(there));
    netGame?.tradeAddItem(tradeSlot, invSlot, quantity);
    // The copy holds the offered quantity, not the stack's, and is what `#withdrawWhatIsGone`
    // compares with the bag later.
    this.#trade.setMyOffer(tradeSlot, invSlot, { ...there, quantity });
  }

  /** The server hands over what lies in a slot at the end, whatever lay there when it was offered. */
  #withdrawWhatIsGone(): boolean {
    let isChanged = false;
    for (const [tradeSlot, offer] of this.#trade.myOffer.entries()) {
      if (!offer) continue;
      const there = this.#inventory.findBySlot(offer.invSlot);
      // A larger stack is fine: an offer of 5 stands while 9 lie there, and is withdrawn at 4.
      if (there && isSameItem(there, offer.item) && there.quantity >= offer.item.quantity) continue;
      this.withdrawItem(tradeSlot);
      isChanged = true;
    }
    return isChanged;
  }
}
