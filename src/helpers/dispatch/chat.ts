/** What is said. The server echoes the player's own lines, so they come this way too. */

import { SPEAKERS } from '../../net/packets/game/chat';
import { MSG_TYPE } from '../chat/GCM';
import { parseStickerMessage, STICKER_PREFIX } from '../chat/stickers';
import { playerAt } from './actors';
import { ask, askOnce } from './questions';
import type { Session } from './Session';
import type { WorldEvents, ZoneEvents } from './types';

const GM_WARNING = /warning from a GM/i;
/** How a whisper begins that goes to everybody. */
const BROADCAST_PREFIX = /^\[Broadcast\]\s*/;

export function onSay({ senderObjectIdx, message }: ZoneEvents['chat_say']): void {
  const sender = playerAt(senderObjectIdx);
  if (!sender) return;
  if (message.startsWith(STICKER_PREFIX)) {
    const sticker = parseStickerMessage(message);
    if (sticker) sender.pawn?.showSticker(sticker);
    return;
  }
  GCM.addGameMessage(MSG_TYPE.SAY, message, sender.name, sender);
  sender.pawn?.showChatBalloon(message);
}

export function onWhisper({ senderName, message }: ZoneEvents['chat_whisper'], session: Session): void {
  const isNotice = senderName === SPEAKERS.notices;
  if (isNotice) session.noteNotice(message);
  if (isNotice && GM_WARNING.test(message)) {
    GCM.error(message);
    askOnce('GM warning', () => ask(`GM WARNING\n\n${message}`));
  } else if (BROADCAST_PREFIX.test(message)) {
    GCM.addGameMessage(MSG_TYPE.BROADCAST, message.replace(BROADCAST_PREFIX, ''), senderName);
  } else {
    GCM.addGameMessage(MSG_TYPE.WHISPER, message, senderName);
  }
}

/** A member may speak from out of sight. */
export function onParty({ senderObjectIdx, message }: ZoneEvents['chat_party'], { player }: Session): void {
  const sender = playerAt(senderObjectIdx);
  const name = (sender ?? player.party.findMemberByIdx(senderObjectIdx))?.name ?? 'Party member';
  GCM.addGameMessage(MSG_TYPE.PARTY, message, name, sender);
}

/** The handler of a channel whose speakers come by name; `type` is one of `MSG_TYPE`. */
export const onChannel =
  (type: number) =>
  ({ senderName, message }: ZoneEvents['chat_shout']): void =>
    GCM.addGameMessage(type, message, senderName);

export function onAllWorlds({ worldName, senderName, message }: WorldEvents['chat_server']): void {
  GCM.addGameMessage(MSG_TYPE.SERVER, message, senderName, null, worldName);
}

export function onAnnouncement({ worldName, message }: WorldEvents['announce_world']): void {
  GCM.notice(worldName ? `[${worldName}] ${message}` : message);
}
