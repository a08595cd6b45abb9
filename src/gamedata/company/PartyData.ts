import {
  PARTY_REQ_BAN,
  PARTY_REQ_LEFT,
  PARTY_RULE_EXP_PER_PLAYER,
  PARTY_RULE_ITEM_TO_ORDER,
} from '../../constants/serverCodes';
import { addPlayerModel } from '../../objects/playerModels';
import { EventEmitter } from '../../util/EventEmitter';
import { getLevelMaxXP, getMaxMembers } from './partyLevels';

/** One of the others. The record stays the same for as long as they are in the party. */
export class Member {
  /** The character's id. */
  serverTag = 0;
  /** The object's index, which changes with every zone. */
  serverIdx = 0;
  name = '';
  hp = 0;
  maxHP = 0;
  mp = 0;
  maxMP = 0;
  /** Buffs, as bits. */
  status = 0;
}

type Condition = Omit<Member, 'serverTag' | 'name'>;

/** The player's party, as the server tells of it. It announces each change in the chat. */
export class PartyData extends EventEmitter<{ changed: [] }> {
  static readonly Member = Member;
  static readonly getMaxMembers = getMaxMembers;
  static readonly getLevelMaxXP = getLevelMaxXP;

  exists = false;
  /** In the order of their arrival, and without the player. */
  members: Member[] = [];
  /** The inviter is the leader before there is a party. */
  leaderTag = 0;
  leaderIdx = 0;
  rule = 0;
  level = 0;
  xp = 0;
  /** The server tells of a kick as of any leaving; only who asked for it knows better. */
  readonly _pendingKicks = new Set<number>();

  get isLedByPlayer(): boolean {
    return this.exists && this.leaderTag === MC?.uniqueTag;
  }

  get isFull(): boolean {
    return this.members.length + 1 >= getMaxMembers(this.level);
  }

  create(): void {
    this.exists = true;
    this.members = [];
    this.rule = 0;
    // Who joins an old party hears of its level first.
    if (this.level === 0) [this.level, this.xp] = [1, 0];
    GCM.system('New party has formed.');
  }

  clear(): void {
    this.exists = false;
    this.members = [];
    this._pendingKicks.clear();
    this.leaderIdx = this.leaderTag = this.rule = this.xp = this.level = 0;
    this.emit('changed');
  }

  /** The server answers only those who stay. */
  leave(): boolean {
    if (!this.exists) return false;
    netGame?.partyRequest(PARTY_REQ_LEFT, 0);
    this.clear();
    return true;
  }

  kick(tag: number): boolean {
    if (!this.exists || tag === MC?.uniqueTag || !this.findMemberByTag(tag)) return false;
    this._pendingKicks.add(tag);
    netGame?.partyRequest(PARTY_REQ_BAN, tag);
    return true;
  }

  /** A roster may repeat those who are known. */
  addMembers(rows: readonly Member[]): void {
    for (const row of rows) {
      const held = this.findMemberByTag(row.serverTag);
      if (held) Object.assign(held, row);
      else {
        this.members.push(row);
        GCM.system(`${row.name} has joined the party.`);
      }
    }
    this.emit('changed');
  }

  removeMember(tag: number): boolean {
    const position = this.members.findIndex(({ serverTag }) => serverTag === tag);
    if (position < 0) return false;
    this.members.splice(position, 1);
    this._pendingKicks.delete(tag);
    return true;
  }

  updateMember(tag: number, { serverIdx, hp, maxHP, mp, maxMP, status }: Condition): void {
    const member = this.findMemberByTag(tag);
    if (!member) return;
    Object.assign(member, { serverIdx, hp, maxHP, mp, maxMP, status });
    this.emit('changed');
  }

  /** They keep their place. */
  disconnectMember(tag: number): boolean {
    const member = this.findMemberByTag(tag);
    if (!member) return false;
    GCM.system(`${member.name} has disconnected.`);
    this.emit('changed');
    return true;
  }

  kickMember(tag: number): void {
    if (tag === MC?.uniqueTag) {
      GCM.system('You were kicked from the party.');
      this.clear();
    } else this.#part(tag, true);
  }

  leaveMember(tag: number): void {
    this.#part(tag, this._pendingKicks.has(tag));
  }

  setLeaderByIdx(idx: number): void {
    const tag = idx === MC?.serverObjectIdx ? MC.uniqueTag : this.findMemberByIdx(idx)?.serverTag;
    if (tag === undefined) console.warn(`[Party] leader clientid ${idx} is not a known member.`);
    else this.setLeader(idx, tag);
  }

  setLeaderByTag(tag: number): void {
    const idx = tag === MC?.uniqueTag ? MC.serverObjectIdx : this.findMemberByTag(tag)?.serverIdx;
    if (idx === undefined) console.warn(`[Party] leader tag ${tag} is not a known member.`);
    else this.setLeader(idx, tag);
  }

  /** Every accepted invitation names the leader again; only a new one is announced. */
  setLeader(idx: number, tag: number): void {
    const isNew = tag !== this.leaderTag;
    this.leaderIdx = idx;
    this.leaderTag = tag;
    const member = this.findMemberByTag(tag);
    if (isNew && tag === MC?.uniqueTag) GCM.system('You have been given party leadership.');
    else if (isNew && member) GCM.system(`${member.name} has been given party leadership.`);
    this.emit('changed');
  }

  setLevelXP(level: number, xp: number): void {
    this.level = level;
    this.xp = xp;
    this.emit('changed');
  }

  /** After the new level is stored. */
  levelup(): void {
    GCM.system(`Party is now level ${this.level}!`);
  }

  setRule(rule: number): void {
    this.rule = rule;
    GCM.system('Party options have changed.');
    GCM.system(`Item Earning Priority: ${rule & PARTY_RULE_ITEM_TO_ORDER ? 'Even Share' : 'Free-For-All'}`);
    GCM.system(`Experience Rate: Equal Share ${rule & PARTY_RULE_EXP_PER_PLAYER ? 'Off' : 'On'}`);
    this.emit('changed');
  }

  findMemberByIdx(idx: number): Member | null {
    return this.members.find(({ serverIdx }) => serverIdx === idx) ?? null;
  }

  findMemberByTag(tag: number): Member | null {
    return this.members.find(({ serverTag }) => serverTag === tag) ?? null;
  }

  #part(tag: number, wasKicked: boolean): void {
    const member = this.findMemberByTag(tag);
    if (member) GCM.system(`${member.name} has ${wasKicked ? 'been kicked from' : 'left'} the party.`);
    this.removeMember(tag);
    this.emit('changed');
  }
}

declare global {
  var PartyData: typeof import('./PartyData').PartyData;
  interface PlayerModels {
    party: PartyData;
  }
}
globalThis.PartyData = PartyData;
addPlayerModel('party', () => new PartyData());
