/*
 * Runs a board of adverts on which a player without a party, or the leader of one with room, takes
 * in one applicant at a time. The adverts lie in a WeakMap keyed by player, so an entry can go
 * with its player object and needs no clearing up. An application starts in apply, which stores
 * the applicant and a deadline on the advert, and ends in settle, which sends the result, frees
 * the place and tells the recruiter. Answers, withdrawn adverts and the tick all end there; a
 * quitting player is handled apart.
 */
import { serve } from '#host/servers/PacketServer';
import { getMaxMembers } from '#src/gamedata/company/partyLevels';
import * as packets from '#src/net/packets/game/company/partyFinder';
import { joinParty, partyOf } from '../../rules/Party';
import type { Player, ZoneFamily } from '../../types';

const { APPLICATION } = packets;
/**
 * Still allowed at exactly this distance: level 10 may join level 60, but not level 61.
 */
export const MOST_LEVELS_APART = 50;
/** What fits a packet. */
const MOST_LISTINGS = 30;

interface Advert {
  published: boolean;
  /** Kept while the advert is down. */
  comment: string;
  /** While somebody waits for an answer, nobody else sees the advert. */
  applicant?: Player;
  /**
   * Set together with the applicant and read only while there is one, so an old value may stay
   * after an application ends.
   */
  lapsesAt?: number;
}

const adverts = new WeakMap<Player, Advert>();

/** Who has joined somebody else's party, or has filled their own, can take nobody. */
function mayRecruit(player: Player): boolean {
  const party = partyOf(player);
  return !party || (party.leader === player && !party.isFull);
}

const levelsApart = (one: Player, other: Player) => Math.abs(one.character.level - other.character.level);

function tellState(player: Player): void {
  // A player who never had an advert gets undefined for the first two fields and false for
  // waiting.
  const { published, comment, applicant } = adverts.get(player) ?? {};
  player.push(packets.ownAdvert, { published, comment, waiting: applicant !== undefined });
}

/** Tells both sides how an application has ended. */
function settle(recruiter: Player, advert: Advert, result: number): void {
  advert.applicant?.push(packets.applicationResult, { result });
  advert.applicant = undefined;
  // Has to run after joinParty: if the newcomer filled the party, the advert comes down here. An
  // advert that is already down stays down.
  advert.published &&= mayRecruit(recruiter);
  tellState(recruiter);
}

/**
 * Gives the first reason against a match, or undefined. A full party is tested before mayRecruit,
 * which is false for it too and would turn FULL into GONE. Only the recruiter's level counts, not
 * those of the other members.
 */
function refusalOf(recruiter: Player, player: Player): number | undefined {
  if (partyOf(player)) return APPLICATION.IN_PARTY;
  if (partyOf(recruiter)?.isFull) return APPLICATION.FULL;
  if (!mayRecruit(recruiter)) return APPLICATION.GONE;
  if (levelsApart(recruiter, player) > MOST_LEVELS_APART) return APPLICATION.LEVEL;
}

function apply(player: Player, id: number): number {
  const everybody = [...player.zones.players];
  // One open application for each player, found by looking through the adverts of everybody
  // present.
  if (everybody.some((each) => adverts.get(each)?.applicant === player)) return APPLICATION.PENDING;
  const recruiter = everybody.find((each) => each.character.id === id && each !== player);
  const advert = recruiter && adverts.get(recruiter);
  if (!advert?.published) return APPLICATION.GONE;
  const refusal = advert.applicant ? APPLICATION.BUSY : refusalOf(recruiter!, player);
  if (refusal) return refusal;
  // From here the advert is hidden from others and a second applicant gets BUSY, until settle or
  // quit clears the field.
  advert.applicant = player;
  advert.lapsesAt = player.zones.now + packets.PATIENCE_MS;
  const { id: charId, level, job, name } = player.character;
  recruiter!.push(packets.partyApplicant, { charId, level, job, name });
  return APPLICATION.SENT;
}

