/*
 * Applies the zone's party events to the player's party and to PartyFinder, and puts invitations
 * and applicants to the player as questions. A party is created by the first roster, not by the
 * reply that accepts an invitation; that reply only names the leader beforehand. Members carry a
 * tag and an index. Rosters and conditions go by the tag, while loot and changes of leader in a
 * reply go by the index.
 */
import { ITEMTYPE, ITMSTACKABLE } from '#src/constants/items';
import * as codes from '#src/constants/serverCodes';
import { playerAt } from '../actors';
import { ask, askOnce, askToAccept, askToAcceptInZone, closeRequest } from '../questions';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';

/** The server refuses an acceptance of the other kind. */
const ACCEPTANCES: Record<number, number> = {
  [codes.PARTY_REQ_MAKE]: codes.PARTY_REPLY_ACCEPT_MAKE,
  [codes.PARTY_REQ_JOIN]: codes.PARTY_REPLY_ACCEPT_JOIN,
};

/**
 * A reply that has neither a case of its own nor an entry here passes without a word.
 */
const REFUSALS: Record<number, string> = {
  [codes.PARTY_REPLY_BUSY]: 'target is busy',
  [codes.PARTY_REPLY_REJECT_JOIN]: 'target rejected invite',
  [codes.PARTY_REPLY_FULL_MEMBERS]: 'party is full',
  [codes.PARTY_REPLY_INVALID_LEVEL]: 'level requirements not met',
};

/** The index of a player in another zone may be a monster's here. */
const nameInSight = (objectIdx: number) => playerAt(objectIdx)?.name;

export function onInvitation({ request, objectIdx }: ZoneEvents['party_req'], { gn }: Session): void {
  if (!(request in ACCEPTANCES)) return;
  const inviter = nameInSight(objectIdx) ?? 'A nearby player';
  // Kind and index make the key, so closing the other kind touches this inviter's question alone.
  // The loop below yields its kinds as strings, which give the same key as numbers do.
  const requestOf = (kind: number | string) => `party ${kind} ${objectIdx}`;
  // Of two kinds only the newer one can still be accepted.
  for (const kind in ACCEPTANCES) if (Number(kind) !== request) closeRequest(requestOf(kind));
  askOnce(requestOf(request), () =>
    askToAcceptInZone(`${inviter} has invited you to party`, {
      accept: () => gn.partyReply(ACCEPTANCES[request], objectIdx),
      decline: () => gn.partyReply(codes.PARTY_REPLY_REJECT_JOIN, objectIdx),
    }),
  );
}

export function onReply({ reply, objectIdx, objectTag }: ZoneEvents['party_reply'], { player }: Session): void {
  const { party } = player;
  switch (reply) {
    case codes.PARTY_REPLY_NOT_FOUND:
      ask('Party not found');
      break;
    case codes.PAATY_REPLY_NO_CHARGE_TARGET:
      ask('PAATY_REPLY_NO_CHARGE_TARGET');
      break;
    case codes.PARTY_REPLY_ACCEPT_MAKE:
      // An acceptance means that the player was the inviter. The lead is set before the roster
      // arrives, which would otherwise give it to its first member.
      party.setLeaderByIdx(player.serverObjectIdx);
      break;
    case codes.PARTY_REPLY_DESTROY:
      // Asked before clearing, so a second end of the same party is silent.
      if (party.exists) GCM.system('The party has disbanded.');
      party.clear();
      break;
    case codes.PARTY_REPLY_CHANGE_OWNER:
      party.setLeaderByIdx(objectIdx);
      break;
    case codes.PARTY_REPLY_CHANGE_OWNERnDISCONN:
      // The old leader has to be marked first: once the next line has run, leaderTag names the new
      // one.
      party.disconnectMember(party.leaderTag);
      party.setLeaderByIdx(objectIdx);
      break;
    case codes.PARTY_REPLY_SHARE_ENABLED:
      GCM.system('Party experience sharing is enabled.');
      break;
    case codes.PARTY_REPLY_SHARE_DISABLED:
      GCM.system('Party experience sharing is disabled.');
      break;
    case codes.PARTY_REPLY_BAN:
      party.kickMember(objectTag);
      break;
    case codes.PARTY_REPLY_DISCONNECT:
      // A member whose line drops stays in the roster, unlike one who is kicked.
      party.disconnectMember(objectTag);
      break;
    default:
      if (reply in REFUSALS)
        ask(`Could not invite ${nameInSight(objectIdx) ?? '{Unknown}'} to party, ${REFUSALS[reply]}.`);
  }
}

