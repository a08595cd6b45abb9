import { insist } from '../loaders/transfer/insist';
import type { Effect } from './Effect';
import type { EffectCallback } from './EffectManager';

/**
 * Loads an effect that stays in the scene. If something of it fails to come, for a reason that may pass, the whole is
 * asked for again and takes the place of what is shown; so `show` may be called twice.
 */
export function keepEffect(
  load: (answer: EffectCallback) => void,
  isKept: () => boolean,
  show: (effect: Effect) => void,
): void {
  let partial: Effect | null = null;
  const arrived = (effect: Effect | null) => {
    partial?.dispose();
    if (effect) show(effect);
  };
  insist({ isKept, arrived }, (done, failed) =>
    load((effect, lack) => {
      if (lack === undefined) {
        done(effect);
        return;
      }
      if (partial) effect?.dispose();
      else if (effect) {
        partial = effect;
        show(effect);
      }
      failed(lack);
    }),
  );
}
