/*
 * Passes a line of server chat on to everybody who has chosen a character, under the speaker's own
 * name, and ignores speakers who have none yet.
 */
import * as packets from '../../../src/net/packets/world/messenger';
import { serve } from '../PacketServer';
import type { Citizen } from './Citizen';

/** What is said across zones. */
export function messenger(citizens: () => Iterable<Citizen>) {
  return [
    serve(packets.chatServer, (speaker: Citizen, { message }) => {
      if (!speaker.character) return;
      const line = { worldName: 'Lakeside', senderName: speaker.character.name, message };
      for (const citizen of citizens()) if (citizen.character) citizen.push(packets.chatServerLine, line);
    }),
  ];
}
