/*
 * Pairs the account's character requests with their replies: a method sends its packet through the
 * client's `request`, then hands the callback to `socket.onceReply` for the matching reply type.
 * The methods keep no state and run with the world client as `this`.
 */
import type { Read } from '../PacketType';
import * as packets from '../packets/world/characters';
import type { WorldFamily } from './WorldClientCore';

/** The account's characters: list, choose, create, delete. */
export const characters = {
  requests: {
    characterList(callback: (reply: Read<typeof packets.characterListReply>) => void): void {
      this.request(packets.characterList, {});
      this.socket.onceReply(packets.characterListReply, callback);
    },

    // The callback gets the reply to the choice alone; clan info and friend list come as separate
    // pushes, for which `WorldClientCore` has fields.
    selectCharacter(name: string, callback: (reply: Read<typeof packets.selectCharacterReply>) => void): void {
      this.request(packets.selectCharacter, { name });
      this.socket.onceReply(packets.selectCharacterReply, callback);
    },

    deleteCharacter(
      index: number,
      name: string,
      doDelete: boolean,
      callback: (reply: Read<typeof packets.deleteCharacterReply>) => void,
    ): void {
      this.request(packets.deleteCharacter, { index, doDelete, name });
      this.socket.onceReply(packets.deleteCharacterReply, callback);
    },

    /** The hair's colour isn't sent. */
    createCharacter(
      name: string,
      gender: number,
      face: number,
      hairStyle: number,
      _hairColor: number,
      callback: (reply: Read<typeof packets.createCharacterReply>) => void,
    ): void {
      // Fields go by name, as the parameters stand in another order: face comes before hair style
      // there.
      this.request(packets.createCharacter, { gender, hairStyle, face, name });
      this.socket.onceReply(packets.createCharacterReply, callback);
    },
  },
} satisfies WorldFamily;
