/*
 * Answers what characters ask about their clan, changes the clan objects in place and tells those
 * concerned. Apart from buying a skill and reporting a level, requests arrive as a clanAction
 * whose number picks an entry of ACTIONS. Where a rank matters, by finds the clan and checks it
 * before anything changes, and tell then carries the news to the members. Open invitations are
 * kept here, outside the clan. Founding, raising and other changes come as events from clans, so
 * the members hear of them wherever they were caused.
 */
import { ClanSkillData } from '#src/gamedata/company/clan/ClanSkillData';
import { CLAN_HOUSE, getMemberCap, RANK } from '#src/gamedata/company/clan/clanRules';
import type { Push } from '#src/net/PacketType';
import * as packets from '#src/net/packets/world/company/clan';
import type { Accounts } from '../../Accounts';
import type { Character } from '../../Character';
import { type Clan, charactersOf, LONGEST_LINE, QUEST_GOAL } from '../../Clans';
import { oneEach } from '../../oneEach';
import { serve } from '../../PacketServer';
import type { Citizen } from '../Citizen';
import type { Citizens } from '../Citizens';
import type { WorldFamily } from '../WorldFamily';

const { CLAN_ACTION } = packets;

/**
 * Sent as the channel of a member who isn't in the world; one who is online gets 1.
 */
const OFFLINE = 0xff;

/**
 * The clan's own entry and not a copy: setRank writes to it, and remove finds it by identity.
 */
type Member = Clan['members'][number];

