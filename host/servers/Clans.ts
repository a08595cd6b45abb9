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
  members: { character: Character; rank: number }[];
}

export const RANK = { FIRST: 1, COMMANDER: 4, DEPUTY: 5, MASTER: 6 } as const;
const NAME_LENGTH = { least: 2, most: 16 } as const;
/** Of a slogan, and of the news. */
export const LONGEST_LINE = 100;

/** The clans: founded on the zone server, run on the world server. */
export class Clans {
  readonly #clans = new Set<Clan>();
  #lastId = 0;
  /** Tells the founder; the world server sees to that. */
  onFounded: (clan: Clan, founder: Character) => void = () => {};

  of(character: Character | undefined): Clan | undefined {
    return [...this.#clans].find(({ members }) => members.some((member) => member.character === character));
  }

  /** False when the name is taken or no name, or the founder has a clan already. */
  found(founder: Character, { name, slogan, back, logo }: Pick<Clan, 'name' | 'slogan' | 'back' | 'logo'>): boolean {
    const isTaken = [...this.#clans].some((clan) => clan.name.toLowerCase() === name.toLowerCase());
    if (name.length < NAME_LENGTH.least || name.length > NAME_LENGTH.most || isTaken || this.of(founder)) return false;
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
      members: [{ character: founder, rank: RANK.MASTER }],
    };
    this.#clans.add(clan);
    this.onFounded(clan, founder);
    return true;
  }

  disband(clan: Clan): void {
    this.#clans.delete(clan);
  }
}
