/*
 * Opens the party panel on the sample player's new party with one other member, and the party
 * finder without preparation.
 */
import type { Openings } from '#src/gui/testing/Openings';
import { samplePlayer } from '#src/gui/testing/samplePlayer';

export const openings: Openings = {
  party() {
    const { party } = samplePlayer();
    party.create();
    party.addMembers([Object.assign(new PartyData.Member(), { serverTag: 2, name: 'Annika' })]);
    return ui.partyDialog(party);
  },
  partyfinder: () => ui.partyFinderDialog(),
};
