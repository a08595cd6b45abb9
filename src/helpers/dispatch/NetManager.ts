import type { MapManager } from '../../maps/MapManager';
import type { GameClient } from '../../net/GameClient';
import type { WorldClient } from '../../net/WorldClient';
import type { EventEmitter } from '../../util/EventEmitter';
import { promptRespawn } from './combat/respawn';
import { FROM_WORLD, FROM_ZONE } from './heard';
import { Session } from './Session';
import type { Handlers } from './types';
import { type JoinReply, joinZone } from './zone/joinZone';

/**
 * Applies what the servers tell to the zone, the player and the windows. What it hears stands in `heard.ts`, the
 * handlers lie beside it by subject, and what it forgets with a zone or a session stands in `clearing.ts`.
 */
export class _NetManager {
  /** The map for which objects are made. */
  world: MapManager | undefined;
  readonly promptRespawn = promptRespawn;
  #session: Session | null = null;

  /** Once per session, when `MC` is made and before the next packet is read: the bag comes right behind the character. */
  watch(wn: WorldClient, gn: GameClient): void {
    const session = new Session(wn, gn, MC!);
    this.#session = session;
    subscribe(gn, FROM_ZONE, session);
    subscribe(wn, FROM_WORLD, session);
    // These came when the character was chosen, before anybody listened.
    if (wn.lastFriendList) session.player.friends.setList(wn.lastFriendList);
    if (wn.lastClanInfo) FROM_WORLD.clan_info!(wn.lastClanInfo, session);
  }

  /** The first entry into the world; `place` puts the player into the zone. */
  joinZone(place: (reply: JoinReply) => void): void {
    if (this.#session) joinZone(this.#session, place);
  }
}

function subscribe<Events>(client: EventEmitter, handlers: Handlers<Events>, session: Session): void {
  for (const event in handlers) {
    const handle = handlers[event]!;
    // More packets may lie in the same read as the one that ended the session.
    client.on(event, (record) => session.isOver || handle(record, session));
  }
}

/** The kinds of an actor's commands. Packets number them differently: see `NETOBJCMD`. */
const OBJECT_COMMAND = {
  STOP: 0,
  ATTACK: 1,
  SIT: 2,
  STAND: 3,
  MOVE: 4,
  DIE: 5,
  TOGGLE: 6,
  Skill2SELF: 7,
  Skill2OBJ: 8,
  Skill2POS: 9,
  MAX: 10,
} as const;

declare global {
  var NetManager: _NetManager;
}
Object.assign(globalThis, { OBJECT_COMMAND });
globalThis.NetManager = new _NetManager();
