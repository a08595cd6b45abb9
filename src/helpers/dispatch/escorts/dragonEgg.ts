/*
 * Passes the packets of the dragon egg run on to `DragonEgg`, the map's egg world, the chat and
 * the sounds. State packets update the model first and are then compared with what it held before,
 * so that notices follow changes. Denials and refusals only produce text, a refusal with a sound
 * as well.
 */
import { SND } from '#src/audio/SND';
import { EGG_FX as FX } from '#src/net/packets/game/escorts/dragonEgg';
import { stopEventCombat } from '../combat/stopEventCombat';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';

const TAG = '[Dragon Egg]';

/** The whole party hears them, wherever each one is busy. */
const FX_SOUND: Readonly<Record<number, number>> = {
  [FX.SPAWN]: SND.QUEST_START,
  [FX.PICKUP]: SND.ITEM_PICKUP,
  [FX.CRACK]: SND.ITEM_CRISTAL,
  [FX.THIEF_GRAB]: SND.CLICK_FORBIDDEN,
  [FX.WARD]: SND.QUEST_END,
  [FX.SWITCH_ON]: SND.ITEM_USE,
  [FX.LURE]: SND.ITEM_PICKUP,
  [FX.BRIDGE_BUILT]: SND.QUEST_START,
  [FX.GUARD_DISTRACTED]: SND.QUEST_START,
  [FX.GUARD_DOWN]: SND.QUEST_START,
  [FX.DELIVERED]: SND.LEVEL_UP,
};

export function onState(state: ZoneEvents['egg_state'], { player }: Session): void {
  // Both are read before `updateState` overwrites them; otherwise no change could be seen and
  // neither the notice nor the stop would come.
  const [wasActive, wasCarrier] = [DragonEgg.active, DragonEgg.isCarrier()];
  DragonEgg.updateState(state);
  if (state.active && !wasActive) {
    GCM.notice(
      `${TAG} Your team has an island! Protect the carrier, clear the route, and deliver the egg to the nest before time runs out.`,
    );
  }
  // Only on becoming the carrier, not with each later state.
  if (DragonEgg.isCarrier() && !wasCarrier) stopEventCombat(player);
}

export function onFx(fx: ZoneEvents['egg_fx']): void {
  GZM.map?.dragonEggWorld.onFx(fx);
  DragonEgg.emit('fx', fx);
  // A kind without an entry still reaches the world and the listeners, but stays silent.
  if (fx.kind in FX_SOUND) SoundEvents.ui(FX_SOUND[fx.kind]);
}

export function onDenied(denial: ZoneEvents['egg_denied']): void {
  GCM.system(`${TAG} ${DragonEgg.denyText(denial.reason, denial)}`);
}

export function onRefused({ reason }: ZoneEvents['egg_refuse']): void {
  SoundEvents.ui(SND.CLICK_FORBIDDEN);
  GCM.system(`${TAG} ${DragonEgg.refuseText(reason)}`);
}
