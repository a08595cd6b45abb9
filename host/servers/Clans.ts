import { EventEmitter } from 'node:events';
import { ClanSkillData } from '#src/gamedata/company/clan/ClanSkillData';
import { CLAN_NAME_LENGTH, RANK } from '#src/gamedata/company/clan/clanRules';
import type { Item } from '#src/net/packets/values/packedItem';
import type { Character } from './Character';

export interface Clan {
  id: number;
  name: string;
  slogan: string;
  news: string;
  back: number;
  logo: number;
  grade: number;
  /** Clan points. */
  cp: number;
  skills: number[];
  ownsHouse: boolean;
  chest: (Item | null)[];
  kills: number;
  /** The highest wave that it has cleared. */
  eventRecord: number;
  isAtWar: boolean;
  members: { character: Character; rank: number }[];
}

const CHEST_SIZE = 120;
/** The clan's quest: so many kills, once, earn as many points again. */
export const QUEST_GOAL = 100;
/** Of a slogan, and of the news. */
export const LONGEST_LINE = 100;

export const charactersOf = ({ members }: Clan): Character[] => members.map(({ character }) => character);

type Charter = Pick<Clan, 'name' | 'slogan' | 'back' | 'logo'>;

/** The clans: founded on the zone server, run on the world server, which tells the members what is emitted here. */
export class Clans extends EventEmitter<{ founded: [Clan, Character]; raised: [Clan]; changed: [Clan] }> {
  readonly #clans = new Set<Clan>();
  #lastId = 0;

  get all(): Clan[] {
    return [...this.#clans];
  }

  of(character: Character | undefined): Clan | undefined {
    return [...this.#clans].find(({ members }) => members.some((member) => member.character === character));
  }

  /** False when the name is taken or no name, or the founder has a clan already. */
  found(founder: Character, charter: Charter): boolean {
    const clan = this.bestow(founder, charter);
    if (clan) this.emit('founded', clan, founder);
    return clan !== undefined;
  }

  /** The same as a gift, unannounced: a client that hears of a founding takes the fee from the purse it shows. */
  bestow(founder: Character, { name, slogan, back, logo }: Charter): Clan | undefined {
    const isTaken = [...this.#clans].some((clan) => clan.name.toLowerCase() === name.toLowerCase());
    if (name.length < CLAN_NAME_LENGTH.least || name.length > CLAN_NAME_LENGTH.most || isTaken || this.of(founder))
      return undefined;
    const clan: Clan = {
      id: ++this.#lastId,
      name,
      slogan: slogan.slice(0, LONGEST_LINE),
      news: '',
      back,
      logo,
      grade: 1,
      cp: 0,
      skills: [],
      ownsHouse: false,
      chest: new Array(CHEST_SIZE).fill(null),
      kills: 0,
      eventRecord: 0,
      isAtWar: false,
      members: [{ character: founder, rank: RANK.MASTER }],
    };
    this.#clans.add(clan);
    return clan;
  }

  /** 0 without a clan. */
  rankOf(character: Character): number {
    return this.of(character)?.members.find((member) => member.character === character)?.rank ?? 0;
  }

  /** By how much the skills of the character's clan multiply something: 1.1 for two of five percent. */
  factorFor(character: Character, bonusType: number): number {
    let percent = 100;
    const owned = this.of(character)?.skills;
    for (const skill of ClanSkillData.SKILLS)
      if (skill.bonusType === bonusType && owned?.includes(skill.id)) percent += skill.bonusValue;
    return percent / 100;
  }

  addPoints(clan: Clan, points: number): void {
    clan.cp += points;
    this.emit('changed', clan);
  }

  noteKill(hunter: Character): void {
    const clan = this.of(hunter);
    if (clan) this.addPoints(clan, ++clan.kills === QUEST_GOAL ? 1 + QUEST_GOAL : 1);
  }

  raise(master: Character, cost: number): void {
    const clan = this.of(master);
    if (!clan) return;
    clan.grade++;
    this.emit('raised', clan);
    this.addPoints(clan, -cost);
  }

  disband(clan: Clan): void {
    this.#clans.delete(clan);
  }
}
