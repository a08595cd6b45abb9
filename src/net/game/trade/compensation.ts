import { passwordDigest } from '#src/platform/passwordDigest';
import * as packets from '../../packets/game/trade/compensation';
import type { GameFamily } from '../GameClientCore';

/** What an account of the beta test is owed, paid out once to whoever knows its password. */
export const compensation = {
  events: {
    compensation_status: packets.compensationState,
    compensation_result: packets.compensationResult,
  },

  requests: {
    compensationStatus(): void {
      this.request(packets.compensationStatus, {});
    },

    /** `variant`: 0 Soldier, 1 Muse, 2 Hawker, 3 Dealer. */
    compensationClaim(name: string, password: string, variant: number): void {
      this.request(packets.compensationClaim, { name, digest: passwordDigest(password), variant });
    },
  },
} satisfies GameFamily;
