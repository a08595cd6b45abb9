/*
 * Routes a basic command's code to the player's models, the network, the UI or the ride calls. The
 * commands aimed at somebody read the player's current target at the moment of use, and trade and
 * friend requests answer an unsuitable one with a system message.
 */
import { PARTY_REQ_JOIN, PARTY_REQ_MAKE } from '../../constants/serverCodes';
import type { MyCharacter } from '../../objects/MyCharacter';
import { BASIC_COMMAND } from './skillRules';

/** The orders that everybody can give from the first day: sit, pick up, befriend, invite, trade, open a stall, offer a ride. */
export function useCommand(player: MyCharacter, command: number): void {
  if (command === BASIC_COMMAND.SIT) netGame?.toggleSit();
  else if (command === BASIC_COMMAND.PICK_ITEM) player.skills._pickupNearestItem();
  else if (command === BASIC_COMMAND.ADD_FRIEND) befriend(player);
  else if (command === BASIC_COMMAND.PARTY) invite(player);
  else if (command === BASIC_COMMAND.EXCHANGE) _requestTradeWithTarget(player);
  else if (command === BASIC_COMMAND.PRIVATE_STORE) StateManager.get('game').gameUI?.run('toggle-personal-shop');
  else if (command === BASIC_COMMAND.BOARD_CART) ride(player);
  else console.warn('Used unimplemented basic command:', command);
}

function _requestTradeWithTarget(player: MyCharacter): void {
  const target = player.target?.object;
  if (target?.type === 'char') player.trade.request(target);
  else GCM.system('Select a player to trade with.');
}

function befriend({ target, friends }: MyCharacter): void {
  const other = target?.object;
  // The request goes out by name, so a character whose name is still empty gets the message too.
  if (other?.type === 'char' && other.name) friends.request(other.name);
  else GCM.system('Select a player to add as a friend.');
}

function invite({ target, party, serverObjectIdx, uniqueTag }: MyCharacter): void {
  // Without a target nothing happens, not even a message.
  if (!target) return;
  // Comes first, so that targeting oneself never founds a party. After it, no party means founding
  // one with the target, and an existing one takes invites from its leader only.
  if (target.serverObjectIdx === serverObjectIdx) GCM.system('You cannot invite yourself to a party.');
  else if (!party.exists) netGame?.partyRequest(PARTY_REQ_MAKE, target.serverObjectIdx);
  else if (party.leaderTag === uniqueTag) netGame?.partyRequest(PARTY_REQ_JOIN, target.serverObjectIdx);
  else GCM.system('Only the party leader can send party invites.');
}

/** Ends a ride, or offers one. */
function ride(player: MyCharacter): void {
  const target = player.target?.object ?? null;
  // A passenger ends the ride whatever the target is. The check for a target keeps a missing
  // target from matching a missing rider, which would end a ride instead of reaching the offer.
  if (player.backSeatOf || (target && target === player.getBackSeatRider())) GC.endRide();
  else GC.offerRide(target);
}
