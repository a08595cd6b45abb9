import type { Read } from '#src/net/PacketType';
import type { joinZoneReply } from '#src/net/packets/game/zone/entry';
import type { Session } from '../Session';
import { reveal } from './reveal';

export type JoinReply = Read<typeof joinZoneReply>;

/** Tells the server that the map is there. With its answer `place` puts the player on it, and the load screen lifts. */
export function joinZone(session: Session, place: (reply: JoinReply) => void): void {
  const { gn, player } = session;
  const isWanted = session.setOut();
  session.awaitAnswer(true);
  gn.joinZone(player.position.z, (reply) => {
    if (!isWanted()) return;
    session.awaitAnswer(false);
    gn.holdActions(false);
    Object.assign(player, {
      hp: reply.curHp,
      mp: reply.curMp,
      xp: reply.curExp,
      penaltyXP: reply.penalExp,
      accessLevel: Math.max(player.accessLevel || 0, reply.accessLevel),
      serverObjectIdx: reply.objectIdx,
    });
    place(reply);
    WorldEnv.syncTime(reply.mapTime);
    reveal(isWanted);
  });
}
