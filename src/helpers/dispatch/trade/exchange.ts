/** Trading with another player. Only the partner has a say in a running trade, and only who was asked can begin one. */
import {
  TRADE_ACTION_ACCEPT,
  TRADE_ACTION_CANCEL,
  TRADE_ACTION_EXECUTE,
  TRADE_ACTION_LOCK,
  TRADE_ACTION_REQUEST,
} from '#src/constants/serverCodes';
import { TradeData } from '#src/gamedata/trade/TradeData';
import type { Dialog } from '#src/gui/widgets/Dialog';
import { askInZone } from '../questions';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';

/** The open requests by who asks. One that outlived the start of their trade would cancel it when it is declined. */
const requests = new Map<number, Dialog>();

export function onAction({ action, objectIdx }: ZoneEvents['trade_action'], session: Session): void {
  const { trade } = session.player;
  const other = GZM.findByServerObjectIdx(objectIdx);
  const name = (other?.type === 'char' && other.name) || 'A nearby player';
  if (trade.isPartner(objectIdx)) fromPartner(action, trade);
  else if (action === TRADE_ACTION_REQUEST) onRequest(objectIdx, name, session);
  else if (action === TRADE_ACTION_ACCEPT) onAccept(objectIdx, name, session);
  else if (action === TRADE_ACTION_CANCEL && trade.asked.delete(objectIdx)) {
    GCM.system(trade.active ? `${name} declined your trade request.` : 'The trade was cancelled.');
  }
}

function fromPartner(action: number, trade: TradeData): void {
  if (action === TRADE_ACTION_LOCK) trade.setTheirLocked();
  if (action !== TRADE_ACTION_CANCEL && action !== TRADE_ACTION_EXECUTE) return;
  GCM.system(action === TRADE_ACTION_EXECUTE ? 'Trade complete.' : 'The trade was cancelled.');
  trade.end();
}

function onRequest(objectIdx: number, name: string, session: Session): void {
  if (requests.has(objectIdx)) return;
  const { gn, player } = session;
  const decline = () => gn.tradeReply(TRADE_ACTION_CANCEL, objectIdx);
  const question = askInZone(`${name} wants to trade with you`, ['Accept', 'Decline']).on('decline', decline);
  question.on('accept', () => {
    if (player.trade.active) {
      GCM.system('You are already in a trade.');
      decline();
    } else {
      gn.tradeReply(TRADE_ACTION_ACCEPT, objectIdx);
      begin(objectIdx, name, session);
    }
  });
  requests.set(objectIdx, question);
  question.atEnd(() => requests.delete(objectIdx));
}

function onAccept(objectIdx: number, name: string, session: Session): void {
  const { gn, player } = session;
  if (!player.trade.asked.has(objectIdx)) {
    gn.tradeReply(TRADE_ACTION_CANCEL, objectIdx);
    return;
  }
  if (player.trade.active) gn.tradeReply(TRADE_ACTION_CANCEL, player.trade.targetIdx);
  GCM.system(`${name} accepted your trade request.`);
  begin(objectIdx, name, session);
}

function begin(objectIdx: number, name: string, { gn, player: { trade } }: Session): void {
  requests.get(objectIdx)?.close();
  trade.asked.delete(objectIdx);
  trade.begin(objectIdx, name);
  if (ui.safeOpen('The trade window', () => ui.tradeDialog())) return;
  // Without its window nobody could end it.
  gn.tradeReply(TRADE_ACTION_CANCEL, objectIdx);
  trade.end();
}

export function onItem({ tradeSlot, item }: ZoneEvents['trade_item'], { player: { trade } }: Session): void {
  if (trade.active && tradeSlot < TradeData.SLOTS) trade.setTheirOffer(tradeSlot, item);
}

export function onMoney({ amount }: ZoneEvents['trade_ruze'], { player: { trade } }: Session): void {
  if (trade.active) trade.setTheirRuridu(amount);
}
