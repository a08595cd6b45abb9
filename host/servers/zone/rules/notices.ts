/** What the servers themselves say in the chat. */

import { SPEAKERS, whisperLine } from '#src/net/packets/game/chat';
import type { Player } from '../types';

export const notice = (player: Player, message: string): void =>
  player.push(whisperLine, { senderName: SPEAKERS.notices, message });

/** Why something didn't come into the bag, if that is why. */
export function noticeFullBag(player: Player): void {
  if (player.character.bag.freeSlot() === 0) notice(player, 'Your bag is full.');
}

/** It looks like a broadcast. */
export const cry = (player: Player, words: string): void =>
  player.push(whisperLine, { senderName: SPEAKERS.news, message: `[Broadcast] ${words}` });
