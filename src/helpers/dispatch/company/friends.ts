/*
 * Turns the friend events of wn into a question, a system line or text in the friend's window.
 * Answers go back by name.
 */
import { askOnce, askToAccept } from '../questions';
import type { Session } from '../Session';
import type { WorldEvents } from '../types';

export function onRequest({ name }: WorldEvents['friend_request'], { wn }: Session): void {
  // The name is in the key, so requests from two players are two questions.
  askOnce(`friend ${name}`, () =>
    askToAccept(`${name} wants to add you as a friend.`, {
      accept: () => wn.friendAccept(name),
      decline: () => wn.friendRefuse(name),
    }),
  );
}

export function onRefused({ name }: WorldEvents['friend_refused']): void {
  GCM.system(`${name} declined your friend request.`);
}

export function onNotFound({ name }: WorldEvents['friend_not_found']): void {
  GCM.error(`${name || 'That player'} is not online.`);
}

/** It goes to the friend's own window, never to the chat box. */
export function onMessage({ senderId, senderName, message }: WorldEvents['messenger_chat'], { player }: Session): void {
  // A sender missing from the list is passed on as a bare record, marked online.
  ui.friendChatReceived(player.friends.findById(senderId) ?? { id: senderId, name: senderName, online: true }, message);
}