/** The clans' own affairs. What a rank doesn't allow, and what no longer holds, is passed over without an answer. */
export function clan(citizens: Citizens, { clans }: Accounts): WorldFamily {
  /** The invitations that a character may still answer: the clan of each, by who sent it. */
  const invitationsOf = oneEach((_: Character) => new Map<Character, Clan>());

  // Who hears is read from the clan at the moment of the call, so the order of telling and
  // changing the membership matters.
  const tell = <Sent>(clan: Clan, kind: Push<unknown, Sent>, record: Sent) =>
    citizens.tell(charactersOf(clan), kind, record);
  const row = ({ character, rank }: Member) => {
    const online = citizens.isOnline(character);
    return {
      rank,
      channel: online ? 1 : OFFLINE,
      level: character.level,
      job: character.job,
      name: character.name,
      online,
    };
  };
  // Kills beyond the goal don't show: three over it still give a progress equal to the goal, with
  // completed true.
  const questOf = ({ kills }: Clan) => ({
    progress: Math.min(kills, QUEST_GOAL),
    goal: QUEST_GOAL,
    completed: kills >= QUEST_GOAL,
  });

  function tellState(citizen: Citizen): void {
    // Nobody is demoted below FIRST, so this lets each member through and stops only those without
    // a clan.
    const found = by(citizen, RANK.FIRST);
    if (!found) return;
    const { clan, member } = found;
    citizen.push(packets.clanInfo, { ...clan, clanId: clan.id, rank: member.rank, memberCount: clan.members.length });
    citizen.push(packets.clanSkills, { skills: clan.skills.map((id) => ({ id, level: 1 })), enabled: true });
  }

  /** A member whose rank allows it, with the clan; and the member it is about, who must be of lower rank. */
  function by(
    citizen: Citizen,
    least: number,
    nick?: string,
  ): { clan: Clan; member: Member; other: Member } | undefined {
    const clan = clans.of(citizen.character);
    const member = clan?.members.find(({ character }) => character === citizen.character);
    if (!clan || !member || member.rank < least) return undefined;
    // Names match whatever their case, and only within the clan, so a stranger's name finds
    // nobody.
    const other = nick && clan.members.find(({ character }) => character.name.toLowerCase() === nick.toLowerCase());
    // Leaving out the nick skips this check, while a nick that fits no member fails it. An equal
    // rank fails too: a 3 may act on a 2, but not on another 3 or on himself.
    if (nick !== undefined && (!other || other.rank >= member.rank)) return undefined;
    return { clan, member, other: other || member };
  }

  // Doesn't check the rank, which is up to the callers. It is written first, because row reads it
  // again for the message to the whole clan.
  function setRank(clan: Clan, member: Member, rank: number): void {
    member.rank = rank;
    citizens.tell([member.character], packets.clanRankChanged, { name: member.character.name, rank });
    tell(clan, packets.clanMemberRank, { member: row(member) });
  }

  // The member must still be in this clan: for a missing one indexOf gives -1, and splice would
  // take out the last member instead.
  function remove(clan: Clan, member: Member): void {
    clan.members.splice(clan.members.indexOf(member), 1);
  }

  /** The actions that carry nothing, or one name. */
  const ACTIONS: Record<number, (citizen: Citizen, nick: string) => void> = {
    [CLAN_ACTION.INVITE](citizen, nick) {
      const guest = citizens.named(nick);
      const found = by(citizen, RANK.FIRST);
      // The guest has to be online and without a clan, but the inviter needs no more than
      // membership.
      if (!found || !guest || clans.of(guest.character)) return;
      invitationsOf(guest.character).set(citizen.character!, found.clan);
      guest.push(packets.clanInvited, { inviterName: citizen.character!.name });
    },
    [CLAN_ACTION.KICK](citizen, nick) {
      const found = by(citizen, RANK.DEPUTY, nick);
      if (!found) return;
      const { clan, member, other } = found;
      // Told before the removal, so that the one who is kicked hears it too.
      tell(clan, packets.clanMemberKicked, { name: other.character.name, kickerName: member.character.name });
      remove(clan, other);
    },
    [CLAN_ACTION.PROMOTE](citizen, nick) {
      const found = by(citizen, RANK.DEPUTY, nick);
      // One step at a time, up to DEPUTY: a newcomer goes from 1 to 2. A deputy may raise the one
      // just below to his own rank, and from then on by refuses him power over that member.
      if (found && found.other.rank < RANK.DEPUTY) setRank(found.clan, found.other, found.other.rank + 1);
    },
    [CLAN_ACTION.DEMOTE](citizen, nick) {
      const found = by(citizen, RANK.DEPUTY, nick);
      if (found && found.other.rank > RANK.FIRST) setRank(found.clan, found.other, found.other.rank - 1);
    },
    [CLAN_ACTION.SET_NEWS](citizen, line) {
      const found = by(citizen, RANK.DEPUTY);
      if (!found) return;
      // The cut line is both stored and sent, so members see now what they will read later.
      const news = line.slice(0, LONGEST_LINE);
      found.clan.news = news;
      tell(found.clan, packets.clanNews, { news });
    },
    [CLAN_ACTION.LEAVE](citizen) {
      const found = by(citizen, RANK.FIRST);
      // A master who left would leave nobody whom by lets through as MASTER, so he has to hand
      // over or disband.
      if (!found || found.member.rank === RANK.MASTER) return;
      tell(found.clan, packets.clanMemberLeft, { name: citizen.character!.name });
      remove(found.clan, found.member);
    },
    [CLAN_ACTION.MEMBERS](citizen) {
      const clan = clans.of(citizen.character);
      // Somebody without a clan gets an answer of his own here, which the client reports as an
      // empty member list.
      if (clan) citizen.push(packets.clanMembers, { members: clan.members.map(row) });
      else citizen.push(packets.clanNoMembers, {});
    },
    [CLAN_ACTION.GIVE_MASTER](citizen, nick) {
      const found = by(citizen, RANK.MASTER, nick);
      if (!found) return;
      // Since by refuses an equal rank, the master can't name himself; otherwise the second step
      // would leave the clan without a master.
      setRank(found.clan, found.other, RANK.MASTER);
      setRank(found.clan, found.member, RANK.COMMANDER);
    },
    // Once everybody else has left
    [CLAN_ACTION.DISBAND](citizen) {
      const found = by(citizen, RANK.MASTER);
      if (!found || found.clan.members.length > 1) return;
      clans.disband(found.clan);
      citizen.push(packets.clanDisorganized, {});
    },
    [CLAN_ACTION.ACCEPT](citizen, inviterNick) {
      const inviter = citizens.named(inviterNick);
      // Looked up afresh and compared with the clan of the invitation: if the inviter has since
      // left or changed clans, it no longer holds.
      const clan = clans.of(inviter?.character);
      const open = invitationsOf(citizen.character!);
      if (!inviter || !clan || open.get(inviter.character) !== clan || clans.of(citizen.character)) return;
      // Used up even if the clan turns out to be full, so another try needs a new invitation.
      open.delete(inviter.character);
      if (clan.members.length >= getMemberCap(clan.grade)) {
        for (const each of [citizen, inviter]) each.push(packets.clanFull, {});
        return;
      }
      // Whoever is dismissed again doesn't come back by an older one.
      open.clear();
      // Must come before tellState, which finds the newcomer among the members, and before the
      // message, which goes to him as well.
      clan.members.push({ character: citizen.character!, rank: RANK.FIRST });
      tellState(citizen);
      tell(clan, packets.clanMemberJoined, { name: citizen.character!.name, inviterName: inviter.character.name });
    },
    [CLAN_ACTION.REFUSE](citizen, inviterNick) {
      const inviter = citizens.named(inviterNick);
      // The deletion succeeds only for an invitation that stands, so refusing twice tells the
      // inviter once. Those from others remain open.
      if (!inviter || !invitationsOf(citizen.character!).delete(inviter.character)) return;
      inviter.push(packets.clanInviteRefused, { name: citizen.character!.name });
    },
    [CLAN_ACTION.SKILLS]: tellState,
    [CLAN_ACTION.QUEST](citizen) {
      const clan = clans.of(citizen.character);
      if (clan) citizen.push(packets.clanQuest, questOf(clan));
    },
    [CLAN_ACTION.BUY_HOUSE](citizen) {
      const found = by(citizen, RANK.FIRST);
      if (!found) return;
      const { clan, member } = found;
      // A simple member comes this far too, and is told the reason instead of being passed over.
      const denyReason = refusal(clan, member.rank, citizen.account.vault.diamonds);
      if (denyReason) return citizen.push(packets.clanHouse, { owned: clan.ownsHouse, denyReason });
      clan.ownsHouse = true;
      // The diamonds come from the buyer's account and the points from the clan; refusal has made
      // sure that both suffice.
      citizen.account.vault.diamonds -= CLAN_HOUSE.PRICE_DIAMONDS;
      tell(clan, packets.clanHouse, { owned: true, justBought: true });
      clans.addPoints(clan, -CLAN_HOUSE.PRICE_CP);
    },
    [CLAN_ACTION.HOUSE](citizen) {
      const clan = clans.of(citizen.character);
      if (clan) citizen.push(packets.clanHouse, { owned: clan.ownsHouse });
    },
  };

  // The reason is the place of the first obstacle, counted from 1. A master whose clan lacks only
  // the points gets 4; with no obstacle indexOf gives -1, hence 0, which the caller takes as
  // consent. The order of the list is thus part of what the client is told.
  function refusal({ ownsHouse, grade, cp }: Clan, rank: number, diamonds: number): number {
    const reasons = [
      rank < RANK.MASTER,
      ownsHouse,
      grade < CLAN_HOUSE.REQUIRED_GRADE,
      cp < CLAN_HOUSE.PRICE_CP,
      diamonds < CLAN_HOUSE.PRICE_DIAMONDS,
    ];
    return reasons.indexOf(true) + 1;
  }

  clans.on('founded', (clan, founder) => citizens.tell([founder], packets.clanCreated, { ...clan, rank: RANK.MASTER }));
  clans.on('raised', (clan) => tell(clan, packets.clanLeveledUp, clan));
  clans.on('changed', (clan) => {
    // One by one, because the state holds each member's own rank; the quest below is the same for
    // the whole clan.
    for (const each of citizens) if (clans.of(each.character) === clan) tellState(each);
    tell(clan, packets.clanQuest, questOf(clan));
  });

  // Serves arrival and departure alike: row asks whether the member is online at the moment of
  // sending.
  const announce = (citizen: Citizen) => {
    const found = by(citizen, RANK.FIRST);
    if (found) tell(found.clan, packets.clanMemberStatus, { member: row(found.member) });
  };

  return {
    arrive(citizen) {
      tellState(citizen);
      announce(citizen);
    },
    leave: announce,
    answers: [
      serve(packets.clanLevelJob, (citizen, { level, job }) => {
        const clan = clans.of(citizen.character);
        if (clan) tell(clan, packets.clanMemberLevelup, { level, job, name: citizen.character!.name });
      }),
      serve(packets.clanBuySkill, (citizen, { skillId }) => {
        const clan = by(citizen, RANK.DEPUTY)?.clan;
        const skill = ClanSkillData.SKILLS.find(({ id }) => id === skillId);
        // A skill the clan has already is passed over here, before anything is paid.
        if (!clan?.ownsHouse || !skill || clan.skills.includes(skillId)) return;
        if (clan.grade < skill.requiredGrade || clan.cp < skill.cpCost) return;
        clan.skills.push(skillId);
        clans.addPoints(clan, -skill.cpCost);
      }),
      serve(packets.clanAction, (citizen, { action, nick }) => ACTIONS[action]?.(citizen, nick ?? '')),
    ],
  };
}
