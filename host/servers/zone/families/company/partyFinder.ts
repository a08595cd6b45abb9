import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/company/partyFinder';
import type { Player, ZoneFamily } from '../../types';
import { joinParty, MOST_MEMBERS, partyOf } from './party';

const { APPLICATION } = packets;
const LONGEST_COMMENT = 48;
const PATIENCE_MS = 60_000;

interface Advert {
  comment: string;
  applicant?: Player;
  appliedAt: number;
}

const adverts = new Map<Player, Advert>();

/** Who waits for an answer; an application that nobody answers lapses. */
const applicantOf = ({ applicant, appliedAt }: Advert): Player | undefined =>
  Date.now() - appliedAt < PATIENCE_MS ? applicant : undefined;

/** Who has joined somebody else's party can't take anybody into it. */
const leads = (player: Player): boolean => (partyOf(player)?.members[0] ?? player) === player;
const advertOf = (player: Player): Advert | undefined => (leads(player) ? adverts.get(player) : undefined);

function tellState(player: Player): void {
  const advert = advertOf(player);
  const waiting = advert !== undefined && applicantOf(advert) !== undefined;
  player.push(packets.ownAdvert, { published: advert !== undefined, waiting, comment: advert?.comment });
}

function apply(player: Player, id: number): number {
  const recruiter = [...adverts.keys()].find(({ character }) => character.id === id);
  const advert = recruiter && advertOf(recruiter);
  if (!advert || recruiter === player) return APPLICATION.GONE;
  if (partyOf(player)) return APPLICATION.IN_PARTY;
  const waiting = applicantOf(advert);
  if (waiting) return waiting === player ? APPLICATION.PENDING : APPLICATION.BUSY;
  if ((partyOf(recruiter)?.members.length ?? 1) >= MOST_MEMBERS) return APPLICATION.FULL;
  Object.assign(advert, { applicant: player, appliedAt: Date.now() });
  const { id: charId, level, job, name } = player.character;
  recruiter.push(packets.partyApplicant, { charId, level, job, name });
  return APPLICATION.SENT;
}

/** Whoever still waits for an answer hears that there will be none. */
function withdraw(player: Player): void {
  const advert = adverts.get(player);
  adverts.delete(player);
  if (advert) applicantOf(advert)?.push(packets.applicationResult, { result: APPLICATION.GONE });
}

/** The board on which players look for company. */
export const partyFinder: ZoneFamily = {
  quit(player) {
    withdraw(player);
    for (const [recruiter, advert] of adverts) {
      if (advert.applicant !== player) continue;
      advert.applicant = undefined;
      tellState(recruiter);
    }
  },

  answers: [
    serve(packets.listAdverts, (player: Player) => {
      const listings = [...adverts]
        .filter(([recruiter]) => leads(recruiter))
        .map(([recruiter, { comment }]) => {
          const { id, name, level, zoneNo } = recruiter.character;
          const members = partyOf(recruiter)?.members ?? [recruiter];
          const levels = members.map(({ character }) => character.level);
          return {
            ...{ id, name, comment, map: zoneNo, leaderLevel: level },
            ...{ partyLevel: members.length > 1 ? 1 : 0, members: members.length, capacity: MOST_MEMBERS },
            ...{ minLevel: Math.min(...levels), maxLevel: Math.max(...levels) },
            ...{ canJoin: recruiter !== player && !partyOf(player) && members.length < MOST_MEMBERS, reason: 0 },
          };
        });
      player.push(packets.partyAdverts, { listings });
      tellState(player);
    }),

    serve(packets.publishAdvert, (player: Player, { on, comment }) => {
      if (on) adverts.set(player, { appliedAt: 0, ...adverts.get(player), comment: comment.slice(0, LONGEST_COMMENT) });
      else withdraw(player);
      tellState(player);
    }),

    serve(packets.applyToAdvert, (player: Player, { id }) => {
      player.push(packets.applicationResult, { result: apply(player, id) });
    }),

    serve(packets.answerApplicant, (player: Player, { charId, accept }) => {
      const advert = advertOf(player);
      const applicant = advert && applicantOf(advert);
      if (applicant?.character.id !== charId) return;
      advert!.applicant = undefined;
      const refusal = accept ? joinParty(player, applicant) : undefined;
      const result = refusal ? APPLICATION.FULL : accept ? APPLICATION.ACCEPTED : APPLICATION.DECLINED;
      applicant.push(packets.applicationResult, { result });
    }),
  ],
};
