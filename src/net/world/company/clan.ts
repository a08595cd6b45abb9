/*
 * Ties clan traffic to the client as one plain object: event names are mapped to packet
 * definitions, and request methods send the player's side. Most requests share `_sendClanAction`,
 * which takes a code from `CLAN_ACTION` and sometimes a text; the level update and the skill
 * purchase have packets of their own. The methods find the sending calls through `this`, so they
 * must be called on an object that has them. No request returns an answer or waits for one.
 */
import { from } from '../../PacketEvents';
import * as packets from '../../packets/world/company/clan';
import type { WorldClientCore, WorldFamily } from '../WorldClientCore';

const { CLAN_ACTION } = packets;

/** The clan: its members, news, skills, quest and house. What the server answers arrives as events. */
export const clan = {
  labels: [[0x7e0, 'clan']],
  events: {
    clan_invited: packets.clanInvited,
    clan_invite_refused: packets.clanInviteRefused,
    clan_full: packets.clanFull,
    clan_created: packets.clanCreated,
    clan_info: from(packets.clanInfo, (info, client: WorldClientCore) => {
      // Each packet replaces the stored object whole, so code that starts after the packet came
      // can still read the latest one.
      client.lastClanInfo = info;
      // The object handed on is the stored one, so changing it changes `lastClanInfo` too.
      return info;
    }),
    _info_without_texts: packets.clanInfoWithoutTexts,
    clan_news: packets.clanNews,
    clan_disorganized: packets.clanDisorganized,
    clan_member_joined: packets.clanMemberJoined,
    clan_members: [packets.clanNoMembers, packets.clanMembers],
    clan_member_status: packets.clanMemberStatus,
    clan_member_rank: packets.clanMemberRank,
    clan_member_kicked: packets.clanMemberKicked,
    clan_member_left: packets.clanMemberLeft,
    clan_rank_changed: packets.clanRankChanged,
    clan_member_levelup: packets.clanMemberLevelup,
    clan_leveled_up: packets.clanLeveledUp,
    clan_skills: packets.clanSkills,
    clan_quest: packets.clanQuest,
    clan_house_state: packets.clanHouse,
  },

  requests: {
    clanInvite(nick: string): void {
      this._sendClanAction(CLAN_ACTION.INVITE, nick);
    },

    clanKick(nick: string): void {
      this._sendClanAction(CLAN_ACTION.KICK, nick);
    },

    clanPromote(nick: string): void {
      this._sendClanAction(CLAN_ACTION.PROMOTE, nick);
    },

    clanDemote(nick: string): void {
      this._sendClanAction(CLAN_ACTION.DEMOTE, nick);
    },

    clanSetNews(news: string): void {
      this._sendClanAction(CLAN_ACTION.SET_NEWS, news);
    },

    clanLeave(): void {
      this._sendClanAction(CLAN_ACTION.LEAVE);
    },

    // The roster has to be listened for as `clan_members`, an event that two different packets
    // feed.
    clanRequestMembers(): void {
      this._sendClanAction(CLAN_ACTION.MEMBERS);
    },

    clanGiveMaster(nick: string): void {
      this._sendClanAction(CLAN_ACTION.GIVE_MASTER, nick);
    },

    clanDisorganize(): void {
      this._sendClanAction(CLAN_ACTION.DISBAND);
    },

    /** The server finds the clan through the inviter. */
    clanAcceptInvite(inviterNick: string): void {
      this._sendClanAction(CLAN_ACTION.ACCEPT, inviterNick);
    },

    // Takes the same nick as accepting does: the inviter's, not the player's own.
    clanRefuseInvite(inviterNick: string): void {
      this._sendClanAction(CLAN_ACTION.REFUSE, inviterNick);
    },

    /** The player's own, so that the members' rosters follow. */
    clanUpdateLevelJob(level: number, job: number): void {
      this.request(packets.clanLevelJob, { level, job });
    },

    // The skill goes as a number in a packet of its own, not as the text of a clan action.
    clanPurchaseSkill(skillId: number): void {
      this.request(packets.clanBuySkill, { skillId });
    },

    clanRequestSkills(): void {
      this._sendClanAction(CLAN_ACTION.SKILLS);
    },

    clanRequestQuest(): void {
      this._sendClanAction(CLAN_ACTION.QUEST);
    },

    clanPurchaseHouse(): void {
      this._sendClanAction(CLAN_ACTION.BUY_HOUSE);
    },

    clanRequestHouse(): void {
      this._sendClanAction(CLAN_ACTION.HOUSE);
    },
  },
} satisfies WorldFamily;