/**
 * One event serves three purposes: with a leaver's tag it is a departure, for an existing party it
 * adds or refreshes members, and otherwise it founds the party. The rule is read only at the
 * founding.
 */
export function onRoster(roster: ZoneEvents['party_member'], { player: { party, uniqueTag } }: Session): void {
  const { leaverTag, newLeaderTag, rule, members } = roster;
  if (leaverTag) {
    // It may have crossed the player's own leaving.
    if (!party.exists) return;
    party.leaveMember(leaverTag);
    // A new leader counts only if the leaver led. The leaver goes first, so the departure is told
    // before the succession.
    if (leaverTag === party.leaderTag) party.setLeaderByTag(newLeaderTag);
  } else if (party.exists) party.addMembers(members);
  else {
    party.create();
    party.setRule(rule);
    party.addMembers(members);
    // By the tag: the index of a leader in another zone may be anybody's here, even the player's.
    if (party.leaderTag !== uniqueTag && members.length > 0) party.setLeaderByTag(members[0].serverTag);
  }
}

/** The level of a party that the player is about to join is no rise. */
export function onLevel({ level, xp }: ZoneEvents['party_level'], { player: { party } }: Session): void {
  // Compared before setLevelXP overwrites the old level. From 12, a 13 is a rise and another 12 is
  // not.
  const hasRisen = party.exists && level > party.level;
  party.setLevelXP(level, xp);
  // Comes after the new level is stored, so that the announcement says 13 and not 12.
  if (hasRisen) party.levelup();
}

export function onConditions({ members }: ZoneEvents['party_member_update'], { player }: Session): void {
  for (const condition of members) player.party.updateMember(condition.serverTag, condition);
}

export function onLoot({ objectIdx, item }: ZoneEvents['party_item'], { player }: Session): void {
  const member = player.party.findMemberByIdx(objectIdx);
  if (!member) return;
  const { itemType, itemNo, quantity } = item;
  // Money has no name to look up, so 20 of it reads "20 Zivev". A stackable item reads "Reed
  // (20)", any other just its name.
  if (itemType === ITEMTYPE.MONEY) GCM.system(`${member.name} obtained ${quantity} Zivev.`);
  else {
    const name = GDM.getNow('item_data').getName(itemType, itemNo);
    GCM.system(`${member.name} obtained ${name}${ITMSTACKABLE[itemType] ? ` (${quantity})` : ''}`);
  }
}

/** The question goes when the request has lapsed: no answer would count any more. */
export function onApplicant({ charId, level, job, name }: ZoneEvents['party_finder_applicant']): void {
  const text = `${name} (Level ${level}) wants to join your party.`;
  PartyFinder.setApplicant({ charId, level, job, name });
  GCM.system(text);
  askOnce(`application ${charId}`, () => {
    const question = askToAccept(text, {
      accept: () => PartyFinder.answer(charId, true),
      decline: () => PartyFinder.answer(charId, false),
    });
    // With no applicant left, or another one in the place, the ids differ and the question closes.
    // It stays open through changes that keep this applicant.
    question.listen(PartyFinder, 'changed', () => PartyFinder.applicant?.charId === charId || question.close());
    return question;
  });
}

export function onApplicationResult({ result }: ZoneEvents['party_finder_result']): void {
  // The result is applied in any case; some results have no line to tell.
  const line = PartyFinder.applyResult(result);
  if (line) GCM.system(line);
}
