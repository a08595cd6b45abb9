/*
 * Keeps `EggCourier` in step with the courier's packets and turns changes of its state into
 * notices, window flashes and the end of combat. Effects go to the map for whoever is seen
 * carrying, while refusals and pay concern only the player.
 */
import { SND } from '#src/audio/SND';
import { FX, REFUSAL } from '#src/net/packets/game/escorts/eggCourier';
import { stopEventCombat } from '../combat/stopEventCombat';
import type { ZoneEvents } from '../types';

const DELIVERED_HOLD_MS = 4000;

const COURIER_FX_SOUND: Readonly<Record<number, number>> = {
  [FX.TAKE]: SND.QUEST_START,
  [FX.PUTDOWN]: SND.ITEM_USE,
  [FX.SHATTER]: SND.CLICK_FORBIDDEN,
  [FX.CRACK]: SND.ITEM_CRISTAL,
  [FX.PICKUP]: SND.ITEM_PICKUP,
  [FX.LOST]: SND.CLICK_FORBIDDEN,
  [FX.DELIVERED]: SND.LEVEL_UP,
};

/**
 * Looked up anew at each use, since the game state may have no UI or no such window; the flash is
 * then skipped.
 */
const courierWindow = () => StateManager.get('game').gameUI?.eggCourier;

export function onState(run: ZoneEvents['courier_state']): void {
  // Taken before `applyState`, so that a state which merely repeats itself neither stops combat
  // nor announces the walk again.
  const [wasCarrying, wasRunning] = [EggCourier.isCarrying(), EggCourier.isRunning()];
  EggCourier.applyState(run);
  if (EggCourier.isCarrying() && !wasCarrying) stopEventCombat(MC);
  if (EggCourier.isRunning() && !wasRunning) {
    GCM.notice(
      '[Dragon Egg] Walk the egg to the nest in El Ridodur Desert, then back to the Dragon Egg Master to be paid. No mount, no cart, no /go, no following -- and take as long as you need.',
    );
  }
  // Not for one who logs in again on the way home.
  if (EggCourier.isReturning() && wasCarrying) {
    courierWindow()?.flash('DELIVERED', 'Walk back to the Dragon Egg Master for your pay', DELIVERED_HOLD_MS);
  }
}

/** Everybody sees it; only its courier hears it. */
export function onFx({ kind, objectIdx, pos }: ZoneEvents['courier_fx']): void {
  GZM.map?.eggCourierWorld.queueFx(kind, objectIdx, pos);
  // Without a player the left side is compared with undefined, so nothing is heard. A kind that
  // has no entry is silent too.
  if (objectIdx === MC?.serverObjectIdx && kind in COURIER_FX_SOUND) SoundEvents.ui(COURIER_FX_SOUND[kind]);
}

export function onPaid({ paid, balance }: ZoneEvents['courier_result']): void {
  SoundEvents.ui(SND.QUEST_END);
  courierWindow()?.flashResult(paid, balance);
}

export function onRefused({ reason }: ZoneEvents['courier_refuse']): void {
  // Full hands are answered by putting an end to the fighting, with no sound and no line.
  if (reason === REFUSAL.HANDS_FULL) {
    stopEventCombat(MC);
    return;
  }
  SoundEvents.ui(SND.CLICK_FORBIDDEN);
  GCM.system(`[Dragon Egg] ${EggCourier.refuseText(reason)}`);
}
