import * as packets from '../../packets/game/company/partyFinder';
import type { GameFamily } from '../GameClientCore';

/** The board on which parties and lone players look for company. */
export const partyFinder = {
  events: {
    party_finder_list: packets.partyAdverts,
    party_finder_state: packets.ownAdvert,
    party_finder_applicant: packets.partyApplicant,
    party_finder_result: packets.applicationResult,
  },

  requests: {
    /** Asks for the board, or applies to one of its listings. */
    partyFinderRequest(command: number, id = 0): void {
      if (command === packets.applyToAdvert.action) this.request(packets.applyToAdvert, { id });
      else this.request(packets.listAdverts, {});
    },

    partyFinderPublish(on: boolean, comment: string): void {
      this.request(packets.publishAdvert, { on, comment });
    },

    partyFinderAnswer(charId: number, accept: boolean): void {
      this.request(packets.answerApplicant, { charId, accept });
    },
  },
} satisfies GameFamily;
