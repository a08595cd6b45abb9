/*
 * Reports the lottery's state, results and draws as events, and buys a ticket either with the
 * caller's numbers, passed on as given, or by quick pick, which sends none.
 */
import * as packets from '../../packets/game/fair/lotto';
import type { GameFamily } from '../GameClientCore';

/** One ticket a round for each character. */
export const lotto = {
  labels: [[0x7e3, 'lotto']],
  events: {
    lotto_state: packets.lottoState,
    lotto_result: packets.lottoResult,
    lotto_draw: packets.lottoDraw,
  },

  requests: {
    lottoRequestState(): void {
      this.request(packets.lottoRequestState, {});
    },

    lottoBuyTicket(numbers: number[]): void {
      this.request(packets.lottoBuyTicket, { numbers });
    },

    /** The server chooses the numbers. */
    lottoQuickPick(): void {
      this.request(packets.lottoQuickPick, {});
    },
  },
} satisfies GameFamily;
