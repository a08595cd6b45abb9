/*
 * Maps friend and chat packets to events and sends the matching requests. The friend list and the
 * status events share `client.lastFriendList`: the first stores the array, the second edits its
 * entries in place.
 */
import { from } from '../../PacketEvents';
import * as packets from '../../packets/world/company/messenger';
import type { WorldClientCore, WorldFamily } from '../WorldClientCore';

/** Friends and their private messages, clan chat and server chat. */
export const messenger = {
  labels: [[0x7e1, 'messenger']],
  events: {
    friend_request: packets.friendRequest,
    friend_added: packets.friendAdded,
    friend_refused: packets.friendRefused,
    friend_not_found: packets.friendNotFound,
    friend_list: from(packets.friendList, (list, client: WorldClientCore) => {
      client.lastFriendList = list.friends;
      return list;
    }),
    // The list stays current, for a listener that comes later and is given the list again
    friend_status: from(packets.friendStatus, (status, client: WorldClientCore) => {
      // A status may come before any list, or for an id the list lacks; then nothing is updated,
      // but the event still carries the status.
      const friend = client.lastFriendList?.find(({ id }) => id === status.id);
      // Only the `online` flag is taken over. The entry belongs to the very array that came with
      // `friend_list`, so whoever kept that list sees the change too.
      if (friend) friend.online = status.online;
      return status;
    }),
    messenger_chat: packets.messengerChatLine,
    chat_clan: packets.chatClanLine,
    chat_server: packets.chatServerLine,
    announce_world: packets.announceWorld,
  },

  requests: {
    friendAdd(nick: string): void {
      this.request(packets.friendAdd, { nick });
    },

    friendAccept(nick: string): void {
      this.request(packets.friendAccept, { nick });
    },

    friendRefuse(nick: string): void {
      this.request(packets.friendRefuse, { nick });
    },

    // Goes by character id, while adding, accepting and refusing go by nick.
    friendDelete(friendCharId: number): void {
      this.request(packets.friendDelete, { friendCharId });
    },

    // The receiver is given by id, but the sender's name comes from the caller; nothing here fills
    // it in.
    messengerChat(friendCharId: number, fromName: string, message: string): void {
      this.request(packets.messengerChat, { friendCharId, fromName, message });
    },

    chatClan(message: string): void {
      this.request(packets.chatClan, { message });
    },

    chatServer(message: string): void {
      this.request(packets.chatServer, { message });
    },
  },
} satisfies WorldFamily;
