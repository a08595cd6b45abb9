/** Trading with another player. Only the partner has a say in a running trade, and only who was asked can begin one. */
import {
  TRADE_ACTION_ACCEPT,
  TRADE_ACTION_CANCEL,
  TRADE_ACTION_EXECUTE,
  TRADE_ACTION_LOCK,
  TRADE_ACTION_REQUEST,
} from '#src/constants/serverCodes';
import { TradeData } from '#src/gamedata/trade/TradeData';
import { askOnce, askToAcceptInZone, closeRequest } from '../questions';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';

/**
 * The same key opens and closes a request's box, so there is at most one for each asker.
 */
const requestOf = (objectIdx: number): string => `trade ${objectIdx}`;

export function onAction({ action, objectIdx }: ZoneEvents['trade_action'], session: Session): void {
  const { trade } = session.player;
  const other = GZM.findByServerObjectIdx(objectIdx);
  const name = (other?.type === 'char' && other.name) || 'A nearby player';
  // Tested first, so whatever the partner sends stays within the running trade and cannot start
  // another.
  if (trade.isPartner(objectIdx)) fromPartner(action, trade);
  else if (action === TRADE_ACTION_REQUEST) onRequest(objectIdx, name, session);
  else if (action === TRADE_ACTION_ACCEPT) onAccept(objectIdx, name, session);
  else if (action === TRADE_ACTION_CANCEL && trade.asked.delete(objectIdx)) {
    // The delete succeeds only for somebody who had been asked, so a stranger's cancel says
    // nothing. While a trade runs, the sender is a third player turning down a request.
    GCM.system(trade.active ? `${name} declined your trade request.` : 'The trade was cancelled.');
  }
}

function fromPartner(action: number, trade: TradeData): void {
  if (action === TRADE_ACTION_LOCK) trade.setTheirLocked();
  // A lock leaves here as well, with the trade still running.
  if (action !== TRADE_ACTION_CANCEL && action !== TRADE_ACTION_EXECUTE) return;
  GCM.system(action === TRADE_ACTION_EXECUTE ? 'Trade complete.' : 'The trade was cancelled.');
  trade.end();
}

function onRequest(objectIdx: number, name: string, session: Session): void {
  const { gn, player } = session;
  const decline = () => gn.tradeReply(TRADE_ACTION_CANCEL, objectIdx);
  const accept = () => {
    // Checked when the player answers, not when the request arrives, because another trade may
    // have begun while the box was open.
    if (player.trade.active) {
      GCM.system('You are already in a trade.');
      decline();
    } else {
      gn.tradeReply(TRADE_ACTION_ACCEPT, objectIdx);
      begin(objectIdx, name, session);
    }
  };
  askOnce(requestOf(objectIdx), () => askToAcceptInZone(`${name} wants to trade with you`, { accept, decline }));
}

function onAccept(objectIdx: number, name: string, session: Session): void {
  const { gn, player } = session;
  // Covers a request that was withdrawn or never made. The sender gets a cancel, so as not to be
  // left in a trade that does not exist here.
  if (!player.trade.asked.has(objectIdx)) {
    gn.tradeReply(TRADE_ACTION_CANCEL, objectIdx);
    return;
  }
  // Must come before begin, which replaces targetIdx: the old partner would otherwise never be
  // told.
  if (player.trade.active) gn.tradeReply(TRADE_ACTION_CANCEL, player.trade.targetIdx);
  GCM.system(`${name} accepted your trade request.`);
  begin(objectIdx, name, session);
}

/**
 * Both ways into a trade meet here: accepting a request, and having one's own accepted. Everything
 * pending with this player is cleared before the trade starts.
 */
function begin(objectIdx: number, name: string, { gn, player: { trade } }: Session): void {
  // Outliving the start of the trade, it would cancel that when it is declined.
  closeRequest(requestOf(objectIdx));
  trade.asked.delete(objectIdx);
  trade.begin(objectIdx, name);
  // A falsy answer means that the window did not open; the trade is then cancelled on both sides.
  if (ui.safeOpen('The trade window', () => ui.tradeDialog())) return;
  // Without its window nobody could end it.
  gn.tradeReply(TRADE_ACTION_CANCEL, objectIdx);
  trade.end();
}

export function onItem({ tradeSlot, item }: ZoneEvents['trade_item'], { player: { trade } }: Session): void {
  // Offers outside a running trade are dropped, and so are slots from SLOTS upwards, as valid ones
  // run from 0 to SLOTS - 1.
  if (trade.active && tradeSlot < TradeData.SLOTS) trade.setTheirOffer(tradeSlot, item);
}

export function onMoney({ amount }: ZoneEvents['trade_ruze'], { player: { trade } }: Session): void {
  if (trade.active) trade.setTheirRuridu(amount);
}
