/*
 * Passes what players say on to its listeners and runs the commands typed into the chat box. A
 * said line that starts with a slash is taken as a command and is not heard by others as speech.
 * All handlers are wrapped by withoutFloods, which is handed notice as its way to address a
 * player.
 */
import { ALL, ALL_ACCESS_LEVEL, mentions } from '#src/helpers/chat/mentions';
import * as packets from '#src/net/packets/game/chat';
import { serve } from '../../PacketServer';
import { withoutFloods } from '../../withoutFloods';
import { cry, notice } from '../rules/notices';
import { partyOf } from '../rules/Party';
import type { Player, ZoneFamily } from '../types';
import { buff } from './character/conduct';
import { PET_COMMANDS } from './pets/pets';
import { STAFF_COMMANDS } from './staff/commands';

/** Typed into the chat box like anything one says. A text that one returns is told to whoever typed it. */
const COMMANDS: Readonly<Record<string, (player: Player, argument: string) => unknown>> = {
  '/buffme': buff,
  ...PET_COMMANDS,
  ...STAFF_COMMANDS,
};

/** It travels as a whisper to everybody. */
function broadcast(player: Player, words: string): void {
  // The access level matters only for words that mention everybody; empty words send nothing at
  // all.
  if (mentions(words, ALL) && player.account.accessLevel < ALL_ACCESS_LEVEL) {
    notice(player, 'Only GMs can use @all.');
  } else if (words) {
    const line = { senderName: player.character.name, message: `[Broadcast] ${words}` };
    player.zones.tellEverybody(packets.whisperLine, line);
  }
}

/**
 * Held weakly, so a player who is gone can be freed. A new Player object is welcomed again.
 */
const welcomed = new WeakSet<Player>();

/** What is said in the zones. */
export const chat: ZoneFamily = {
  /** Once a visit, in the first zone. */
  join(player) {
    if (welcomed.has(player)) return;
    welcomed.add(player);
    cry(player, `Welcome, ${player.character.name}! The lake is calm, and there is work to be had.`);
  },

  answers: withoutFloods(notice, [
    serve(packets.say, (player, { message }) => {
      if (!message.startsWith('/')) {
        return player.tellAll(packets.sayLine, { senderObjectIdx: player.objectIdx, message });
      }
      // For "/Foo bar baz" the name is "/Foo" and the command receives just "bar". Two spaces
      // after the name make that argument empty.
      const [name, ...words] = message.split(' ');
      const command = COMMANDS[name.toLowerCase()];
      // Handled apart from the table because a broadcast needs all the words, not only the first.
      if (name.toLowerCase() === '/b') broadcast(player, words.join(' ').trim());
      else {
        const reply = command ? command(player, words[0] ?? '') : `There is no command ${name} here.`;
        // A command such as buff returns nothing and so stays silent here.
        if (typeof reply === 'string') notice(player, reply);
      }
    }),

    serve(packets.whisper, (player, { name, message }) => {
      const wanted = name.toLowerCase();
      // Names are compared in lower case, so the sender need not match the capitals.
      const listener = [...player.zones.players].find(({ character }) => character.name.toLowerCase() === wanted);
      if (!listener) return notice(player, `${name} is not in the game.`);
      listener.push(packets.whisperLine, { senderName: player.character.name, message });
    }),

    serve(packets.sayToParty, (player, { message }) => {
      // Without a party the list is empty and the line goes nowhere, with no notice.
      for (const member of partyOf(player)?.online ?? []) {
        member.push(packets.partyLine, { senderObjectIdx: player.objectIdx, message });
      }
    }),

    serve(packets.shout, (player, { message }) => {
      player.tellAll(packets.shoutLine, { senderName: player.character.name, message });
    }),

    // Everyone here belongs to the same house
    serve(packets.sayToUnion, (player, { message }) => {
      player.tellAll(packets.unionLine, { senderName: player.character.name, message });
    }),

    serve(packets.offerInTradeChat, (player, { message }) => {
      const line = { senderName: player.character.name, message };
      player.zones.tellEverybody(packets.tradeLine, line);
    }),
  ]),
};
