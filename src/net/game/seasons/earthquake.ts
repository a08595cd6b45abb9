import { earthquakePhase } from '../../packets/game/seasons/earthquake';
import type { GameClientCore } from '../GameClientCore';

/** The ground shakes, first in warning. */
export const earthquake = (Base: typeof GameClientCore) =>
  class extends Base {
    static events = { earthquake_event: earthquakePhase };
  };
