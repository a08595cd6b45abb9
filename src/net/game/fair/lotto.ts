import * as packets from '../../packets/game/fair/lotto';
import type { GameClientCore } from '../GameClientCore';

/** One ticket a round for each character. */
export const lotto = (Base: typeof GameClientCore) =>
  class extends Base {
    static events = {
      lotto_state: packets.lottoState,
      lotto_result: packets.lottoResult,
      lotto_draw: packets.lottoDraw,
    };

    lottoRequestState(): void {
      this.request(packets.lottoRequestState, {});
    }

    lottoBuyTicket(numbers: number[]): void {
      this.request(packets.lottoBuyTicket, { numbers });
    }

    /** The server chooses the numbers. */
    lottoQuickPick(): void {
      this.request(packets.lottoQuickPick, {});
    }
  };
