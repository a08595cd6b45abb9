/*
 * Gives the first player companions for trying out parties and the party finder. Each companion
 * accepts invitations and applicants and has a beat that keeps it by its person. On top of that,
 * one near and one far companion publish adverts, and a second near one reads the board and
 * applies to people's adverts.
 */
import { PLACES } from '#sampleworld/tables/zones/places';
import * as codes from '#src/constants/serverCodes';
import { applyToAdvert, listAdverts } from '#src/net/packets/game/company/partyFinder';
import { partyOf } from '../../zone/rules/Party';
import type { EventScript } from '../EventScript';
import type { ScriptedPlayer } from '../ScriptedPlayer';
import { THINK_MS } from '../ScriptedPlayer';
import type { Stage } from '../Stage';

const READ_BOARD_MS = 5000;
/** Metres from which a companion catches up. */
const LEASH = 6;
const FAR_LAND = 2;
const NOTES = ['Boars by the mill, all welcome', 'Far from home, and short of a healer'];

export const party: EventScript = {
  name: 'party',
  phases: {},
  about: 'companions take invitations, follow and fight along; two advertise, one from afar, and one answers adverts',
  players: 3,

  async play(stage) {
    const near = await stage.cast();
    const far = await stage.cast(1, { at: { zoneNo: FAR_LAND, ...PLACES[FAR_LAND].start } });
    for (const companion of [...near, ...far]) {
      const { client } = companion;
      // The reply must match the kind of request: founding a new party and joining an existing one
      // have different codes.
      client.on('party_req', ({ request, objectIdx }) => {
        const isNew = request === codes.PARTY_REQ_MAKE;
        client.partyReply(isNew ? codes.PARTY_REPLY_ACCEPT_MAKE : codes.PARTY_REPLY_ACCEPT_JOIN, objectIdx);
      });
      client.on('party_finder_applicant', ({ charId }) => client.partyFinderAnswer(charId, true));
      stage.every(THINK_MS, () => keepCompany(companion, stage));
    }
    // Recruiter and note are paired by index; if either companion is missing, only that advert is
    // left out.
    for (const [i, recruiter] of [near[0], far[0]].entries()) recruiter?.client.partyFinderPublish(true, NOTES[i]);
    if (near[1]) answerAdverts(near[1], stage);
  },
};

function keepCompany(companion: ScriptedPlayer, stage: Stage): void {
  const { player } = companion;
  // The first person who shares the companion's party; without one, the zone check below fails and
  // the companion stays put.
  const person = stage.people.find((each) => partyOf(player)?.members.includes(each));
  // Fighting the person's foe goes before following, and nobody follows into another zone.
  if (person?.zoneNo !== player.zoneNo || (person.foe && companion.fight([person.foe]))) return;
  // Points from the person to the companion, so the companion stops on its own side. From 10
  // metres off it walks to a point 3 metres from the person; within 6 it doesn't move.
  const way = player.position.clone().sub(person.position);
  if (way.length() > LEASH) companion.walkTo(way.setLength(LEASH / 2).add(person.position));
}

/** Each person's once: a refusal is taken for an answer. */
function answerAdverts({ client, player }: ScriptedPlayer, stage: Stage): void {
  const asked = new Set<number>();
  // The board is read only while the companion has no party.
  stage.every(READ_BOARD_MS, () => partyOf(player) || client.partyFinderRequest(listAdverts.action!));
  client.on('party_finder_list', ({ listings }) => {
    const isPerson = (id: number) => stage.people.some(({ character }) => character.id === id);
    const listing = listings.find(({ id, canJoin }) => canJoin && isPerson(id) && !asked.has(id));
    if (!listing) return;
    // Noted before the request goes out, so the next reading of the board can't ask the same
    // person again.
    asked.add(listing.id);
    client.partyFinderRequest(applyToAdvert.action!, listing.id);
  });
}
