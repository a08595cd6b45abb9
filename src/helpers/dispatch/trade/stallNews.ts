/** What the chat tells of stalls: that one has opened, what it traded, and what the own traded while its owner was away. */

import { VENDNOTIFY_BOUGHT, VENDNOTIFY_SOLD } from '#src/constants/serverCodes';
import { itemName } from '#src/gamedata/bag/items/itemName';
import { priceText } from '#src/gamedata/trade/priceText';
import { counted } from '#src/util/text/counted';
import type { ZoneEvents } from '../types';
import { setAccountBalances } from './setAccountBalances';

type Notice = ZoneEvents['vend_notify'];
type OfflineSale = ZoneEvents['vend_offline_log']['sales'][number];

const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** The parts of a log, until the last has come. */
const offlineSales: OfflineSale[] = [];

/**
 * Without this, the parts of a log that broke off would be counted into the next one.
 */
export function dropOfflineSales(): void {
  offlineSales.length = 0;
}

/**
 * The count shows only above one: 3 gives "3x " and the name, 1 just the name. A kind without a
 * name becomes "an item".
 */
const goodsOf = (trade: { itemType: number; itemNo: number; count: number }): string =>
  `${trade.count > 1 ? `${trade.count}x ` : ''}${itemName(trade) || 'an item'}`;

/**
 * The fields that a notice carries tell its kind: a map for an opening, a tax for a Diamond trade.
 * What is left is told apart by its action, and an unknown action says nothing.
 */
export function onNotice(notice: Notice): void {
  if ('mapId' in notice) tellOpening(notice);
  else if ('tax' in notice) tellDiamondTrade(notice);
  else if (notice.action === VENDNOTIFY_SOLD || notice.action === VENDNOTIFY_BOUGHT) {
    const goods = goodsOf(notice);
    const deed = notice.action === VENDNOTIFY_SOLD ? `bought ${goods} from` : `sold ${goods} to`;
    GCM.vendSale(`${notice.otherName} ${deed} your shop for ${priceText(notice.total)}.`);
  }
}

function tellOpening({ otherName, shopName, mapId, diamond }: Extract<Notice, { mapId: number }>): void {
  const zone = QuestGuide.zoneName(mapId);
  // A name of nothing but spaces counts as none.
  const name = shopName.trim() || 'Shop';
  GCM.vending(`${otherName} opened a ${diamond ? 'Diamond shop' : 'shop'}: "${name}"${zone ? ` in ${zone}` : ''}.`);
}

/** Whoever was paid is told the tax. */
function tellDiamondTrade(trade: Extract<Notice, { tax: number }>): void {
  const { what, owner, otherName, total, tax, balance } = trade;
  // `what` is seen from the stall, whoever reads the line: SOLD means that the customer bought.
  const hasStallSold = what === VENDNOTIFY_SOLD;
  const deed = hasStallSold ? `bought ${goodsOf(trade)} from` : `sold ${goodsOf(trade)} to`;
  const [customer, whose] = owner ? [otherName, 'your'] : ['You', `${otherName}'s`];
  // The reader was paid if they own a stall that sold, or sold to a stall that isn't theirs; in
  // both cases the two flags are equal. With a total of 100 and a tax of 5 the note says 95
  // received.
  const taxNote =
    owner === hasStallSold ? ` (${priceText(tax, true)} tax, you received ${priceText(total - tax, true)})` : '';
  GCM.vendSale(`${customer} ${deed} ${whose} Diamond shop for ${priceText(total, true)}${taxNote}.`);
  // Null means that the notice brought no balance, while 0 is a real one and must get through.
  if (balance !== null) setAccountBalances(balance);
}

export function onOfflineLog({ more, sales: part }: ZoneEvents['vend_offline_log']): void {
  offlineSales.push(...part);
  // Nothing is told before the last part, and an empty log opens no window.
  if (more || offlineSales.length === 0) return;
  // Takes the sales out and empties the shared list in one go, so the next log starts afresh.
  const sales = offlineSales.splice(0);
  const rows = sales.map((sale) => {
    const [line, age] = [describeSale(sale), _offlineSaleAgo(sale.secondsAgo)];
    GCM.vendSale(`While you were offline, ${line} (${age}).`);
    // Names of players come from outside and this goes into markup, so the line is escaped. The
    // age is built here from numbers and fixed words.
    return `<div>${ui.escapeHtml(line)} <span class="age">${age}</span></div>`;
  });
  const totals = totalsOf(sales);
  const summary = [
    `<div>While you were offline your shop made ${counted(sales.length, 'trade')}:</div>`,
    `<div class="offline-trades">${rows.join('')}</div>`,
    totals && `<div>${ui.escapeHtml(totals)}</div>`,
  ];
  ui.safeOpen('The list of your trades', () => ui.messageBox(summary.join(''), ['OK'], { markup: true }));
}

function describeSale(sale: OfflineSale): string {
  const { what, diamond, otherName, total, tax } = sale;
  const goods = `${goodsOf(sale)} for ${priceText(total, diamond)}`;
  if (what !== VENDNOTIFY_SOLD) return `${otherName} sold you ${goods}`;
  return `${otherName} bought ${goods}${diamond && tax > 0 ? ` (you received ${priceText(total - tax, true)})` : ''}`;
}

/**
 * Up to four sums, earned before spent; a sum of zero is left out. With no sums the text is empty,
 * and the summary then gets no line for it.
 */
function totalsOf(sales: readonly OfflineSale[]): string {
  const totals: string[] = [];
  for (const isEarned of [true, false]) {
    for (const diamond of [false, true]) {
      // Tax comes off only what was earned in Diamonds: sales of 100 and 50 with taxes of 5 and 2
      // add up to 143.
      const sum = sales
        .filter((sale) => (sale.what === VENDNOTIFY_SOLD) === isEarned && sale.diamond === diamond)
        .reduce((so, { total, tax }) => so + total - (isEarned && diamond ? tax : 0), 0);
      if (sum > 0) totals.push(`${isEarned ? 'Earned' : 'Spent'} ${priceText(sum, diamond)}`);
    }
  }
  return totals.join(' · ');
}

/** The server sends an age, so that a wrong clock here can't skew it. */
function _offlineSaleAgo(seconds: number): string {
  // Each step rounds down: 59 seconds is "just now", 3599 is "59m ago", and 90000 is "1d ago".
  if (seconds < MINUTE) return 'just now';
  if (seconds < HOUR) return `${Math.floor(seconds / MINUTE)}m ago`;
  return seconds < DAY ? `${Math.floor(seconds / HOUR)}h ago` : `${Math.floor(seconds / DAY)}d ago`;
}
