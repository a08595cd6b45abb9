import { EVENT_MAPS } from '#src/gamedata/events/EVENT_MAPS';
import { eagerReading } from '#src/loaders/transfer/eagerReading';
import { clearZone } from '../clearing';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';
import { joinZone } from './joinZone';

type Teleport = ZoneEvents['teleport'];

/**
 * The server has moved the player: through a gate, by a scroll, or back to life. Everything of the old zone goes but the
 * player, who joins anew, also on the same map. It waits three times, for the blink, the map and the server; each time
 * the session may end, or another teleport may overtake it.
 */
export function onTeleport(teleport: Teleport, session: Session): void {
  const { gn, player } = session;
  if (!player.pawn) {
    console.warn('Received teleport before zone join; ignoring.');
    return;
  }
  const isWanted = session.setOut();
  // Without a centre no gate fires; and the server would take a point of the old map for one of the new.
  GZM.setCenterObject(null);
  gn.holdActions(true);

  LoadScreen.blinkInThemed(() => {
    if (!isWanted()) return;
    leaveZone(teleport, session);
    GZM.prepare(teleport.zoneNo, player.position.clone(), () => {
      if (!isWanted()) return;
      NetManager.world = GZM.map;
      GZM.addToScene();
      joinZone(session, () => arrive(session));
    });
  });
}

function leaveZone({ zoneNo, position, moveSpeed }: Teleport, { player }: Session): void {
  const isNewZone = zoneNo !== player.zoneNo;
  player.zoneNo = player.reviveZoneNo = zoneNo;
  player.position.set(position.x, position.y, 0);
  if (moveSpeed) player.setServerMoveSpeed(moveSpeed);
  player._dropCommands();
  clearZone();
  if (isNewZone && EVENT_MAPS.includes(zoneNo)) StateManager.get('game').gameUI?.clearView();
  player._revive();

  LoadScreen.setLabel('');
  eagerReading.start();
  TORVLoader.deferQueuedEffects();
  if (GZM.inScene) GZM.removeFromScene();
}

function arrive({ gn, player }: Session): void {
  player.moveSpeed = player.getMoveSpeed();
  GZM.addObject(player);
  GZM.setCenterObject(player);
  player.changed();
  // What the server told of these while the map was loading reached nobody.
  gn.mountRequestState();
  gn.eggRequestState();
  gn.courierSync();
  gn.kotdRequestState();
  console.log(`Teleported to zone ${player.zoneNo}`);
}
