/*
 * Feeds the throne battle's state, effects and refusals into `KingOfTheDragon`, the map and the
 * chat, and stops the player's combat when they fall.
 */
import { SND } from '#src/audio/SND';
import { CHAT_TAG, denyText } from '#src/gamedata/arena/throneTexts';
import { FX } from '#src/net/packets/game/arena/kingOfTheDragon';
import { stopEventCombat } from '../combat/stopEventCombat';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';

const KOTD_FX_SOUND: Readonly<Record<number, number>> = {
  [FX.BATTLE_START]: SND.QUEST_START,
  [FX.CLAIMED]: SND.QUEST_END,
  [FX.THRONE_LOST]: SND.CLICK_FORBIDDEN,
  [FX.SUDDEN_DEATH]: SND.QUEST_START,
  [FX.RESPAWN]: SND.ITEM_CRISTAL,
  [FX.WINNER]: SND.LEVEL_UP,
};

export function onState(state: ZoneEvents['kotd_state'], { player }: Session): void {
  // A player with no entry yet counts as alive, so a first state that already shows them dead
  // still stops combat. A missing entry afterwards is not a death.
  const wasAlive = KingOfTheDragon.me()?.alive ?? true;
  KingOfTheDragon.setState(state);
  if (wasAlive && KingOfTheDragon.me()?.alive === false) stopEventCombat(player);
}

export function onFx(fx: ZoneEvents['kotd_fx']): void {
  // A kind without a sound still goes on to the map and the state.
  if (fx.kind in KOTD_FX_SOUND) SoundEvents.ui(KOTD_FX_SOUND[fx.kind]);
  GZM.map?.kingOfTheDragonWorld.onFx(fx, KingOfTheDragon);
  KingOfTheDragon.setFx(fx);
}

export function onDenied(denial: ZoneEvents['kotd_denied']): void {
  GCM.system(`${CHAT_TAG} ${denyText(denial)}`);
}
