/** What a merchant's window asks before it sends. */
import { ITEM_LIFESPAN_MAX, ITMSTACKABLE, MAX_STACK_SIZE } from '#src/constants/items';
import type { InventoryData } from '#src/gamedata/bag/InventoryData';
import { itemName } from '#src/gamedata/bag/items/itemName';
import { priceText } from '#src/gamedata/trade/priceText';
import { ItemPrice } from '#src/gamedata/trade/shop/ItemPrice';
import { repairQuote } from '#src/gamedata/trade/shop/repairs';
import type { StockEntry } from '#src/gamedata/trade/shop/ShopData';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { askCount, askYesNo, mostOf } from '../../questions/askCount';

/**
 * The questions are shown as markup, so the name has to be escaped here. A kind without a name
 * becomes "this item".
 */
const boldName = (kind: Pick<StockEntry, 'itemType' | 'itemNo'>): string =>
  `<b>${ui.escapeHtml(itemName(kind) || 'this item')}</b>`;

const forPrice = (quote: number | null): string => (quote === null ? '' : ` for ${priceText(quote)}`);

const confirm = (question: string, then: () => void) => askYesNo(question, then, { markup: true });

export function askToBuy(npcIdx: number, inventory: InventoryData, entry: StockEntry): void {
  const { tabId, itemId, itemType, itemNo } = entry;
  // The price is asked for again rather than taken from the entry, so the question shows what
  // holds when it opens.
  const quote = ItemPrice.getBuyPrice(itemType, itemNo);
  const buy = (count: number) => netGame?.npcTrade(npcIdx, [{ tabId, itemId, count }], []);
  if (!ITMSTACKABLE[itemType]) {
    confirm(`Buy ${boldName(entry)}${forPrice(quote)}?`, () => buy(1));
    return;
  }
  const balance = inventory.balance();
  // With a balance of 1000 and a price of 300 the most is 3, or the stack limit if that is lower.
  // It doesn't fall below 1, so that the question can still be put when the purse is short. A
  // price of null or 0 skips the division and leaves the stack limit alone.
  const max = quote ? Math.max(1, Math.min(Math.floor(balance / quote), MAX_STACK_SIZE)) : MAX_STACK_SIZE;
  const hint = (count: number) => {
    if (quote === null || count === 0) return '';
    // This can show although max follows the purse, because max is at least 1: one piece at 300
    // with a balance of 200 is still too dear.
    const lack = quote * count > balance ? `<span class="too-dear"> (you have ${priceText(balance)})</span>` : '';
    return `Total: <b>${priceText(quote * count)}</b>${lack}`;
  };
  const message = `How many ${boldName(entry)} do you want to buy?`;
  askCount({ message, verb: 'Buy', max, value: 1, hint, markup: true }, buy);
}

export function askToSell(npcIdx: number, inventory: InventoryData, item: PlacedItem): void {
  const quote = ItemPrice.getSellPrice(item);
  const sell = (count: number) => {
    // The bag may change while the question is open. So the piece is looked up when the answer
    // comes; if it is gone nothing is sent, and if fewer are left the count shrinks to those.
    const there = inventory.findAgain(item);
    if (there)
      netGame?.npcTrade(npcIdx, [], [{ slot: inventory.indexOf(item), count: Math.min(count, mostOf(there)) }]);
  };
  const max = mostOf(item);
  if (max === 1) {
    confirm(`Sell ${boldName(item)}${forPrice(quote)}?`, () => sell(1));
    return;
  }
  // A count beyond the stack is reckoned as the whole stack: 12 of a stack of 10 at 50 each shows
  // 500.
  const hint = (count: number) =>
    quote === null || count === 0 ? '' : `You receive: <b>${priceText(quote * Math.min(count, max))}</b>`;
  const message = `How many ${boldName(item)} do you want to sell?`;
  askCount({ message, verb: 'Sell', max, hint, markup: true }, sell);
}

export function askToRepair(npcIdx: number, inventory: InventoryData, item: PlacedItem): void {
  confirm(`Repair ${boldName(item)} to ${ITEM_LIFESPAN_MAX}%${forPrice(repairQuote(item))}?`, () => {
    // The slot is worked out after the answer, as the piece may have moved since the card was
    // drawn.
    if (inventory.findAgain(item)) netGame?.repairAtNpc(npcIdx, inventory.indexOf(item));
  });
}

/**
 * Count and bill serve the wording alone. The request carries nothing but the NPC, so it doesn't
 * pin down the pieces that the question counted.
 */
export function askToRepairAll(npcIdx: number, count: number, bill: number | null): void {
  const cost = bill === null ? '' : ` for <b>${priceText(bill)}</b>`;
  const question = `Repair all <b>${count}</b> ${count === 1 ? 'item' : 'items'} to ${ITEM_LIFESPAN_MAX}%${cost}?`;
  confirm(question, () => netGame?.repairAllAtNpc(npcIdx));
}
