import type { GameClient } from '../../net/GameClient';
import type { MyCharacter } from '../../objects/MyCharacter';
import { CharPawn } from '../../pawns/avatar/CharPawn';

/** The session's first join. Until the server answers, the world is shown without the player in it. */
export function joinZone(player: MyCharacter): void {
  NetManager.joinZone(() => {
    const pawn = new CharPawn(player);
    player.pawn = pawn;
    player.ingStatus.setRootObj(pawn.rootObj);
    // The server's word on speeds is for other players; this is the only source on entry.
    player.moveSpeed = player.getMoveSpeed();
    player.debugValidate();
    GZM.addObject(player);
    GZM.setCenterObject(player);
    player.refreshWeaponGemEffect();
    player.refreshGradeGlow();
    player.updateWeight();
    if (netGame) askForStates(netGame);
    console.log('ZONE JOINED');
    console.log(`Character level: ${player.level}, XP: ${player.xp}`);
  });
}

/** Of these the server tells by itself only when they change. */
function askForStates(server: GameClient): void {
  server.mountRequestState();
  server.lottoRequestState();
  server.rlglRequestState();
  server.eggRequestState();
  server.courierSync();
  server.towRequestState();
  server.kotdRequestState();
  server.seasonRequestState();
  server.gateRequestSync();
  server.gemAnchorRequestSync();
}
