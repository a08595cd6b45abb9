import { eagerReading } from '#src/loaders/transfer/eagerReading';
import { warmUp } from '#src/render/warmUp';

const LOOK_EVERY_MS = 10;
/** Who isn't dressed by then is seen dressing. */
const LONGEST_MS = 4000;

/** Lifts the load screen once the people who came with the zone are there, and all of it is ready to be drawn. */
export function reveal(isWanted: () => boolean, until = performance.now() + LONGEST_MS): void {
  setTimeout(() => {
    if (!isWanted()) return;
    const isLoading = TextureManager.isLoading || GZM.pawns.some((pawn) => pawn.isLoading);
    if (isLoading && performance.now() < until) {
      reveal(isWanted, until);
      return;
    }
    eagerReading.stop();
    warmUp();
    LoadScreen.hide();
  }, LOOK_EVERY_MS);
}
