/*
 * Keeps friendships and open requests in memory and passes on private, clan and server chat. A
 * request is stored under the asker and is used up when the other accepts or refuses; accepting
 * turns it into a friendship held on both sides. Friends hear of each other through announce, on
 * arrival and on leaving. The three kinds of chat share one guard against floods, which warns
 * through tell.
 */
import * as packets from '#src/net/packets/world/company/messenger';
import type { Character } from '../../Character';
import type { Clans } from '../../Clans';
import { charactersOf } from '../../Clans';
import { serve } from '../../PacketServer';
import { withoutFloods } from '../../withoutFloods';
import type { Citizen } from '../Citizen';
import type { Citizens } from '../Citizens';
import type { WorldFamily } from '../WorldFamily';

/** Friends and their private messages, clan chat and server chat. */
export function messenger(
  citizens: Citizens,
  clans: Clans,
  worldName: string,
  tell: (citizen: Citizen, words: string) => void,
): WorldFamily {
  // Held both ways: each of two friends is in the other's set. The keys are characters and not
  // connections, so a friendship survives logging out.
  const friendships = new Map<Character, Set<Character>>();
  /** Who asked whom. */
  const requests = new Map<Character, Set<Character>>();

  // The empty set for somebody without friends isn't stored. Reading or deleting on it does no
  // harm, but an addition would be lost, so additions go through join.
  const friendsOf = (character: Character) => friendships.get(character) ?? new Set<Character>();
  // Searches among the character's friends alone, so the id of a stranger finds nobody to write to
  // or to delete.
  const findFriend = (character: Character, id: number) => [...friendsOf(character)].find((each) => each.id === id);
  // A set takes the same character once, so asking twice leaves a single request.
  const join = (map: Map<Character, Set<Character>>, a: Character, b: Character) =>
    map.set(a, (map.get(a) ?? new Set()).add(b));

  const announce = ({ character }: Citizen, online: boolean) =>
    citizens.tell(friendsOf(character!), packets.friendStatus, { id: character!.id, online });

  /** The asker, once: nobody becomes a friend without having asked. */
  function takeRequest(citizen: Citizen, nick: string) {
    const asker = citizens.named(nick);
    // Deleting is also the test: it succeeds only if this asker has asked this citizen, and a
    // second answer finds nothing. While the asker is offline the request stays. On failure the
    // citizen has been told already, so callers just stop.
    if (asker && requests.get(asker.character)?.delete(citizen.character!)) return asker;
    citizen.push(packets.friendNotFound, { name: nick });
  }

  return {
    arrive(citizen) {
      const friends = [...friendsOf(citizen.character!)];
      const list = friends.map((friend) => ({ id: friend.id, name: friend.name, online: citizens.isOnline(friend) }));
      citizen.push(packets.friendList, { friends: list });
      announce(citizen, true);
    },
    leave: (citizen) => announce(citizen, false),

    answers: [
      serve(packets.friendAdd, (citizen, { nick }) => {
        const friend = citizens.named(nick);
        if (!friend || friend === citizen) return citizen.push(packets.friendNotFound, { name: nick });
        join(requests, citizen.character!, friend.character);
        friend.push(packets.friendRequest, { name: citizen.character!.name });
      }),
      serve(packets.friendAccept, (citizen, { nick }) => {
        const asker = takeRequest(citizen, nick);
        if (!asker) return;
        // Once in each direction, so that both lists gain a friend and both clients hear of it.
        for (const [one, other] of [
          [citizen, asker],
          [asker, citizen],
        ]) {
          join(friendships, one.character!, other.character!);
          one.push(packets.friendAdded, { id: other.character!.id, name: other.character!.name });
        }
      }),
      serve(packets.friendRefuse, (citizen, { nick }) => {
        takeRequest(citizen, nick)?.push(packets.friendRefused, { name: citizen.character!.name });
      }),
      serve(packets.friendDelete, ({ character }, { friendCharId }) => {
        const friend = findFriend(character!, friendCharId);
        if (!friend) return;
        // Both sides must go, or one would still see and write to the other.
        friendsOf(character!).delete(friend);
        friendsOf(friend).delete(character!);
      }),

      ...withoutFloods(tell, [
        serve(packets.messengerChat, ({ character }, { friendCharId, message }) => {
          const friend = findFriend(character!, friendCharId);
          const line = { senderId: character!.id, senderName: character!.name, message };
          if (friend) citizens.tell([friend], packets.messengerChatLine, line);
        }),
        serve(packets.chatClan, ({ character }, { message }) => {
          const clan = clans.of(character);
          const line = { senderName: character!.name, message };
          if (clan) citizens.tell(charactersOf(clan), packets.chatClanLine, line);
        }),
        serve(packets.chatServer, ({ character }, { message }) => {
          const line = { worldName, senderName: character!.name, message };
          for (const citizen of citizens) citizen.push(packets.chatServerLine, line);
        }),
      ]),
    ],
  };
}
