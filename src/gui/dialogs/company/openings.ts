/*
 * Opens the friend list and the friend chat on one shared sample friend who is online.
 */
import { FriendsData } from '#src/gamedata/company/FriendsData';
import type { Openings } from '../../testing/Openings';

const ann = { id: 1, name: 'Annika', online: true };
const friends = new FriendsData();
friends.setList([ann]);

export const openings: Openings = {
  friends: () => ui.friendsDialog(friends),
  friendchat: () => ui.friendChatDialog(ann)!,
};
