import { isSameName } from '../../helpers/chat/mentions';
import { addPlayerModel } from '../../objects/playerModels';
import { EventEmitter } from '../../util/EventEmitter';

export interface Friend {
  /** The character's, on the world server. */
  id: number;
  name: string;
  online: boolean;
}

/** The player's friends, as the world server tells of them. */
export class FriendsData extends EventEmitter<{ changed: [] }> {
  friends: Friend[] = [];

  /** Copies, for the world client goes on updating its own entries: a change would be here before its news. */
  setList(friends: readonly Friend[]): void {
    this.friends = friends.map((friend) => ({ ...friend }));
    this.emit('changed');
  }

  findById(id: number): Friend | null {
    return this.friends.find((friend) => friend.id === id) ?? null;
  }

  findByName(name: string): Friend | null {
    return this.friends.find((friend) => isSameName(friend.name, name)) ?? null;
  }

  /** Friendships are made only between players who are online. */
  add(id: number, name: string): void {
    if (this.findById(id)) return;
    this.friends.push({ id, name, online: true });
    this.#tell(`${name} has been added to your friend list.`);
  }

  setStatus(id: number, online: boolean): void {
    const friend = this.findById(id);
    if (!friend || friend.online === online) return;
    friend.online = online;
    this.#tell(`${friend.name} has gone ${online ? 'online' : 'offline'}.`);
  }

  remove(id: number): void {
    const friend = this.findById(id);
    if (!friend) return;
    this.friends.splice(this.friends.indexOf(friend), 1);
    this.#tell(`${friend.name} has been removed from your friend list.`);
  }

  /** Asks somebody to be a friend, unless they are; the list changes when they accept. Tells whether it asked. */
  request(name: string): boolean {
    if (this.findByName(name)) {
      GCM.system(`${name} is already on your friend list.`);
      return false;
    }
    netWorld?.friendAdd(name);
    GCM.system(`Friend request sent to ${name}.`);
    return true;
  }

  #tell(line: string): void {
    GCM.system(line);
    this.emit('changed');
  }
}

declare global {
  var FriendsData: typeof import('./FriendsData').FriendsData;
  interface PlayerModels {
    friends: FriendsData;
  }
}
globalThis.FriendsData = FriendsData;
addPlayerModel('friends', () => new FriendsData());
