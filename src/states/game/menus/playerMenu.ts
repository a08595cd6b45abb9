/*
 * Builds the menu that opens on another player and carries out the chosen row. Each entry function
 * looks at both players as they are when the menu opens and returns a row, or null to be left out.
 * Every action is then wrapped in a check that the other player is still in sight, because the
 * menu may stay open long after. Actions whose conditions can change meanwhile read them again
 * when chosen.
 */
import { PARTY_REQ_JOIN, PARTY_REQ_MAKE } from '#src/constants/serverCodes';
import { CartData } from '#src/gamedata/pets/CartData';
import type { MenuAction } from '#src/gui/dialogs/quests/NpcMenuDialog';
import { isSameName } from '#src/helpers/chat/mentions';
import { isInSight } from '#src/objects/isInSight';
import type { MyCharacter } from '#src/objects/MyCharacter';
import type { ZoneObject } from '#src/objects/ZoneObject';
import { courierBlocksFollow } from '../Following';
import type { GameState } from '../GameState';
import { challengeToDuel } from './challengeToDuel';

/** Gives its row for the menu of another player, or none where it doesn't apply at this moment. */
type MenuEntry = (other: ZoneObject, player: MyCharacter, game: GameState) => MenuAction | null;

/** From the top. */
const ENTRIES: readonly MenuEntry[] = [buyFromShop, ride, whisper, addFriend, trade, duel, inviteToParty, follow];

/** It stays open when the player walks away. */
export function openPlayerMenu(other: ZoneObject, player: MyCharacter, game: GameState): void {
  // The null of an entry that doesn't apply becomes an empty array, which flatMap drops.
  const actions = ENTRIES.flatMap((entry) => entry(other, player, game) ?? []);
  const ifStillThere = ({ label, action }: MenuAction): MenuAction => ({
    label,
    action() {
      if (isInSight(other)) action();
      else GCM.system(`${other.name || 'That player'} is no longer nearby.`);
    },
  });
  ui.npcMenuDialog(other.name || 'Player', actions.map(ifStillThere), null);
}

/**
 * The entries are function declarations because the list above names them before this point; as
 * const arrows they would throw while the module loads.
 */
function buyFromShop(other: ZoneObject, _player: MyCharacter, game: GameState): MenuAction | null {
  return other.vending ? { label: 'Buy from Shop', action: () => game._openVendShop(other) } : null;
}

function ride(other: ZoneObject, player: MyCharacter): MenuAction | null {
  // The order matters: a passenger can get off and a driver can let this rider off before the cart
  // is asked whether it carries a passenger. GC.endRide is called later without GC as its
  // receiver, so it has to work that way.
  if (player.backSeatOf === other) return { label: 'Get Off', action: GC.endRide };
  if (player.getBackSeatRider() === other) return { label: 'Let Off', action: GC.endRide };
  if (!player.driving || !CartData.canCarryPassenger(player.getCartParts())) return null;
  return { label: 'Offer a Ride', action: () => GC.offerRide(other) };
}

/** Such lines are addressed by a friend's id. */
function whisper({ name = '' }: ZoneObject, { friends }: MyCharacter): MenuAction {
  const action = () => {
    // Looked up on the click, so a friend who was added while the menu stood open is found.
    const friend = friends.findByName(name);
    if (friend) ui.friendChatDialog(friend, true);
    else GCM.system(`${name || 'This player'} is not on your friend list yet -- add them as a friend first.`);
  };
  return { label: 'Whisper', action };
}

function addFriend({ name }: ZoneObject, player: MyCharacter): MenuAction {
  const action = () => {
    if (!name) return;
    if (isSameName(name, player.name)) GCM.system('You cannot add yourself as a friend.');
    else player.friends.request(name);
  };
  return { label: 'Add Friend', action };
}

function duel(other: ZoneObject, player: MyCharacter): MenuAction {
  return { label: 'Duel', action: () => challengeToDuel(other, player) };
}

function trade(other: ZoneObject, player: MyCharacter): MenuAction {
  return { label: 'Trade', action: () => player.trade.request(other) };
}

/** Left out where an invitation would be of no use. */
function inviteToParty({ serverObjectIdx, name }: ZoneObject, player: MyCharacter): MenuAction | null {
  const { party } = player;
  // Without a party, anyone but oneself can be invited. With one, the player must lead it, it must
  // have room, and the other must not be in it yet. This decides whether the row appears, and is
  // asked again on the click.
  const canInvite = () =>
    serverObjectIdx !== player.serverObjectIdx &&
    (!party.exists || (party.isLedByPlayer && !party.isFull && !party.findMemberByIdx(serverObjectIdx)));
  const action = () => {
    if (!canInvite()) return GCM.system(`You cannot invite ${name || 'that player'} to your party right now.`);
    // Read at the click, not taken from the label: if a party has formed since the menu opened, a
    // row labelled Create Party sends the request to join.
    netGame?.partyRequest(party.exists ? PARTY_REQ_JOIN : PARTY_REQ_MAKE, serverObjectIdx);
    const outcome = party.exists ? '' : ' -- the party forms once they accept';
    GCM.system(`Party invite sent to ${name || 'the player'}${outcome}.`);
  };
  return canInvite() ? { label: party.exists ? 'Invite to Party' : 'Create Party', action } : null;
}

function follow(other: ZoneObject, _player: MyCharacter, { following }: GameState): MenuAction | null {
  // Comes before the courier check, so that following can still be stopped while the courier keeps
  // it from being started.
  if (following.isFollowing(other)) return { label: 'Stop Following', action: () => following.stop() };
  return courierBlocksFollow() ? null : { label: 'Follow', action: () => following.start(other) };
}
