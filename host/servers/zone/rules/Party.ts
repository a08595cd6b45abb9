import * as codes from '#src/constants/serverCodes';
import { getLevelMaxXP, getMaxMembers } from '#src/gamedata/company/partyLevels';
import * as packets from '#src/net/packets/game/company/party';
import type { Character } from '../../Character';
import type { Player } from '../types';
import { noteDeed } from './character/achievements';
import { flagsOf } from './combat/statuses';
import { isPresent } from './presence';

/** So long a place is kept for a member whose line has dropped. */
export const PLACE_KEPT_MS = 300_000;
/** Metres within which members share what they gain. */
const SHARING_RANGE = 60;

/** By the character: a party outlasts a member's connection. */
const parties = new WeakMap<Character, Party>();

export const partyOf = ({ character }: Player): Party | undefined => parties.get(character);

/** The player, and the living members nearby, in the party's order. */
export function companionsOf(player: Player, range = SHARING_RANGE): Player[] {
  const isNear = (other: Player) =>
    isPresent(other, player.zoneNo) && other.position.distanceTo(player.position) <= range;
  return partyOf(player)?.members.filter((other) => other === player || isNear(other)) ?? [player];
}

export function tellReply(player: Player, reply: number, about?: Player): void {
  player.push(packets.partyAnswer, { reply, objectIdx: about?.objectIdx, objectTag: about?.character.id });
}

/** Brings a player into another one's party, or both into a new one; gives back the code of a refusal. */
export function joinParty(leader: Player, player: Player): number | undefined {
  if (partyOf(player)) return codes.PARTY_REPLY_BUSY;
  if (partyOf(leader)?.isFull) return codes.PARTY_REPLY_FULL_MEMBERS;
  tellReply(leader, codes.PARTY_REPLY_ACCEPT_MAKE, player);
  (partyOf(leader) ?? new Party(leader)).add(player);
}

const rowOf = (member: Player) => ({
  serverTag: member.character.id,
  serverIdx: member.objectIdx,
  name: member.character.name,
  maxHP: member.reckoned.maxHp,
  hp: Math.max(0, member.hp),
  maxMP: member.reckoned.maxMp,
  mp: member.character.mp,
  status: flagsOf(member).lo >>> 0,
});

/** Two or more who play together. It tells its members of every change. */
export class Party {
  /** The leader first. */
  members: Player[];
  rule = 0;
  level = 1;
  #xp = 0;
  #lootTurn = 0;

  constructor(leader: Player) {
    this.members = [leader];
    parties.set(leader.character, this);
    noteDeed(leader, 'parties');
  }

  get leader(): Player {
    return this.members[0];
  }

  get isFull(): boolean {
    return this.members.length >= getMaxMembers(this.level);
  }

  /** Without those whose line has dropped. */
  get online(): Player[] {
    return this.members.filter((member) => member.zones.players.has(member));
  }

  add(player: Player): void {
    this.members.push(player);
    parties.set(player.character, this);
    this.introduce(player);
    noteDeed(player, 'parties');
  }

  /** A member is new, has another zone's index, or is back in the game. */
  introduce(player: Player): void {
    this.members = this.members.map((member) => (member.character === player.character ? player : member));
    const { rule } = this;
    for (const other of this.online)
      if (other !== player) other.push(packets.partyRoster, { rule, members: [rowOf(player)] });
    player.push(packets.partyLevel, { level: this.level, xp: this.#xp });
    player.push(packets.partyRoster, { rule, members: this.#rowsFor(player) });
    // Who inherited the lead on the way here had no index to be named by.
    if (player === this.leader) this.handOver(player);
  }

  /** The others hear who left and who leads now; a party of one is none. */
  remove(player: Player): void {
    parties.delete(player.character);
    this.members = this.members.filter((member) => member !== player);
    if (this.members.length < 2 || this.online.length === 0) {
      this.#disband();
      return;
    }
    this.#putFirst(this.online[0]);
    const news = { rule: this.rule, leaverTag: player.character.id, newLeaderTag: this.leader.character.id };
    for (const member of this.online) member.push(packets.partyRoster, news);
  }

  /** The member keeps the place for a while, but not the lead. */
  disconnect(player: Player): void {
    if (!this.members.includes(player)) return;
    const [next] = this.online;
    if (!next) this.#disband();
    else if (player === this.leader) this.handOver(next, codes.PARTY_REPLY_CHANGE_OWNERnDISCONN);
    else for (const member of this.online) tellReply(member, codes.PARTY_REPLY_DISCONNECT, player);
    player.zones.later(PLACE_KEPT_MS, () => this.members.includes(player) && this.remove(player));
  }

  handOver(leader: Player, reply: number = codes.PARTY_REPLY_CHANGE_OWNER): void {
    this.#putFirst(leader);
    for (const member of this.online) tellReply(member, reply, leader);
  }

  setRule(rule: number): void {
    this.rule = rule;
    for (const member of this.online) member.push(packets.partyRule, { rule });
  }

  gainXP(amount: number): void {
    this.#xp += amount;
    while (this.#xp >= getLevelMaxXP(this.level)) this.#xp -= getLevelMaxXP(this.level++);
    for (const member of this.online) member.push(packets.partyLevel, { level: this.level, xp: this.#xp });
  }

  /** Who gets what a member picks up. */
  looterFor(finder: Player): Player {
    if (!(this.rule & codes.PARTY_RULE_ITEM_TO_ORDER)) return finder;
    const near = companionsOf(finder);
    return near[this.#lootTurn++ % near.length];
  }

  /** How the others fare, wherever they are. */
  tellConditions(player: Player): void {
    player.push(packets.partyCondition, { members: this.#rowsFor(player) });
  }

  #rowsFor(player: Player) {
    return this.members.filter((member) => member !== player).map(rowOf);
  }

  #putFirst(leader: Player): void {
    this.members = [leader, ...this.members.filter((member) => member !== leader)];
  }

  #disband(): void {
    for (const member of this.online) tellReply(member, codes.PARTY_REPLY_DESTROY);
    for (const { character } of this.members.splice(0)) parties.delete(character);
  }
}
