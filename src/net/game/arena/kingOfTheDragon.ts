import * as packets from '../../packets/game/arena/kingOfTheDragon';
import type { GameFamily } from '../GameClientCore';

/** Vado za rad Izudur: four players fight for the Dragon Throne, and others watch. */
export const kingOfTheDragon = {
  labels: [[0x836, 'Vado za rad Izudur']],
  events: {
    kotd_state: packets.dragonMatch,
    kotd_queue: packets.dragonQueue,
    kotd_ready: packets.dragonReady,
    kotd_fx: packets.dragonFx,
    kotd_result: packets.dragonResult,
    kotd_denied: packets.dragonDenied,
    kotd_position: packets.dragonSnap,
    kotd_stop: packets.dragonStop,
    kotd_watch_state: packets.dragonWatch,
    kotd_watch_list: packets.dragonWatchList,
    kotd_watch_end: packets.dragonWatchEnd,
    kotd_call: packets.dragonCall,
  },

  requests: {
    /** Also tells the server that a fighter is still there. */
    kotdRequestState(): void {
      this.request(packets.kotdRequestState, {});
    },

    kotdRegister(category = 0): void {
      this.request(packets.kotdRegister, { category });
    },

    /** Leaves the queue, or declines while a match is being made. */
    kotdCancel(): void {
      this.request(packets.kotdCancel, {});
    },

    kotdQueueAsk(): void {
      this.request(packets.kotdQueueAsk, {});
    },

    kotdAccept(): void {
      this.request(packets.kotdAccept, {});
    },

    kotdDecline(): void {
      this.request(packets.kotdDecline, {});
    },

    /** For good: nobody comes back into a match. */
    kotdLeave(): void {
      this.request(packets.kotdLeave, {});
    },

    kotdWatchAsk(): void {
      this.request(packets.kotdWatchAsk, {});
    },

    /** The arena's slot in the watch list. */
    kotdWatch(arena: number): void {
      this.request(packets.kotdWatch, { arena });
    },

    /** Shares the view of the fighter at that place of the roster. */
    kotdWatchFollow(index: number): void {
      this.request(packets.kotdWatchFollow, { index });
    },

    kotdWatchStop(): void {
      this.request(packets.kotdWatchStop, {});
    },
  },
} satisfies GameFamily;
