import { earthquakePhase } from '../../packets/game/seasons/earthquake';
import type { GameFamily } from '../GameClientCore';

/** The ground shakes, first in warning. */
export const earthquake = {
  events: { earthquake_event: earthquakePhase },
} satisfies GameFamily;