/** The applicant still sees the advert, with the time that is left. */
function isListed(recruiter: Player, reader: Player): boolean {
  const advert = adverts.get(recruiter);
  // Without an applicant the fallback makes both sides equal, so the test passes for any reader;
  // with one, it passes for that applicant alone.
  if (!advert?.published || (advert.applicant ?? reader) !== reader) return false;
  return recruiter !== reader && !partyOf(recruiter)?.members.includes(reader);
}

function listingOf(recruiter: Player, reader: Player) {
  const { id, name, level, zoneNo } = recruiter.character;
  // A recruiter without a party counts as a party of one at party level 0, so minLevel and
  // maxLevel are both their own level.
  const { members = [recruiter], level: partyLevel = 0 } = partyOf(recruiter) ?? {};
  const levels = members.map(({ character }) => character.level);
  const reason = refusalOf(recruiter, reader) ?? 0;
  return {
    id,
    name,
    comment: adverts.get(recruiter)!.comment,
    map: zoneNo,
    canJoin: !reason,
    reason,
    partyLevel,
    members: members.length,
    capacity: getMaxMembers(partyLevel),
    leaderLevel: level,
    minLevel: Math.min(...levels),
    maxLevel: Math.max(...levels),
  };
}

/** The board on which players of all zones look for company. */
export const partyFinder: ZoneFamily = {
  quit(player) {
    // A player can be on both sides at once: their own applicant hears GONE here, and the loop
    // then frees the place they held on somebody else's advert, which would otherwise stay blocked
    // until the deadline.
    adverts.get(player)?.applicant?.push(packets.applicationResult, { result: APPLICATION.GONE });
    for (const recruiter of player.zones.players) {
      const advert = adverts.get(recruiter);
      if (advert?.applicant !== player) continue;
      advert.applicant = undefined;
      tellState(recruiter);
    }
  },

  tick({ players, now }) {
    for (const player of players) {
      const advert = adverts.get(player);
      // A party can fill up or change its leader without this board hearing of it. Settling sets
      // published to false, so this happens once and not on each tick.
      if (advert?.published && !mayRecruit(player)) settle(player, advert, APPLICATION.GONE);
      else if (advert?.applicant && now >= advert.lapsesAt!) settle(player, advert, APPLICATION.DECLINED);
    }
  },

  answers: [
    serve(packets.listAdverts, (player) => {
      // Sorting comes before the cut, so a reader with more than 30 matches keeps those nearest to
      // their own level.
      const listings = [...player.zones.players]
        .filter((recruiter) => isListed(recruiter, player))
        .sort((a, b) => levelsApart(a, player) - levelsApart(b, player))
        .slice(0, MOST_LISTINGS)
        .map((recruiter) => listingOf(recruiter, player));
      player.push(packets.partyAdverts, { listings });
      tellState(player);
    }),

    serve(packets.publishAdvert, (player, { on, comment }) => {
      const published = on && mayRecruit(player);
      const advert = { ...adverts.get(player), published, comment: comment.slice(0, packets.LONGEST_COMMENT) };
      // Stored before the state is told, because tellState reads the map. The spread carries a
      // waiting applicant over when only the comment changes; taking the advert down ends that
      // application with GONE.
      adverts.set(player, advert);
      if (published) tellState(player);
      else settle(player, advert, APPLICATION.GONE);
    }),

    serve(packets.applyToAdvert, (player, { id }) => {
      player.push(packets.applicationResult, { result: apply(player, id) });
    }),

    serve(packets.answerApplicant, (player, { charId, accept }) => {
      const advert = adverts.get(player);
      const applicant = advert?.applicant;
      // An answer counts only for the applicant who is waiting now. Without one, undefined never
      // equals the id, so late or repeated answers end here.
      if (applicant?.character.id !== charId) return;
      // Checked again because either side may have joined a party or gained levels since applying.
      // It must come before joinParty, after which the applicant would be refused as IN_PARTY.
      const refusal = accept ? refusalOf(player, applicant) : APPLICATION.DECLINED;
      if (!refusal) joinParty(player, applicant);
      settle(player, advert!, refusal ?? APPLICATION.ACCEPTED);
    }),
  ],
};
